#pragma once

#include "../hub/MenuWorld.h"
#include "data/requests/RequestSignals.h"
#include "social/SocialExtensions.h"
#include "social/friends/FriendDataManager.h"

namespace ZVK {

// The main menu of a player whom Ana and Ben have asked to be friends. Cleo asks him a minute later; Dan doesn't know
// him yet, but answers at once. Ana lends a hero.
struct SocialWorld : MenuWorld {
    int Requests = 0;  // on their way, that somebody waits for

    explicit SocialWorld(int lendingHours = 8)
        : MenuWorld([lendingHours](Server::Tables& tables) {
              tables.Settings.LendingHours = lendingHours;
              tables.Inhabitants.clear();
              for (const char* name : {"Ana", "Ben", "Cleo", "Dan"}) {
                  auto one = tables.Inhabitants.emplace_back(std::make_shared<Server::Inhabitant>());
                  one->Name = name;
                  one->FriendCode = ToUpper(name + std::string(16 - one->Name.size(), 'X'));
                  if (one->Name < "C") one->AsksAfter = 0;
              }
              tables.Inhabitants[2]->AsksAfter = 1;
              tables.Inhabitants[3]->AnswersAfter = 0;
              auto hero = std::make_shared<Shared::HeroRosterData>();
              hero->HeroId = "034";
              hero->Level = 20;
              hero->RosterId = "ana-1";
              hero->Skin = "SKN0341";
              tables.Inhabitants[0]->Guard.Heroes = {hero};
              tables.Inhabitants[0]->Lends = {hero->RosterId};
          }) {}

    void SetUp() override {
        MenuWorld::SetUp();
        Player().Campaign.ChapterId = 5;
        Player().Campaign.CurrentChapter = "5";
        auto& signals = Get<SignalManager>();
        signals.Subscribe<ConnectionStartSignal>(
            &signals, [this](const auto& started) { Requests += !started.Request->IsBackground(); });
        signals.Subscribe<ConnectionEndSignal>(
            &signals, [this](const auto& ended) { Requests -= !ended.Request->IsBackground(); });
        Visit(MainTabScreen::Campaign);
        Hand.Wait(0.3);
    }
    // Until nothing is on its way, and all is drawn.
    void Settle() {
        Hand.WaitUntil([this] { return Requests <= 0; });
        Hand.Wait(0.5);
    }
    // Those who are listed, with what their rows offer.
    std::string Listed(const std::string& list) {
        Settle();
        std::string rows;
        for (const auto& row : Hand.Find(list + "/Players/Scroll/Content")->Children()) {
            if (!row->IsActive()) continue;
            rows += row->Find("Name")->Get<Text>()->Value();
            for (const auto& button : row->Find("Buttons")->Children())
                if (button->IsActive()) rows += " " + button->Name;
            rows += "\n";
        }
        return rows;
    }
    bool TapRow(const std::string& list, const std::string& name, const std::string& part = "Name") {
        Settle();
        for (const auto& row : Hand.Find(list + "/Players/Scroll/Content")->Children())
            if (row->IsActive() && row->Find("Name")->Get<Text>()->Value() == name) {
                Hand.TapAt(row->Find(part)->ScreenArea().Center());
                return true;
            }
        return false;
    }
};

}  // namespace ZVK
