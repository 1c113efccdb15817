#include "heroes/HeroDetailPopup.h"

#include "data/items/ItemDataLibrary.h"
#include "data/mudras/Mudras.h"
#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Button.h"
#include "foundation/ActivitySignals.h"
#include "foundation/LocalizationObject.h"
#include "foundation/RecordRules.h"
#include "heroes/HeroSummaryView.h"
#include "heroes/LevelCapView.h"
#include "heroes/SecondaryStatPopupView.h"
#include "heroes/equipment/EquipmentPopups.h"
#include "heroes/mudra/MudraViews.h"
#include "views/InventoryItemView.h"
#include "views/ZiviListView.h"

namespace ZVK {

// ---- The mudra

DEFINE_COMPONENT(HeroMudraDetailPopupHandler, FIELDS(_itemView, _stats, _mudraLvlText, _levelCapObjects), EVENTS())

void HeroMudraDetailPopupHandler::ShowMudraDetail(const Shared::PlayerMudraModel& mudra) {
    Show();
    _itemView->SetMudra(&mudra);
    _mudraLvlText->SetTagValue("[level]", std::to_string(Item::GetLevel(mudra)));
    int rank = GetRank(&mudra), highest = Item::GetRankMax(mudra);
    for (int i = 0; i < static_cast<int>(_levelCapObjects.size()); ++i)
        _levelCapObjects[static_cast<size_t>(i)]->SetView(i < highest, i < rank, i < rank);
    _stats->Show(mudra);
}

// ---- The hero

DEFINE_COMPONENT(
    HeroDetailPopupHandler, FIELDS(_summary, _avatarView, _statusDetailButton, _equipmentsSlots, _bare), EVENTS())

void HeroDetailPopupHandler::OnCreate() {
    InfoPopupUiHandler::OnCreate();
    _statusDetailButton->Clicked.Add(On([this] {
        _statDetailPopup->InitSecondaryStatPopupView(*_hero);
        _statDetailPopup->Show();
    }));
}

// Lessons wait for it.
void HeroDetailPopupHandler::OnDisable() {
    InfoPopupUiHandler::OnDisable();
    _signalManager->Fire(CloseBattleZiviDetailPopup());
}

void HeroDetailPopupHandler::ShowHero(
    std::shared_ptr<Hero::HeroFrontDetail> hero, std::shared_ptr<Shared::PlayerMudraModel> mudra) {
    _hero = std::move(hero);
    Show();
    _summary->Show(*_hero);
    if (auto roster = _playerHeroes->HeroRosterDictionary.Find(_hero->RosterId))
        _avatarView->Init(**roster);
    else
        _avatarView->Init(_hero->FrontData, _hero->Level());
    ShowEquipment(mudra);
}

// What it wears, without gaps, and its mudra.
void HeroDetailPopupHandler::ShowEquipment(const std::shared_ptr<Shared::PlayerMudraModel>& mudra) {
    using enum Hero::EquipSlotType;
    auto slot = _equipmentsSlots.begin();
    for (Hero::EquipSlotType place : {Weapon, Body, Head, Leg}) {
        const Shared::ItemEquipment* item = _items->GetItemEquipment(_hero->GetEquipment(place));
        if (!item) continue;
        (*slot)->Init(*item, 0, On([this, item] { _equipDetailPopup->Show(*item, *_hero); }));
        (*slot++)->Object().SetActive(true);
    }
    if (mudra) {
        (*slot)->SetMudra(mudra.get());
        (*slot)->SetOnClick(On([this, mudra] { _mudraDetailPopup->ShowMudraDetail(*mudra); }));
        (*slot++)->Object().SetActive(true);
    }
    _bare->SetActive(slot == _equipmentsSlots.begin());
    for (; slot != _equipmentsSlots.end(); ++slot) (*slot)->Object().SetActive(false);
}

}  // namespace ZVK
