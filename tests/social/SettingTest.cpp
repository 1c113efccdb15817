#include "SettingWorld.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "engine/Device.h"
#include "engine/Display.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationManager.h"
#include "foundation/NotificationSignals.h"
#include "social/profile/ShowcaseView.h"
#include "social/settings/SettingMenuUiHandler.h"

namespace ZVK {

struct SettingTest : SettingWorld {
    ListSetting& Setting() { return Get<PlayerMemory>().Setting; }
};

TEST_F(SettingTest, ShowsTheGuestAndLeadsBackToTheCampaign) {
    EXPECT_EQ(Shown("Card/Ids/Player/Value"), "<size=20>Player ID</size>\n" + Player().PlayerId.substr(0, 6));
    EXPECT_EQ(Shown("Card/Ids/Account/Value"), "<size=20>Account</size>\nGuest");
    EXPECT_EQ(Shown("Card/Ids/TopUp/Value").size(), std::string("<size=20>Top-up ID</size>\n").size() + 6);
    EXPECT_EQ(Shown("Menu/Account/Label"), "Link account");
    EXPECT_TRUE(Hand.Find("Menu/Account/Dot"));
    EXPECT_FALSE(Hand.Find("Menu/Server")->Get<Button>()->IsInteractable());

    auto& device = dynamic_cast<SimulatedDevice&>(Get<Device>());
    ASSERT_TRUE(Hand.Tap("Menu/Support"));
    ASSERT_TRUE(Hand.Tap("Menu/Terms"));
    ASSERT_TRUE(Hand.Tap("Menu/Restore"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.deals_restore_empty"}));
    EXPECT_EQ(device.OpenedUrls, (std::vector<std::string>{
                                     "mailto:support@six-lanterns.example.org?subject=&body=",
                                     "http://127.0.0.1:8640/pages/#terms",
                                 }));

    // An account ends all of that.
    ASSERT_TRUE(Hand.Tap("Menu/Account"));
    ASSERT_TRUE(Hand.Tap("Body/Email"));
    Hand.Type("ayu@lantern.example");
    ASSERT_TRUE(Hand.Tap("Body/Password"));
    Hand.Type("seven lanterns");
    ASSERT_TRUE(Hand.Tap("Panel/New"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Shown("Menu/Account/Label") == "Account"; }));
    EXPECT_FALSE(Hand.Find("Menu/Account/Dot"));
    EXPECT_NE(Shown("Card/Ids/Account/Value"), "<size=20>Account</size>\nGuest");
    EXPECT_EQ(TakeTold(), (Lines{"popup.account_linked"}));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    Hand.PressBack();
    EXPECT_TRUE(IsGone("Settings/Card"));
    EXPECT_TRUE(Hand.Find("Side/Settings"));
    EXPECT_FALSE(Hand.Find("Side/Settings/Badge"));
}

TEST_F(SettingTest, OnlyWhatIsConfirmedHolds) {
    std::vector<NotificationType> canceled;
    auto& signals = Get<SignalManager>();
    signals.Subscribe<CancelScheduledNotificationsByTypeSignal>(
        &signals, [&](const CancelScheduledNotificationsByTypeSignal& signal) { canceled.push_back(signal.Type); });
    for (bool isConfirmed : {false, true}) {
        ASSERT_TRUE(Hand.Tap("Menu/Notifications"));
        ASSERT_TRUE(Hand.Tap("Body/Errands/Switch"));
        ASSERT_TRUE(Hand.Tap("Body/Events/Switch"));
        ASSERT_TRUE(Hand.Tap(isConfirmed ? "Notifications/Panel/Confirm" : "Notifications/Panel/Paper/Close"));
        ASSERT_TRUE(IsGone("Notifications/Panel"));
        EXPECT_EQ(Setting().NotifErrandSetting, !isConfirmed);
        EXPECT_EQ(Setting().NotifEventAnnouncementSetting, !isConfirmed);
        EXPECT_TRUE(Setting().NotifLabyrinthSetting);
    }
    EXPECT_EQ(canceled, (std::vector{NotificationType::Errand, NotificationType::EventAnnouncement}));

    struct Case {
        std::string Tile, Popup;
        bool ListSetting::* Value;
    };
    for (const Case& c : std::initializer_list<Case>{{"Power", "PowerSaving", &ListSetting::PowerSavingSetting},
             {"Illustrations", "Illustrations", &ListSetting::IllustAsIconSetting},
             {"Battles", "FasterBattles", &ListSetting::FasterBattleSetting}}) {
        bool before = Setting().*c.Value;
        std::string choice = c.Popup + "/Panel/Body/Choice/";
        for (bool isConfirmed : {false, true}) {
            ASSERT_TRUE(Hand.Tap("Menu/" + c.Tile));
            ASSERT_TRUE(Hand.WaitFor(choice + (before ? "On/On" : "Off/On"))) << c.Popup << " shows what holds";
            ASSERT_TRUE(Hand.Tap(choice + (before ? "Off" : "On")));
            ASSERT_TRUE(Hand.Tap(c.Popup + (isConfirmed ? "/Panel/Confirm" : "/Panel/Paper/Close")));
            ASSERT_TRUE(IsGone(c.Popup + "/Panel"));
            Get<PlayerMemory>().Load();  // as at the next start
            EXPECT_EQ(Setting().*c.Value, isConfirmed ? !before : before) << c.Popup;
        }
    }
    EXPECT_EQ(Get<Display>().Sharpness, 0.5f);  // which saves the most power
}

TEST_F(SettingTest, TheLanguageChangesAtOnce) {
    ASSERT_TRUE(Hand.Tap("Menu/Language"));
    ASSERT_TRUE(Hand.WaitFor("Languages/Panel/Body/Choice/EN/On"));
    ASSERT_TRUE(Hand.Tap("Choice/ID"));
    ASSERT_TRUE(Hand.Tap("Languages/Panel/Confirm"));
    ASSERT_TRUE(IsGone("Languages/Panel"));
    EXPECT_EQ(Shown("Settings/Title"), "Pengaturan");
    Get<SignalManager>().Fire(SetLanguageSignal(Language::EN));  // as at the next start
    Get<PlayerMemory>().Load();
    EXPECT_EQ(Setting().LanguageSetting, Language::ID);
}

TEST_F(SettingTest, TheBackKeyLeavesVolumesWhereTheyAre) {
    auto& audio = Get<IAudioManager>();
    for (bool byKey : {false, true}) {
        ASSERT_TRUE(Hand.Tap("Menu/Audio"));
        ASSERT_TRUE(Hand.WaitFor("Body/Music/Slider"));
        Hand.Find("Body/Music/Slider")->Get<Slider>()->SetValue(0.25f);
        EXPECT_EQ(audio.BgmVolume(), 0.25f);
        Hand.Find("Body/Effects/Slider")->Get<Slider>()->SetValue(0);
        EXPECT_EQ(audio.SfxVolume() + audio.AmbVolume(), 0);  // nothing is left to be heard
        if (byKey)
            Hand.PressBack();
        else
            ASSERT_TRUE(Hand.Tap("Volumes/Panel/Paper/Close"));
        ASSERT_TRUE(IsGone("Volumes/Panel"));
        EXPECT_EQ(audio.BgmVolume(), byKey ? 0.25f : 1);
        EXPECT_EQ(audio.AmbVolume(), byKey ? 0 : 1);
    }
}

TEST_F(SettingTest, AnswersOpenAndCloseBeforeTheirPanel) {
    ASSERT_TRUE(Hand.Tap("Menu/Questions"));
    ASSERT_TRUE(Hand.Tap("Topics/Scroll/Content/Asked/Topic"));
    ASSERT_TRUE(Hand.WaitFor("Answers/Scroll/Content/Text"));
    EXPECT_NE(Shown("Answers/Scroll/Content/Text").find("Where do I begin?"), std::string::npos);
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Settings/Card"));
    ASSERT_TRUE(Hand.Tap("Questions/Close"));
    ASSERT_TRUE(Hand.WaitFor("Topics/Scroll"));
    ASSERT_TRUE(Hand.Tap("Topics/Scroll/Content/Contact/Head"));
    EXPECT_TRUE(Hand.Find("Contact/Answer"));
    ASSERT_TRUE(Hand.Tap("Topics/Scroll/Content/Guide"));
    ASSERT_TRUE(Hand.WaitFor("Guide/Panel/Next"));
    EXPECT_FALSE(Hand.Find("Guide/Panel/Content/2"));
    struct {
        const char *Button, *Page;
    } turns[] = {{"Panel/Next", "Content/2"}, {"Panel/Next", "Content/3"}, {"Panel/Previous", "Content/2"}};
    for (const auto& turn : turns) {
        ASSERT_TRUE(Hand.Tap(turn.Button));
        EXPECT_TRUE(Hand.Find(turn.Page));
    }
    ASSERT_TRUE(Hand.Tap("Guide/Panel/Close"));
    ASSERT_TRUE(Hand.Tap("Topics/Scroll/Content/Guide"));
    ASSERT_TRUE(Hand.WaitFor("Guide/Panel/Next"));
    Hand.Wait(0.5);
    Hand.PressBack();
    EXPECT_TRUE(IsGone("Guide/Panel"));
    Hand.Wait(0.5);
    Hand.PressBack();
    EXPECT_TRUE(IsGone("Settings/Questions"));
    EXPECT_TRUE(Hand.Find("Settings/Card"));
}

TEST_F(SettingTest, ShowsSixHeroes) {
    auto& player = Get<PlayerDataManager>();
    auto& heroes = Get<PlayerHeroes>().HeroRosters();
    ASSERT_GE(heroes.size(), 6u);
    std::vector<std::string> ids, last;
    for (size_t i = 0; i < 6; ++i) ids.push_back(heroes[i]->RosterId);
    last.assign(ids.rbegin(), ids.rend());
    auto& chosen = Player().PlayerInfo.PrimeZivi;
    auto shown = [&] {
        std::vector<std::string> shown;
        for (const auto& hero : ShowcaseView::HeroesToShow(player, Get<PlayerHeroes>()))
            shown.push_back(hero->RosterId);
        return shown;
    };
    chosen.assign(last.begin(), last.begin() + 5);
    EXPECT_EQ(shown(), ids) << "five are no choice";
    chosen = last;
    EXPECT_EQ(shown(), last);
    // Whoever leaves costs the others nothing.
    Get<PlayerHeroes>().RemoveHeroDetail(last[3]);
    EXPECT_EQ(shown(), (std::vector{last[0], last[1], last[2], last[4], last[5]}));
    chosen.assign(6, "gone");
    EXPECT_EQ(shown().size(), 6u);
}

TEST(Settings, MaskEmailAddresses) {
    for (auto [address, masked] :
        std::initializer_list<std::pair<const char*, const char*>>{{"kirana@example.co.id", "ki**na@exa****.co.id"},
            {"kira@lamp.org", "k***@lam*.org"}, {"é@ab.c", "é@ab.c"}, {"kirana", "N/A"}, {"", "N/A"}})
        EXPECT_EQ(SettingMenuUiHandler::MaskEmail(address), masked);
}

}  // namespace ZVK
