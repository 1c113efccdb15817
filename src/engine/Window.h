#pragma once

#include "engine/Geometry.h"

#include <memory>
#include <string>

struct SDL_Window;

namespace Engine {

class Application;
class SdlGraphics;

// Whether less than a twentieth of the device's memory is left.
bool HasLittleMemory(const std::string& file = "/proc/meminfo");

// The window on a desktop: portrait, as high as the screen allows. Its events reach the application's services.
class Window {
public:
    explicit Window(const std::string& title, const std::string& icon = {});  // a picture's file
    ~Window();
    Window(const Window&) = delete;

    const std::shared_ptr<SdlGraphics>& GetGraphics() const { return _graphics; }
    // Runs the application until it quits or the window is closed. A moment after it was minimised, everything rests.
    void Run(Application& application);

private:
    void Handle(Application& application);
    void FollowDisplay(Application& application);
    void Fit(Application& application);
    void Look(Application& application);  // at the device's screen
    Vector2 ToDesign(Application& application, int x, int y) const;
    Vector2 ToDesign(Application& application, float x, float y) const;  // from parts of the window's size

    SDL_Window* _window;
    std::shared_ptr<SdlGraphics> _graphics;
    float _sharpness = 1;
    bool _waitsForScreen = true, _isMinimized = false;
    int64_t _changedIn = 0;  // the last frame that began with another size
    int64_t _minimizedIn = 0;
};

}  // namespace Engine
