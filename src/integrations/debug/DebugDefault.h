#pragma once

#include "engine/Container.h"

#include <string>

namespace Engine {
class Device;
class Display;
class Graphics;
class Pointer;
class Screen;
}  // namespace Engine

namespace QXT {

using namespace Engine;

class DebugManager;
struct AppConfig;

// The tabs that the panel has whatever the game brings along: the build, the device and its screen.
class DebugDefault : public Service, public IInitializable {
public:
    void Initialize() override { Init(); }
    void Init();

private:
    void AddCore();
    void AddDevice();
    void AddScreen();
    std::string TouchAt(size_t finger) const;  // nothing when fewer lie on the screen

    Inject<DebugManager> _debug;
    Inject<Device> _device;
    Inject<Display> _display;
    Inject<Graphics> _graphics;
    Inject<Pointer> _pointer;
    Inject<Screen> _screen;
    Inject<const AppConfig> _app;
};

}  // namespace QXT
