#include "integrations/debug/DebugExample.h"

#include "integrations/DebugManager.h"

#include <cstdlib>

namespace QXT {

DEFINE_COMPONENT(DebugExample, FIELDS(), EVENTS())

constexpr const char *ExampleValues = "Example/Debug/Value", *ExampleStates = "Example/Debug/State";

void DebugExample::Start() {
    _debug->Init();
    AddValues(ExampleValues);
    AddStates(ExampleStates);
}

void DebugExample::OnDestroy() {
    _debug->RemoveTab(ExampleValues);
    _debug->RemoveTab(ExampleStates);
}

void DebugExample::AddValues(const char* tab) {
    _debug->AddInspector("Integer", tab, [this] { return _number; });
    _debug->AddInspector("Float", tab, [this] { return _share; });
    _debug->AddInspector("Flag", tab, [this] { return _isOn; });
    _debug->AddInspector("Rarity", tab, [this] { return _rarity; });
    _debug->AddInspector("Name", tab, [this] { return _name; });
    _debug->AddImageViewer("Star", tab, [this] { return _pictures->Get("star"); });
}

void DebugExample::AddStates(const char* tab) {
    _debug->AddInput(
        "Integer", tab, [this] { return std::to_string(_number); },
        [this](const std::string& text) { _number = std::atoi(text.c_str()); }, InputContent::IntegerNumber);
    _debug->AddSlider("Float", tab, [this] { return _share; }, [this](float share) { _share = share; }, 0, 10);
    _debug->AddToggle("Flag", tab, [this] { return _isOn; }, [this](bool isOn) { _isOn = isOn; });
    _debug->AddDropdown(
        "Rarity", tab, [this] { return _rarity; }, [this](Rarity rarity) { _rarity = rarity; }, EnumInfoOf(Rarity()));
    _debug->AddButton(
        "Next Rarity", tab, [this] { _rarity = static_cast<Rarity>((static_cast<int>(_rarity) + 1) % 4); });
    _debug->AddInput("Name", tab, [this] { return _name; }, [this](const std::string& text) { _name = text; });
}

}  // namespace QXT
