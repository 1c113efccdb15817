#include "../ErrorLines.h"
#include "data/records/Rewards.h"
#include "engine/Content.h"
#include "engine/Device.h"
#include "engine/Settings.h"
#include "foundation/ActivitySignals.h"
#include "foundation/BattleScriptSignals.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "foundation/StringCollectionService.h"

#include <gtest/gtest.h>

using namespace ZVK;

namespace {

// The services that texts need, with the game's own texts.
struct TextsTest : testing::Test {
    std::shared_ptr<Container> Services = std::make_shared<Container>();
    void SetUp() override {
        Services->Bind<Content>(
            [] { return std::make_unique<Content>(std::vector<std::string>{SOURCE_DIR "/assets"}); });
        Services->Bind<Settings>();
        Services->Bind<SimulatedDevice, Device>();
        Services->Bind<SignalManager>();
        Services->Bind<LocalizationManager>().Eager();
        Services->CreateServices();
        Services->RunInitialize();
    }
};

TEST_F(TextsTest, AShortageNamesTheFirstTwoResources) {
    using Shared::CurrencyType;
    ShowInsufficientResourcePopupSignal one(CurrencyType::Gold, {});
    EXPECT_EQ(one.StringGroupPath, "popup.insufficient_resource");
    EXPECT_EQ(one.TagDictionary.at("Resource"), "Gold");
    ShowInsufficientResourcePopupSignal three({CurrencyType::Gold, CurrencyType::Soul, CurrencyType::XP}, {},
                                              "popup.x");
    EXPECT_EQ(three.StringGroupPath, "popup.x");
    EXPECT_EQ(three.TagDictionary.at("Resource"), "Gold and Souls");
}

TEST_F(TextsTest, GroupsGiveTheirTextsAndTheCaptionsOfTheDefaultGroup) {
    StringCollectionService strings;
    StringGroupModel group = strings.GetStringGroup("popup.insufficient_resource");
    EXPECT_EQ(group.Get("header_title"), "Not enough [Resource]");
    EXPECT_EQ(group.Get("BUTTON_NO", "BUTTON_NO", "?"), "No");
    EXPECT_EQ(group.Get("BUTTON_LATER", "BUTTON_LATER", "Later"), "Later");
    ExpectErrorLine("popup.nothing");
    EXPECT_EQ(strings.GetStringGroup("popup.nothing").Get("HEADER_TITLE"), "STRING_EMPTY");
}

}  // namespace
