#pragma once

#include "../shell/DailyWorld.h"
#include "data/player/DailyBonusDataManager.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PopupSignals.h"
#include "engine/widgets/Text.h"
#include "server/Tables.h"
#include "shell/hub/HubSignals.h"

namespace ZVK {

// The real client at a server of its own, with the heroes' tab open.
struct HeroWorld : DailyWorld {
    std::vector<std::string> Told;  // popups that the player should see, and other things that a test listens to

    explicit HeroWorld(std::vector<std::pair<std::string, int>> heroes, Adapt adapt = {})
        : DailyWorld([heroes, adapt](Server::Tables& tables) {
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
        DailyWorld::SetUp();
        // Neither the daily bonus nor a lesson shall lie over the screen.
        Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
        Get<LocalSettingsUtility>().SaveTutorial(100);
        auto& signals = Get<SignalManager>();
        signals.Subscribe<ShowPopupSignal>(
            &signals, [this](const ShowPopupSignal& signal) { Told.push_back(signal.StringGroupPath); });
        Visit();
    }
    void Visit() {
        Data().FooterIdx = static_cast<int>(MainTabScreen::ZiviList);
        Get<Scenes>().Load("Main");
        Hand.Wait(0.5);
    }
    PlayerDataManager& Data() { return Get<PlayerDataManager>(); }
    std::vector<std::string> TakeTold() { return std::exchange(Told, {}); }
    using Lines = std::vector<std::string>;

    // What a tap at the screen reaches is up to the pilot; lists have many cards of one name.
    SceneObject* Card(size_t place) {
        auto& cards = Hand.Find("Heroes/Scroll/Cards")->Children();
        size_t at = 0;
        for (const auto& card : cards)
            if (card->IsActive() && at++ == place) return card.get();
        return nullptr;
    }
    void TapCard(size_t place) {
        Hand.TapAt(Card(place)->ScreenArea().Center());
        Hand.Wait(0.3);
    }
    std::string Shown(std::string_view path) {
        SceneObject* text = Hand.Find(path);
        return text ? text->Get<Text>()->Value() : "(not there)";
    }
};

}  // namespace ZVK
