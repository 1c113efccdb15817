// What analytics hears of a new player, from the title until he has won his first battle.

#include "Title.h"
#include "engine/Json.h"
#include "integrations/analytics/TrialVendorSdk.h"
#include "shell/Evening.h"

#include <fstream>
#include <map>

using namespace ZVK;

namespace {

struct Events : Title {
    Events() { SendsEvents = true; }

    // What a vendor was told, in order: the names of events, and the steps of the first start. Left out are the
    // lessons' steps, the shop's, which opens whenever the server answers, and the adverts', which load meanwhile.
    std::string Told(const std::string& vendor) {
        std::string told;
        for (const std::string& line : Client->Get<QXT::TrialVendorSdk>().Lines) {
            std::string begin = vendor + " event ", step = "sub_id=ftue00-";
            if (!line.starts_with(begin) || line.find("Tutorial_Task_ID") != line.npos ||
                line.find("_id=FV2-") != line.npos || line.find("xt_Iap_") != line.npos ||
                line.find("xt.iap.") != line.npos || line.find("xt_Ads_") != line.npos ||
                line.find("xt.ads.") != line.npos)
                continue;
            size_t from = line.find(step) == line.npos ? begin.size() : line.find(step) + step.size();
            told += line.substr(from, line.find(' ', from) - from) + "\n";
        }
        return told;
    }
    // What the game's own service has accepted, and when each was told for the first time. They travel side by side.
    std::map<std::string, double> Accepted() {
        std::map<std::string, double> times;
        std::ifstream file(Folder + "/server/events.jsonl");
        for (std::string line; std::getline(file, line);)
            if (auto event = JsonValue::Parse(line)) {
                double time = event.Find("unixts")->Number;
                double& first = times.try_emplace(event.Find("name")->Text, time).first->second;
                first = std::min(first, time);
            }
        return times;
    }
};

}  // namespace

TEST_F(Events, TellTheWayToTheFirstVictory) {
    Game = std::make_unique<Server::GameServer>(Server::GameServer::Setup{
        .DataFolder = Folder + "/server", .Content = SOURCE_DIR "/assets/server", .Bundles = Shelf});
    Start();
    EnterAsGuest();
    ASSERT_TRUE(Tap("Terms/Panel/Agree"));
    ASSERT_TRUE(Tap("Title/Tap"));
    Newcomer player(*Client);
    for (int i = 0; i < 3000 && player.Place() == "0-1"; ++i) {
        for (int frame = 0; frame < 20; ++frame) Client->Frame(1 / 30.0);
        std::this_thread::sleep_for(std::chrono::milliseconds(3));
        player.GoOn();
    }
    EXPECT_EQ(Told("Firebase"), R"(Qxt_Session_FirstPlay
Qxt_Session_StartApp
Qxt_Session_Count_1
Qxt_Retention_Day_0
00_IDCheck
02_VersionCheck
03_InitPlayerData
App_Launched
Splash_Screen
05_InitMasterData
06_TapFingerPrint
Ftue_Main
Fingerprint_Click
Start_Tutorial
Battle_Campaign_Start
Meta_Battle_Campaign
Battle_Campaign_End
Economy_Earned
Economy_Earned
Economy_Earned
)");
    EXPECT_EQ(Told("Appsflyer"), R"(qxt.session.firstPlay
qxt.session.startApp
qxt.session.count.1
qxt.retention.day.0
app_launched
start_tutorial
)");

    Wait([&] { return Accepted().contains("BattleFinished"); });
    auto accepted = Accepted();
    std::string names;
    for (const auto& [name, time] : accepted) names += name + " ";
    EXPECT_EQ(names,
        "BattleFinished BattleStarted Ftue_Sub Qxt_Ads_VideoRewarded_Loaded Qxt_Ads_VideoRewarded_Requested "
        "Qxt_Iap_Initialize Qxt_Iap_InitializeSuccess Qxt_Retention_Day_0 "
        "Qxt_Session_Count_1 Qxt_Session_FirstPlay Qxt_Session_StartApp ScreenViewed TutorialCompleted TutorialStarted "
        "TutorialStepCompleted appLaunched beacon deviceInfo sdkStarted ");
    EXPECT_LT(accepted["sdkStarted"], accepted["appLaunched"]);
    EXPECT_LT(accepted["appLaunched"], accepted["BattleStarted"]);
    EXPECT_LT(accepted["BattleStarted"], accepted["BattleFinished"]);

    FinishRequests(*Client);  // the player closes the game
    EXPECT_TRUE(Told("Firebase").ends_with("Qxt_Session_FirstDuration\n"));
    EXPECT_TRUE(Accepted().contains("appBackground"));
    EXPECT_TRUE(Accepted().contains("Qxt_Session_FirstDuration"));
}
