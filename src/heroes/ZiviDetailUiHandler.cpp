#include "heroes/ZiviDetailUiHandler.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/EndTimedPopupSignal.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "foundation/WhileShown.h"
#include "heroes/EquippableSlotView.h"
#include "heroes/FittingRoomView.h"
#include "heroes/HeroFeatures.h"
#include "heroes/HeroSignals.h"
#include "heroes/HeroSummaryView.h"
#include "heroes/SecondaryStatPopupView.h"
#include "heroes/SkinRedirectPopUpUiHandler.h"
#include "heroes/ZiviDetailCharHandler.h"
#include "heroes/ZiviDetailCharacterView.h"
#include "heroes/ZiviEquipHandler.h"
#include "heroes/ZiviLevelUpHandler.h"
#include "heroes/equipment/EquippableMenuUiHandler.h"
#include "hub/HubFeatures.h"
#include "hub/MainMenuController.h"
#include "views/DisplayPlayerDataHandler.h"

#include <algorithm>

namespace ZVK {

namespace {

// The skin comes off again.
ShowChoicePopupSignal AskToLeave(std::string question, Callback<> leave) {
    ShowChoicePopupSignal signal(std::move(question), {}, std::move(leave));
    signal.IsDestructive = true;
    return signal;
}

}  // namespace

DEFINE_COMPONENT(ZiviDetailUiHandler,
    FIELDS(_summary, _equippableSlotViewList, _btnUnequipAll, _btnAutoEquip, _openSecondaryStat, _illustrationContainer,
        _illustrationImage, _ziviInfo, _illustratorInfo, _loreAlone, _illustratorAlone, _viewZiviButton,
        _btnAnimAttackTrigger, _lockZiviToggle, _btnArrowLeft, _btnArrowRight, _btnBack, _ziviLockedSign,
        _ziviUnlockedSign),
    EVENTS(DisplayZiviDetail, UpdateRankUp, OnRankUp))

// ---- Opening and closing

void ZiviDetailUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    auto onClick = [this](const Ref<Button>& button, auto action) { button->Clicked.Add(On(action)); };
    onClick(_btnArrowRight, [this] { Step(1); });
    onClick(_btnArrowLeft, [this] { Step(-1); });
    onClick(_btnBack, [this] {
        bool leadsToList = _isInDetails && !_isAlone;
        OnBackButtonPressed();
        if (leadsToList) _signalManager->Fire(ButtonClickedSignal("zivi_detail_back_button"));
    });
    onClick(_openSecondaryStat, [this] {
        _stats->InitSecondaryStatPopupView(*_hero);
        _stats->Show();
    });
    onClick(_viewZiviButton, [this] { ToggleZiviView(); });
    onClick(_btnAnimAttackTrigger, [this] { _stage->Flip(); });
    onClick(_lockZiviToggle, [this] { ToggleLock(); });
    onClick(_btnUnequipAll, [this] { _equipment->UnequipAll(_hero->RosterId); });
    onClick(_btnAutoEquip, [this] { _equipment->AutoEquip(_hero->RosterId); });
    _equippableMenu->OnItemEquipped.Add(On(&ZiviDetailUiHandler::PlayPowerUpAnimation));
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, &ZiviDetailUiHandler::FindHeroAgain);
    _signalManager->Subscribe<PlayerDataUpdatedSignal>(this, &ZiviDetailUiHandler::FindHeroAgain);
    WhileShown<PlayerRewardAddedSignal>(*_signalManager, this, &ZiviDetailUiHandler::UpdateCosts);
    // Mudras may come after the player.
    WhileShown<PlayerMudraLoadedSignal>(*_signalManager, this, &ZiviDetailUiHandler::UpdateLevelUp);
}

// The player has more or less than before, or the server has corrected the client's copy of him.
void ZiviDetailUiHandler::FindHeroAgain() {
    _raising->KeepUnconfirmed();
    if (!IsActiveAndEnabled() || !_hero) return;
    const auto& heroes = _playerHeroes->HeroRosters();
    auto found = std::ranges::find(heroes, _hero->RosterId, [](const auto& hero) { return hero->RosterId; });
    if (found == heroes.end()) return Close({});
    _ziviIdx = static_cast<int>(found - heroes.begin());
    if (HeroAt(_ziviIdx) == _hero) return UpdateCosts();
    DisplayZiviDetail();
    if (!_isInDetails) RefillFittingRoom();
}

std::shared_ptr<Hero::HeroFrontDetail> ZiviDetailUiHandler::HeroAt(int place) const {
    const auto& heroes = _playerHeroes->HeroRosters();
    if (place < 0 || place >= static_cast<int>(heroes.size())) return nullptr;
    return _playerHeroes->HeroFrontDetails.ValueOr(heroes[static_cast<size_t>(place)]->RosterId, nullptr);
}

bool ZiviDetailUiHandler::Open(int ziviIdx) {
    if (!HeroAt(ziviIdx)) return false;
    _ziviIdx = ziviIdx;
    Show();
    DisplayZiviDetail();
    return true;
}

void ZiviDetailUiHandler::OnEnable() {
    _isAlone = false;
    _isInDetails = true;
    StartRoutine(_controller->HideBarsBehindScreen());
}

void ZiviDetailUiHandler::OnDisable() {
    BaseScreenUiHandler::OnDisable();
    _onRankUp.RunOnce(false);  // its clip ends here
    EndNotices();
}

void ZiviDetailUiHandler::OnBackButtonPressed() {
    if (_isAlone) return ToggleZiviView();
    if (!_isInDetails) return LeaveFittingRoom();
    Leave({});
}

void ZiviDetailUiHandler::Leave(Callback<> then) {
    AskAboutTrial(On([this, then] { _raising->Settle(On([this, then] { Close(then); })); }));
}

void ZiviDetailUiHandler::Close(const Callback<>& then) {
    Callback<> showList = On([this] { _controller->ShowMainMenu(MainTabScreen::ZiviList); });
    if (!then) return CloseScreen(showList);
    showList();  // what comes then takes its place
    CloseScreen();
    then();
}

// Another clip ends that of a new rank, and what waits for it goes on.
void ZiviDetailUiHandler::Trigger(const char* name) {
    _onRankUp.RunOnce(false);
    Animator::Trigger(Object().Get<Animator>(), name);
}

void ZiviDetailUiHandler::PlayRankUpAnimation(Callback<bool> done) {
    Trigger("Rank Up");
    _onRankUp = std::move(done);
}

// ---- What is shown

void ZiviDetailUiHandler::DisplayZiviDetail() {
    auto hero = HeroAt(_ziviIdx);
    if (!hero) return;
    const Shared::HeroRosterData& roster = *_playerHeroes->HeroRosters()[static_cast<size_t>(_ziviIdx)];
    _hero = hero;

    EndNotices();
    _equipment->CheckEquipableItems(_hero->HeroClassType());
    _summary->Show(*_hero);
    _stage->DisplayBackground(_hero->Faction());
    for (const auto& slot : _equippableSlotViewList) slot->SetupSlotView(roster);
    DisplayZiviVisual();
    DisplayZiviLore();
    ShowLock();
    UpdateCosts();
    _signalManager->Fire(OpenZiviDetailSIgnal(_hero->HeroId()));
    _signalManager->Fire(OpenZiviDetailIndexSignal(std::to_string(_ziviIdx)));
    // No lesson need ask for a level that the hero has.
    _signalManager->Fire(ActivitySignal(ActionType::ZiviLevelUp, std::to_string(_hero->Level())));
}

void ZiviDetailUiHandler::EndNotices() {
    for (const char* notice : {"popup.nothing_better", "popup.nothing_worn"})
        _signalManager->Fire(EndTimedPopupSignal(notice));
}

void ZiviDetailUiHandler::UpdateCosts() {
    _raising->Show();
    _playerPanel->UpdateRatingCurrency();
}

void ZiviDetailUiHandler::UpdateLevelUp() {
    _summary->ShowLevel(*_hero);
    if (auto roster = _playerHeroes->HeroRosterDictionary.Find(_hero->RosterId))
        for (const auto& slot : _equippableSlotViewList) slot->OnLevelUp(**roster);
    UpdateCosts();
}

void ZiviDetailUiHandler::UpdateRankUp() {
    _summary->ShowRank(*_hero);
    UpdateLevelUp();
}

std::string ZiviDetailUiHandler::PainterOf(const Shared::HeroVisualDataModel* visual) {
    const std::string name = visual ? visual->MiscData.Illustrator : "";
    return name.empty() ? "" : ReplaceTag(Localize("HERO_DETAIL", "ILLUSTRATOR"), {{"name", name}});
}

void ZiviDetailUiHandler::DisplayZiviLore() {
    const Shared::HeroVisualDataModel* visual = _heroes->GetHeroVisualData(_hero->GetAssetIdWithPriority(true), false);
    if (!visual) visual = _heroes->GetHeroVisualData(_hero->FrontData.DefaultSkinAssetId, false);
    _ziviInfo->SetValue(visual ? GetLore(*visual) : "");
    _illustratorInfo->SetValue(PainterOf(visual));
}

// ---- Its picture

void ZiviDetailUiHandler::DisplayZiviVisual() {
    if (_hero->CurrentSkinIllustAssetId.empty())
        DisplayZivi3D(_hero->GetAssetIdWithPriority(false));
    else
        DisplayIllustration(_hero->CurrentSkinIllustAssetId);
}

void ZiviDetailUiHandler::DisplayIllustration(const std::string& assetId) {
    HideOther(assetId);
    auto place = [this, assetId](const Sprite& sprite) {
        if (assetId == _figure) PlaceIllustration(sprite, _heroes->GetHeroVisualData(assetId));
    };
    _sprites->LoadIllustration(assetId, On(place), On([place](BundleError) { place(nullptr); }));
}

void ZiviDetailUiHandler::PlaceIllustration(const Sprite& sprite, const Shared::HeroVisualDataModel* visual) {
    _illustrationContainer->SetActive(true);
    _illustrationImage->Shown = sprite;
    _illustrationImage->SetEnabled(sprite != nullptr);
    Vector3 place, size(1, 1, 1);
    if (visual) {
        const auto& [offset, scale] = std::pair(
            visual->AppearanceData.DetailIllustrationOffset, visual->AppearanceData.DetailIllustrationScaling);
        place = {offset.X, -offset.Y, 0};
        if (scale.X > 0) size = {scale.X, scale.Y, 1};
    }
    _illustrationImage->Object().SetPosition(place);
    _illustrationImage->Object().SetScale(size);
}

// Somebody else's figure would be worse than none.
void ZiviDetailUiHandler::HideOther(const std::string& assetId) {
    if (std::exchange(_figure, assetId) == assetId) return;
    _illustrationContainer->SetActive(false);
    _stage->ZiviDetailCharacter->Object().SetActive(false);
}

void ZiviDetailUiHandler::DisplayZivi3D(const std::string& assetId) {
    HideOther(assetId);
    const HeroSkinPreset* skin = assetId.empty() ? nullptr : _heroes->GetHeroSkinData(assetId);
    if (!skin) return;
    SetButtons(false);
    auto show = [this, skin, assetId](const std::vector<Sprite>& sprites) {
        SetButtons(true);
        if (assetId != _figure || sprites.empty()) return;
        _stage->ZiviDetailCharacter->Object().SetActive(true);
        _stage->ZiviDetailCharacter->InitZiviPreview(skin->Appearance, sprites.front(), sprites.back());
    };
    _sprites->LoadDetailSprites(assetId, On(show), On([this, assetId](BundleError) {
        Log::Warning("There is no picture of {}", assetId);
        SetButtons(true);
    }));
}

// While a picture is on its way, the hero stays the same.
void ZiviDetailUiHandler::SetButtons(bool areInteractable) {
    for (const auto& button : {_btnBack, _btnArrowLeft, _btnArrowRight}) button->SetInteractable(areInteractable);
}

void ZiviDetailUiHandler::ToggleZiviView() {
    _isAlone = !_isAlone;
    if (_isInDetails) {
        _loreAlone->SetValue(_ziviInfo->Value());
        _illustratorAlone->SetValue(_illustratorInfo->Value());
    } else {
        const auto* visual = _heroes->GetHeroVisualData(_fittingRoom->CurrentAssetId(), false);
        _loreAlone->SetValue(visual ? GetLore(*visual) : "N/A");
        _illustratorAlone->SetValue(PainterOf(visual));
    }
    if (_isAlone)
        _signalManager->Fire(ZiviDetailViewCloseSignal());
    else
        _signalManager->Fire(ZiviDetailViewOpenSignal());
    if (_isInDetails)
        Trigger(_isAlone ? "ZiviViewFadeOut" : "ZiviViewFadeIn");
    else
        Trigger(_isAlone ? "SkinToView" : "ViewToSkin");
    _stage->PlayZiviViewFadeAnimation(!_isAlone);
}

// ---- The fitting room

void ZiviDetailUiHandler::OpenFittingRoom() {
    if (_audioManager) _audioManager->PlaySfx("SFX_ScreenOpen");
    _isInDetails = false;
    RefillFittingRoom();
    Trigger("FittingRoomFadeIn");
}

void ZiviDetailUiHandler::RefillFittingRoom() {
    _fittingRoom->ShowEquippableSkinMenu(*_playerHeroes->HeroRosters()[static_cast<size_t>(_ziviIdx)]);
}

void ZiviDetailUiHandler::LeaveFittingRoom() {
    if (!_fittingRoom->IsUsingTemporarySkin()) return CloseFittingRoom();
    Callback<> leave = On([this] {
        _fittingRoom->ResetSkin();
        CloseFittingRoom();
    });
    if (!_fittingRoom->IsOwnCurrentSkin()) return AskAboutSkin(_fittingRoom->CurrentTemporarySkin(), leave);
    _signalManager->Fire(AskToLeave("popup.unsaved_skin_config_owned", leave));
}

void ZiviDetailUiHandler::AskAboutSkin(const std::string& skinItemId, Callback<> leave) {
    std::string product = _skinShop->ProductOfSkin(skinItemId);
    if (product.empty())
        _signalManager->Fire(AskToLeave("popup.unsaved_skin_config", std::move(leave)));
    else
        _skinRedirect->Display(product, std::move(leave));
}

void ZiviDetailUiHandler::BuySkin(const std::string& skinItemId) {
    _features->Open(HubFeature::PremiumShop, SkinShelf);
    if (_skinShop->ProductOfSkin(skinItemId).empty()) _signalManager->Fire(ShowTimedPopupSignal("popup.skin_not_sold"));
}

void ZiviDetailUiHandler::PlayEquipSkinAnimation() {
    if (!_isInDetails) {
        Trigger("ZiviEquipSkin");
        RefillFittingRoom();
    } else if (IsActiveAndEnabled()) {
        DisplayZiviDetail();
    }
}

void ZiviDetailUiHandler::CloseFittingRoom() {
    if (_audioManager) _audioManager->PlaySfx("SFX_ScreenBack");
    _isInDetails = true;
    Trigger("FittingRoomFadeOut");
}

// ---- Other heroes, and the lock

void ZiviDetailUiHandler::Step(int by) {
    AskAboutTrial(On([this, by] {
        if (_audioManager) _audioManager->PlaySfx("SFX_ZiviSelectList");
        _raising->Settle(On([this, by] {
            if (!HeroAt(_ziviIdx)) return;  // he has gone meanwhile
            int count = static_cast<int>(_playerHeroes->HeroRosters().size());
            do _ziviIdx = (_ziviIdx + by + count) % count;
            while (!HeroAt(_ziviIdx));  // at last the one on the screen
            DisplayZiviDetail();
        }));
    }));
}

void ZiviDetailUiHandler::AskAboutTrial(Callback<> then) {
    if (!_playerHeroes->TemporarySkinRosterIdDictionary.Contains(_hero->RosterId)) return then();
    auto roster = _playerHeroes->HeroRosterDictionary.Find(_hero->RosterId);
    AskAboutSkin(roster ? (*roster)->Skin : "", On([this, then] {
        _playerHeroes->UnequipTemporarySkin(_hero->RosterId, {});
        then();
    }));
}

void ZiviDetailUiHandler::ToggleLock() {
    _lockZiviToggle->SetInteractable(false);
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    auto done = [this](const auto& reply) {
        ShowLock();
        _lockZiviToggle->SetInteractable(true);
        if (!reply->IsSuccess) TellRefusal(*_signalManager, *reply, "popup.not_done");
    };
    if (_playerHeroes->IsHeroLocked(_hero->RosterId))
        _playerHeroes->UnlockHero(_hero->RosterId, On(done));
    else
        _playerHeroes->LockHero(_hero->RosterId, On(done));
}

void ZiviDetailUiHandler::ShowLock() {
    bool isLocked = _playerHeroes->IsHeroLocked(_hero->RosterId);
    _ziviLockedSign->SetActive(isLocked);
    _ziviUnlockedSign->SetActive(!isLocked);
}

}  // namespace ZVK
