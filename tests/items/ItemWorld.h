#pragma once

#include "../shell/DailyWorld.h"
#include "data/player/DailyBonusDataManager.h"
#include "engine/widgets/Text.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PopupSignals.h"
#include "server/Tables.h"
#include "shell/hub/HubSignals.h"

namespace ZVK {

// The real client on its main menu, with a bag that a test packs.
struct ItemWorld : DailyWorld {
    using Bag = Dictionary<std::string, int32_t>;
    std::vector<std::string> Told;  // popups that the player should see

    ItemWorld(Bag bag, Dictionary<Shared::CurrencyType, int32_t> purse, Adapt adapt = {})
        : DailyWorld([=](Server::Tables& tables) {
              tables.NewPlayer.Inventory.Items = bag;
              tables.NewPlayer.Currency.Currencies = purse;
              if (adapt) adapt(tables);
          }) {}

    void SetUp() override {
        DailyWorld::SetUp();
        // Neither the daily bonus nor a lesson shall lie over the menu.
        Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
        Get<LocalSettingsUtility>().SaveTutorial(100);
        auto& signals = Get<SignalManager>();
        signals.Subscribe<ShowPopupSignal>(
            &signals, [this](const ShowPopupSignal& signal) { Told.push_back(signal.StringGroupPath); });
    }
    void Visit(MainTabScreen tab) {
        Data().FooterIdx = static_cast<int>(tab);
        Get<Scenes>().Load("Main");
        Hand.Wait(0.5);
    }
    PlayerDataManager& Data() { return Get<PlayerDataManager>(); }
    std::vector<std::string> TakeTold() { return std::exchange(Told, {}); }
    using Lines = std::vector<std::string>;

    std::vector<SceneObject*> Cells(std::string_view list) {
        std::vector<SceneObject*> cells;
        for (const auto& cell : Hand.Find(list)->Children())
            if (cell->IsActive()) cells.push_back(cell.get());
        return cells;
    }
    // The ids of all cells, each with a "!" when it has a dot.
    std::string Seen(std::string_view list) {
        std::string seen;
        for (SceneObject* cell : Cells(list))
            seen += cell->Get<InteractiveTutorialTarget>()->Id() + (cell->Find("Root/Dot")->IsActive() ? "! " : " ");
        return seen;
    }
    void TapCell(std::string_view list, std::string_view id) {
        for (SceneObject* cell : Cells(list))
            if (cell->Get<InteractiveTutorialTarget>()->Id() == id) Hand.TapAt(cell->ScreenArea().Center());
        Hand.Wait(0.4);
    }
    std::string Shown(std::string_view path) {
        SceneObject* text = Hand.Find(path);
        return text ? text->Get<Text>()->Value() : "(not there)";
    }
};

}  // namespace ZVK
