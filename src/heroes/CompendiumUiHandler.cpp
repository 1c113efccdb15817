#include "heroes/CompendiumUiHandler.h"

#include "data/campaign/ChronicleDataManager.h"
#include "data/campaign/ChronicleSignals.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/player/Landing.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "heroes/AscensionMenuUiHandler.h"
#include "heroes/CompendiumViews.h"
#include "heroes/HeroSummaryView.h"
#include "heroes/SecondaryStatPopupView.h"
#include "heroes/ZiviDetailCharHandler.h"
#include "heroes/ZiviDetailCharacterView.h"
#include "heroes/ZiviListUiHandler.h"
#include "heroes/chronicles/ChronicleBannerUIHandler.h"
#include "heroes/chronicles/ChronicleMarks.h"
#include "heroes/chronicles/ChronicleSegmentListUIHandler.h"
#include "hub/MainMenuController.h"
#include "simulation/StatGrowth.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(CompendiumUiHandler,
    FIELDS(_summary, _stage, _ziviInfo, _unknown, _mainUiGOList, _synthUiGOList, _materials, _backButton, _prevButton,
        _nextButton, _openSecondaryStat, _touch, _tabs, _storyBadge, _statToggle, _storyToggle, _storyLockButton,
        _statOnly, _chronicle),
    EVENTS())

void CompendiumUiHandler::Initialize() {
    _features->Add(HubFeature::Compendium, this);
    _signalManager->Subscribe<ChronicleOpenSignal>(this, [this] { _isFromChronicles = true; });
    // A battle has a scene of its own, after which the page is opened anew.
    bool isBack = _landing->QuickMenu == QuickMenu::CHRONICLE;
    _isFromChronicles = std::exchange(_landing->LeadsBackToChronicles, false) && isBack;
    _isFromAscension = std::exchange(_landing->LeadsBackToAscension, false) && isBack;
    _signalManager->Subscribe<ChronicleVNPlaySignal>(this, [this] {
        _landing->LeadsBackToChronicles = _isFromChronicles;
        _landing->LeadsBackToAscension = _originMenu == SubMenu::Ascension;
    });
}

void CompendiumUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _backButton->Clicked.Add(On(&CompendiumUiHandler::OnBackButtonPressed));
    _prevButton->Clicked.Add(On([this] { Step(-1); }));
    _nextButton->Clicked.Add(On([this] { Step(1); }));
    _touch->Clicked.Add(On([this] { _stage->Flip(); }));
    _openSecondaryStat->Clicked.Add(On([this] {
        const Hero::HeroFrontData& hero = *_heroes->TryGetHeroFrontData(_heroId);
        _stats->InitSecondaryStatPopupView(hero, Battle::MaxLevel(hero.HeroData.Star));
        _stats->Show();
    }));
    _signalManager->Subscribe<PlayerAquiredNewZiviSignal>(
        this, [this] { _unknown->SetActive(_playerHeroes->IsNewZivi(_heroId)); });

    _storyToggle->Changed.Add(On(&CompendiumUiHandler::ShowStory));
    _storyLockButton->Clicked.Add(On([this] {
        _signalManager->Fire(ShowPopupSignal("popup.feature_locked", {{"Chapter", "1"}, {"Segment", "1"}}));
    }));
    _signalManager->Subscribe<PlayerChronicleUpdateSignal>(this, [this] {
        if (!IsActiveAndEnabled()) return;
        ShowTabs();
        if (_storyToggle->IsOn()) DisplayChronicle();
    });
    _signalManager->Subscribe<ChronicleRewardClaimedSignal>(this, [this](const ChronicleRewardClaimedSignal& claimed) {
        if (auto chronicle = _chronicles->GetChronicleByChronicleId(claimed.ChronicleID))
            _mudraClaim->Init(*claimed.Zivi, *chronicle);
    });
}

void CompendiumUiHandler::OnEnable() { StartRoutine(_controller->HideBarsBehindScreen()); }

const std::vector<std::string>& CompendiumUiHandler::HeroIds() {
    if (!_ids.empty()) return _ids;
    std::vector<std::shared_ptr<Shared::HeroDataModel>> heroes;
    for (const auto& hero : _heroes->AvailableHeroes())
        if (std::ranges::count(hero->Inclusions, Shared::HeroInclusion::Compendium) &&
            _heroes->TryGetHeroFrontData(hero->HeroId))
            heroes.push_back(hero);
    std::ranges::sort(
        heroes, {}, [](const auto& hero) { return std::pair(-hero->Star, std::atoi(hero->HeroId.c_str())); });
    for (const auto& hero : heroes) _ids.push_back(hero->HeroId);
    return _ids;
}

void CompendiumUiHandler::OnDisable() {
    BaseScreenUiHandler::OnDisable();
    _isFromChronicles = false;
}

// ---- Opening and closing

void CompendiumUiHandler::Open(const std::string& heroId) {
    if (heroId.empty()) return _list->OpenCompendium();
    Display(heroId, std::exchange(_isFromAscension, false) ? SubMenu::Ascension : SubMenu::Compendium);
    if (!_tabs->IsActive() || !_storyToggle->IsInteractable()) return;
    _isLedToStory = true;
    _storyToggle->SetOn(true);
    _isLedToStory = false;
}

void CompendiumUiHandler::GetNotification(Callback<int> answer) {
    answer(static_cast<int>(
        std::ranges::count_if(HeroIds(), [this](const auto& id) { return _marks->IsNewChronicleHero(id); })));
}

void CompendiumUiHandler::Display(const std::string& heroId, SubMenu origin) {
    const Hero::HeroFrontData* hero = _heroes->TryGetHeroFrontData(heroId);
    if (!hero) return;
    _chronicles->Refresh();
    _playerHeroes->GetCollectedZivi();  // he may have come since
    _originMenu = origin;
    for (const auto& part : _mainUiGOList) part->SetActive(origin != SubMenu::Ascension);
    for (const auto& part : _synthUiGOList) part->SetActive(origin == SubMenu::Ascension);
    Show();
    DisplayHero(*hero);
    _list->HideBelow(*this);
}

void CompendiumUiHandler::OnBackButtonPressed() {
    CloseScreen(On([this, isFromChronicles = _isFromChronicles] {
        if (_originMenu == SubMenu::Ascension) {
            _controller->ShowSubMenu(SubMenu::Ascension, true);
            _ascension->ShowRecipe(_heroId);
        } else if (isFromChronicles) {
            _controller->ChangeMainMenuTo(MainTabScreen::Campaign, true);
            _features->Open(HubFeature::Episode, "chronicle");
        } else {
            _list->Hide();  // in case that it still lies below
            _list->OpenCompendium();
        }
    }));
}

void CompendiumUiHandler::Step(int by) {
    const auto& ids = HeroIds();
    if (ids.empty()) return;
    int count = static_cast<int>(ids.size());
    int index = static_cast<int>(std::ranges::find(ids, _heroId) - ids.begin());
    if (index == count) index = by > 0 ? -1 : 0;  // one that can't be collected stands before the first
    DisplayHero(*_heroes->TryGetHeroFrontData(ids[static_cast<size_t>((index + by + count) % count)]));
}

// ---- A hero

void CompendiumUiHandler::DisplayHero(const Hero::HeroFrontData& hero) {
    _heroId = hero.HeroData.HeroId;
    _summary->Show(*_builder->Build(_heroId, Battle::MaxLevel(hero.HeroData.Star), hero.HeroData.Star));
    _unknown->SetActive(_playerHeroes->IsNewZivi(_heroId));
    _materials->Show(_heroId);
    _statToggle->SetOn(true);
    ShowTabs();
    const Shared::HeroVisualDataModel* visual = _heroes->GetHeroVisualData(hero.DefaultSkinAssetId, false);
    _ziviInfo->SetValue(visual ? GetLore(*visual) : "N/A");

    _stage->DisplayBackground(hero.HeroData.Faction);
    _stage->ZiviDetailCharacter->Object().SetActive(false);  // somebody else's figure would be worse than none
    const HeroSkinPreset* skin = _heroes->GetHeroSkinData(hero.DefaultSkinAssetId);
    if (!skin) return;
    SetButtons(false);
    auto show = [this, skin, heroId = _heroId](const std::vector<Sprite>& sprites) {
        SetButtons(true);
        if (heroId != _heroId || sprites.empty()) return;
        _stage->ZiviDetailCharacter->Object().SetActive(true);
        _stage->ZiviDetailCharacter->InitZiviPreview(skin->Appearance, sprites.front(), sprites.back());
    };
    _sprites->LoadDetailSprites(hero.DefaultSkinAssetId, On(show), On([this](BundleError) {
        Log::Warning("There is no picture of hero {}", _heroId);
        SetButtons(true);
    }));
}

// While a picture is on its way, the hero stays the same.
void CompendiumUiHandler::SetButtons(bool areInteractable) {
    for (const auto& button : {_backButton, _prevButton, _nextButton}) button->SetInteractable(areInteractable);
}

// ---- The hero's chronicle

void CompendiumUiHandler::ShowTabs() {
    bool isLocked = _playerProgress->Place() < CampaignPlaces::ChapterOne;
    _tabs->SetActive(_chronicles->GetChronicle(_heroId) != nullptr);
    _storyToggle->SetInteractable(!isLocked);
    _storyLockButton->Object().SetActive(isLocked);
    _storyBadge->SetActive(!isLocked && _marks->IsNewChronicleHero(_heroId));
}

void CompendiumUiHandler::ShowStory(bool isOn) {
    for (const auto& part : _statOnly) part->SetActive(!isOn);
    _chronicle->Object().SetActive(isOn);
    auto chronicle = isOn ? _chronicles->GetChronicle(_heroId) : nullptr;
    if (!chronicle) return;
    if (!_isLedToStory)
        _signalManager->Fire(GameChronicleEnterSignal(chronicle->ChronicleId, OpenChronicleOrigin::Compendium));
    _localSettings->SaveChronicleAsRead(*chronicle);
    DisplayChronicle();
}

// One that is highlighted keeps its mark, so that it is found again afterwards.
void CompendiumUiHandler::DisplayChronicle() {
    auto chronicle = _chronicles->GetChronicle(_heroId);
    if (!chronicle) return;
    _chronicle->Init(chronicle);
    if (_chronicles->IsHighlighted(chronicle->ChronicleId)) return;
    _marks->AddChronicleChecked(chronicle->ChronicleId);
    _storyBadge->SetActive(_marks->IsNewChronicleHero(_heroId));
}

}  // namespace ZVK
