#include "heroes/AscensionMaterialSelectUiHandler.h"

#include "data/player/PlayerHeroes.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/PopupSignals.h"
#include "foundation/TellOpened.h"
#include "heroes/AscensionSignals.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(AscensionMaterialSelectUiHandler,
    FIELDS(_cards, _ziviViewScrollRect, _headerBase, _headerMaterial, _nobody, _ziviCountText, _backButton,
        _acceptButton, _panel),
    EVENTS())

void AscensionMaterialSelectUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _backButton->Clicked.Add(On(&AscensionMaterialSelectUiHandler::OnBackButtonPressed));
    _acceptButton->Clicked.Add(On(&AscensionMaterialSelectUiHandler::Accept));
}

void AscensionMaterialSelectUiHandler::ShowMaterialSelection(
    const AltarDataManager::Material& material, Callback<> onAccept) {
    Show();
    StartRoutine(TellOpened(_signalManager.get(), "zivi_synth_material_popup"));
    _isAllowingInput = true;
    _material = &material;
    _onAccept = std::move(onAccept);
    _picked = _altar->GetHeroMaterialList(material);
    bool isMain = _altar->FusionMaterialSetList().front().FusionMaterialData.get() == &material;
    _headerBase->SetActive(isMain);
    _headerMaterial->SetActive(!isMain);
    ShowCandidates();
    _ziviViewScrollRect->SetVerticalPosition(1);
}

void AscensionMaterialSelectUiHandler::TakeChangedHeroes() {
    if (!IsActiveAndEnabled()) return;
    std::erase_if(_picked, [this](const auto& hero) { return !_altar->IsAtHome(hero->RosterId); });
    ShowCandidates();
}

void AscensionMaterialSelectUiHandler::ShowCandidates() {
    _candidates = Candidates();
    int free = 0;
    _cards.Show(_candidates.size(), [&](ZiviListView& card, size_t place) {
        const auto& hero = _candidates[place];
        card.Init(*hero, On([this, hero] { Pick(hero); }));
        bool isLocked = _playerHeroes->IsHeroLocked(hero->RosterId), isLent = !_altar->IsAtHome(hero->RosterId);
        card.Lock->SetActive(isLocked);
        card.SetInteractible(!isLent);
        // The lesson points at those who can go.
        card.SetInteractiveID(isLocked || isLent ? "" : Format("material_{}", free++));
    });
    _nobody->SetActive(_candidates.empty());
    // As tall as its rows: at least two, and three before they scroll.
    auto rows = std::clamp<size_t>((_candidates.size() + 3) / 4, 2, 3);
    _panel->SetSize({_panel->Size().X, 320 + 215 * static_cast<float>(rows)});
    Refresh();
}

AltarDataManager::Heroes AscensionMaterialSelectUiHandler::Candidates() const {
    auto heroes = _altar->GetFilteredPlayerRosterWithoutDuplicate(*_material);
    std::ranges::stable_sort(heroes, std::greater(), [this](const auto& hero) {
        auto detail = _playerHeroes->HeroFrontDetails.Find(hero->RosterId);
        return std::pair(detail ? (*detail)->Rarity() : 0, hero->Level);
    });
    return heroes;
}

void AscensionMaterialSelectUiHandler::Pick(const std::shared_ptr<Shared::HeroRosterData>& hero) {
    bool wasPicked = std::ranges::count(_picked, hero) > 0;
    if (!wasPicked && _playerHeroes->IsHeroLocked(hero->RosterId))
        return _signalManager->Fire(ShowPopupSignal("popup.locked_zivi"));
    if (wasPicked)
        std::erase(_picked, hero);
    else if (static_cast<int>(_picked.size()) < _material->Amount)
        _picked.push_back(hero);
    else
        return;
    _signalManager->Fire(MaterialSelectionUpdateSignal(!wasPicked));
    Refresh();
    _signalManager->Fire(ZiviSynthSelectMaterialSignal(hero->HeroId));
}

void AscensionMaterialSelectUiHandler::Refresh() {
    bool isFull = static_cast<int>(_picked.size()) == _material->Amount;
    for (size_t i = 0; i < _candidates.size(); ++i) {
        bool isPicked = std::ranges::count(_picked, _candidates[i]) > 0;
        _cards[i].Altar->SetActive(isPicked);
        if (isFull && !isPicked)
            _cards[i].SetColorDark();
        else
            _cards[i].SetColorNormal();
    }
    _ziviCountText->SetValue(Format("{0}/{1}", _picked.size(), _material->Amount));
    _acceptButton->SetInteractable(isFull);
}

void AscensionMaterialSelectUiHandler::Accept() {
    if (!std::exchange(_isAllowingInput, false)) return;
    _altar->SetFusionMaterialHeroes(*_material, _picked);
    FadeOut();
    _onAccept.RunOnce();
    _signalManager->Fire(MaterialAcceptSignal());
    _signalManager->Fire(ButtonClickedSignal("zivi_synth_select_material_button"));
}

void AscensionMaterialSelectUiHandler::OnBackButtonPressed() {
    if (_tutorialManager->IsTutorialInProgress() || !std::exchange(_isAllowingInput, false)) return;
    FadeOut();
}

}  // namespace ZVK
