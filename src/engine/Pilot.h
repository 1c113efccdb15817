#pragma once

#include "engine/Application.h"
#include "engine/SceneObject.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Text;

// Plays the client as a person would: looks at the screen, waits, taps. The off-screen tour and the tests use it.
// Widgets are named by the end of their path ("Choice/Panel/Yes"). What can't be tapped by a finger can't be tapped
// here.
class Pilot {
public:
    explicit Pilot(Application& application) : _application(application) {}

    Application& Client() { return _application; }

    // Told after every frame that the pilot lets pass.
    std::function<void()> FramePassed;

    // Everything that answers a finger now, and where to touch it.
    struct Target {
        Ref<SceneObject> Object;
        Vector2 Place;
        bool IsTapped = false, IsDragged = false;
    };
    std::vector<Target> Targets();
    // What can be read now, from the back to the front.
    std::vector<Ref<Text>> Texts();

    // The first widget on the screen whose path ends so, or null.
    SceneObject* Find(std::string_view path);
    // Frames until the condition holds. False when the time is up before.
    bool WaitUntil(const std::function<bool()>& condition, double seconds = 10);
    bool WaitFor(std::string_view path, double seconds = 10);
    // Waits for such a widget to be there with nothing in front of its middle, then presses and releases it. Drag a
    // list first to what lies further down.
    bool Tap(std::string_view path, double seconds = 10);
    void TapAt(Vector2 place);
    void Drag(Vector2 from, Vector2 to, double seconds = 0.3);
    void PressBack();
    void Type(std::string_view text);
    void Wait(double seconds);
    // What the screen shows, as a PNG. Its folder is made; throws when it can't be written.
    void SavePicture(const std::string& file);

    // Whether an object's path ends so.
    static bool EndsWith(const SceneObject& object, std::string_view path);

private:
    void Frame();
    bool IsReachable(const SceneObject& object);

    Application& _application;
};

}  // namespace Engine
