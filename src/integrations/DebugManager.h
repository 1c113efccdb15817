#pragma once

#include "engine/Container.h"

#include <string_view>

namespace QXT {

// Rows by which a developer could watch and change the services, on tabs such as "QXT/Core/Device". Services register
// them all the same, but there is no panel to show them, so all of this does nothing.
class DebugManager : public Engine::Service {
public:
    using Text = std::string_view;

    void Init() { _isInitialized = true; }
    bool IsInitialized() const { return _isInitialized; }
    void Enable(bool) {}

    // caption, tab, then the callbacks that read, write or act
    void AddButton(Text, Text, const auto&) {}
    void AddToggle(Text, Text, const auto&, const auto&) {}
    void AddSlider(Text, Text, const auto&, const auto&, float, float) {}
    void AddInput(Text, Text, const auto&, const auto&) {}
    void AddDropdown(Text, Text, const auto&, const auto&, const auto&) {}  // and the options' names
    void AddInspector(Text, Text, const auto&) {}
    void AddImageViewer(Text, Text, const auto&) {}

    void RemoveTab(Text) {}
    void GoToParentTab() {}
    void GoToHome() {}

private:
    bool _isInitialized = false;
};

}  // namespace QXT
