#include "shell/Evening.h"

#include "data/player/PlayerDataManager.h"
#include "engine/Format.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"

#include <chrono>
#include <cstdio>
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
    if (_pilot.Tap("Buttons/Collect", 0)) return "Buttons/Collect";
    if (SceneObject* pointer = _pilot.Find("Dialogue/Tap")) {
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
    auto tapped = TapFirst({"Title/Tap", "Reveal/Anywhere", "SummonResult/Welcome", "AscensionResult/Panel/Done",
        "SkipWindow/Panel/Yes", "Top/Skip/Button", "FreePlay/Panel/Close", "DailyBonus/Content/Back",
        "LevelUp/Panel/Buttons/Close", "Notice/Panel/Buttons/Yes", "Question/Panel/Buttons/Yes",
        "BattlePopup/Panel/Buttons/Battle", "Victory/Continue"});
    if (tapped.empty() && _pilot.Find("Defeat/Paper/Upgrade") && !_pilot.Find("Defeat/Paper/Upgrade/Lock")) {
        tapped = TapFirst({"Defeat/Back"});
        if (!tapped.empty())
            _round = {"Tabs/Heroes", "Quests/Back", "Quests/ClaimAll", "Quests/Tabs/Campaign", "Chests/1", "Chests/2",
                "Chests/3", "Chests/4", "Quests/ClaimAll", "Tabs/Beginner", "Chests/1", "Chests/2", "Chests/3",
                "Chests/4", "Chests/5", "Quests/ClaimAll", "Quests/Button", "Income/Panel/Collect", "Screen/Chest"};
    }
    if (tapped.empty() && !_round.empty()) return MakeRound();
    if (tapped.empty()) tapped = TapFirst({"Defeat/Again", "Screen/Battle", "Tabs/Campaign"});
    if (tapped.empty()) tapped = FormParty();
    // A lesson may end on the screen that it showed.
    if (tapped.empty() && _pilot.Client().Get<Scenes>().Active()->Name() == "Main")
        tapped = TapFirst({"Panel/Close", "Close", "Back"});
    return tapped;
}

// What isn't there in a while, he passes over.
std::string Newcomer::MakeRound() {
    std::string tapped = TapFirst({_round.back()});
    if (tapped.empty() && ++_patience < 5) return TapFirst({"Panel/Close"});  // an offer lies in front
    _patience = 0;
    _round.pop_back();
    if (_round.empty()) _lessonsLeft = 36;  // six taps for each who fights
    return tapped;
}

// One hero after another, as long as he can pay.
std::string Newcomer::Train() {
    if (_lessonsLeft <= 0) return "";
    if (_pilot.Find("Main/Heroes") && !_pilot.Find("Overlay/HeroDetail")) return TapFirst({"Cards/Card"});
    if (!_pilot.Find("Overlay/HeroDetail")) return "";
    if (auto tapped = TapFirst({"Question/Panel/Buttons/No"}); !tapped.empty()) {  // he can't pay for more
        _lessonsLeft -= (_lessonsLeft - 1) % 6;
        return tapped;
    }
    --_lessonsLeft;
    if (_lessonsLeft == 0) return TapFirst({"HeroDetail/Back"});
    return TapFirst(_lessonsLeft % 6 == 0 ? std::initializer_list<const char*>{"Arrows/Right"}
                                          : std::initializer_list<const char*>{"RankUp/Panel/Buttons/Yes",
                                                "Paper/RankUp", "Paper/LevelUp", "Arrows/Right"});
}

// The list begins with the strongest. Whoever isn't among the first six makes room for them.
std::string Newcomer::FormParty() {
    SceneObject* list = _pilot.Find("SelectionFooter/Heroes/Content");
    if (!list) return "";
    auto& screen = _pilot.Client().Get<Screen>();
    std::vector<Vector2> leaving, joining;
    for (int rank = 0; const auto& box : list->Children()) {
        Vector2 place = box->ScreenArea().Center();
        const SceneObject* hit = screen.HitAt(place);
        if (!box->IsActive() || !hit || !hit->IsBelow(*box)) continue;
        bool isChosen = box->Find("Chosen")->IsActive(), isStrong = rank++ < 6;
        if (isChosen && !isStrong) leaving.push_back(place);
        if (!isChosen && isStrong) joining.push_back(place);
    }
    for (const auto& places : {leaving, joining})
        for (Vector2 place : places) _pilot.TapAt(place);
    return TapFirst({"SelectionFooter/ToBattle"});
}

std::string Newcomer::Place() {
    const Shared::PlayerCampaign& campaign = _pilot.Client().Get<PlayerDataManager>().Player().Campaign;
    return campaign.CurrentChapter + "-" + campaign.CurrentSegment;
}

bool PlayEvening(const std::function<std::unique_ptr<Application>()>& makeClient, const std::string& goal,
    const std::string& pictureFolder) {
    std::unique_ptr<Application> client;
    std::set<std::string> seen;  // a picture of each thing that he tapped, and of each battle
    std::string place, last;     // where he stands, and what he tapped there
    for (bool isFirst : {true, false}) {
        client = nullptr;  // the one before must have closed its files
        client = makeClient();
        client->Get<Scenes>().Load("Front");
        Pilot pilot(*client);
        std::string station;
        auto keepPicture = [&](const std::string& what) {
            if (!seen.insert(what).second) return;
            pilot.SavePicture(Format("{}/{:03} {}.png", pictureFolder, seen.size(), station));
        };
        Newcomer player(*client, [&] {
            auto& pointer = client->Get<Pointer>();
            if (!pointer.IsPressed()) return;
            std::string path;
            for (auto* at = client->Get<Screen>().HitAt(pointer.Place()); at; at = at->Parent()) path += at->Name + "/";
            keepPicture(path);
        });
        auto tap = [&](const char* widget) {
            for (int i = 0; i < 10000 && !(pilot.Find(widget) && !pilot.Find("Loading/Wait")); ++i) {
                client->Frame(1 / 60.0);
                std::this_thread::sleep_for(std::chrono::milliseconds(1));  // replies take real time
            }
            if (pilot.Tap(widget)) return true;
            std::printf("Tap %s: failed\n", widget);
            return false;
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
            if (player.Place() != place) std::printf("first evening, %s\n", (place = player.Place()).c_str());
            station = place + " " + client->Get<Scenes>().Active()->Name();
            std::string tapped = player.GoOn();
            idle = tapped.empty() ? idle + 1 : 0;
            if (idle == 8) keepPicture(station);
            if (idle > 300) {
                pilot.SavePicture(pictureFolder + "/stuck.png");
                std::printf("Nothing goes on here after %s\n", last.c_str());
                return false;
            }
            if (!tapped.empty() && tapped != std::exchange(last, tapped) && tapped.starts_with("Defeat/") &&
                ++defeats[place] == 10) {
                std::printf("He has lost ten times here, and goes to bed\n");
                return !place.starts_with("0-");
            }
        }
    }
    return true;
}

}  // namespace ZVK
