#include "../ErrorLines.h"
#include "engine/SceneObject.h"
#include "engine/Scenes.h"
#include "engine/widgets/Dropdown.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Toggle.h"
#include "integrations/debug/DebugPanel.h"
#include "tools/hand/Hand.h"

#include <filesystem>
#include <unistd.h>

using namespace Engine;
using namespace QXT;

namespace {

template <class T, class F>
void Use(const DebugUI& row, F use) {
    for (T* control : row.Object().GetAllBelow<T>()) use(*control);
}

// Brings each control somewhere else, and back.
void Press(const DebugUI& row) {
    if (dynamic_cast<const DebugButton*>(&row)) Use<Button>(row, [](Button& button) { button.Clicked(); });
    Use<Slider>(row, [](Slider& slider) { slider.SetValue(1 - slider.Value()); });
    for (int times = 0; times < 2; ++times) {
        Use<Toggle>(row, [](Toggle& toggle) { toggle.SetOn(!toggle.IsOn()); });
        Use<Dropdown>(row, [](Dropdown& list) { list.Choose(list.Chosen() == 0); });
    }
}

struct DebugPanelTest : testing::Test {
    std::string Data = testing::TempDir() + "debug-" + std::to_string(getpid());
    std::optional<Hand> Player{std::in_place, Hand::Setup{.Assets = SOURCE_DIR "/assets",
                                                  .Data = Data,
                                                  .Width = 360,
                                                  .Height = 640,
                                                  .SendsEvents = true,
                                                  .HasDebugPanel = true,
                                                  .HasAll = true,
                                                  .Say = [](const std::string&) {}}};
    DebugManager& Manager = Player->Pilot().Client().Get<DebugManager>();
    DebugPanel& Panel =
        *Player->Pilot().Client().Get<Scenes>().Lasting().Find("Debug Canvas/DebugPanel")->Get<DebugPanel>();

    ~DebugPanelTest() override {
        Player.reset();
        std::filesystem::remove_all(Data);
    }
    void Do(std::initializer_list<const char*> commands) {
        for (const char* command : commands) EXPECT_TRUE(Player->Do(command)) << command;
    }
    // What can be read on the rows of the tab that is shown.
    std::string Rows() {
        std::string all;
        for (const auto& row : Panel.tabObjectDict[Panel.currentTab])
            if (row) all += row->Object().GetAllBelow<Engine::Text>().back()->Value() + " ";
        return all;
    }
};

}  // namespace

TEST_F(DebugPanelTest, RowsFollowTheirValuesAndChangeThem) {
    Panel.GoToTab("Example/Debug/State");
    Do({"tap-twice DebugPanel/Show", "tap DebugInput/Input#1", "type x4y2", "key enter", "tap DebugToggle/Switch",
        "tap DebugDropdown/Choice", "tap Epic", "wait 0.5", "tap Next Rarity", "tap DebugInput/Input#2", "type !",
        "tap Panel/Back", "tap Value", "wait 0.1"});
    EXPECT_EQ(Rows(), "42 2.5 true Legendary MyName! Star ");
    Do({"back", "back", "back"});
    EXPECT_EQ(Panel.currentTab, DebugPanel::HOME);
    Do({"back"});
    EXPECT_FALSE(Panel.panelContainer->IsActive());
}

TEST_F(DebugPanelTest, EveryTabHasOneButtonOnTheOneAbove) {
    size_t before = Panel.tabObjectDict[DebugPanel::HOME].size();
    for (int times = 0; times < 2; ++times) {
        Manager.AddButton("First", "A/B", [] {});
        Manager.AddButton("Second", "A/B", [] {});
        EXPECT_EQ(Panel.tabObjectDict[DebugPanel::HOME].size(), before + 1);
        Panel.GoToTab("A");
        EXPECT_EQ(Rows(), "B ");
        Panel.GoToTab("A/B");
        EXPECT_EQ(Rows(), "First Second ");
        Manager.RemoveTab("A/B");
        EXPECT_EQ(Panel.currentTab, "A");
        EXPECT_EQ(Rows(), "");
    }
}

TEST_F(DebugPanelTest, NoRowEndsTheGame) {
    Do({"tap Gems/Plus", "wait 3"});  // the store brings rows, too
    Panel.Show(true);
    size_t pressed = 0;
    auto tabs = Panel.tabObjectDict;
    for (const auto& [tab, rows] : tabs)
        for (const auto& row : rows) {
            Panel.GoToTab(tab);
            Do({"wait 0.1"});
            Press(*row);
            Manager.Enable(true);  // one takes the panel away
            ++pressed;
        }
    EXPECT_GT(pressed, 150u);
    Do({"wait 10", "look"});
}
