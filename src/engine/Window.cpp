#include "engine/Window.h"

#include "engine/Application.h"
#include "engine/Device.h"
#include "engine/Display.h"
#include "engine/DoubleTap.h"
#include "engine/Format.h"
#include "engine/Input.h"
#include "engine/Lifecycle.h"
#include "engine/Pictures.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/SdlGraphics.h"
#include "engine/Settings.h"
#include "engine/Sound.h"
#include "engine/Time.h"

#include <SDL.h>
#include <SDL_image.h>
#include <algorithm>
#include <chrono>
#include <fstream>
#include <optional>
#include <stdexcept>
#include <thread>

namespace Engine {

namespace {

std::optional<Key> KeyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: return Key::Back;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: return Key::Enter;
        case SDLK_TAB: return Key::Tab;
        case SDLK_BACKSPACE: return Key::Erase;
        case SDLK_DELETE: return Key::Delete;
        case SDLK_LEFT: return Key::Left;
        case SDLK_RIGHT: return Key::Right;
        case SDLK_HOME: return Key::Home;
        case SDLK_END: return Key::End;
        default: return std::nullopt;
    }
}

}  // namespace

std::string EngineVersion() {
    SDL_version version;
    SDL_GetVersion(&version);
    return Format("SDL {}.{}.{}", version.major, version.minor, version.patch);
}

bool HasLittleMemory(const std::string& file) {
    std::ifstream lines(file);
    double all = 0, available = -1, amount = 0;
    for (std::string name, rest; lines >> name >> amount && std::getline(lines, rest);) {
        if (name == "MemTotal:") all = amount;
        if (name == "MemAvailable:") available = amount;
    }
    return available >= 0 && available < all / 20;
}

Window::Window(const std::string& title, const std::string& icon) {
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "x11,wayland", SDL_HINT_DEFAULT);  // not one that shows nothing
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_Rect room{0, 0, 720, 1280};
    if (SDL_Init(SDL_INIT_VIDEO) == 0) SDL_GetDisplayUsableBounds(0, &room);
    int height = std::min(room.h - 60, room.w * 16 / 9);
    _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, height * 9 / 16, height,
        SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!_window) throw std::runtime_error(std::string("No window: ") + SDL_GetError());
    if (SDL_Surface* picture = IMG_Load(icon.c_str())) {
        SDL_SetWindowIcon(_window, picture);
        SDL_FreeSurface(picture);
    }
    _graphics = std::make_shared<SdlGraphics>(_window);
    SDL_SetWindowMinimumSize(_window, 270, 480);  // the renderer may have made the window anew
}

Window::~Window() {
    _graphics.reset();
    SDL_DestroyWindow(_window);
    SDL_Quit();
}

void Window::Run(Application& application) {
    using Clock = std::chrono::steady_clock;
    auto& lifecycle = application.Get<Lifecycle>();
    auto& display = application.Get<Display>();
    auto before = Clock::now(), nextLook = before;
    bool hasLittleMemory = false;
    int loadingFrames = 0;
    Look(application);
    while (true) {
        Handle(application);
        if (lifecycle.IsQuitting()) break;
        // What is sent at a pause leaves in the next frames.
        if (_isMinimized && application.Get<Time>().Frame >= _minimizedIn + 30) {
            application.Get<Sound>().Pause();
            application.Get<Settings>().Flush();  // the system may end us without a word
            SDL_WaitEvent(nullptr);
            continue;
        }
        FollowDisplay(application);
        std::chrono::duration<double> frame(1.0 / std::max(display.FrameRate, 1));
        // The screen keeps the time itself where it is as fast as that, so wake up early enough for it.
        std::this_thread::sleep_until(before + frame * (display.WaitsForScreen ? 0.75 : 1));
        auto now = Clock::now();
        std::chrono::duration<double> passed = now - before;
        before = now;
        // Phones tell when it runs out; desktops have to be asked.
        if (now >= nextLook) {
            nextLook = now + std::chrono::seconds(5);
            if (!std::exchange(hasLittleMemory, HasLittleMemory()) && hasLittleMemory) lifecycle.LowMemory();
        }
        // Drawings are made anew for a size that stays: that takes too long while an edge is dragged.
        if (application.Get<Time>().Frame == _changedIn + 15)
            application.Get<Pictures>().SetSharpness(application.Get<Screen>().PixelsPerUnit());
        // A frame that hung, in the debugger or on a sleeping device, counts as a short one. What begins with a scene
        // would be half over before it was seen, if the time counted that the scene and its first pictures take.
        Ref<Scene> scene = application.Get<Scenes>().Active();
        application.Frame(std::min(passed.count(), loadingFrames > 0 ? 1.0 / 60 : 0.25));
        loadingFrames = application.Get<Scenes>().Active() != scene.get() ? 6 : std::max(loadingFrames - 1, 0);
    }
    lifecycle.Quitting();
}

void Window::FollowDisplay(Application& application) {
    auto& display = application.Get<Display>();
    if (display.WaitsForScreen != _waitsForScreen)
        _graphics->SetWaitsForScreen(_waitsForScreen = display.WaitsForScreen);
    if (display.Sharpness != _sharpness) Fit(application);
    // Opens the keyboard of a phone.
    bool isTyping = application.Get<Input>().TypingInto.get() != nullptr;
    if (isTyping != (SDL_IsTextInputActive() == SDL_TRUE)) isTyping ? SDL_StartTextInput() : SDL_StopTextInput();
}

// The window has another size, or is to be drawn with another share of its pixels.
void Window::Fit(Application& application) {
    _graphics->SetSharpness(_sharpness = application.Get<Display>().Sharpness);
    application.Get<Screen>().SetCanvas(_graphics->Screen());
    _changedIn = application.Get<Time>().Frame;
    Look(application);
}

void Window::Look(Application& application) {
    auto& display = application.Get<Display>();
    int number = std::max(0, SDL_GetWindowDisplayIndex(_window));
    if (SDL_DisplayMode mode; SDL_GetCurrentDisplayMode(number, &mode) == 0)
        display.Resolution = {static_cast<float>(mode.w), static_cast<float>(mode.h)};
    SDL_GetDisplayDPI(number, &display.Dpi, nullptr, nullptr);
    display.IsFullScreen = SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN;
}

Vector2 Window::ToDesign(Application& application, float x, float y) const {
    return application.Get<Screen>().ToDesign(_graphics->Screen().Size() * Vector2(x, y));
}

Vector2 Window::ToDesign(Application& application, int x, int y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(_window, &width, &height);
    return ToDesign(application, static_cast<float>(x) / static_cast<float>(width),
        static_cast<float>(y) / static_cast<float>(height));
}

void Window::Handle(Application& application) {
    auto& pointer = application.Get<Pointer>();
    auto& input = application.Get<Input>();
    auto& lifecycle = application.Get<Lifecycle>();
    SDL_Event event;
    const SDL_TouchFingerEvent& finger = event.tfinger;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT: lifecycle.Quit(); break;
            case SDL_MOUSEBUTTONDOWN:
                pointer.LoseFingers();  // X11 doesn't tell when they are lifted after a click
                if (event.button.button == SDL_BUTTON_LEFT)
                    application.Get<DoubleTap>().Press(ToDesign(application, event.button.x, event.button.y));
                break;
            case SDL_MOUSEMOTION: pointer.Move(ToDesign(application, event.motion.x, event.motion.y)); break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT)
                    pointer.Release(ToDesign(application, event.button.x, event.button.y));
                break;
            case SDL_MOUSEWHEEL: pointer.Scroll({event.wheel.preciseX, event.wheel.preciseY}); break;
            case SDL_FINGERDOWN:
                application.Get<DoubleTap>().Press(ToDesign(application, finger.x, finger.y), finger.fingerId);
                break;
            case SDL_FINGERMOTION: pointer.Move(ToDesign(application, finger.x, finger.y), finger.fingerId); break;
            case SDL_FINGERUP: pointer.Release(ToDesign(application, finger.x, finger.y), finger.fingerId); break;
            case SDL_KEYDOWN:
                if (auto key = KeyOf(event.key.keysym.sym); key && (*key != Key::Back || !event.key.repeat))
                    input.Press(*key);
                // Text comes by itself only while a field waits for it.
                if (event.key.keysym.sym == SDLK_SPACE && !event.key.repeat && !SDL_IsTextInputActive())
                    input.TextTyped(" ");
                if (event.key.keysym.sym == SDLK_v && event.key.keysym.mod & KMOD_CTRL)
                    input.TextTyped(application.Get<Device>().Paste());
                break;
            case SDL_KEYUP:
                if (auto key = KeyOf(event.key.keysym.sym)) input.Release(*key);
                break;
            case SDL_TEXTINPUT: input.TextTyped(event.text.text); break;
            case SDL_WINDOWEVENT:
                switch (event.window.event) {
                    case SDL_WINDOWEVENT_SIZE_CHANGED: Fit(application); break;
                    case SDL_WINDOWEVENT_FOCUS_GAINED: lifecycle.Focused(true); break;
                    case SDL_WINDOWEVENT_FOCUS_LOST: lifecycle.Focused(false); break;
                }
                break;
            case SDL_APP_LOWMEMORY: lifecycle.LowMemory(); break;
        }
    }
    // A maximised window is only hidden then. The flags are ahead of the events, among which a press may still wait.
    if (bool isMinimized = SDL_GetWindowFlags(_window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN);
        isMinimized != _isMinimized) {
        lifecycle.Paused(_isMinimized = isMinimized);
        _minimizedIn = application.Get<Time>().Frame;
    }
}

}  // namespace Engine
