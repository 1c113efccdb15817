#pragma once

#include "engine/Component.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Graphic;
class JsonValue;

// The part of a layout file that an object was built from, kept so that a copy of it can be made anew.
struct LayoutSource {
    std::shared_ptr<const JsonValue> File;
    const JsonValue* Node;
    std::string Path;
};

// How a widget's rectangle hangs in its parent's: its edges are `AnchorMin` and `AnchorMax` (parts of the parent's
// size, 0;0 is the upper left corner), moved apart by `SizeDelta`. The pivot, a part of its own size, stands off the
// point between the anchors by the object's position.
struct RectPose {
    Vector2 AnchorMin{0.5f, 0.5f}, AnchorMax{0.5f, 0.5f}, Pivot{0.5f, 0.5f}, SizeDelta;
    RECORD(RectPose, AnchorMin, AnchorMax, Pivot, SizeDelta)
    bool operator==(const RectPose&) const = default;
};

// An object in a scene: a name, a place, a parent and children, and the components that make it something.
//
// Widgets have a `RectPose` and stand on a screen of design pixels, y running downwards; everything else stands in the
// world, whose y runs upwards and whose z runs away from the camera. Rotations are in degrees.
//
// A parent owns its children. `Destroy` empties every `Ref` at once; hooks run and memory goes at the end of the frame,
// so an object may destroy itself in its own click.
class SceneObject final : public Owner {
public:
    std::string Name;
    std::string Tag;
    uint8_t Layer = 0;       // one of 32, which cameras show or leave out
    float Opacity = 1;       // of itself with everything below it
    float DrawnScale = 1;    // likewise, for the eye alone: a button that gives way stays as large for the finger
    bool IsLeaving = false;  // likewise, until it is gone: it catches pointers, but hands them to nobody
    std::unique_ptr<LayoutSource> Source;

    Scene& GetScene() const { return *_scene; }
    bool OutlivesScenes() const;  // every load of another one, as the standard popups do

    SceneObject* Parent() const { return _parent; }
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return _children; }
    SceneObject& AddChild(std::string name);  // a widget when this is one
    // Keeps its place on the screen or in the world, or else its pose in the parent.
    void SetParent(SceneObject& parent, bool keepsPlace = true);
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);  // higher ones are drawn over lower ones
    void MoveToFront() { SetSiblingIndex(static_cast<size_t>(-1)); }

    bool IsBelow(const SceneObject& other) const;
    bool IsOnItsWayOut() const;  // by itself, or with what it stands in

    // A child by path, such as "Panel/Title", inactive ones too. An empty path is the object itself, ".." its parent.
    SceneObject* Find(std::string_view path);
    template <class T>
    T* Get() const;
    template <class T>
    std::vector<T*> GetAllBelow() const;  // on itself and below, inactive ones too
    template <class T>
    T* GetAbove() const;  // on itself or the nearest parent that has one
    template <class T>
    T& Add() {
        return static_cast<T&>(Add(T::Info()));
    }
    Component& Add(const ComponentInfo& info);
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }
    const std::vector<Graphic*>& Graphics() const { return _graphics; }  // those of them that draw

    bool IsActive() const { return _isActive; }                        // itself
    bool IsActiveInHierarchy() const { return _isActiveInHierarchy; }  // with all its parents
    void SetActive(bool isActive);
    void Destroy(float afterSeconds = 0);

    // In the parent: for widgets the distance in design pixels from the anchors.
    Vector3 Position() const { return _position; }
    Vector3 Rotation() const { return _rotation; }
    Vector3 Scale() const { return _scale; }
    void SetPosition(Vector3 position) { Change(_position, position); }
    void SetRotation(Vector3 degrees) { Change(_rotation, degrees); }
    void SetScale(Vector3 scale) { Change(_scale, scale); }

    // Widgets only.
    bool IsWidget() const { return _rect != nullptr; }
    const RectPose& GetRect() const { return *_rect; }
    void SetRect(const RectPose& rect) { Change(*_rect, rect); }
    Vector2 Size() const;            // in design pixels
    void SetSize(Vector2 size);      // whatever its anchors are; the anchored corner or side stays where it is
    const Affine& ToScreen() const;  // from its own upper left corner to the screen's design pixels
    Rect ScreenArea() const;         // the upright rectangle that it covers there

    const Matrix& ToWorld() const;  // things in the world only

    // Whatever its parents are: in the world, or for a widget where its pivot stands on the screen.
    Vector3 WorldPosition() const;
    void SetWorldPosition(Vector3 position);

private:
    friend class Component;
    friend class Scene;
    friend class Scenes;

    SceneObject(Scene& scene, SceneObject* parent, std::string name, bool isWidget);
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
    std::unique_ptr<SceneObject> TakeOut();
    void SetScene(Scene& scene);
    void RefreshActivity();
    void EndHandles();
    void RunEnd();
    void RunDestroyHooks();
    template <class T>
    void Change(T& pose, const T& next) {
        if (pose == next) return;
        pose = next;
        MarkMoved();
    }
    void MarkMoved();
    void Place() const;

    Scene* _scene;
    std::shared_ptr<Container> _container;  // of the scene it was made in, which filled its components
    SceneObject* _parent;
    std::vector<std::unique_ptr<SceneObject>> _children;
    std::vector<std::unique_ptr<Component>> _components;
    std::vector<Graphic*> _graphics;
    bool _isActive = true, _isActiveInHierarchy = false;
    bool _isEnded = false;  // its last hooks run

    Vector3 _position, _rotation, _scale{1, 1, 1};
    std::unique_ptr<RectPose> _rect;
    // Worked out when asked for, after it or a parent has moved.
    mutable bool _hasMoved = true;
    mutable Vector2 _size;
    mutable Affine _toScreen;
    mutable Matrix _toWorld;
};

template <class T>
T* SceneObject::Get() const {
    for (const auto& component : _components)
        if (T* found = dynamic_cast<T*>(component.get())) return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAllBelow() const {
    std::vector<T*> found;
    for (const auto& component : _components)
        if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    for (const auto& child : _children)
        for (T* match : child->template GetAllBelow<T>()) found.push_back(match);
    return found;
}

template <class T>
T* SceneObject::GetAbove() const {
    for (const SceneObject* object = this; object; object = object->_parent)
        if (T* found = object->Get<T>()) return found;
    return nullptr;
}

namespace Detail {
template <class T>
T* FindOn(SceneObject& object) {
    if constexpr (std::is_same_v<T, SceneObject>)
        return &object;
    else
        return object.Get<T>();
}
}  // namespace Detail

}  // namespace Engine
