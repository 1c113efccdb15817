#include "integrations/debug/DebugPanel.h"

#include "engine/Screen.h"
#include "integrations/debug/DebugFactory.h"

namespace QXT {

DEFINE_COMPONENT(DebugShowButton, FIELDS(), EVENTS())
DEFINE_COMPONENT(
    DebugPanel, FIELDS(showButton, panelContainer, backButton, tabContainer, currentTabText, _closeButton), EVENTS())
DEFINE_COMPONENT(DebugProfiler, FIELDS(_version), EVENTS())

void DebugProfiler::SetVersion(const std::string& text) { _version->SetValue(text); }

void DebugPanel::OnCreate() {
    showButton->Clicked.Add(On(&DebugPanel::DoubleClickToShow));
    showButton->Dragged.Add(On(&DebugPanel::DragShowButton));
    backButton->Get<Button>()->Clicked.Add(On(&DebugPanel::GoToParentTab));
    _closeButton->Clicked.Add(On([this] { Show(false); }));
}

void DebugPanel::Init() {
    Show(false);
    GoToHome();
}

void DebugPanel::Show(bool isShown) {
    panelContainer->SetActive(isShown);
    showButton->Object().SetActive(!isShown);
}

void DebugPanel::LateUpdate() {
    if (!_back.IsFor(*panelContainer)) return;
    if (currentTab == HOME)
        Show(false);
    else
        GoToParentTab();
}

void DebugPanel::DoubleClickToShow() {
    if (onDoubleClick.Tap()) Show(true);
}

void DebugPanel::DragShowButton(Vector2 place) {
    Vector2 screen = _screen->Size();
    showButton->Object().SetWorldPosition({std::clamp(place.X, 0.f, screen.X), std::clamp(place.Y, 0.f, screen.Y)});
}

// ---- Tabs

void DebugPanel::AddDebugUI(DebugUI& row, const std::string& tab) {
    AddTabRecursive(tab);
    row.Object().SetActive(tab == currentTab);
    tabObjectDict[tab].push_back(&row);
}

void DebugPanel::AddTabRecursive(const std::string& tab) {
    if (tab == HOME) return;
    size_t slash = tab.rfind('/');
    std::string parent = slash == tab.npos ? HOME : tab.substr(0, slash);
    AddOpenTabButton(std::string_view(tab).substr(slash + 1), tab, parent);
    AddTabRecursive(parent);
}

void DebugPanel::AddOpenTabButton(std::string_view text, const std::string& target, const std::string& source) {
    if (openTabButtonDict[target]) return;
    auto button = _factory->CreateDebugPrefab<DebugButton>(tabContainer->Content());
    button->Init(text, [this, target] { GoToTab(target); });
    button->Object().SetActive(source == currentTab);
    tabObjectDict[source].push_back(button);
    tabParentDict[target] = source;
    openTabButtonDict[target] = button;
}

void DebugPanel::GoToTab(const std::string& tab) {
    if (tab == currentTab) return;
    std::string next = tab;  // it may be the name that is about to change
    ShowTab(currentTab, false);
    ShowTab(next, true);
    currentTab = next;
    currentTabText->SetValue(currentTab == HOME ? "Home" : currentTab);
    backButton->SetActive(currentTab != HOME);
    tabContainer->SetVerticalPosition(1);
}

void DebugPanel::GoToParentTab() {
    if (auto parent = tabParentDict.find(currentTab); parent != tabParentDict.end()) GoToTab(parent->second);
}

void DebugPanel::ShowTab(const std::string& tab, bool isShown) {
    for (const auto& row : tabObjectDict[tab])
        if (row) row->Object().SetActive(isShown);
}

// Its parent stays known, so that whoever looks at a tab below it still finds the way up.
void DebugPanel::DeleteTab(const std::string& tab) {
    for (const auto& row : tabObjectDict[tab])
        if (row) row->Object().Destroy();
    tabObjectDict.erase(tab);
    for (auto* buttons : {&openTabButtonDict, &homeDict}) {
        if (auto button = (*buttons)[tab]) button->Object().Destroy();
        buttons->erase(tab);
    }
    for (auto& [path, rows] : tabObjectDict) std::erase_if(rows, [](const auto& row) { return !row; });
    if (tab == currentTab) GoToParentTab();
}

}  // namespace QXT
