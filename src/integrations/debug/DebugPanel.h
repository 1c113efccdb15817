#pragma once

#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "integrations/debug/DebugUI.h"

#include <map>

namespace QXT {

// The button by which the panel comes: it can be dragged out of the way.
class DebugShowButton : public Button, public IDragTarget {
    COMPONENT(DebugShowButton, Button)
public:
    Event<Vector2> Dragged;
    void OnDrag(const PointerEvent& event) override { Dragged(event.Place); }
};

// The developers' panel: rows on tabs, which are named by their path from the home tab on, such as "QXT/Core/Device".
// Each tab has a button on the one above it. The back key leads a tab up, and from home back to the game.
class DebugPanel : public Component {
    COMPONENT(DebugPanel, Component)
public:
    static constexpr auto HOME = "__Home__";

    void Init();
    void Show(bool isShown);

    // Takes a row that stands in the tab container already.
    void AddDebugUI(DebugUI& row, const std::string& tab);
    void GoToTab(const std::string& tab);
    void GoToHome() { GoToTab(HOME); }
    void GoToParentTab();
    void ShowTab(const std::string& tab, bool isShown);
    void DeleteTab(const std::string& tab);

    void DoubleClickToShow();
    void DragShowButton(Vector2 place);

    Ref<DebugShowButton> showButton;
    Ref<SceneObject> panelContainer, backButton;
    Ref<ScrollView> tabContainer;
    Ref<Engine::Text> currentTabText;
    // By the tab's path.
    std::map<std::string, std::vector<Ref<DebugUI>>> tabObjectDict;
    std::map<std::string, Ref<DebugButton>> openTabButtonDict;
    std::map<std::string, std::string> tabParentDict;
    std::map<std::string, Ref<DebugButton>> homeDict;  // further buttons, which go with their tab
    std::string currentTab;

protected:
    void OnCreate() override;
    void LateUpdate() override;

private:
    void AddTabRecursive(const std::string& tab);
    void AddOpenTabButton(std::string_view text, const std::string& target, const std::string& source);

    DoubleClick onDoubleClick;
    BackKey _back;
    Ref<Button> _closeButton;
    Inject<DebugFactory> _factory;
    Inject<Screen> _screen;
};

// Says in a corner which kind of build this is.
class DebugProfiler : public Component {
    COMPONENT(DebugProfiler, Component)
public:
    void SetVersion(const std::string& text);

private:
    Ref<Engine::Text> _version;
};

}  // namespace QXT
