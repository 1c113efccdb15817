// The small panels, popups and widgets of the main menu.

#include "DailyWorld.h"
#include "data/campaign/CampaignDataManager.h"
#include "data/events/EventDataManager.h"
#include "data/player/Landing.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerLevelUpManager.h"
#include "data/player/PlayerMemory.h"
#include "data/requests/RequestSignals.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Content.h"
#include "engine/Device.h"
#include "engine/Json.h"
#include "engine/Pointer.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/ShareSignals.h"
#include "foundation/StartupActionQueueService.h"
#include "foundation/TapAnimHandler.h"
#include "hub/EventWidgets.h"
#include "hub/SocialMediaPopupUiHandler.h"
#include "hub/campaign/BattlePopupUiHandler.h"
#include "hub/campaign/DisplayCampaignHandler.h"
#include "hub/daily/PlayerLevelUpHandler.h"
#include "records/Attachments.h"
#include "records/Records.h"
#include "records/VisualPresets.h"
#include "story/tutorial/PopupTutorialFreeplay.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/PlayerAvatarView.h"

namespace ZVK {

using Shared::CurrencyType;

struct DailyWidgetsTest : DailyWorld {
    std::string TextOf(std::string_view path) {
        SceneObject* text = Stage->Find(path);
        return text && text->IsActiveInHierarchy() ? text->Get<Text>()->Value() : "";
    }
};

TEST_F(DailyWidgetsTest, ThePanelShowsThePlayerInShort) {
    auto& panel = Build<DisplayPlayerDataHandler>("hub/player-hud");
    Hand.Wait(0.1);
    for (auto [name, shown] :
        {std::pair("", "Player"), {"Ki", "Ki"}, {"Thirteen long", "Thirteen lon"}, {"Ägäisböötchen", "Ägäisböötche"}}) {
        Player().PlayerInfo.Name = name;
        panel.DisplayPlayerData();
        EXPECT_EQ(TextOf("PlayerHud/Player/Name"), shown);
    }
    std::string hero = Player().Heroes.Heroes.front()->RosterId;
    Get<PlayerMemory>().SetPartyMember(Battle::BattleType::Campaign, {hero, "", "gone", "", "", ""});
    Get<PlayerDataManager>().AddCurrencies(CurrencyType::Gold, 1234);
    Get<SignalManager>().Fire(PlayerDataUpdatedSignal());
    EXPECT_EQ(TextOf("PlayerHud/Player/Power/Value"),
        std::to_string(Get<PlayerHeroes>().HeroFrontDetails[hero]->GetRating()));
    Hand.Wait(0.6);  // it counts up
    EXPECT_EQ(TextOf("PlayerHud/Currencies/Gold/Value"), "3234");

    // The purses above other screens follow every reward, too.
    Build<DisplayPlayerCurrenciesHandler>("hub/purses");
    Hand.Wait(0.1);
    Get<PlayerDataManager>().AddRewards({std::make_shared<Shared::CurrencyRewardItem>(CurrencyType::Gold, 1000)});
    Hand.Wait(0.2);
    EXPECT_NE(TextOf("Purses/Gold/Value"), "4234");
    Hand.Wait(0.4);
    EXPECT_EQ(TextOf("Purses/Gold/Value"), "4234");

    auto purse = Player().Currency;  // as the server tells it
    purse.Currencies[CurrencyType::Gold] = 5230;
    Get<PlayerDataManager>().SetCurrency(purse);
    Hand.Wait(0.6);
    EXPECT_EQ(TextOf("Purses/Gold/Value"), "5230");
    EXPECT_EQ(TextOf("PlayerHud/Currencies/Gold/Value"), "5230");
}

TEST_F(DailyWidgetsTest, NobodyWearsTheFaceOfThePlayerBefore) {
    auto& avatar = Build<PlayerAvatarView>("parts/player-avatar");
    auto face = Stage->Find("Avatar/Face")->Get<Image>();
    Sprite usual = face->Shown, own = Get<Pictures>().Get("star");
    for (const char* next : {"nobody", ""}) {
        avatar.SetAvatar(own);
        EXPECT_EQ(face->Shown, own);
        avatar.SetAvatar(next);
        EXPECT_EQ(face->Shown, usual);
    }
    for (auto [isShown, count, text] : {std::tuple(true, 0, "!"), {true, 12, "12"}, {false, 3, ""}}) {
        avatar.SetNotification(isShown, count);
        EXPECT_EQ(TextOf("Avatar/Badge/Number"), text);
    }
}

TEST_F(DailyWidgetsTest, TheCampaignHasABeginningAndAnEnd) {
    auto& position = Build<DisplayCampaignHandler>("hub/landscape");
    Hand.Wait(0.1);
    std::string last = Get<CampaignDataManager>().GetChapter("1")->Segments.back()->SegmentId;
    auto before = std::to_string(std::stoi(last) - 1);
    for (auto [segment, previous, next] : {std::tuple(std::string("1"), std::string(), std::string("1-2")),
             {std::string("2"), std::string("1-1"), std::string("1-3")}, {last, "1-" + before, std::string()}}) {
        Player().Campaign.CurrentSegment = segment;
        position.DisplayCampaignInfo();
        EXPECT_EQ(TextOf("Position/Current/Ids"), "1-" + segment);
        EXPECT_EQ(TextOf("Position/PreviousIds"), previous);
        EXPECT_EQ(TextOf("Position/NextIds"), next);
    }
    EXPECT_FALSE(Hand.Find("Current/Done") || Hand.Find("Position/MoreSoon"));
    Player().Campaign.CompletedCampaign.push_back({"1", last});
    position.DisplayCampaignInfo();
    EXPECT_TRUE(Hand.Find("Current/Done") && Hand.Find("Position/MoreSoon"));
}

TEST(Episodes, HaveAPictureOfEverybodyInTheCampaign) {
    Content content({SOURCE_DIR "/assets"});
    JsonValue bundles = JsonValue::Parse(*content.Read("bundles/episodes.json"));
    auto has = [&](const char* bundle, const std::string& name) {
        return name.empty() || bundles.Find(bundle)->Find("Assets")->Find(name);
    };
    AddRecords();
    auto preset = content.Load<StoryChapterVisualPreset>("presets/chapters");
    for (const auto& [id, chapter] : preset->Chapters) {
        auto check = [&, isFirst = id == "0"](const StoryVisual& visual) {
            for (const std::string& name : {visual.Background, visual.Character})
                EXPECT_TRUE(has("episode_0", name) || (!isFirst && has("episode", name))) << id << " " << name;
        };
        check(chapter);
        for (const auto& [segment, visual] : chapter.OverrideSegments) check(visual);
    }
}

TEST_F(DailyWidgetsTest, ABattleThatDoesNotStartCanBeTriedAgain) {
    auto& popup = Build<BattlePopupUiHandler>("hub/battle-popup");
    popup.Show();
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("BattlePopup/Panel/Buttons/Battle"));
    Hand.PressBack();  // too late
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return !popup.Object().IsActive(); }));
    EXPECT_EQ(Game.Requests("GetChapterSegmentTeamPreset"), 1);

    Game.SetMood(Server::Mood::Fine);
    popup.Show();
    ASSERT_TRUE(Hand.Tap("BattlePopup/Panel/Paper/Close"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return !popup.Object().IsActive(); }));
}

TEST_F(DailyWidgetsTest, NewLevelsAreCelebratedOnceAndOnTheCampaignsTab) {
    Get<LocalSettingsUtility>().SaveTutorial(8);
    Stage->Add<StartupActionQueueService>();
    auto& popup = Build<PlayerLevelUpHandler>("daily/level-up");
    auto& player = Get<PlayerDataManager>();
    auto& landing = Get<Landing>();
    int gems = player.GetCurrency(CurrencyType::Premium);

    auto levels = std::make_shared<LevelUpAttachment>();
    levels->CurrentPlayerLevel = 3;
    for (int level : {2, 3})
        levels->LevelUpRewards[level] = {{std::make_shared<Shared::CurrencyRewardItem>(CurrencyType::Premium, level)}};
    auto reply = std::make_shared<BaseZvkResponse>();
    reply->AddAttach(levels, true);
    landing.FooterIdx = MainTabScreen::Base;
    Get<SignalManager>().Fire(ResponseReceivedSignal(reply));
    Hand.Wait(0.5);
    EXPECT_FALSE(popup.Object().IsActive());

    landing.FooterIdx = MainTabScreen::Campaign;
    popup.HoldBack(true);  // a story is played
    Get<PlayerLevelUpManager>().Refresh();
    Hand.Wait(0.5);
    EXPECT_FALSE(popup.Object().IsActive());
    popup.HoldBack(false);

    // The main menu tells of them again; twice here, but they are celebrated once.
    Get<PlayerLevelUpManager>().Refresh();
    Get<PlayerLevelUpManager>().Refresh();
    ASSERT_TRUE(Hand.WaitFor("LevelUp/Panel"));
    bool isNext = false;
    Get<SignalManager>().Fire(RegisterActionQueueSignal({&popup, [&](Callback<>) { isNext = true; }}));
    EXPECT_EQ(Hand.Find("Panel/Rewards/Slot/Root/Amount")->Get<Text>()->Value(), "5");  // both levels' gems in one cell
    EXPECT_EQ(player.GetCurrency(CurrencyType::Premium), gems + 5);
    EXPECT_EQ(player.Player().Level, 3);
    ASSERT_TRUE(Hand.Tap("LevelUp/Panel/Buttons/Close"));
    Hand.Wait(1);
    EXPECT_FALSE(popup.Object().IsActive());
    EXPECT_TRUE(isNext);
    EXPECT_EQ(player.GetCurrency(CurrencyType::Premium), gems + 5);
}

TEST_F(DailyWidgetsTest, TheServerHearsBeforeAPlayerLeavesForTheCommunity) {
    auto& popup = Build<SocialMediaPopupUiHandler>("hub/social-media");
    popup.Show();
    auto& opened = static_cast<SimulatedDevice&>(Get<Device>()).OpenedUrls;
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("SocialMedia/Panel/Discord"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_TRUE(opened.empty());
    Game.SetMood(Server::Mood::Fine);
    for (const char* place : {"Discord", "Twitter", "Facebook", "Instagram"}) {
        opened.clear();
        ASSERT_TRUE(Hand.Tap(std::string("SocialMedia/Panel/") + place));
        EXPECT_TRUE(Hand.WaitUntil([&] { return opened.size() == 1; })) << place;
    }
    ASSERT_TRUE(Hand.Tap("SocialMedia/Panel/Close"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return !popup.Object().IsActive(); }, 1));

    auto& survey = Build<QuestionairePopupUiHandler>("hub/questionnaire");
    for (const char* button : {"Close", "Open"}) {
        popup.Show();
        ASSERT_TRUE(Hand.Tap("SocialMedia/Panel/Survey"));
        ASSERT_TRUE(Hand.Tap(std::string("Questionnaire/Panel/") + button));
        EXPECT_TRUE(Hand.WaitUntil([&] { return !survey.Object().IsActive(); }));
    }
    EXPECT_TRUE(opened.back().ends_with("#survey"));
}

TEST_F(DailyWidgetsTest, EventsTellHowLongTheyLast) {
    auto& card = Build<MultipleEventItemView>("hub/event-card");
    Shared::MainEventDataModel event;
    auto time = std::make_shared<Shared::TimeAvailability>();
    event.Availability = time;
    for (auto [left, text] : {std::pair(TimeSpan::FromHours(53.5), "2 d left"), {TimeSpan::FromMinutes(61), "1 h left"},
             {TimeSpan::FromMinutes(40.5), "40 min left"}, {TimeSpan::FromSeconds(30), "40 min left"}}) {
        time->End = Get<Clock>().UtcNow() + left;
        card.Initialize(event, EventType::CommunityQuest);
        EXPECT_EQ(TextOf("Event/Time"), text);
    }
    EXPECT_EQ(TextOf("Event/Tag"), "Together");
    card.Initialize(*Get<EventDataManager>().Item("harbour-lights"), EventType::CommunityQuest);
    EXPECT_EQ(TextOf("Event/Name"), "Harbour Lights");
    EXPECT_EQ(TextOf("Event/Time"), "Open now");
}

TEST_F(DailyWidgetsTest, AnEventsNumberWaitsInAClosedTab) {
    SceneObject& tab = Stage->AddChild("Tab");
    tab.SetActive(false);
    Get<Layouts>().Build("hub/event-card", tab)->Get<MultipleEventItemView>()->SetNotification(3);
    tab.SetActive(true);
    EXPECT_EQ(TextOf("Tab/Event/Badge/Number"), "3");
}

TEST_F(DailyWidgetsTest, TheLastLessonShowsThePopupOfTheSceneThatIsThere) {
    Get<SignalManager>().Fire(DisplayTutorialPopup());  // there is none yet
    auto& popup = Build<PopupTutorialFreeplay>("hub/free-play");
    Get<SignalManager>().Fire(DisplayTutorialPopup());
    ASSERT_TRUE(Hand.Tap("FreePlay/Panel/Close"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return !popup.Object().IsActive(); }, 1));
}

TEST_F(DailyWidgetsTest, SparksFollowTheFingerButNotOntoPictures) {
    auto isShown = [&](const char* effect) { return Hand.Find(effect) != nullptr; };
    auto& pointer = Get<Pointer>();
    pointer.Press({200, 300});
    Hand.Wait(0.05);
    EXPECT_TRUE(isShown("Taps/Tap"));
    EXPECT_TRUE(isShown("Taps/Trail"));
    Get<SignalManager>().Fire(StartScreenshotSignal(""));
    EXPECT_FALSE(isShown("Taps/Tap"));
    Hand.Wait(0.5);
    EXPECT_FALSE(isShown("Taps/Trail"));
    Hand.Wait(0.7);
    EXPECT_TRUE(isShown("Taps/Trail"));
    pointer.Release({200, 300});
    Hand.Wait(1);
    EXPECT_FALSE(isShown("Taps/Trail"));
    EXPECT_FALSE(isShown("Taps/Tap"));
}

}  // namespace ZVK
