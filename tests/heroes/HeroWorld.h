#pragma once

#include "../hub/MenuWorld.h"
#include "data/player/PlayerHeroes.h"
#include "data/requests/FriendRequests.h"

namespace ZVK {

// The real client at a server of its own, with the heroes' tab open.
struct HeroWorld : MenuWorld {
    explicit HeroWorld(std::vector<std::pair<std::string, int>> heroes, Adapt adapt = {})
        : MenuWorld([heroes, adapt](Server::Tables& tables) {
              auto& owned = tables.NewPlayer.Heroes.Heroes;
              owned.clear();
              for (const auto& [id, level] : heroes) {
                  auto& hero = *owned.emplace_back(std::make_shared<Shared::HeroRosterData>());
                  hero.HeroId = id;
                  hero.Level = level;
              }
              if (adapt) adapt(tables);
          }) {}

    void SetUp() override {
        MenuWorld::SetUp();
        Visit();
    }
    void Visit() { MenuWorld::Visit(MainTabScreen::ZiviList); }

    // What a tap at the screen reaches is up to the pilot; lists have many cards of one name.
    SceneObject* Card(size_t place) {
        auto& cards = Hand.Find("Heroes/Scroll/Cards")->Children();
        size_t at = 0;
        for (const auto& card : cards)
            if (card->IsActive() && at++ == place) return card.get();
        return nullptr;
    }
    // On another device: this client hears nothing of it.
    void LendElsewhere(std::initializer_list<size_t> places) {
        FinishRequests(*Client);
        std::vector<std::string> ids;
        for (size_t place : places) ids.push_back(Get<PlayerHeroes>().HeroRosters()[place]->RosterId);
        Get<HeroRentalRequestManager>().UpdateLendData({Data().PlayerId(), ids}, {});
        FinishRequests(*Client);
    }
    void TapCard(size_t place) {
        Hand.TapAt(Card(place)->ScreenArea().Center());
        Hand.Wait(0.3);
    }
};

}  // namespace ZVK
