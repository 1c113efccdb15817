#include "shell/Tour.h"

#include "data/player/Landing.h"
#include "engine/Pilot.h"
#include "engine/SceneObject.h"
#include "engine/Scenes.h"
#include "hub/HubPages.h"
#include "shell/Gallery.h"

#include <cstdio>

namespace ZVK {

using namespace Engine;

namespace {

// Each picture says what is to be seen. The first step that fails says so, and ends the tour.
class Guide {
public:
    Guide(Application& client, std::string folder) : _pilot(client), _folder(std::move(folder)) {}

    Guide& Wait(std::string_view widget, double seconds = 10) {
        return Do("See", widget, [&] { return _pilot.WaitFor(widget, seconds); });
    }
    Guide& Tap(std::string_view widget) {
        return Do("Tap", widget, [&] { return _pilot.Tap(widget); });
    }
    Guide& TapFirst(int count, std::string_view list) {
        return Do("Choose from", list, [&] {
            SceneObject* found = _pilot.Find(list);
            if (!found) return false;
            for (const auto& entry : found->Children())
                if (entry->IsActive() && count-- > 0) _pilot.TapAt(entry->ScreenArea().Center());
            return count <= 0;
        });
    }
    Guide& Picture(const std::string& name) {
        std::string file = _folder + "/" + name + ".png";
        return Do("Picture", file, [&] {
            _pilot.SavePicture(file);
            std::printf("%s\n", name.c_str());
            return true;
        });
    }
    Guide& Pause(double seconds) {
        if (_isGoing) _pilot.Wait(seconds);
        return *this;
    }
    bool HasArrived() const { return _isGoing; }

private:
    template <class F>
    Guide& Do(const char* what, std::string_view whom, F step) {
        if (!_isGoing) return *this;
        _isGoing = step();
        if (!_isGoing) std::printf("%s %.*s: failed\n", what, static_cast<int>(whom.size()), whom.data());
        return *this;
    }

    Pilot _pilot;
    std::string _folder;
    bool _isGoing = true;
};

}  // namespace

bool RunTour(Application& client, const std::string& pictureFolder) {
    client.Get<Scenes>().Load("Front");
    return Guide(client, pictureFolder)
        .Tap("Title/Guest")
        .Wait("Popups/Question/Panel")
        .Pause(0.5)
        .Picture("title")
        .Tap("Question/Panel/Buttons/Yes")
        .Pause(1)
        .Picture("language")
        .Tap("Question/Panel/Buttons/Yes")
        .Wait("Title/Terms/Panel")
        .Pause(0.5)
        .Picture("terms")
        .Tap("Terms/Panel/Agree")
        .Tap("Title/Tap")
        // The first visit of a day begins with its reward.
        .Wait("DailyBonus/Content/Main")
        .Pause(1)
        .Picture("daily bonus")
        .Tap("Rows/Days/Day/Claim")
        .Tap("Reward/Panel/Buttons/Collect")
        .Wait("Campaign/Screen")
        .Pause(3)
        .Picture("main menu")
        .Tap("Screen/Battle")
        .Pause(4)
        .Picture("story")
        .Tap("Top/Skip/Button")
        .Tap("SkipWindow/Panel/Yes")
        .Tap("Reward/Panel/Buttons/Collect")
        .Wait("Campaign/Screen")
        .Pause(3)
        .Picture("after the story")
        .Tap("Screen/Battle")  // a battle this time
        .Wait("BattlePopup/Panel/Enemies")
        .Pause(1)
        .Picture("next battle")
        .Tap("BattlePopup/Panel/Buttons/Battle")
        .Pause(6)
        .Picture("formation")
        .Tap("SelectionHeader/Back")
        .Wait("Campaign/Screen")
        .Pause(2)
        .Picture("back")
        .Wait("EventOffer/Panel")
        .Pause(0.5)
        .Picture("events on offer")
        .Tap("EventOffer/Panel/Close")
        .Tap("Tabs/Heroes")
        .Wait("Main/Heroes")
        .Pause(1)
        .Picture("heroes")
        .Tap("Tabs/Base")
        .Wait("Base/Entries")
        .Pause(1)
        .Picture("base")
        .Tap("Tabs/City")
        .Wait("City/Entries")
        .Pause(1)
        .Picture("city")
        .Tap("Tabs/Campaign")
        .Wait("Campaign/Screen")
        .Pause(1)
        .Tap("Buttons/Events/Button")
        .Wait("Events/Tabs")
        .Pause(1)
        .Picture("events")
        .Tap("Events/Back")
        .Wait("Campaign/Screen")
        .Pause(1)
        .HasArrived();
}

bool VisitCity(Application& client, const std::string& pictureFolder) {
    if (!SignIn(client)) return false;
    Pilot pilot(client);
    EnterMain(pilot, MainTabScreen::City);
    return Guide(client, pictureFolder)
        .Tap("Entries/Labyrinth")
        .Wait("Panels/Heroes")
        .Pause(2)
        .Picture("labyrinth")
        .Tap("Header/Back")
        .Tap("Entries/Events")
        .Wait("Banners/Content/Banner")
        .Pause(1)
        .Picture("places to climb")
        .Tap("Banners/Content/Banner")
        .Wait("Menu/Standard/Action")
        .Pause(1)
        .Picture("tower")
        .Tap("Standard/Action")
        .Pause(1)
        .Picture("tower battle")
        .Tap("TowerBattlePopup/Panel/Paper/Close")
        .Pause(0.5)
        .Tap("Standard/Back")
        .Wait("Banners/Content/Banner")
        .Tap("Content/Banner/Event")  // only a dungeon's has it
        .Tap("Panel/Close")           // of what is told at the first visit
        .Pause(1)
        .Picture("dungeon")
        .Tap("Event/Action")
        .Tap("TowerBattlePopup/Panel/Buttons/Battle")
        .Wait("SelectionFooter/ToBattle")
        .Pause(4)
        .TapFirst(6, "SelectionFooter/Heroes/Content")
        .Pause(0.5)
        .Tap("SelectionFooter/ToBattle")
        .Pause(3)
        .Picture("dungeon battle")
        .Wait("Victory/Continue", 120)
        .Pause(3)
        .Picture("dungeon victory")
        .Tap("Victory/Continue")
        .Wait("Event/Action")
        .Pause(1)
        .Tap("Event/Back")
        .Wait("Banners/Content/Banner")
        .HasArrived();
}

}  // namespace ZVK
