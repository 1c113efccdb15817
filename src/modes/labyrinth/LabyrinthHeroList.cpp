#include "modes/labyrinth/LabyrinthHeroList.h"

#include "data/player/PlayerHeroes.h"
#include "engine/Log.h"
#include "engine/widgets/LongList.h"
#include "engine/widgets/ProgressBar.h"
#include "foundation/GameState.h"
#include "foundation/WhileShown.h"
#include "modes/labyrinth/LabyrinthDataManager.h"
#include "views/ZiviListView.h"

#include <algorithm>
#include <tuple>

namespace ZVK {

DEFINE_COMPONENT(LabyrinthHeroView, FIELDS(_card, _health, _energy), EVENTS())
DEFINE_COMPONENT(LabyrinthHeroList, FIELDS(_rows, _nobody), EVENTS())

void LabyrinthHeroView::Show(const Shared::HeroRosterData& hero, float healthRatio, float energyRatio) {
    _card->Init(hero);
    _card->BarRoot->SetActive(true);
    _health->SetValue(healthRatio);
    _energy->SetValue(energyRatio);
    if (healthRatio <= 0) _card->SetColorDark();
}

void LabyrinthHeroList::OnCreate() {
    _rows->SetFill(On([this](SceneObject& row, size_t place) { Fill(row, place); }));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] {
        if (_suits) Fill();
    });
}

void LabyrinthHeroList::Show(std::function<bool(float healthRatio, float energyRatio)> suits, bool isSorted) {
    _suits = std::move(suits);
    _isSorted = isSorted;
    Fill();
}

void LabyrinthHeroList::Fill() {
    _heroes.clear();
    for (const auto& hero : _playerHeroes->HeroRosters()) {
        auto condition = _labyrinthData->GetHeroCondition(hero->RosterId);
        if (!_suits(condition.HealthRatio, condition.EnergyRatio)) continue;
        if (_heroDataLibrary->TryGetHeroFrontData(hero->HeroId))
            _heroes.push_back(hero);
        else
            Log::Error("Hero ID {} is not Available in HeroLibrary", hero->HeroId);
    }
    if (_isSorted)
        std::ranges::stable_sort(_heroes, std::greater(), [this](const auto& hero) {
            return std::tuple(_heroDataLibrary->TryGetHeroFrontData(hero->HeroId)->HeroData.Star, hero->Level);
        });
    _rows->SetCount(_heroes.size());
    if (_nobody) _nobody->SetActive(_heroes.empty());
}

void LabyrinthHeroList::ScrollToTop() { _rows->ScrollTo(0); }

void LabyrinthHeroList::Fill(SceneObject& row, size_t place) {
    const Shared::HeroRosterData& hero = *_heroes[place];
    auto condition = _labyrinthData->GetHeroCondition(hero.RosterId);
    row.Get<LabyrinthHeroView>()->Show(hero, condition.HealthRatio, condition.EnergyRatio);
}

}  // namespace ZVK
