#include "quests/errands/ErrandDetailPopupUiHandler.h"

#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerTasks.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/IAudioManager.h"
#include "foundation/RecordTexts.h"
#include "foundation/WhileShown.h"
#include "quests/errands/ErrandCardHandler.h"
#include "quests/errands/ErrandMenuUiHandler.h"
#include "quests/errands/ErrandSignals.h"
#include "records/IconPresets.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// ---- Whom it asks for

DEFINE_COMPONENT(
    ErrandRequirementInfo, FIELDS(_requirementIcon, _rarityRequirementText, _requirementCountText, _doneMark), EVENTS())

void ErrandRequirementInfo::Setup(std::shared_ptr<const ErrandRequirement> requirement) {
    _errandRequirement = std::move(requirement);
    auto rarity = dynamic_cast<const RarityErrandRequirement*>(_errandRequirement.get());
    _rarityRequirementText->SetValue(rarity ? std::to_string(rarity->Rarity) : "");
    if (rarity)
        _requirementIcon->Shown = _iconManager->GetZiviRarityIcon(DisplayType::STAR, rarity->Rarity);
    else if (auto faction = dynamic_cast<const FactionErrandRequirement*>(_errandRequirement.get()))
        _requirementIcon->Shown = _iconManager->GetFactionIcon(faction->Type);
    else if (auto type = dynamic_cast<const ClassErrandRequirement*>(_errandRequirement.get()))
        _requirementIcon->Shown = _iconManager->GetClassIcon(type->Type);
}

void ErrandRequirementInfo::OnErrandRosterUpdated(const std::vector<const Hero::HeroFrontDetail*>& picked) {
    auto count = std::ranges::count_if(picked, [this](auto hero) { return Meets(*hero, *_errandRequirement); });
    _requirementDone = count >= _errandRequirement->Amount;
    _requirementCountText->SetValue(
        Format("{0}/{1}", std::min<int64_t>(count, _errandRequirement->Amount), _errandRequirement->Amount));
    _doneMark->SetActive(_requirementDone);
}

// ---- Opening and closing

DEFINE_COMPONENT(ErrandDetailPopupUiHandler,
    FIELDS(_errandNameText, _errandDescText, _errandReward, _requirements, _errandSlots, _ziviList, _nobody,
        _factionToggles, _goButton, _backButton),
    EVENTS())

void ErrandDetailPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _backButton->Clicked.Add(On(&ErrandDetailPopupUiHandler::Cancel));
    _goButton->Clicked.Add(On(&ErrandDetailPopupUiHandler::Go));
    for (size_t i = 0; i < _factionToggles.size(); ++i) {
        auto filter = std::make_shared<const FilterZiviListView>(static_cast<Hero::FactionType>(i), 0, 6);
        _factionToggles[i]->Changed.Add(On([this, filter](bool isOn) {
            if (!isOn) return;
            if (_audioManager) _audioManager->PlaySfx("SFX_ZiviFactionFilter");
            _nobody->SetActive(!_ziviList->ShowList(filter));
        }));
    }
    _ziviList->OnClickItem.Add(On([this](int place) { Pick(_heroes[static_cast<size_t>(place)]); }));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, &ErrandDetailPopupUiHandler::TakeChangedHeroes);
}

// Those who are picked stay so, unless the server's correction has taken them away.
void ErrandDetailPopupUiHandler::TakeChangedHeroes() {
    if (Object().IsLeaving) return;
    auto away = _playerTasks->GetRosterOnErrands();
    for (size_t slot = 0; slot < _picked.size(); ++slot)
        if (_picked[slot] && (!DetailOf(_picked[slot]) || std::ranges::count(away, _picked[slot]->RosterId)))
            Put(slot, nullptr);
    ShowHeroes();
    for (const HeroRoster& hero : _picked)
        if (hero) _ziviList->SetPicked(hero->RosterId, true);
    CheckRequirements();
}

void ErrandDetailPopupUiHandler::Setup(std::shared_ptr<const ErrandDataModel> errand) {
    _errand = std::move(errand);
    _errandNameText->SetValue(GetTitle(*_errand));
    _errandDescText->SetValue(GetDescription(*_errand));
    ShowReward(*_errandReward, *_errand, *_signalManager);

    const auto& needed = _errand->Requirements;
    _requirements.Show(
        needed.size(), [&](ErrandRequirementInfo& requirement, size_t place) { requirement.Setup(needed[place]); });

    _picked.assign(static_cast<size_t>(_errand->Slot), nullptr);
    for (size_t i = 0; i < _errandSlots.size(); ++i) {
        _errandSlots[i]->Object().SetActive(false);
        _errandSlots[i]->Object().Parent()->SetActive(i < _picked.size());
    }
    ShowHeroes();
    CheckRequirements();
    _isAllowingInput = true;
}

void ErrandDetailPopupUiHandler::OnBackButtonPressed() {
    if (!_isAllowingInput) return;
    if (std::ranges::any_of(_picked, [](const auto& hero) { return hero != nullptr; }))
        Setup(_errand);
    else
        Cancel();
}

void ErrandDetailPopupUiHandler::Cancel() {
    if (!std::exchange(_isAllowingInput, false)) return;
    BasePopupUiHandler::Cancel();
    _signalManager->Fire(ErrandDetailBackSignal());
}

// ---- The heroes

const Hero::HeroFrontDetail* ErrandDetailPopupUiHandler::DetailOf(const HeroRoster& hero) const {
    auto detail = _playerHeroes->HeroFrontDetails.Find(hero->RosterId);
    return detail ? detail->get() : nullptr;
}

bool ErrandDetailPopupUiHandler::IsAskedFor(const HeroRoster& hero) const {
    const Hero::HeroFrontDetail* detail = DetailOf(hero);
    return detail && std::ranges::any_of(
                         _errand->Requirements, [&](const auto& requirement) { return Meets(*detail, *requirement); });
}

// First those who can go, the best ones before the others.
void ErrandDetailPopupUiHandler::ShowHeroes() {
    _heroes = _playerHeroes->HeroRosters();
    auto away = _playerTasks->GetRosterOnErrands();
    auto others = std::ranges::stable_partition(_heroes, [&](const auto& hero) {
        return IsAskedFor(hero) && !std::ranges::count(away, hero->RosterId);
    }).begin();
    std::ranges::stable_sort(_heroes.begin(), others, std::greater(),
        [this](const auto& hero) { return std::pair(DetailOf(hero)->Rarity(), hero->Level); });

    _ziviList->InitModels(_heroes);
    for (auto hero = others; hero != _heroes.end(); ++hero) _ziviList->SetClosed((*hero)->RosterId, true);
    _factionToggles.front()->SetOnQuietly(true);
    _ziviList->ShowList();
    _nobody->SetActive(false);
    _ziviList->ScrollToTop();
}

void ErrandDetailPopupUiHandler::Pick(const HeroRoster& hero) {
    auto place = std::ranges::find(_picked, hero);
    bool isPicked = place != _picked.end();
    if (_picked.empty()) return;
    if (!isPicked) place = std::ranges::find(_picked, nullptr);
    if (place == _picked.end()) --place;  // all are taken: he goes instead of the last one
    Put(static_cast<size_t>(place - _picked.begin()), isPicked ? nullptr : hero);
}

void ErrandDetailPopupUiHandler::Put(size_t slot, HeroRoster hero) {
    HeroRoster before = std::exchange(_picked[slot], hero);
    if (before) {
        _ziviList->SetPicked(before->RosterId, false);
        _signalManager->Fire(ErrandZiviUnselectedSignal(before));
    }
    if (hero) {
        _ziviList->SetPicked(hero->RosterId, true);
        _signalManager->Fire(ErrandZiviSelectedSignal(hero));
    }
    if (slot < _errandSlots.size()) {
        _errandSlots[slot]->Object().SetActive(hero != nullptr);
        if (hero) _errandSlots[slot]->Init(*hero, On([this, slot] { Put(slot, nullptr); }));
    }
    CheckRequirements();
}

void ErrandDetailPopupUiHandler::CheckRequirements() {
    std::vector<const Hero::HeroFrontDetail*> picked;
    for (const HeroRoster& hero : _picked)
        if (auto detail = hero ? DetailOf(hero) : nullptr) picked.push_back(detail);
    bool isReady = picked.size() == _picked.size();
    for (size_t i = 0; i < _errand->Requirements.size(); ++i) {
        _requirements[i].OnErrandRosterUpdated(picked);
        isReady &= _requirements[i].RequirementDone();
    }
    _goButton->Object().SetActive(isReady);
}

// ---- Sending them

void ErrandDetailPopupUiHandler::Go() {
    if (!std::exchange(_isAllowingInput, false)) return;
    std::vector<std::string> rosterIds;
    for (const HeroRoster& hero : _picked) rosterIds.push_back(hero->RosterId);
    _errandMenu->StartErrand(*_errand, rosterIds, On([this](bool isSettled) {
        _isAllowingInput = !isSettled;
        if (isSettled) FadeOut();
    }));
    _signalManager->Fire(ErrandDeploySignal());
}

}  // namespace ZVK
