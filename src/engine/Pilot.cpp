#include "engine/Pilot.h"

#include "engine/Input.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"

#include <fstream>

namespace Engine {

namespace {

bool EndsWith(const SceneObject& object, std::string_view path) {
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

template <class F>
SceneObject* FindBelow(SceneObject& object, std::string_view path, const F& suits) {
    if (!object.IsActiveInHierarchy()) return nullptr;
    if (EndsWith(object, path) && suits(object)) return &object;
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

}  // namespace

SceneObject* Pilot::Find(std::string_view path) {
    return FindIn(_application.Get<Scenes>(), path, [](const SceneObject&) { return true; });
}

bool Pilot::WaitUntil(const std::function<bool()>& condition, double seconds) {
    for (double waited = 0; !condition(); waited += 1 / 60.0) {
        if (waited >= seconds) return false;
        _application.Frame(1 / 60.0);
    }
    return true;
}

bool Pilot::WaitFor(std::string_view path, double seconds) {
    return WaitUntil([&] { return Find(path) != nullptr; }, seconds);
}

bool Pilot::IsReachable(const SceneObject& object) {
    const SceneObject* hit = _application.Get<Screen>().HitAt(object.ScreenArea().Center());
    for (const SceneObject* around = hit; around; around = around->Parent())
        if (around->IsLeaving) return false;
    return hit && (hit->IsBelow(object) || object.IsBelow(*hit));
}

bool Pilot::Tap(std::string_view path, double seconds) {
    SceneObject* target = nullptr;
    auto look = [&] {
        auto isReachable = [this](const SceneObject& object) { return IsReachable(object); };
        return (target = FindIn(_application.Get<Scenes>(), path, isReachable)) != nullptr;
    };
    if (!WaitUntil(look, seconds)) return false;
    TapAt(target->ScreenArea().Center());
    return true;
}

void Pilot::TapAt(Vector2 place) {
    auto& pointer = _application.Get<Pointer>();
    pointer.Press(place);
    _application.Frame(1 / 60.0);
    _application.Frame(1 / 60.0);
    pointer.Release(place);
    _application.Frame(1 / 60.0);
}

void Pilot::Drag(Vector2 from, Vector2 to, double seconds) {
    auto& pointer = _application.Get<Pointer>();
    pointer.Press(from);
    for (double passed = 0; passed < seconds; passed += 1 / 60.0) {
        pointer.Move(from + (to - from) * static_cast<float>(passed / seconds));
        _application.Frame(1 / 60.0);
    }
    pointer.Release(to);
    _application.Frame(1 / 60.0);
}

void Pilot::PressBack() {
    auto& input = _application.Get<Input>();
    input.Press(Key::Back);
    input.Release(Key::Back);
    _application.Frame(1 / 60.0);
}

void Pilot::Type(std::string_view text) {
    _application.Get<Input>().TextTyped(text);
    _application.Frame(1 / 60.0);
}

void Pilot::SavePicture(const std::string& file) {
    std::ofstream(file, std::ios::binary) << _application.Get<Graphics>().Capture();
}

}  // namespace Engine
