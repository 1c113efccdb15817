#include "engine/Pilot.h"

#include "engine/Camera.h"
#include "engine/DoubleTap.h"
#include "engine/Graphic.h"
#include "engine/Input.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/TriggerBox.h"
#include "engine/widgets/Mask.h"
#include "engine/widgets/Text.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <stdexcept>

namespace Engine {

namespace {

template <class F>
SceneObject* FindBelow(SceneObject& object, std::string_view path, const F& suits) {
    if (!object.IsActiveInHierarchy()) return nullptr;
    if (Pilot::EndsWith(object, path) && suits(object)) return &object;
    for (const auto& child : object.Children())
        if (SceneObject* found = FindBelow(*child, path, suits)) return found;
    return nullptr;
}

template <class F>
SceneObject* FindIn(Scenes& scenes, std::string_view path, const F& suits) {
    for (auto& root : scenes.Lasting().Roots())
        if (SceneObject* found = FindBelow(*root, path, suits)) return found;
    for (Scene* scene : scenes.All())
        for (auto& root : scene->Roots())
            if (SceneObject* found = FindBelow(*root, path, suits)) return found;
    return nullptr;
}

template <class F>
void VisitBelow(SceneObject& object, const F& visit) {
    if (!object.IsActiveInHierarchy()) return;
    visit(object);
    for (const auto& child : object.Children()) VisitBelow(*child, visit);
}

template <class F>
void VisitAll(Scenes& scenes, const F& visit) {
    for (Scene* scene : scenes.All())
        for (auto& root : scene->Roots()) VisitBelow(*root, visit);
    for (auto& root : scenes.Lasting().Roots()) VisitBelow(*root, visit);
}

// The middle first, then places all over it, since something may lie over a part.
template <class F>
void TryPlaces(const Rect& area, const F& isRight) {
    if (area.Width <= 0 || area.Height <= 0 || isRight(area.Center())) return;
    for (float y : {0.5f, 0.1f, 0.9f, 0.3f, 0.7f})
        for (float x : {0.5f, 0.1f, 0.9f, 0.3f, 0.7f})
            if (isRight({area.X + x * area.Width, area.Y + y * area.Height})) return;
}

// Whether all that stands around a widget lets its middle be seen.
bool IsShown(const SceneObject& object, const Rect& screen) {
    Vector2 place = object.ScreenArea().Center();
    if (!screen.Contains(place)) return false;
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        if (at->Opacity <= 0 || !at->IsWidget() || at->ToScreen().Determinant() == 0) return false;
        Vector2 inside = at->ToScreen().Inverse() * place;
        for (const Graphic* graphic : at->Graphics())
            if (dynamic_cast<const Mask*>(graphic) && graphic->IsActiveAndEnabled() && !graphic->LetsThrough(inside))
                return false;
    }
    return true;
}

// Where a widget's screen lies among all others.
std::array<int, 3> PlaceOfScreen(const SceneObject& object) {
    for (const SceneObject* at = &object; at; at = at->Parent())
        if (const ScreenRoot* root = at->Get<ScreenRoot>())
            return {!root->DrawnBy, root->DrawnBy ? root->DrawnBy->Depth : 0, root->Order};
    return {};
}

// Which of two widgets that aren't below each other is drawn later.
bool IsInFront(const SceneObject& object, const SceneObject& other) {
    for (const SceneObject* at = &object; at; at = at->Parent())
        for (const SceneObject* beside = &other; beside; beside = beside->Parent())
            if (at->Parent() && at->Parent() == beside->Parent()) return at->SiblingIndex() > beside->SiblingIndex();
    return PlaceOfScreen(object) >= PlaceOfScreen(other);
}

}  // namespace

bool Pilot::EndsWith(const SceneObject& object, std::string_view path) {
    const SceneObject* at = &object;
    while (true) {
        size_t slash = path.rfind('/');
        if (at->Name != (slash == path.npos ? path : path.substr(slash + 1))) return false;
        if (slash == path.npos) return true;
        path = path.substr(0, slash);
        at = at->Parent();
        if (!at) return false;
    }
}

std::vector<Pilot::Target> Pilot::Targets() {
    auto& screen = _application.Get<Screen>();
    const Rect whole{0, 0, screen.Size().X, screen.Size().Y};
    std::vector<Target> targets;
    bool hasWorld = false;
    VisitAll(_application.Get<Scenes>(), [&](SceneObject& object) {
        hasWorld |= object.Get<TriggerBox>() != nullptr;
        if (!object.IsWidget()) return;
        Target target{&object};
        for (const auto& component : object.Components()) {
            if (!component->IsActiveAndEnabled()) continue;
            auto touch = [&](bool& isReached, auto find) {
                if (isReached) return;
                TryPlaces(object.ScreenArea().Intersect(whole), [&](Vector2 place) {
                    isReached = find(screen.HitAt(place)) == component.get();
                    if (isReached) target.Place = place;
                    return isReached;
                });
            };
            if (dynamic_cast<IDragTarget*>(component.get())) touch(target.IsDragged, Pointer::FindTarget<IDragTarget>);
            if (dynamic_cast<IPressTarget*>(component.get())) touch(target.IsTapped, Pointer::FindTarget<IPressTarget>);
        }
        if (target.IsTapped || target.IsDragged) targets.push_back(target);
    });
    // Things in the world have no area on the screen: it is felt all over.
    constexpr float step = 24;
    for (float y = step / 2; hasWorld && y < whole.Height; y += step)
        for (float x = step / 2; x < whole.Width; x += step) {
            Component* hit = Pointer::FindTarget<IPressTarget>(screen.HitAt({x, y}));
            if (!hit || hit->Object().IsWidget()) continue;
            if (std::ranges::find(targets, &hit->Object(), [](auto& target) { return target.Object.get(); }) ==
                targets.end())
                targets.push_back({&hit->Object(), {x, y}, true});
        }
    return targets;
}

std::vector<Ref<Text>> Pilot::Texts() {
    auto& screen = _application.Get<Screen>();
    const Rect whole{0, 0, screen.Size().X, screen.Size().Y};
    std::vector<Ref<Text>> texts;
    VisitAll(_application.Get<Scenes>(), [&](SceneObject& object) {
        if (!object.IsWidget() || !IsShown(object, whole)) return;
        Text* text = object.Get<Text>();
        if (!text || !text->IsActiveAndEnabled() || text->Value().empty()) return;
        // A popup's curtain covers it, not a button that lies over it only to be pressed.
        const SceneObject* hit = screen.HitAt(object.ScreenArea().Center());
        bool isCovered = hit && !hit->IsBelow(object) && !object.IsBelow(*hit) && IsInFront(*hit, object) &&
                         hit->Size().X >= Screen::Design.X && hit->Size().Y >= Screen::Design.Y / 2;
        if (!isCovered) texts.push_back(text);
    });
    return texts;
}

SceneObject* Pilot::Find(std::string_view path) {
    return FindIn(_application.Get<Scenes>(), path, [](const SceneObject&) { return true; });
}

bool Pilot::WaitUntil(const std::function<bool()>& condition, double seconds) {
    for (double waited = 0; !condition(); waited += 1 / 60.0) {
        if (waited >= seconds) return false;
        Frame();
    }
    return true;
}

bool Pilot::WaitFor(std::string_view path, double seconds) {
    return WaitUntil([&] { return Find(path) != nullptr; }, seconds);
}

bool Pilot::IsReachable(const SceneObject& object) {
    Vector2 middle = object.ScreenArea().Center();
    if (_application.Get<DoubleTap>().IsStray(middle)) return false;
    const SceneObject* hit = _application.Get<Screen>().HitAt(middle);
    return hit && !hit->IsOnItsWayOut() && (hit->IsBelow(object) || object.IsBelow(*hit));
}

bool Pilot::Tap(std::string_view path, double seconds) {
    _application.Get<Screen>().Arrange();  // what has just been shown has its place only then
    SceneObject* target = nullptr;
    auto look = [&] {
        auto isReachable = [this](const SceneObject& object) { return IsReachable(object); };
        return (target = FindIn(_application.Get<Scenes>(), path, isReachable)) != nullptr;
    };
    if (!WaitUntil(look, seconds)) return false;
    TapAt(target->ScreenArea().Center());
    return true;
}

void Pilot::Frame() {
    _application.Frame(1 / 60.0);
    if (FramePassed) FramePassed();
}

void Pilot::Wait(double seconds) {
    for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames) Frame();
}

void Pilot::TapAt(Vector2 place) {
    _application.Get<DoubleTap>().Press(place);
    Frame();
    Frame();
    _application.Get<Pointer>().Release(place);
    Frame();
}

void Pilot::Drag(Vector2 from, Vector2 to, double seconds) {
    auto& pointer = _application.Get<Pointer>();
    pointer.Press(from);
    for (double passed = 0; passed < seconds; passed += 1 / 60.0) {
        pointer.Move(from + (to - from) * static_cast<float>(passed / seconds));
        Frame();
    }
    pointer.Release(to);
    Frame();
}

void Pilot::PressBack() {
    auto& input = _application.Get<Input>();
    input.Press(Key::Back);
    input.Release(Key::Back);
    Frame();
}

void Pilot::Type(std::string_view text) {
    _application.Get<Input>().TextTyped(text);
    Frame();
}

void Pilot::SavePicture(const std::string& file) {
    if (auto folder = std::filesystem::path(file).parent_path(); !folder.empty())
        std::filesystem::create_directories(folder);
    if (!(std::ofstream(file, std::ios::binary) << _application.Get<Graphics>().Capture() << std::flush))
        throw std::runtime_error(file + " can't be written");
}

}  // namespace Engine
