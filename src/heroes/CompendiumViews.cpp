#include "heroes/CompendiumViews.h"

#include "data/campaign/ChronicleDataManager.h"
#include "data/campaign/ChronicleSignals.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Format.h"
#include "engine/Layouts.h"
#include "engine/widgets/Text.h"
#include "foundation/PlayerSignals.h"
#include "foundation/StarView.h"
#include "heroes/CompendiumUiHandler.h"
#include "heroes/chronicles/ChronicleMarks.h"
#include "records/IconPresets.h"
#include "views/IconManager.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

// ---- Chronicles

DEFINE_COMPONENT(CompendiumChronicleMark, FIELDS(_hasChronicle, _isCompleted, _isNew), EVENTS())

void CompendiumChronicleMark::Show(std::string_view heroId) {
    auto chronicle = _chronicles->GetChronicle(heroId);
    _hasChronicle->SetActive(chronicle != nullptr);
    _isCompleted->SetActive(chronicle && _chronicles->IsChronicleCompleted(*chronicle));
    _isNew->SetActive(_marks->IsNewChronicleHero(heroId));
}

// ---- One rarity

DEFINE_COMPONENT(CompendiumZiviContainerView, FIELDS(_stars, _card, _tray), EVENTS())

void CompendiumZiviContainerView::SetView(int rarity, const std::vector<const Hero::HeroFrontData*>& heroes) {
    Sprite star = _iconManager->GetZiviRarityIcon(DisplayType::STAR, rarity);
    int count = rarity % 5 ? rarity % 5 : 5;
    for (size_t i = 0; i < _stars.size(); ++i) {
        _stars[i]->SetView(star);
        _stars[i]->Object().SetActive(static_cast<int>(i) < count);
    }
    for (const Hero::HeroFrontData* hero : heroes) {
        auto& card = _heroes.emplace_back(_layouts->Copy(*_card, *_tray));
        card->Object().SetActive(true);
        card->Init(*hero, 0, On([this, id = hero->HeroData.HeroId] { _page->Display(id, SubMenu::Compendium); }));
        card->LevelRoot->SetActive(false);
    }
    OpenHeroes();
    _signalManager->Fire(CompendiumViewLoadedSignal());
}

void CompendiumZiviContainerView::OpenHeroes() {
    for (const auto& card : _heroes) {
        bool isNew = _playerHeroes->IsNewZivi(card->Id());
        card->Lock->SetActive(isNew);
        if (isNew)
            card->SetColorDark();
        else
            card->SetColorNormal();
        card->Object().Get<CompendiumChronicleMark>()->Show(card->Id());
    }
}

// ---- All of them

DEFINE_COMPONENT(CompendiumListView, FIELDS(_compendiumZiviCount, _container, _tray), EVENTS())

void CompendiumListView::OnCreate() {
    auto refresh = [this] {
        if (IsActiveAndEnabled()) OpenHeroes();
    };
    _signalManager->Subscribe<PlayerAquiredNewZiviSignal>(this, refresh);
    _signalManager->Subscribe<PlayerChronicleUpdateSignal>(this, refresh);
}

void CompendiumListView::OnEnable() {
    if (_containers.empty()) Build();
    OpenHeroes();
    _playerHeroes->GetCollectedZivi();  // heroes come in many ways
}

void CompendiumListView::OpenHeroes() {
    for (const auto& container : _containers) container->OpenHeroes();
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
    for (const auto& [rarity, heroes] : byRarity) {
        _containers.push_back(_layouts->Copy(*_container, *_tray));
        _containers.back()->Object().SetActive(true);
        _containers.back()->SetView(rarity, heroes);
    }
}

}  // namespace ZVK
