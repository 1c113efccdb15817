#include "heroes/HeroPages.h"

#include "engine/Layouts.h"
#include "heroes/LevelCapView.h"
#include "records/HeroDefinitions.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

using namespace Engine;

namespace {

// A card for each hero of the game, the rarest first, and what can be marked on them.
void ShowHeroCards(Pilot& pilot, SceneObject& stage) {
    auto& layouts = pilot.Client().Get<Layouts>();
    SceneObject& page = *layouts.Build("gallery/hero-cards", stage);
    auto heroes = pilot.Client().Get<const AllHeroesPreset>().HeroList;
    std::ranges::stable_sort(heroes, std::greater(), [](const auto& hero) { return hero->HeroData.Star; });

    std::vector<ZiviListView*> cards;
    for (size_t i = 0; i < heroes.size() && i < 20; ++i) {
        const Hero::HeroFrontData& hero = *heroes[i * (heroes.size() - 1) / 19];
        cards.push_back(layouts.Build("parts/hero-card", *page.Find("Grid"))->Get<ZiviListView>());
        cards.back()->Init(hero, 60 - static_cast<int>(i) * 3);
    }
    cards[1]->Lock->SetActive(true);
    cards[3]->Notification->SetActive(true);
    cards[5]->SetSelected(true);
    cards[6]->InitOnSpawned(ZiviViewSelectionType::Golden);
    cards[6]->SetSelected(true);
    cards[9]->Altar->SetActive(true);
    cards[10]->SetInteractible(false);
    cards[11]->SetColorDark();

    auto info = std::make_shared<ListViewInfo>();
    info->Id = "nobody";
    info->Rarity = 7;
    info->HealthRatio = 0.6f;
    info->EnergyRatio = 0.3f;
    cards[19]->Init(info);
    cards[19]->BarRoot->SetActive(true);

    for (int rank = 0; rank < 6; ++rank)
        layouts.Build("parts/rank-mark", *page.Find("Ranks"))->Get<LevelCapView>()->SetView(true, rank == 3, rank < 4);
}

constexpr GalleryPage heroPages[] = {{"hero cards", &ShowHeroCards}};

}  // namespace

GalleryPages HeroPages() { return heroPages; }

}  // namespace ZVK
