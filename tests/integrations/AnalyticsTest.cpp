#include "../data/PlayerWorld.h"
#include "battle/view/BattleScreenSignals.h"
#include "engine/Lifecycle.h"
#include "engine/Settings.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "integrations/analytics/ApplicationUsageTimeManager.h"
#include "integrations/analytics/FtueAnalytics.h"

#include <filesystem>

using namespace ZVK;
using QXT::Vendor;

namespace {

// Writes down what each vendor is told: "Firebase shop player_id=…; ".
struct Vendors : Service, QXT::IAnalyticVendors {
    struct Link : QXT::AnalyticImplementor {
        Link(Vendors& all, Vendor name) : All(all), Name(name) {}
        using QXT::AnalyticImplementor::TrackEvent;
        void TrackEvent(const std::string& name, const EventPayload& payload) override { Note(name, payload); }
        void TrackUserProperties(const EventPayload& properties) override { Note("knows", properties); }
        void SetPlayerId(const std::string&) override { Note("player", {}); }
        void Note(const std::string& what, const EventPayload& payload) {
            if (Name == Vendor::Adjust) {
                if (std::exchange(All.IsAdjustBroken, false)) throw std::runtime_error("no network");
                return;
            }
            std::string line = std::string(NameOf(Name)) + " " + what;
            for (const auto& [key, value] : payload.GetData())
                std::visit([&](const auto& given) { line += " " + key + "=" + Format("{}", given); }, value);
            All.Heard += line + "; ";
        }
        Vendors& All;
        Vendor Name;
    };
    std::unique_ptr<QXT::AnalyticImplementor> GetVendorImplementor(Vendor vendor) override {
        bool isHere = vendor != Vendor::Engine && vendor != Vendor::GameAnalytic;
        return isHere ? std::make_unique<Link>(*this, vendor) : nullptr;
    }
    std::string Heard;
    bool IsAdjustBroken = false;
};

struct AnalyticsTest : PlayerWorld {
    AnalyticsTest() {
        Presets = [](Container& container) {
            container.Bind<Vendors, QXT::IAnalyticVendors>();
            InstallFront(container);
        };
    }
    // What came since the last time, without the player's id.
    std::string Heard() {
        App->Frame(0.01);
        std::string heard = std::exchange(Get<Vendors>().Heard, "");
        ReplaceAll(heard, Player().PlayerId(), "me");
        return heard;
    }
};

TEST_F(AnalyticsTest, EventsGoToWhomTheyAreMeantFor) {
    Login();
    Heard();
    auto& signals = Get<SignalManager>();
    auto& analytics = Get<AnalyticDataManager>();
    signals.Fire(BattleCampaignRewardAnalyticSignal(5, "Gold"));
    EXPECT_EQ(Heard(),
        "Firebase Economy_Earned earned_from=Campaign amount=5 currency=Gold player_id=me; "
        "Facebook Economy_Earned earned_from=Campaign amount=5 currency=Gold; ");
    signals.Fire(TrackAnalyticSignal("shop", {{"player_id", "you"}}));
    signals.Fire(TrackAnalyticSignal(""));
    signals.Fire(TutorialStartedSignal({{"id", 3}}));
    TrackFTUEAnalytic(analytics, TrackFTUEAnalyticSignal("ftue"));
    std::string heard = Heard();
    EXPECT_NE(heard.find("Firebase shop player_id=you; "), std::string::npos) << heard;
    EXPECT_NE(heard.find("Kelv tutorialStarted id=3; "), std::string::npos) << heard;
    EXPECT_NE(heard.find("Firebase ftue player_id=me; "), std::string::npos) << heard;
    analytics.TrackEconomySpentOn_LevelUp(Shared::CurrencyType::Gold, 7);
    EXPECT_EQ(Heard(),
        "Firebase economy_spent spent_on=LevelUp currency=Gold amount=7 player_id=me; "
        "Facebook economy_spent spent_on=LevelUp currency=Gold amount=7; ");

    // A vendor that fails stops none of the others.
    Get<Vendors>().IsAdjustBroken = true;
    ExpectErrorLine("The analytics of Adjust failed: no network");
    for (auto [chapter, segment] : {std::pair("3", "7"), {"", "7"}, {"-1", "0"}})
        analytics.SendUserPropertiesProgression(chapter, segment);
    EXPECT_EQ(Heard(),
        "Appsflyer knows campaign_progression=003-007; Kelv knows campaign_progression=003-007; "
        "Facebook knows campaign_progression=003-007; Firebase knows campaign_progression=003-007; ");
}

TEST_F(AnalyticsTest, AStepOfTheFunnelIsToldOnce) {
    DataFolder = testing::TempDir() + "funnel-" + std::to_string(getpid());
    Login();
    auto& signals = Get<SignalManager>();
    EXPECT_NE(
        Heard().find("Firebase app_launched player_id=me; Appsflyer app_launched player_id=me; "), std::string::npos);
    signals.Fire(StartTutorialSignal());
    signals.Fire(StartTutorialSignal());
    EXPECT_EQ(Heard(), "Firebase start_tutorial player_id=me; Appsflyer start_tutorial player_id=me; ");
    // Whatever happens to the game now.
    std::string key = "funnel_" + Player().PlayerId().substr(0, 12) + "_appsflyer";
    EXPECT_EQ(Settings(DataFolder).GetText(key), "app_launched,start_tutorial,");
    App = nullptr;
    std::filesystem::remove_all(DataFolder);
}

TEST_F(AnalyticsTest, ABattleIsToldWithThePlaceInTheCampaign) {
    Login();
    Heard();
    Player().Player().Campaign.CurrentChapter = "2";
    Player().Player().Campaign.CurrentSegment = "5";
    auto& signals = Get<SignalManager>();
    signals.Fire(BattleStartedSignal("", Battle::BattleType::Tower));
    EXPECT_EQ(Heard(), "Kelv battleStarted episode_id=2 chapter_id=5 mode=Tower battle_sessionid=N/A; ");
    BattleFinishedSignal finished;
    finished.BattleSessionId = "b";
    finished.BattleType = Battle::BattleType::Campaign;
    finished.Formations = {"Ember5", "", "Wisp3"};
    signals.Fire(finished);
    std::string heard = Heard();
    EXPECT_TRUE(heard.ends_with(
        "Kelv battleFinished episode_id=2 chapter_id=5 mode=Campaign battle_sessionid=b duration=0 result=false; "))
        << heard;
    EXPECT_TRUE(heard.starts_with(
        "Firebase meta_battle_campaign chapter=2 segment=5 formation_0=Ember5 formation_2=Wisp3 status=LOSE "
        "player_id=me; Firebase battle_campaign_end chapter=2 segment=5 player_id=me; "))
        << heard;
}

TEST_F(AnalyticsTest, StartsMinutesAndTheTimeOfFirstStepsAreCounted) {
    Login();
    EXPECT_EQ(Get<ApplicationUsageTimeManager>().SavedPlayTimeCount(), 1);
    auto& signals = Get<SignalManager>();
    auto& clock = static_cast<ManualClock&>(Get<Clock>());
    signals.Fire(TrackAnalyticSignal("ftue_sub", {}, true));
    Heard();
    clock.Advance(TimeSpan::FromSeconds(2.5));
    signals.Fire(TrackAnalyticSignal("ftue_sub", {}, true));
    EXPECT_EQ(Heard(), "Firebase ftue_sub duration=3 player_id=me; Kelv ftue_sub duration=3; ");
    clock.Advance(TimeSpan::FromMinutes(65));
    Get<Lifecycle>().Quitting();
    EXPECT_EQ(Get<Settings>().GetInt("playtime_duration"), 65);
}

}  // namespace
