#include "heroes/CompendiumViews.h"

#include "data/campaign/ChronicleDataManager.h"
#include "data/campaign/ChronicleSignals.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Format.h"
#include "engine/widgets/Text.h"
#include "foundation/PlayerSignals.h"
#include "foundation/StarView.h"
#include "heroes/AltarDataManager.h"
#include "heroes/CompendiumUiHandler.h"
#include "heroes/chronicles/ChronicleMarks.h"
#include "records/IconPresets.h"
#include "records/Summoning.h"
#include "views/IconManager.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

// ---- One hero

DEFINE_COMPONENT(CompendiumZiviView, FIELDS(_idText, _hasChronicle, _isCompleted, _isNew), EVENTS())

void CompendiumZiviView::Show(const std::string& heroId) {
    _idText->SetValue(heroId);
    auto chronicle = _chronicles->GetChronicle(heroId);
    _hasChronicle->SetActive(chronicle != nullptr);
    _isCompleted->SetActive(chronicle && _chronicles->IsChronicleCompleted(*chronicle));
    _isNew->SetActive(_marks->IsNewChronicleHero(heroId));
}

// ---- Of whom they are made

DEFINE_COMPONENT(CompendiumMaterialsView, FIELDS(_places, _none, _silhouette), EVENTS())

void CompendiumMaterialsView::Show(std::string_view heroId) {
    const auto& recipes = _altar->FusionRecipeList();
    auto recipe = std::ranges::find(recipes, heroId, [](const auto& known) { return known->HeroId; });
    size_t count = recipe == recipes.end() ? 0 : (*recipe)->Materials.size();
    _none->SetActive(count == 0);
    for (size_t i = 0; i < _places.size(); ++i) {
        const auto& [card, text] = _places[i];
        card->Object().Parent()->SetActive(i < count);
        if (i >= count) continue;
        const Shared::FusionMaterial& material = *(*recipe)->Materials[i];
        if (auto any = dynamic_cast<const Shared::RarityMaterial*>(&material)) {
            auto info = std::make_shared<ListViewInfo>();
            info->Rarity = any->Rarity;
            info->CharacterIcon = _silhouette;
            info->CharacterFactionIcon = _iconManager->GetFactionIcon(any->Faction);
            card->Init(std::move(info));
        } else if (auto specific = dynamic_cast<const Shared::SpecificMaterial*>(&material)) {
            if (auto hero = _heroes->TryGetHeroFrontData(specific->HeroId)) card->Init(*hero, 0);
        }
        card->LevelRoot->SetActive(false);
        text->SetValue(Format("{}/{}", _altar->GetPlayerRosterWithFilter(material).size(), material.Amount));
    }
}

// ---- One rarity

DEFINE_COMPONENT(CompendiumZiviContainerView, FIELDS(_stars, _heroes), EVENTS())

void CompendiumZiviContainerView::SetView(int rarity, const std::vector<const Hero::HeroFrontData*>& heroes) {
    Sprite star = _iconManager->GetZiviRarityIcon(DisplayType::STAR, rarity);
    for (int i = 0; const auto& view : _stars) {
        view->SetView(star);
        view->Object().SetActive(i++ < IconManager::StarCount(rarity));
    }
    _heroes.Show(heroes.size(), [&](ZiviListView& card, size_t place) {
        Callback<> open = On([this, id = heroes[place]->HeroData.HeroId] { _page->Display(id, SubMenu::Compendium); });
        card.Init(*heroes[place], 0, std::move(open));
        card.LevelRoot->SetActive(false);
    });
    _signalManager->Fire(CompendiumViewLoadedSignal());
}

void CompendiumZiviContainerView::OpenHeroes() {
    for (size_t i = 0; i < _heroes.Count(); ++i) {
        ZiviListView& card = _heroes[i];
        bool isNew = _playerHeroes->IsNewZivi(card.Id());
        card.Lock->SetActive(isNew);
        if (isNew)
            card.SetColorDark();
        else
            card.SetColorNormal();
        card.Object().Get<CompendiumZiviView>()->Show(card.Id());
    }
}

// ---- All of them

DEFINE_COMPONENT(CompendiumListView, FIELDS(_compendiumZiviCount, _rarities), EVENTS())

void CompendiumListView::OnCreate() {
    auto refresh = [this] {
        if (IsActiveAndEnabled()) OpenHeroes();
    };
    _signalManager->Subscribe<PlayerAquiredNewZiviSignal>(this, refresh);
    _signalManager->Subscribe<PlayerChronicleUpdateSignal>(this, refresh);
}

void CompendiumListView::OnEnable() {
    if (_rarities.Count() == 0) Build();
    OpenHeroes();
    _playerHeroes->GetCollectedZivi();  // heroes come in many ways
}

void CompendiumListView::OpenHeroes() {
    for (size_t i = 0; i < _rarities.Count(); ++i) _rarities[i].OpenHeroes();
    auto owned =
        std::ranges::count_if(_page->HeroIds(), [this](const auto& id) { return !_playerHeroes->IsNewZivi(id); });
    _compendiumZiviCount->SetValue(Format("{} / {}", owned, _page->HeroIds().size()));
}

void CompendiumListView::Build() {
    std::map<int, std::vector<const Hero::HeroFrontData*>, std::greater<>> byRarity;
    for (const std::string& id : _page->HeroIds()) {
        const Hero::HeroFrontData* hero = _heroes->TryGetHeroFrontData(id);
        byRarity[hero->HeroData.Star].push_back(hero);
    }
    for (const auto& [rarity, heroes] : byRarity)
        _rarities.Add([&](CompendiumZiviContainerView& view) { view.SetView(rarity, heroes); });
}

}  // namespace ZVK
