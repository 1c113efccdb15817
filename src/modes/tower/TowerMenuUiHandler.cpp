#include "modes/tower/TowerMenuUiHandler.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/GameClock.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "foundation/TellOpened.h"
#include "foundation/UiSignals.h"
#include "hub/HubFeatures.h"
#include "modes/tower/ActiveTower.h"
#include "modes/tower/TowerBattlePopupUiHandler.h"
#include "modes/tower/TowerFloorManager.h"
#include "modes/tower/TowerSignals.h"
#include "views/Countdown.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"

namespace ZVK {

using Shared::TowerType;

DEFINE_COMPONENT(
    EventHighlightReward, FIELDS(_eventHighlightItemView, _eventHighlightItemText, _eventHighlightFrame), EVENTS())
DEFINE_COMPONENT(TowerMenuUiHandler,
    FIELDS(_standard, _event, _eventName, _eventHeaderBanner, _eventFooterBanner, _eventTimeLimitText,
        _eventItemHighlightHandler, _eventStoreButton, _eventDealsButton, _eventCurrencyPanel, _eventCurrrencyValue,
        _eventCurrrencyIcon),
    EVENTS())

// ---- What there is to win

namespace {

std::string InGold(const std::string& name) { return Format("<color=#ffb140>{0}</color>", name); }

}  // namespace

void EventHighlightReward::ResolveItemHighlight(const Shared::ItemHighlightInfo* info, const std::string& text) {
    Object().SetActive(info != nullptr);
    _eventHighlightFrame->Object().SetActive(false);
    if (!info) return;
    if (auto pair = dynamic_cast<const Shared::AvatarFrameHighlightInfo*>(info)) return Resolve(*pair, text);
    std::string name = _shardHelper->GetItemName(info->ItemId);
    _eventHighlightItemView->Object().SetActive(!info->ItemId.empty());
    auto reward = std::make_shared<Shared::GameItemRewardItem>(info->ItemId, 0);
    _eventHighlightItemView->Init(
        info->ItemId, 0, On([this, reward] { _signalManager->Fire(DisplayTooltipPopup(reward)); }));
    _eventHighlightItemView->HideAmount();
    _eventHighlightItemText->SetValue(name.empty() || text.empty() ? "" : Format(text, InGold(name)));
}

void EventHighlightReward::Resolve(const Shared::AvatarFrameHighlightInfo& info, const std::string& text) {
    auto avatar = dynamic_cast<const Shared::AvatarDataModel*>(_itemDataLibrary->GetItemData(info.AvatarId));
    auto frame = dynamic_cast<const Shared::FrameDataModel*>(_itemDataLibrary->GetItemData(info.FrameId));
    _eventHighlightItemView->Object().SetActive(avatar != nullptr);
    if (avatar) _eventHighlightItemView->SetAvatar(info.AvatarId);
    if (frame)
        _iconManager->GetFrameIcon(info.FrameId,
            _iconManager->Into(*_eventHighlightFrame, On([this] { _eventHighlightFrame->Object().SetActive(true); })));
    std::string names = InGold(avatar ? GetName(*avatar) : "") + " & " + InGold(frame ? GetName(*frame) : "");
    _eventHighlightItemText->SetValue(text.empty() ? "" : Format(text, names));
}

// ---- The scene begins

void TowerMenuUiHandler::Initialize() {
    TowerEventType type = _tower->IsDungeon() ? TowerEventType::Dungeon : TowerEventType::Standard;
    if (_audioManager) _audioManager->PlayBgm("BGM_GeneralMenu", -1, 1, BGMAudioType::CALM);  // not as in battle
    InitializeTowerMenuData(type);
    InitMainButton();
    InitBattlePopup();
    BaseTowerController& controller = _tower->Controller();
    controller.StartFloorChangeSequence.Add(On([this](Callback<>) {
        InitMainButton();
        InitBattlePopup();
    }));
    if (type == TowerEventType::Dungeon) InitDungeon();
}

void TowerMenuUiHandler::InitializeTowerMenuData(TowerEventType type) {
    _current = type == TowerEventType::Dungeon ? _event : _standard;
    for (const Panel* panel : {&_standard, &_event}) panel->Root->SetActive(panel->Root == _current.Root);
    _current.Info->Clicked.Set(On(&TowerMenuUiHandler::OnInformationButtonClicked));
    _current.Back->Clicked.Set(On(&TowerMenuUiHandler::OnBackButtonPressed));
}

void TowerMenuUiHandler::OnCreate() { RegisterReturnEventSubscriber(*_signalManager); }

void TowerMenuUiHandler::OnEnable() {
    _signalManager->Fire(OpenUISignal(this));
    StartRoutine(TellOpened(_signalManager.get(), "tower_screen"));
}

void TowerMenuUiHandler::OnDisable() { _signalManager->Fire(CloseUISignal(this)); }

void TowerMenuUiHandler::OnBackButtonPressed() {
    _signalManager->Fire(BackToCityMenuSignal());
    _signalManager->Fire(GlobalFadeOutSignal({&_tower->Controller(), &BaseTowerController::QuitTower}));
}

void TowerMenuUiHandler::Update() {
    if (std::exchange(_currencyUpdate, false)) CurrencyUpdate();
}

// ---- The current floor

std::string TowerMenuUiHandler::GetButtonText(TowerType floor) {
    return Localize("TOWER_MENU", floor == TowerType::Event ? "BUTTON_COLLECT" : "BUTTON_CHALLENGE");
}

void TowerMenuUiHandler::InitMainButton() {
    const BaseTowerDataManager& tower = _tower->Data();
    _current.Action->Clicked.Clear();
    auto floor = tower.TowerIsCompleted ? nullptr : tower.GetFloorData(tower.CurrentFloorNumber());
    SetMainButtonState(floor != nullptr);
    _current.Done->SetActive(tower.TowerIsCompleted);
    if (!floor) return;
    _current.ActionText->SetValue(GetButtonText(floor->Type));
    _current.Action->Clicked.Add(On([this, type = floor->Type] { Press(type); }));
}

void TowerMenuUiHandler::SetMainButtonState(bool isThere) { _current.Action->Object().SetActive(isThere); }

void TowerMenuUiHandler::Press(TowerType floor) {
    _signalManager->Fire(ButtonClickedSignal("tower_main_button"));
    if (floor == TowerType::Event)
        ShowRewardPopup();
    else
        ShowBattlePopup();
}

void TowerMenuUiHandler::InitBattlePopup() {
    const BaseTowerDataManager& tower = _tower->Data();
    if (tower.TowerIsCompleted) return;
    auto enemies = tower.GetEnemiesOnFloor(tower.CurrentFloorNumber());
    _battlePopup->InitializeUi(tower.CurrentFloorNumber(), GetBattlePopupDescription(),
        tower.GetEnemiesCombatPoint(enemies), enemies, tower.CurrentRewards);
}

std::string TowerMenuUiHandler::GetBattlePopupDescription() const {
    if (_tower->IsDungeon()) return Dungeon::GetFlavourText(_dungeonTowerData->CurrentDungeonRoom());
    return Localize("TOWER_ENTER_FLOOR", "LABEL_FLOOR_" + std::to_string(_tower->Data().CurrentFloorNumber()), "");
}

void TowerMenuUiHandler::ShowBattlePopup() {
    _floors->SetActiveFloorDrag(false);
    _signalManager->Fire(OpenTowerChallengeSignal());
    _battlePopup->ShowTowerBattlePopup(On([this] {
        if (_tower->Controller().InitiateBattle(false)) return;
        _battlePopup->Hide();
        EnableFloorDrag();
    }),
        On([this] {
            _signalManager->Fire(ButtonClickedSignal("tower_enter_button"));
            EnableFloorDrag();
        }));
}

void TowerMenuUiHandler::ShowRewardPopup() {
    _signalManager->Fire(DisplayRewardPopupSignal::BeforeClaim(
        _tower->Data().CurrentRewards, {&_tower->Controller(), &BaseTowerController::InitiateEvent}));
}

void TowerMenuUiHandler::EnableFloorDrag() { _floors->SetActiveFloorDrag(true); }

void TowerMenuUiHandler::OnInformationButtonClicked() {
    _floors->SetActiveFloorDrag(false);
    Callback<> onHide = On(&TowerMenuUiHandler::EnableFloorDrag);
    auto dungeon = _tower->IsDungeon() ? _dungeonData->CurrentActiveDungeon : nullptr;
    auto info = dungeon ? GetInfo<Shared::DungeonFeatureInfo>(dungeon->Info) : nullptr;
    if (!info)
        return _signalManager->Fire(ShowInformationSignal(
            _tower->IsDungeon() ? InformationType::Dungeon_Tower : InformationType::Tower, onHide));
    _dungeonData->AsInformation(*info, On([this, onHide](Dungeon::DungeonDataManager::Information model) {
        _signalManager->Fire(ShowInformationSignal(std::move(model), onHide));
    }));
}

// ---- A dungeon's own

void TowerMenuUiHandler::InitDungeon() {
    _eventName->SetValue(_dungeonData->GetDungeonTitle(_dungeonTowerData->CurrentEventId()));
    SetBanner(false, _eventHeaderBanner);
    SetBanner(true, _eventFooterBanner);
    _eventItemHighlightHandler->ResolveItemHighlight(_dungeonTowerData->ItemHighLightInfo(),
        _dungeonData->GetDungeonItemHighlightText(_dungeonTowerData->CurrentEventId()));
    EventCountdown();

    std::string event = _dungeonTowerData->CurrentEventId();
    bool hasStore = _eventStores->IsStoreAvailable(event);
    _storeCurrency = hasStore ? _eventStores->MainCurrency(event) : "";
    for (Button* button : {_eventStoreButton.get(), _eventDealsButton.get()}) button->Object().SetActive(hasStore);
    _eventCurrencyPanel->SetActive(hasStore);
    if (hasStore) {
        _eventStoreButton->Clicked.Set(On([this, event] { _eventStores->ShowStore(event, {}); }));
        _eventDealsButton->Clicked.Set(On([this, event] { _eventStores->ShowDeals(event, {}); }));
        _iconManager->LoadItemIcon(_storeCurrency, _iconManager->Into(*_eventCurrrencyIcon));
        CurrencyUpdate();
    }
    _signalManager->Subscribe<PlayerDataUpdatedSignal>(this, &TowerMenuUiHandler::InvalidateCurrency);
    _signalManager->Subscribe<PlayerRewardAddedSignal>(this, &TowerMenuUiHandler::InvalidateCurrency);

    // Once, when the player has come in, and not after each battle that he left.
    if (_dungeonData->FirstTimerInActiveEventId) {
        _dungeonData->FirstTimerInActiveEventId = false;
        OnInformationButtonClicked();
    }
}

void TowerMenuUiHandler::SetBanner(bool isBottomBanner, const Ref<Image>& banner) {
    _dungeonTowerData->GetDungeonBanner(isBottomBanner, On([banner](Sprite picture) {
        if (!banner) return;
        banner->Shown = picture;
        banner->Object().SetActive(picture != nullptr);
    }));
}

void TowerMenuUiHandler::EventCountdown() {
    auto left = _dungeonTowerData->CurrentEventTimeLeft();
    if (!left) return;
    _eventTimeLimitText->CountTo(_clock->UtcNow() + *left, On([this] {
        _floors->SetActiveFloorDrag(false);
        _tower->Controller().KickPlayer();
    }));
}

void TowerMenuUiHandler::CurrencyUpdate() {
    _eventCurrrencyValue->SetValue(
        _storeCurrency.empty() ? "-" : ToCurrency(_playerDataManager->GetItemCount(_storeCurrency)));
}

}  // namespace ZVK
