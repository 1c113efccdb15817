#pragma once

#include "../hub/MenuWorld.h"
#include "foundation/InteractiveTutorialTarget.h"

namespace ZVK {

// The real client on its main menu, with a bag that a test packs.
struct ItemWorld : MenuWorld {
    using Bag = Dictionary<std::string, int32_t>;

    ItemWorld(Bag bag, Dictionary<Shared::CurrencyType, int32_t> purse, Adapt adapt = {})
        : MenuWorld([=](Server::Tables& tables) {
              tables.NewPlayer.Inventory.Items = bag;
              tables.NewPlayer.Currency.Currencies = purse;
              if (adapt) adapt(tables);
          }) {}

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
};

}  // namespace ZVK
