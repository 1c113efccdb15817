#include "battle/view/BattleSelection.h"

#include "battle/BattleRestrictionData.h"
#include "battle/IBattleManager.h"
#include "battle/TeamPresets.h"
#include "battle/view/BattleAvatarManager.h"
#include "battle/view/BattleFormationLevelManager.h"
#include "battle/view/BattleFormationManager.h"
#include "battle/view/BattleModes.h"
#include "battle/view/BattleUiHandler.h"
#include "battle/view/SelectBoxHandler.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerHeroes.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/DoubleTap.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/ActivitySignals.h"
#include "foundation/EndTimedPopupSignal.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/WhileShown.h"

#include <set>

namespace ZVK::Battle {

DEFINE_COMPONENT(ZiviBoxFilter, FIELDS(Faction, Toggle), EVENTS())
DEFINE_COMPONENT(BattleSelection,
    FIELDS(_scrollPaging, _toggleFilter, _nobodyNotice, _buttonBattle, _buttonBattleText, _textPlayerTotalRating,
        _textEnemyTotalRating),
    EVENTS())

void BattleSelection::OnCreate() {
    _buttonBattle->SetInteractable(false);
    WhileShown<PlayerDataReloadedSignal>(*_signalManager, this, &BattleSelection::DropLostHeroes);
    for (const auto& filter : _toggleFilter)
        filter->Toggle->Changed.Add(On([this, faction = filter->Faction](bool isOn) {
            if (!isOn) return;
            if (_audioManager) _audioManager->PlaySfx("SFX_ZiviFactionFilter");
            ShowFaction(faction);
        }));
}

void BattleSelection::ShowFaction(Hero::FactionType faction) {
    _faction = faction;
    _nobodyNotice->SetActive(!_scrollPaging->ShowList(std::make_shared<FactionFilter>(faction)));
}

// The server has corrected who is there. Nobody leaves a battle that has begun.
void BattleSelection::DropLostHeroes() {
    if (!_isAllowingInput) return;
    std::vector<std::string> lost;
    for (const SelectBox_Model& model : _scrollPaging->ModelList())
        if (!model.Info.IsTemporary && !_playerHeroes->HeroRosterDictionary.Contains(model.UniqueKey))
            lost.push_back(model.UniqueKey);
    for (const std::string& rosterId : lost) {
        _battleFormationManager->DeletePlayerAvatar(rosterId);
        _scrollPaging->RemoveModel(rosterId);
    }
    if (lost.empty()) return;
    DisableBoxOverlays();
    CheckBattle();
    DisplayRating();
}

void BattleSelection::ShowHeroSelection(BattleType battleType) {
    _battleUi->SetFormationUIActiveState(true, false, false, {});
    DisplayHeroesBox(battleType);
    _battleUi->SetBattleUIActiveState(false, false, false, {});
}

std::optional<SelectBoxInfo> BattleSelection::CreateSelectBoxInfo(
    const std::string& rosterId, const std::string& heroId, int level, BattleType battleType) const {
    if (battleType != BattleType::Labyrinth || !_labyrinth) return SelectBoxInfo::Create(rosterId, heroId, level);
    HeroInfoModifier condition = _labyrinth->GetHeroCondition(rosterId);
    if (condition.HealthRatio <= 0) return {};
    return SelectBoxInfo::Create(rosterId, heroId, level, condition.HealthRatio, condition.EnergyRatio);
}

void BattleSelection::DisplayHeroesBox(BattleType battleType) {
    _playerHeroes->SortZivi();
    std::vector<SelectBox_Model> models;
    auto add = [&](SelectBoxInfo info, int order) {
        auto hero = _playerHeroes->HeroFrontDetails.ValueOr(info.RosterId, nullptr);
        if (!hero) return;  // a newer server may give and lend heroes whom this client doesn't know
        info.HoldCompleteAction = On(&BattleSelection::HeroHoldAction);
        models.push_back({{info.RosterId, info.HeroId, order}, hero->Faction(), std::move(info)});
    };

    auto preset = _battleManager->TeamPreset;
    auto isHeld = [&](const std::string& memberId) {
        return std::any_of(preset->FormationPreset.begin(), preset->FormationPreset.end(), [&](const auto& item) {
            return item.MemberId == memberId && item.Mode == Shared::TeamPresetFormationMode::HardLocked;
        });
    };
    const auto& rosters = _playerHeroes->HeroRosters();
    if (preset)
        for (const auto& member : preset->Members) {
            SelectBoxInfo info = SelectBoxInfo::Create(member->MemberId, member->HeroId, member->Level);
            info.Locked = isHeld(member->MemberId);
            info.IsTemporary = true;
            add(std::move(info), -1);
        }
    int order = -static_cast<int>(_battleManager->TemporartyRosters.size());
    for (const auto& guest : _battleManager->TemporartyRosters) {
        int place = order++;
        if (!ZVK::TeamPreset::IsAllowed(*guest, battleType)) continue;
        SelectBoxInfo info = SelectBoxInfo::Create(guest->RosterId, guest->HeroId, guest->Level);
        info.IsTemporary = true;
        add(std::move(info), place);
    }
    // Whom a lesson points at stand first, or whoever has bought many heroes would look for them below the screen.
    std::set<std::string> pointedAt;
    auto isPointedAt = [&](const std::string& heroId) {
        return _tutorialManager && _tutorialManager->IsPointedAt("BATTLEZIVI" + heroId) &&
               pointedAt.insert(heroId).second;
    };
    if (!preset || !ZVK::TeamPreset::GetSetting<Shared::DisallowOwnPlayerHero>(*preset))
        for (size_t i = 0; i < rosters.size(); ++i) {
            const Shared::HeroRosterData& hero = *rosters[i];
            if (auto info = CreateSelectBoxInfo(hero.RosterId, hero.HeroId, hero.Level, battleType))
                add(std::move(*info), isPointedAt(hero.HeroId) ? -1 : static_cast<int>(i));
        }

    _scrollPaging->InitModels(std::move(models));
    if (preset) {
        for (const auto& item : preset->FormationPreset)
            if (item.Mode == Shared::TeamPresetFormationMode::HardLocked)
                _battleFormationManager->SetAsLocked(item.MemberId);
        _battleFormationLevelManager->RevalidateAllFormationPowerTag();
    }
    // The party of last time first: its heroes take their places as their boxes are made.
    for (const std::string& rosterId : _battleFormationManager->PreviousParty())
        if (!rosterId.empty()) _scrollPaging->Load(rosterId);
    ShowFaction(_toggleFilter.front()->Faction);
    EnableBoxOverlays();
    ValidateBoxHandlerRestrictions();
}

// ---- Who can still be chosen

void BattleSelection::EnableBoxOverlays() {
    if (!_battleFormationManager->CheckFullFormation()) return;
    _scrollPaging->IsOverlayActive = true;
    _scrollPaging->ForEachBox([](SelectBoxHandler& box) {
        if (!box.IsInFormation()) box.EnableOverlay();
    });
}

void BattleSelection::DisableBoxOverlays() {
    if (_battleFormationManager->CheckFullFormation()) return;
    _signalManager->Fire(EndTimedPopupSignal("popup.party_full"));
    _scrollPaging->IsOverlayActive = false;
    _scrollPaging->ForEachBox([this](SelectBoxHandler& box) {
        if (!box.IsInFormation() && !_battleRestrictionData->IsBanned(box.RosterId())) box.DisableOverlay();
    });
}

void BattleSelection::ValidateBoxHandlerRestrictions() {
    if (!_battleRestrictionData->IsActive) {
        if (_specialRule) _specialRule->HideRule();
        return;
    }
    if (_specialRule) _specialRule->ShowRule(_battleRestrictionData->Restriction);
    _scrollPaging->ForEachBox([this](SelectBoxHandler& box) {
        if (_battleRestrictionData->IsBanned(box.RosterId())) box.EnableOverlay();
    });
}

void BattleSelection::WaitAvatarSpawn(float delay) {
    auto wait = [](BattleSelection* self, float seconds) -> Routine {
        co_await RealSeconds(seconds);
        self->DisableBoxOverlays();
    };
    StartRoutine(wait(this, delay));
}

void BattleSelection::InvokeSelection(const std::string& rosterId) {
    if (SelectBoxHandler* box = _scrollPaging->Find(rosterId)) box->InvokeSelectHero();
}

bool BattleSelection::IsSecondTap(Vector2 place) {
    float way = (place - std::exchange(_tappedPlace, place)).Length();
    return _doubleTap->IsSecond(_tappedAt) && way < Pointer::DragDistance * 2;
}

bool BattleSelection::FillPlace(int slot) {
    if (!_isAllowingInput) return false;
    std::string strongest;
    float most = -1;
    for (const SelectBox_Model& model : _scrollPaging->ModelList()) {
        const std::string& rosterId = model.UniqueKey;
        auto hero = _playerHeroes->HeroFrontDetails.ValueOr(rosterId, nullptr);
        bool canJoin = FactionFilter(_faction).IsPassedFilter(model) && !model.Info.Locked &&
                       !_battleFormationManager->IsInParty(rosterId) && !_battleRestrictionData->IsBanned(rosterId);
        if (!hero || !canJoin) continue;
        float strength = static_cast<float>(hero->GetRating()) * model.Info.HealthRate;
        if (strength <= most) continue;
        strongest = rosterId;
        most = strength;
    }
    if (strongest.empty()) {
        _signalManager->Fire(InteractiveTutorialTaskCompletedSignal("party_chosen"));  // nobody is left to ask for
        return false;
    }
    _scrollPaging->Load(strongest)->PutOn(slot);
    _signalManager->Fire(FormationChangeActivitySignal("Place_" + std::to_string(slot)));
    return true;
}

void BattleSelection::HeroHoldAction(const std::string& rosterId) {
    auto detail = _playerHeroes->HeroFrontDetails.ValueOr(rosterId, nullptr);
    if (_ziviDetailPopup && detail) _ziviDetailPopup->ShowHero(detail, _playerBag->GetMudra(rosterId));
    _signalManager->Fire(ShowBattleZiviDetailPopup(detail ? detail->HeroId() : ""));
}

void BattleSelection::DisplayRating() {
    _textPlayerTotalRating->SetValue(std::to_string(_battleFormationManager->GetPlayerPartyRating()));
    int enemies = _battleFormationManager->GetEnemyPartyRating();
    _textEnemyTotalRating->SetValue(std::to_string(enemies));
    _textEnemyTotalRating->Object().Parent()->SetActive(enemies > 0);  // nobody attacks a guard yet
}

// ---- The battle button

void BattleSelection::CheckBattle() {
    _buttonBattle->SetInteractable(_battleFormationManager->CheckFormationNotEmpty());
}

void BattleSelection::InitializeBattleButton(bool canBeCalledMultipleTimes,
    Callback<ReenableBattleButtonDelegate> action, const std::string& buttonStringId, bool canPause) {
    _isAllowingInput = true;
    if (!buttonStringId.empty()) _buttonBattleText->SetStringID("BUTTON_SET_DEFENSE");
    _battleUi->AllowPause(canPause);
    _buttonBattle->Clicked.Set(On([this, canBeCalledMultipleTimes, action = std::move(action)] {
        OnBattlePressed(canBeCalledMultipleTimes, action);
    }));
}

void BattleSelection::EnableBattleButton() {
    _isAllowingInput = true;
    _battleAvatarManager->RemoveAllAvatars();  // the formation has figures of its own
    _battleUi->StopBattle();
    _battleFormationManager->Set3DFormationInputActiveState(true);
}

void BattleSelection::OnBattlePressed(bool canBeCalledMultipleTimes, Callback<ReenableBattleButtonDelegate> action) {
    if ((_battleInitialized && !canBeCalledMultipleTimes) || !_isAllowingInput || _battleUi->IsLeft()) return;
    _isAllowingInput = false;
    _signalManager->Fire(EndTimedPopupSignal("popup.party_full"));
    _battleUi->BeginBattle();
    StartRoutine(StartBattle(std::move(action)));
}

Routine BattleSelection::StartBattle(Callback<ReenableBattleButtonDelegate> action) {
    _battleFormationManager->Set3DFormationInputActiveState(false);
    _battleAvatarManager->CreateAllAvatars(*_battleManager->CurrentBattleInfo(), false);
    if (!_battleAvatarManager->AllAvatarAnimatorIsReady()) {
        co_await Until([this] { return _battleAvatarManager->AllAvatarAnimatorIsReady(); });
    }
    action(On(&BattleSelection::EnableBattleButton));
    _battleInitialized = true;
    _signalManager->Fire(InteractiveTutorialTaskCompletedSignal("party_chosen"));  // whoever was still asked for
    _signalManager->Fire(ButtonClickedSignal("attack_button"));
}

}  // namespace ZVK::Battle
