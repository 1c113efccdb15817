#include "../hub/MenuWorld.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "foundation/LocalizationManager.h"
#include "foundation/NotificationSignals.h"
#include "integrations/NotificationManager.h"

namespace ZVK {

struct NotificationTest : MenuWorld {
    // What the device would tell, and after how many seconds.
    std::string Pending() {
        std::string all;
        for (const auto& [id, data] : Get<QXT::DesktopNotifications>().Pending)
            all += data.Title + " " + std::to_string(data.Delay) + "\n";
        return all;
    }
    template <class Signal, class... Args>
    void Tell(Args&&... args) {
        Get<SignalManager>().Fire(Signal(std::forward<Args>(args)...));
        Client->Frame(0.001);
    }
};

TEST_F(NotificationTest, RemindersFollowTheSettings) {
    Tell<CancelScheduledNotificationsSignal>();
    Tell<ScheduleNotificationsSignal>("free_diamond_unclaimed", 100);
    Tell<ScheduleNotificationsSignal>("errand_complete", 50);
    Tell<ScheduleNotificationsSignal>("free_diamond_unclaimed", 1000);
    std::string errand = Localize("NOTIFICATION_ERRAND_COMPLETE", "TITLE");
    EXPECT_EQ(Pending(), errand + " 50\nA free deal 1000\n");

    // One whose moment has passed isn't told at all.
    Tell<ScheduleNotificationsSignal>("labyrinth_reset", 1000);
    Tell<ScheduleNotificationsSignal>("labyrinth_reset", -10);
    EXPECT_EQ(Pending(), errand + " 50\nA free deal 1000\n");

    static_cast<ManualClock&>(Get<Clock>()).Advance(TimeSpan::FromSeconds(100));
    Get<PlayerMemory>().Setting.NotifErrandSetting = false;
    Tell<SetLanguageSignal>(Language::ID);
    Get<PlayerMemory>().SaveSetting();
    Client->Frame(0.001);
    EXPECT_EQ(Pending(), "Penawaran gratis 899\n");
    Tell<ScheduleNotificationsSignal>("errand_complete", 50);
    EXPECT_EQ(Pending(), "Penawaran gratis 899\n");

    Tell<SetEnableNotificationSignal>(false);
    Tell<ScheduleNotificationsSignal>("free_diamond_unclaimed", 5);
    EXPECT_EQ(Pending(), "Penawaran gratis 899\n");
    Tell<CancelScheduledNotificationsSignal>();
    EXPECT_EQ(Pending(), "");
}

TEST_F(NotificationTest, WhatHasJustFallenDueIsntToldAgain) {
    Tell<CancelScheduledNotificationsSignal>();
    Tell<ScheduleNotificationsSignal>("free_diamond_unclaimed", 100);
    static_cast<ManualClock&>(Get<Clock>()).Advance(TimeSpan::FromSeconds(100));
    Get<PlayerMemory>().SaveSetting();
    Client->Frame(0.001);
    EXPECT_EQ(Pending(), "A free deal 100\n");
}

TEST_F(NotificationTest, SomeSpeakOfAHeroWhomThePlayerHas) {
    Tell<CancelScheduledNotificationsSignal>();
    Tell<ScheduleNotificationsSignal>("login_reminder_3_days", 50, std::vector<std::string>{"nobody"});
    EXPECT_EQ(Pending(), "");
    Tell<ScheduleNotificationsSignal>("login_reminder_3_days", 50, std::vector<std::string>{"016", "050"});
    EXPECT_EQ(Pending(), "Brann has counted again 50\n");
    Tell<ScheduleNotificationsSignal>("login_reminder_3_days", 50, std::vector<std::string>{"nobody"});
    EXPECT_EQ(Pending(), "") << "he has left";
    Visit(MainTabScreen::Campaign);
    EXPECT_TRUE(Get<QXT::DesktopNotifications>().Pending.contains(1202)) << "with everybody's first heroes";
}

TEST_F(NotificationTest, NobodyIsRemindedOfAnothersHeroes) {
    Tell<ScheduleNotificationsSignal>("errand_complete", 50);
    EXPECT_NE(Pending(), "");
    auto other = std::make_shared<Shared::PlayerDataModel>(Data().Player());
    other->PlayerId = "another";
    other->Heroes.Heroes.clear();
    Data().ReloadData(other);
    Get<PlayerMemory>().SaveSetting();  // which tells all anew
    Client->Frame(0.001);
    EXPECT_EQ(Pending(), "");
    EXPECT_TRUE(Get<PlayerHeroes>().HeroFrontDetails.empty());
}

}  // namespace ZVK
