/*
 * Builds the developer panel on demand and puts rows on its tabs. Every public Add method for a
 * row goes through AddDebugUI, which gets the panel, creates the row and files it under a tab; the
 * typed method then fills the row with its functions. Without a panel the row is null and the
 * functions are dropped. The methods for tabs, console and visibility use only what already
 * exists.
 */
#include "integrations/DebugManager.h"

#include "engine/SceneObject.h"
#include "integrations/debug/DebugExample.h"
#include "integrations/debug/DebugFactory.h"
#include "integrations/debug/DebugPanel.h"
#include "integrations/debug/DebugPluginIntegrator.h"
#include "integrations/debug/DebugUI.h"

namespace QXT {

void DebugManager::Init() {
    // The flag is set even when no panel is wanted, so IsInitialized() doesn't tell whether there
    // is one. Setting it before the canvas is built also keeps a Panel() call made meanwhile from
    // building a second one.
    if (std::exchange(_isInitialized, true) || !_hasPanel) return;
    SceneObject& canvas = _factory->CreateCanvas();
    _factory->CreateProfiler(canvas, {});
    ShowOn(canvas);
}

void DebugManager::ShowOn(SceneObject& canvas) {
    // The panel is assigned before the console and the example are added, so a row requested from
    // then on finds it. This doesn't look at _hasPanel: after a direct call, rows are accepted in
    // a client that would build no panel itself.
    _canvas = &canvas;
    _panel = _factory->CreatePanel(canvas);
    _console = _factory->CreateDebugPrefab<DebugPluginIntegrator>(canvas);
    _console->Init();
    canvas.Add<DebugExample>();
}

DebugPanel* DebugManager::Panel() {
    // Services may register rows before anyone has called Init; the first of them brings the panel
    // up.
    if (_hasPanel) Init();
    return _panel.get();
}

void DebugManager::Enable(bool isEnabled) {
    if (_canvas) _canvas->SetActive(isEnabled);
}

void DebugManager::ShowConsole(bool isShown) {
    if (_console) _console->ShowConsole(isShown);
}

// ---- Rows

Component* DebugManager::AddDebugUI(const ComponentInfo& kind, Text tab) {
    DebugPanel* panel = Panel();
    if (!panel) return nullptr;
    Component* row = _factory->CreateDebugPrefab(kind, panel->tabContainer->Content());
    // The cast is unchecked, so a kind passed here must derive from DebugUI. The tab name is
    // copied because the view may not outlive the call.
    panel->AddDebugUI(*static_cast<DebugUI*>(row), std::string(tab));
    return row;
}

void DebugManager::AddButton(Text caption, Text tab, std::function<void()> click) {
    if (auto row = AddDebugUI<DebugButton>(tab)) row->Init(caption, std::move(click));
}

void DebugManager::AddToggle(Text caption, Text tab, Getter<bool> get, Setter<bool> set) {
    if (auto row = AddDebugUI<DebugToggle>(tab)) row->Init(caption, std::move(get), std::move(set));
}

void DebugManager::AddSlider(Text caption, Text tab, Getter<float> get, Setter<float> set, float least, float most) {
    if (auto row = AddDebugUI<DebugSlider>(tab)) row->Init(caption, std::move(get), std::move(set), least, most);
}

void DebugManager::AddInput(
    Text caption, Text tab, Getter<std::string> get, Setter<const std::string&> set, InputContent content) {
    if (auto row = AddDebugUI<DebugInput>(tab)) row->Init(caption, std::move(get), std::move(set), content);
}

void DebugManager::AddDropdown(Text caption, Text tab, Getter<int32_t> get, Setter<int32_t> set,
    std::vector<std::string> options, Getter<std::vector<std::string>> getOptions) {
    // Works with places in the list, counted from 0. The template overload turns values into
    // places and back, then ends here.
    if (auto row = AddDebugUI<DebugDropdown>(tab))
        row->Init(caption, std::move(get), std::move(set), std::move(options), std::move(getOptions));
}

void DebugManager::AddTextInspector(Text caption, Text tab, Getter<std::string> get) {
    if (auto row = AddDebugUI<DebugInspector>(tab)) row->Init(caption, std::move(get));
}

void DebugManager::AddImageViewer(Text caption, Text tab, Getter<Sprite> get) {
    if (auto row = AddDebugUI<DebugImageViewer>(tab)) row->Init(caption, std::move(get));
}

// ---- Tabs

void DebugManager::RemoveTab(Text tab) {
    // Asks _panel directly instead of Panel(), so that removing a tab never builds a panel.
    if (_panel) _panel->DeleteTab(std::string(tab));
}

void DebugManager::GoToParentTab() {
    if (_panel) _panel->GoToParentTab();
}

void DebugManager::GoToHome() {
    if (_panel) _panel->GoToHome();
}

}  // namespace QXT
