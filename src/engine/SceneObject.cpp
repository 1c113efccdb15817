#include "engine/SceneObject.h"

#include "engine/Graphic.h"
#include "engine/Guard.h"
#include "engine/Scenes.h"

#include <algorithm>

namespace Engine {

// ---- The tree

SceneObject::SceneObject(Scene& scene, SceneObject* parent, std::string name, bool isWidget)
    : Name(std::move(name)), _scene(&scene), _container(scene.GetContainer()), _parent(parent) {
    if (isWidget) _rect = std::make_unique<RectPose>();
    if (parent) Layer = parent->Layer;
}

SceneObject& SceneObject::AddChild(std::string name) {
    _children.emplace_back(new SceneObject(*_scene, this, std::move(name), IsWidget()));
    _children.back()->RefreshActivity();
    return *_children.back();
}

bool SceneObject::OutlivesScenes() const { return _scene == &_scene->GetScenes().Lasting(); }

std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const {
    return _parent ? _parent->_children : _scene->_roots;
}

size_t SceneObject::SiblingIndex() const {
    auto& siblings = Siblings();
    auto here = std::find_if(siblings.begin(), siblings.end(), [this](auto& sibling) { return sibling.get() == this; });
    return static_cast<size_t>(here - siblings.begin());
}

void SceneObject::SetSiblingIndex(size_t index) {
    auto& siblings = Siblings();
    auto from = siblings.begin() + static_cast<std::ptrdiff_t>(SiblingIndex());
    auto to = siblings.begin() + static_cast<std::ptrdiff_t>(std::min(index, siblings.size() - 1));
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
}

std::unique_ptr<SceneObject> SceneObject::TakeOut() {
    auto& siblings = Siblings();
    auto here = siblings.begin() + static_cast<std::ptrdiff_t>(SiblingIndex());
    std::unique_ptr<SceneObject> self = std::move(*here);
    siblings.erase(here);
    return self;
}

void SceneObject::SetParent(SceneObject& parent, bool keepsPlace) {
    Vector3 place = WorldPosition();
    std::unique_ptr<SceneObject> self = TakeOut();
    _parent = &parent;
    parent._children.push_back(std::move(self));
    SetScene(*parent._scene);
    MarkMoved();
    if (keepsPlace) SetWorldPosition(place);
    RefreshActivity();
}

void SceneObject::SetScene(Scene& scene) {
    _scene = &scene;
    for (auto& child : _children) child->SetScene(scene);
}

bool SceneObject::IsBelow(const SceneObject& other) const {
    const SceneObject* object = this;
    while (object && object != &other) object = object->_parent;
    return object != nullptr;
}

bool SceneObject::IsOnItsWayOut() const {
    const SceneObject* object = this;
    while (object && !object->IsLeaving) object = object->_parent;
    return object != nullptr;
}

SceneObject* SceneObject::Find(std::string_view path) {
    if (path.empty()) return this;
    size_t slash = path.find('/');
    std::string_view name = path.substr(0, slash);
    std::string_view rest = slash == path.npos ? std::string_view() : path.substr(slash + 1);
    if (name == "..") return _parent ? _parent->Find(rest) : nullptr;
    for (auto& child : _children)
        if (child->Name == name && child->GetLife())
            if (SceneObject* found = child->Find(rest)) return found;
    return nullptr;
}

Component& SceneObject::Add(const ComponentInfo& info) {
    Container::Scope scope(_container.get());
    _components.push_back(info.Make());
    Component& component = *_components.back();
    component._object = this;
    if (auto graphic = dynamic_cast<Graphic*>(&component)) _graphics.push_back(graphic);
    component.Refresh();
    return component;
}

// ---- Activity and the end

void SceneObject::SetActive(bool isActive) {
    if (_isActive == isActive) return;
    _isActive = isActive;
    RefreshActivity();
}

void SceneObject::RefreshActivity() {
    bool isActive = _isActive && !_isEnded && (_parent ? _parent->_isActiveInHierarchy : _scene->_isActivated);
    if (!GetLife() && !_isActiveInHierarchy) isActive = false;  // what is about to end doesn't wake any more
    if (isActive != _isActiveInHierarchy) {
        _isActiveInHierarchy = isActive;
        IsLeaving = false;
        // By index: hooks may add components, and may change this very object's state, which ends the walk.
        for (size_t i = 0; i < _components.size() && _isActiveInHierarchy == isActive; ++i) {
            if (!isActive) _components[i]->StopAllRoutines();
            _components[i]->Refresh();
        }
    }
    for (size_t i = 0; i < _children.size(); ++i) _children[i]->RefreshActivity();
}

void SceneObject::Destroy(float afterSeconds) {
    if (afterSeconds > 0) return _scene->GetScenes().DestroyLater(*this, afterSeconds);
    if (!GetLife()) return;
    _scene->GetScenes()._destroyed.push_back(this);
    EndHandles();
}

void SceneObject::EndHandles() {
    EndLife();
    for (auto& component : _components) component->EndLife();
    for (auto& child : _children) child->EndHandles();
}

void SceneObject::RunEnd() {
    _isEnded = true;
    RefreshActivity();
    RunDestroyHooks();
}

void SceneObject::RunDestroyHooks() {
    for (auto& component : _components)
        if (component->_isCreated)
            Guard(component->ActualInfo().Name, "OnDestroy", [&component] { component->OnDestroy(); });
    for (auto& child : _children) child->RunDestroyHooks();
}

// ---- Places

// Below an object that is marked already, all are.
void SceneObject::MarkMoved() {
    if (_hasMoved) return;
    _hasMoved = true;
    for (auto& child : _children) child->MarkMoved();
}

void SceneObject::Place() const {
    if (!_hasMoved) return;
    _hasMoved = false;
    if (!_rect) {
        _toWorld = Matrix::From(_position, _rotation, _scale);
        if (_parent && !_parent->IsWidget()) _toWorld = _parent->ToWorld() * _toWorld;
        return;
    }
    bool isInWidget = _parent && _parent->IsWidget();
    Vector2 outer = isInWidget ? _parent->Size() : Vector2();
    Vector2 spread = _rect->AnchorMax - _rect->AnchorMin;
    _size = outer * spread + _rect->SizeDelta;
    _toScreen = Affine::Move(outer * (_rect->AnchorMin + spread * _rect->Pivot) + _position.Flat());
    if (_rotation.Z != 0) _toScreen = _toScreen * Affine::Rotate(-_rotation.Z);
    if (_scale.Flat() != Vector2{1, 1}) _toScreen = _toScreen * Affine::Scale(_scale.Flat());
    _toScreen = _toScreen * Affine::Move(-(_size * _rect->Pivot));
    if (isInWidget) _toScreen = _parent->ToScreen() * _toScreen;
}

Vector2 SceneObject::Size() const {
    Place();
    return _size;
}
void SceneObject::SetSize(Vector2 size) {
    Vector2 growth = size - Size(), anchor = (_rect->AnchorMin + _rect->AnchorMax) * 0.5f;
    RectPose rect = *_rect;
    rect.SizeDelta += growth;
    SetRect(rect);
    SetPosition(_position + (rect.Pivot - anchor) * growth);
}
const Affine& SceneObject::ToScreen() const {
    Place();
    return _toScreen;
}
Rect SceneObject::ScreenArea() const { return ToScreen().Bounds({0, 0, _size.X, _size.Y}); }

const Matrix& SceneObject::ToWorld() const {
    Place();
    return _toWorld;
}
Vector3 SceneObject::WorldPosition() const {
    return IsWidget() ? ToScreen() * (Size() * _rect->Pivot) : ToWorld().Origin;
}
void SceneObject::SetWorldPosition(Vector3 position) {
    if (!IsWidget())
        return SetPosition(_parent && !_parent->IsWidget() ? _parent->ToWorld().Inverse() * position : position);
    Affine toParent = _parent && _parent->IsWidget() ? _parent->ToScreen() : Affine();
    if (toParent.Determinant() == 0) return;
    toParent = toParent.Inverse();
    SetPosition(_position + (toParent * position.Flat() - toParent * WorldPosition().Flat()));
}

}  // namespace Engine
