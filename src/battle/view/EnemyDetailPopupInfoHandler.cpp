#include "battle/view/EnemyDetailPopupInfoHandler.h"

#include "battle/view/BattleAvatar.h"
#include "battle/view/BattleCameraHandler.h"
#include "battle/view/BattleScreenSignals.h"
#include "battle/view/PositionMarker.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/player/PlayerProgress.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/Time.h"
#include "engine/World.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"
#include "records/IconPresets.h"
#include "views/IconManager.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(FormationTapHandler, FIELDS(), EVENTS())

bool FormationTapHandler::IsBlockedByTutorial() const {
    if (!_tutorial || !_tutorial->IsTutorialInProgress()) return false;
    return _playerProgress->Place() != CampaignPlaces::EnemyLesson || HeroId != "559";
}

void FormationTapHandler::OnTap(const PointerEvent&) {
    if (IsBlockedByTutorial())
        return Log::Info("Tutorial is in progress. disable enemy detail. {} {}", PositionIndex, HeroId);
    const Hero::HeroFrontData* hero = _heroLibrary->TryGetHeroFrontData(HeroId);
    if (!hero) return Log::Error("HeroId: {} not found", HeroId);
    if (!_popup->IsShowing()) return _popup->ShowEnemy(*hero, PositionIndex);
    _popup->FadeOut(On([this, hero] { _popup->ShowEnemy(*hero, PositionIndex); }));
}

DEFINE_COMPONENT(EnemyDetailPopupInfoHandler,
    FIELDS(LocalizationGroup, _nameText, _flavourText, _factionImage, _typeImage, _iconImage, _frameImage,
        _backgroundImage, _container, _arrow, _closeShadow, _containerOffsets, _arrowOffsets),
    EVENTS())

void EnemyDetailPopupInfoHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _closeShadow->Clicked.Add(On(&EnemyDetailPopupInfoHandler::OnVeilTapped));
    _signalManager->Subscribe<BattleStartedSignal>(this, [this] {
        if (IsShowing()) FadeOut();
    });
}

void EnemyDetailPopupInfoHandler::OnVeilTapped() {
    constexpr double DoubleTapWait = 0.4;  // the second of two quick taps on an opponent was meant for him, too
    SceneObject* below = _camera->MainCamera()->HitAt(_pointer->Place());
    auto* enemy = below ? below->Get<FormationTapHandler>() : nullptr;
    if (enemy && enemy->PositionIndex != _positionIndex && !enemy->IsBlockedByTutorial())
        enemy->OnTap({});
    else if (!enemy || _time->UnscaledNow - _shownAt >= DoubleTapWait)
        FadeOut();
}

void EnemyDetailPopupInfoHandler::ShowEnemy(const Hero::HeroFrontData& hero, int positionIndex) {
    _shownAt = _time->UnscaledNow;
    _heroData = &hero;
    _positionIndex = positionIndex;
    Display();
    Show();
}

bool EnemyDetailPopupInfoHandler::IsShowing() const { return Object().IsActive(); }

void EnemyDetailPopupInfoHandler::Show() {
    BasePopupUiHandler::Show();
    if (_heroData) _signalManager->Fire(ShowEnemyDetailPopup(_heroData->HeroData.HeroId));
}

void EnemyDetailPopupInfoHandler::FadeOut() {
    if (_heroData) _signalManager->Fire(CloseEnemyDetailPopup(_heroData->HeroData.HeroId));
    BasePopupUiHandler::FadeOut();
}

void EnemyDetailPopupInfoHandler::Display() {
    const Hero::HeroData& hero = _heroData->HeroData;
    std::string key = ToUpper(hero.HeroId + "_" + hero.Name);
    std::ranges::replace(key, ' ', '_');
    _flavourText->SetValue(Localize(LocalizationGroup, key));
    _nameText->SetValue(Hero::DisplayName(*_heroData));
    _heroSprites->LoadIconSprite(_heroData, _icons->Into(*_iconImage));
    _typeImage->Shown = _icons->GetClassIcon(hero.Class);
    _factionImage->Shown = _icons->GetFactionIcon(hero.Faction);
    _frameImage->Shown = _icons->GetZiviRarityIcon(DisplayType::FRAME, hero.Star);
    _backgroundImage->Shown = _icons->GetZiviRarityIcon(DisplayType::BACKGROUND, hero.Star);
    SceneObject* feet = _positions->GetCharacterParent(_positionIndex + SideSize);
    auto* figure = feet->GetAllBelow<BattleAvatar>().front()->Handler();
    _iconImage->Tint = figure ? figure->SpriteRenderer->Tint : Color();  // a shadow has a shadow's face
    // The field stands elsewhere on a taller or wider screen.
    Vector3 enemy = _camera->MainCamera()->WorldToScreen(feet->WorldPosition());
    auto place = [&](SceneObject& part, const std::vector<Vector2>& offsets) {
        size_t at = static_cast<size_t>(_positionIndex);
        if (at < offsets.size()) part.SetPosition(Vector2(enemy.X, enemy.Y) + offsets[at]);
    };
    place(*_container, _containerOffsets);
    place(*_arrow, _arrowOffsets);
}

}  // namespace ZVK::Battle
