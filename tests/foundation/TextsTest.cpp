#include "../ErrorLines.h"
#include "engine/Content.h"
#include "engine/Device.h"
#include "engine/Json.h"
#include "engine/Settings.h"
#include "foundation/ActivitySignals.h"
#include "foundation/BattleScriptSignals.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "foundation/StringCollectionService.h"
#include "records/Rewards.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>
#include <set>

using namespace ZVK;

namespace {

// The services that texts need, with the game's own texts.
struct TextsTest : testing::Test {
    std::shared_ptr<Container> Services = std::make_shared<Container>();
    void SetUp() override {
        Services->Bind<Content>([] {
            return std::make_unique<Content>(std::vector<std::string>{SOURCE_DIR "/assets"});
        });
        Services->Bind<Settings>();
        Services->Bind<SimulatedDevice, Device>();
        Services->Bind<SignalManager>();
        Services->Bind<LocalizationManager>().Eager();
        Services->CreateServices();
        Services->RunInitialize();
    }
};

std::set<std::string_view> TagsOf(std::string_view text) {
    auto tags = FindMarkers(text, "");
    return {tags.begin(), tags.end()};
}

TEST_F(TextsTest, EveryTextStandsInBothLanguagesWithTheSameTags) {
    Content& content = *Services->Find<Content>();
    for (const std::string& file : content.List("texts")) {
        JsonValue texts = JsonValue::Parse(content.Read(file).value());
        ASSERT_TRUE(texts) << file;
        for (const auto& [type, ids] : texts.Members)
            for (const auto& [id, text] : ids.Members) {
                SCOPED_TRACE(type + " " + id);
                ASSERT_EQ(text.Members.size(), 2u);
                EXPECT_FALSE(text.Find("EN")->Text.empty() || text.Find("ID")->Text.empty());
                EXPECT_EQ(TagsOf(text.Find("EN")->Text), TagsOf(text.Find("ID")->Text));
            }
    }
}

TEST_F(TextsTest, EveryPopupThatCodeNamesHasTexts) {
    const std::regex key("\"((popup|tooltip|raw)\\.[a-z0-9_]+)\"");
    StringCollectionService strings;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/src")) {
        if (!file.is_regular_file()) continue;
        std::ifstream source(file.path());
        std::string text(std::istreambuf_iterator<char>(source), {});
        for (std::sregex_iterator found(text.begin(), text.end(), key), end; found != end; ++found) {
            StringGroupModel group;
            EXPECT_TRUE(strings.TryGetStringGroup((*found)[1].str(), group)) << file.path() << ": " << found->str();
        }
    }
}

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
    StringGroupModel group = strings.GetStringGroup("popup.increase_zivi_capacity");
    EXPECT_EQ(group.Get("header_title"), "More room");
    EXPECT_EQ(group.Get("BUTTON_NO", "BUTTON_NO", "?"), "No");
    EXPECT_EQ(group.Get("BUTTON_LATER", "BUTTON_LATER", "Later"), "Later");
    ExpectErrorLine("popup.nothing");
    EXPECT_EQ(strings.GetStringGroup("popup.nothing").Get("HEADER_TITLE"), "STRING_EMPTY");
}

}  // namespace
