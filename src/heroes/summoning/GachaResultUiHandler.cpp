#include "heroes/summoning/GachaResultUiHandler.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "engine/Log.h"
#include "engine/Pictures.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PlayerSignals.h"
#include "foundation/ShareSignals.h"
#include "foundation/StringExtensions.h"
#include "heroes/HeroSignals.h"
#include "heroes/summoning/GachaPopupUiHandler.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

// ---- One of them

DEFINE_COMPONENT(GachaResultZiviViewUiHandler, FIELDS(_card, _portrait, _root, _newZiviMark, _topRarityLight), EVENTS())
DEFINE_COMPONENT(GachaResultRow, FIELDS(Cells), EVENTS())

void GachaResultZiviViewUiHandler::Init(
    GachaType gachaType, const Shared::HeroRosterData& hero, bool isNewZivi, Callback<> onLoad) {
    constexpr int TopRarity = 5;
    _root->SetActive(false);
    auto data = _heroDataLibrary->TryGetHeroFrontData(hero.HeroId);
    _topRarityLight->SetActive(data && data->HeroData.Star >= TopRarity && gachaType != GachaType::Shard);
    _newZiviMark->SetActive(isNewZivi);
    _card->Init(hero, {}, On([this, heroId = hero.HeroId, onLoad = std::move(onLoad)] {
        if (_portrait) ShowPortrait(heroId);
        onLoad();
    }));
    _card->LevelRoot->SetActive(false);
}

// Whoever has just come wears what the catalogue says.
void GachaResultZiviViewUiHandler::ShowPortrait(const std::string& heroId) {
    auto data = _heroDataLibrary->TryGetHeroFrontData(heroId);
    std::string picture = data ? "hero/" + ToLower(data->DefaultSkinAssetId) + "/portrait" : "";
    if (_pictures->Has(picture)) _portrait->Shown = _pictures->Get(picture);
}

void GachaResultZiviViewUiHandler::Appear() { _root->SetActive(true); }

// ---- All of them

DEFINE_COMPONENT(
    GachaResultUiHandler, FIELDS(_title, _acceptButton, _rowScrollRect, _onlyRow, _firstRow, _moreRows), EVENTS())

// The list of heroes ever collected may be older than some who are at home already.
static bool IsNew(PlayerHeroes& player, const GachaResultUiHandler::Heroes& come, const Shared::HeroRosterData& hero) {
    return player.IsNewZivi(hero.HeroId) && std::ranges::none_of(player.HeroRosters(), [&](const auto& owned) {
        return owned->HeroId == hero.HeroId &&
               !std::ranges::count(come, owned->RosterId, &Shared::HeroRosterData::RosterId);
    });
}

void GachaResultUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _acceptButton->Clicked.Add(On(&GachaResultUiHandler::Accept));
    _signalManager->Subscribe<StartScreenshotSignal>(this, [this](const StartScreenshotSignal& share) {
        if (share.ButtonID == "MULTI_GACHA_SHARE" && IsActiveAndEnabled()) TellOfSharing();
    });
}

void GachaResultUiHandler::ShowGachaResult(GachaType gachaType, const Heroes& heroes, Callback<> onAcceptButtonAction) {
    _currentGachaType = gachaType;
    _gachaResultRosterDataList = heroes;
    _onAcceptButtonAction = std::move(onAcceptButtonAction);
    _hasBeenAccepted = false;
    _loaded = 0;
    _cells.clear();
    Show();

    std::string count = std::to_string(heroes.size());
    auto first = _heroFrontLibrary->TryGetHeroFrontData(heroes.front()->HeroId);
    _title->SetValue(ReplaceTag(Localize("SUMMONING", "TITLE_RESULT_" + count, "SUMMONING", "TITLE_RESULT", ""),
        {{"count", count}, {"name", first ? Hero::DisplayName(*first) : ""}}));
    Fill(*_onlyRow);
    Fill(*_firstRow);
    _moreRows.Clear();
    while (_cells.size() < heroes.size()) _moreRows.Add([this](GachaResultRow& row) { Fill(row); });
    for (size_t i = 0; const auto& hero : InPlaces())
        _cells[i++]->Init(
            gachaType, *hero, IsNew(*_playerHeroes, heroes, *hero), On(&GachaResultUiHandler::OnCellLoaded));
    TellOfHeroes();
}

GachaResultUiHandler::Heroes GachaResultUiHandler::InPlaces() const {
    Heroes heroes = _gachaResultRosterDataList;
    size_t middle = _firstRow->Cells.size() / 2;
    if (heroes.size() <= middle) return heroes;
    auto rarity = [this](const auto& hero) {
        auto data = _heroFrontLibrary->TryGetHeroFrontData(hero->HeroId);
        return data ? data->HeroData.Star : 0;
    };
    auto rarest = std::ranges::max_element(heroes, {}, rarity);
    if (rarity(*rarest) > rarity(heroes[middle])) std::swap(*rarest, heroes[middle]);
    return heroes;
}

// Takes as many of the cells as there are heroes left.
void GachaResultUiHandler::Fill(GachaResultRow& row) {
    size_t left = _gachaResultRosterDataList.size() - _cells.size();
    bool isFor = &row == _onlyRow.get() ? left == 1 : left > 0;
    row.Object().SetActive(isFor);
    for (size_t i = 0; i < row.Cells.size(); ++i) {
        row.Cells[i]->Object().SetActive(isFor && i < left);
        if (isFor && i < left) _cells.push_back(row.Cells[i]);
    }
}

void GachaResultUiHandler::OnCellLoaded() {
    if (++_loaded == _gachaResultRosterDataList.size()) StartRoutine(AppearOneByOne());
}

Routine GachaResultUiHandler::AppearOneByOne() {
    constexpr float Apart = 0.06f;
    _rowScrollRect->SetVerticalPosition(1);
    _rowScrollRect->SetEnabled(_currentGachaType == GachaType::Shard);
    for (size_t i = 0; i < _cells.size(); ++i) {
        co_await RealSeconds(Apart);
        _cells[i]->Appear();
    }
}

void GachaResultUiHandler::TellOfHeroes() {
    const Heroes& heroes = _gachaResultRosterDataList;
    if (std::ranges::any_of(heroes, [this](const auto& hero) { return _playerHeroes->IsNewZivi(hero->HeroId); }))
        _signalManager->Fire(NewZiviAddedSignal());
    auto fiveStars = std::ranges::count_if(heroes, [this](const auto& hero) {
        auto data = _heroFrontLibrary->TryGetHeroFrontData(hero->HeroId);
        return data && data->HeroData.Star == 5;
    });
    if (fiveStars > 0 && _playerProgress->Place() < CampaignPlaces::ChapterOne)
        _signalManager->Fire(ItemObtainedSignal(
            {{"id", "5_star_ticket"}, {"currency", "item"}, {"amount", static_cast<int>(fiveStars)}}));
}

void GachaResultUiHandler::Accept() {
    // Whoever taps on through the heroes hits it before he has seen them together.
    if (_cells.size() > 1 && !_cells.back()->HasAppeared()) {
        for (const auto& cell : _cells) cell->Appear();
        return;
    }
    if (std::exchange(_hasBeenAccepted, true)) return;
    FadeOut();
    _signalManager->Fire(ButtonClickedSignal("gacha_accept_button"));
    _onAcceptButtonAction.RunOnce();
}

void GachaResultUiHandler::TellOfSharing() {
    std::string names, stars;
    for (const auto& hero : _gachaResultRosterDataList) {
        auto data = _heroFrontLibrary->TryGetHeroFrontData(hero->HeroId);
        if (!data) continue;
        names += (names.empty() ? "" : ",") + data->HeroData.Name;
        stars += (stars.empty() ? "" : ",") + std::to_string(data->HeroData.Star);
    }
    _signalManager->Fire(ShareGachaResultSignal(names, stars));
    Log::Info("Share Analytics : Share_Gacha_Result ( {} , {})", names, stars);
}

}  // namespace ZVK
