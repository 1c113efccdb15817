#include "shell/Evening.h"

#include "battle/BattleFormationData.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Format.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"

#include <chrono>
#include <cstdio>
#include <fstream>
#include <map>
#include <set>
#include <thread>

namespace ZVK {

using namespace Engine;

std::string Newcomer::TapFirst(std::initializer_list<const char*> widgets) {
    for (const char* widget : widgets)
        if (_pilot.Tap(widget, 0)) return widget;
    return "";
}

std::string Newcomer::GoOn() {
    SceneObject* pointer = _pilot.Find("Dialogue/Tap");
    if (_pilot.Tap("Buttons/Collect", 0)) return "Buttons/Collect";
    if (pointer) {
        _pilot.TapAt({pointer->WorldPosition().X, pointer->WorldPosition().Y});
        return "where the lesson points";
    }
    if (SceneObject* held = _pilot.Find("Dialogue/Hold")) {
        Vector2 place(held->WorldPosition().X, held->WorldPosition().Y);
        _pilot.Drag(place, place, 3);
        return "and held where the lesson points";
    }
    if (_pilot.Find("Dialogue/Slide")) {
        // The field keeps to the middle of the screen, whatever its shape.
        Vector2 more = (_pilot.Client().Get<Screen>().Size() - Screen::Design) * 0.5f;
        _pilot.Drag(more + Vector2(246, 490), more + Vector2(114, 455), 0.8);
        return "and dragged a hero";
    }
    if (_pilot.Find("Dialogue/Conversation") || _pilot.Find("StoryNarration") || _pilot.Find("EnemyDetail")) {
        _pilot.TapAt({360, 800});
        return "to read on";
    }
    if (!_pilot.Find("Header/Speed/Four") && _pilot.Tap("Header/Speed", 0)) return "for more speed";
    if (auto tapped = Train(); !tapped.empty()) return tapped;
    if (_pilot.Find("Defeat/Paper/Upgrade") && !_pilot.Find("Defeat/Paper/Upgrade/Lock")) _lessonsLeft = 40;
    auto tapped = TapFirst({"Title/Tap", "Reveal/Anywhere", "SummonResult/Welcome", "AscensionResult/Panel/Done",
        "SkipWindow/Panel/Yes", "Top/Skip/Button", "FreePlay/Panel/Close", "DailyBonus/Content/Back",
        "LevelUp/Panel/Buttons/Close", "Notice/Panel/Buttons/Yes", "Question/Panel/Buttons/Yes",
        "BattlePopup/Panel/Buttons/Battle", "Victory/Continue",
        _lessonsLeft > 0 ? "Defeat/Paper/Upgrade" : "Defeat/Again", "Screen/Battle", "Tabs/Campaign"});
    if (tapped.empty()) tapped = FormParty();
    // A lesson may end on the screen that it showed.
    if (tapped.empty() && _pilot.Client().Get<Scenes>().Active()->Name() == "Main")
        tapped = TapFirst({"Panel/Close", "Close", "Back"});
    return tapped;
}

// One hero after another, as long as he can pay.
std::string Newcomer::Train() {
    if (_lessonsLeft <= 0) return "";
    if (_pilot.Find("Main/Heroes") && !_pilot.Find("Overlay/HeroDetail")) return TapFirst({"Cards/Card"});
    if (!_pilot.Find("Overlay/HeroDetail")) return "";
    --_lessonsLeft;
    if (_lessonsLeft == 0) return TapFirst({"HeroDetail/Back"});
    return TapFirst(_lessonsLeft % 6 == 0
                        ? std::initializer_list<const char*>{"Arrows/Right"}
                        : std::initializer_list<const char*>{"Paper/RankUp", "Paper/LevelUp", "Arrows/Right"});
}

std::string Newcomer::FormParty() {
    if (_pilot.Client().Get<Battle::BattleFormationData>().PartyCount > 1)  // the lesson asks for one only
        return TapFirst({"SelectionFooter/ToBattle"});
    if (!_pilot.Tap("SelectionFooter/Filters/All", 0)) return "";
    Vector2 screen = _pilot.Client().Get<Screen>().Size();
    for (float x : {-280, -140, 0, 140, 280}) _pilot.TapAt({screen.X / 2 + x, screen.Y - 340});
    return "his heroes";
}

std::string Newcomer::Place() {
    const Shared::PlayerCampaign& campaign = _pilot.Client().Get<PlayerDataManager>().Player().Campaign;
    return campaign.CurrentChapter + "-" + campaign.CurrentSegment;
}

bool PlayEvening(const std::function<std::unique_ptr<Application>()>& makeClient, const std::string& goal,
    const std::string& pictureFolder) {
    std::unique_ptr<Application> client;
    std::set<std::string> seen;  // a picture of each place and what was done there
    for (bool isFirst : {true, false}) {
        client = nullptr;  // the one before must have closed its files
        client = makeClient();
        client->Get<Scenes>().Load("Front");
        Pilot pilot(*client);
        Newcomer player(*client);
        auto tap = [&](const char* widget) {
            std::printf("Tap %s\n", widget);
            for (int i = 0; i < 10000 && !(pilot.Find(widget) && !pilot.Find("Loading/Wait")); ++i) {
                client->Frame(1 / 60.0);
                std::this_thread::sleep_for(std::chrono::milliseconds(1));  // replies take real time
            }
            return pilot.Tap(widget);
        };
        if (isFirst) {
            if (!tap("Title/Guest") || !tap("Question/Panel/Buttons/Yes")) return false;
            pilot.Wait(1);
            if (!tap("Question/Panel/Buttons/Yes") || !tap("Terms/Panel/Agree")) return false;
        }
        if (!tap("Title/Tap")) return false;
        const std::string end = isFirst ? "0-6" : goal;
        int idle = 0, turn = 0;
        std::map<std::string, int> defeats;  // by the place
        while (player.Place() != end) {
            // Always in haste, he would leave screens again before a lesson can point on.
            for (int i = ++turn % 3 ? 0 : -60; i < 20; ++i) client->Frame(1 / 30.0);
            std::this_thread::sleep_for(std::chrono::milliseconds(3));
            std::string station = player.Place() + " " + client->Get<Scenes>().Active()->Name();
            std::string picture = client->Get<Graphics>().Capture();  // before the tap, since it may lead away
            std::string tapped = player.GoOn();
            idle = tapped.empty() ? idle + 1 : 0;
            if (!tapped.empty()) {
                std::printf("%s: tap %s\n", station.c_str(), tapped.c_str());
                std::fflush(stdout);
            }
            // Of everything he taps, and of what he watches, such as a battle.
            if ((idle == 0 || idle == 8) && seen.insert(station + tapped).second)
                std::ofstream(Format("{}/{:03} {}.png", pictureFolder, seen.size(), station), std::ios::binary)
                    << picture;
            bool isHopeless = tapped.starts_with("Defeat/") && ++defeats[station] > 60;
            if (idle > 300 || isHopeless) {
                pilot.SavePicture(pictureFolder + "/stuck.png");
                std::printf(isHopeless ? "He never wins here\n" : "Nothing goes on here\n");
                return false;
            }
        }
    }
    return true;
}

}  // namespace ZVK
