#pragma once

#include "../hub/MenuWorld.h"

namespace ZVK {

// A guest who has opened the settings from the main menu.
struct SettingWorld : MenuWorld {
    using MenuWorld::MenuWorld;

    void SetUp() override {
        MenuWorld::SetUp();
        Visit(MainTabScreen::Campaign);
        ASSERT_TRUE(Hand.Tap("Side/Settings"));
        ASSERT_TRUE(Hand.WaitFor("Settings/Card"));
        Hand.Wait(0.5);
    }
    // Whether something has left the screen after a moment.
    bool IsGone(std::string_view path) {
        return Hand.WaitUntil([&] { return !Hand.Find(path); }, 1);
    }
};

}  // namespace ZVK
