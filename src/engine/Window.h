#pragma once

#include "engine/Geometry.h"

#include <memory>
#include <string>

struct SDL_Window;

namespace Engine {

class Application;
class Graphics;

// The window on a desktop: portrait, as high as the screen allows. Its events reach the application's services.
class Window {
public:
    explicit Window(const std::string& title);
    ~Window();
    Window(const Window&) = delete;

    // Whether there is a screen to open a window on.
    static bool HasDisplay();
    std::shared_ptr<Graphics> MakeGraphics();
    // Runs the application until it quits or the window is closed.
    void Run(Application& application);

private:
    void Handle(Application& application);
    Vector2 ToDesign(Application& application, int x, int y) const;

    SDL_Window* _window;
};

}  // namespace Engine
