#include "integrations/debug/DebugDefault.h"

#include "engine/Device.h"
#include "engine/Display.h"
#include "engine/Pointer.h"
#include "engine/Screen.h"
#include "integrations/AppConfig.h"
#include "integrations/DebugManager.h"
#include "integrations/GeneralUtility.h"

#include <fstream>
#include <sys/utsname.h>

namespace QXT {

namespace {

std::string SizeText(float width, float height) { return Format("{} x {}", width, height); }

utsname SystemNames() {
    utsname names{};
    uname(&names);
    return names;
}

std::string ProcessorType() {
    std::ifstream lines("/proc/cpuinfo");
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with("model name")) return line.substr(std::min(line.find(": ") + 2, line.size()));
    return SystemNames().machine;
}

}  // namespace

void DebugDefault::Init() {
    const char* tab = "QXT/Default";
    _debug->AddButton("Show Console", tab, [this] { _debug->ShowConsole(true); });
    _debug->AddButton("Disable Debug", tab, [this] { _debug->Enable(false); });
    AddCore();
    AddDevice();
    AddScreen();
}

void DebugDefault::AddCore() {
    const char *data = "QXT/Core/App Data", *config = "QXT/Core/App Config";
    const std::string& version = _app->version.buildVersion;
    _debug->AddInspector("Engine Version", data, [] { return EngineVersion(); });
    _debug->AddInspector("Target Framerate", data, [this] { return _display->FrameRate; });
    _debug->AddToggle(
        "Enable Multitouch", data, [this] { return _pointer->AreSeveralHeard; },
        [this](bool isOn) { _pointer->AreSeveralHeard = isOn; });
    _debug->AddInspector("Build Mode", config, [this] { return _app->BUILD_MODE; });
    _debug->AddInspector("Environment", config, [this] { return _app->ENVIRONMENT; });
    _debug->AddInspector("Build Version", config, [version] { return version; });
    _debug->AddInspector("App Version", config, [version] { return GameVersion::GetAppVersion(version); });
    _debug->AddInspector("Version Code", config, [version] { return GameVersion::GetVersionCode(version); });
}

void DebugDefault::AddDevice() {
    const char* tab = "QXT/Core/Device";
    _debug->AddInspector("Device Model", tab, [] { return std::string(SystemNames().machine); });
    _debug->AddInspector("Unique Identifier", tab, [this] { return _device->Id(); });
    _debug->AddInspector("OS version", tab, [] {
        utsname names = SystemNames();
        return Format("{} {}", names.sysname, names.release);
    });
    _debug->AddInspector("Processor Type", tab, [] {
        static const std::string type = ProcessorType();
        return type;
    });
    _debug->AddInspector("RAM Size", tab, [] { return GetSystemMemorySize(); });
    _debug->AddInspector("System Language", tab, [this] { return _device->Language(); });
    _debug->AddInspector("Network Reachability", tab,
        [this] { return _device->HasNetwork() ? "ReachableViaLocalAreaNetwork" : "NotReachable"; });
}

void DebugDefault::AddScreen() {
    const char* tab = "QXT/Core/Screen";
    _debug->AddInspector("Pixel", tab, [this] {
        Vector2 pixels = _graphics->Screen().Size();
        return SizeText(pixels.X, pixels.Y);
    });
    _debug->AddInspector(
        "Resolution", tab, [this] { return SizeText(_display->Resolution.X, _display->Resolution.Y); });
    _debug->AddInspector("DPI", tab, [this] { return _display->Dpi; });
    _debug->AddInspector("Is FullScreen", tab, [this] { return _display->IsFullScreen; });
    _debug->AddInspector("Safe Area", tab, [this] {
        Rect area = _screen->SafeArea();
        return SizeText(area.Width, area.Height);
    });
    for (size_t finger = 0; finger < 3; ++finger)
        _debug->AddInspector(Format("Touch {}", finger + 1), tab, [this, finger] { return TouchAt(finger); });
}

// The mouse counts as a finger.
std::string DebugDefault::TouchAt(size_t finger) const {
    const auto& fingers = _pointer->Fingers();
    if (finger >= fingers.size()) return "";
    Vector2 place = fingers[finger]->Place;
    return Format("({:.2f}, {:.2f})", place.X, place.Y);
}

}  // namespace QXT
