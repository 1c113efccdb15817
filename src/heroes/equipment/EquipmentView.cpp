#include "heroes/equipment/EquipmentView.h"

#include "data/items/ItemDataLibrary.h"
#include "data/items/ItemExtensions.h"
#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/RecordTexts.h"
#include "foundation/StringExtensions.h"
#include "views/InventoryItemView.h"
#include "views/StatIcon.h"

namespace ZVK {

DEFINE_COMPONENT(EquipmentView,
    FIELDS(_name, _rarity, _rating, _category, _itemView, _stats, _setContainer, _setHeader, _setBonuses), EVENTS())

void EquipmentView::Show(const Shared::ItemEquipment& piece, const Hero::HeroFrontDetail* hero, int owned) {
    _name->SetValue(GetName(piece));
    _rarity->SetValue(GetEquipmentRarityText(piece));
    _rating->SetValue(std::to_string(piece.Rating));
    _category->SetValue(GetEquipmentType(piece.EquipSlot));
    _itemView->Init(piece, static_cast<float>(owned));

    auto row = _stats.begin();
    for (const auto& [stat, value] : _items->GetItemStats(piece.ItemId)) {
        if (value == 0 || row == _stats.end()) continue;
        row->Line->SetActive(true);
        row->Icon->Show(stat);
        row->Name->SetValue(GetEquipmentStatusText(stat, true));
        row->Value->SetValue(ToEquipmentStatusValue(value, NeedPercentage(stat)));
        ++row;
    }
    for (; row != _stats.end(); ++row) row->Line->SetActive(false);
    ShowBonus(piece, hero);
}

void EquipmentView::ShowBonus(const Shared::ItemEquipment& piece, const Hero::HeroFrontDetail* hero) {
    bool isForClass = piece.Set < 1 && piece.ClassBonus.Class != Hero::HeroClassType::None;
    const Shared::EquipmentSetDataModel* set =
        piece.Set < 1 ? nullptr : _items->GetEquipmentSetData(std::to_string(piece.Set));
    _setContainer->SetActive(isForClass || set);
    for (const auto& line : _setBonuses) line->Object().SetActive(false);
    if (isForClass) {
        _setHeader->SetTagValue(
            "[class]", Localize("SYSTEM_ZIVI_CLASS", std::to_string(static_cast<int>(piece.ClassBonus.Class))));
        _setHeader->SetStringID("HEADER_CLASS_BONUS");
        std::string bonus = Item::GetClassBonus(piece);
        ShowLine(*_setBonuses[0], bonus.empty() ? Localize("EQUIPMENT", "LABEL_NO_BONUS") : bonus,
            hero && PlayerHeroes::HasClassBonus(*hero, piece));
    } else if (set) {
        _setHeader->SetTagValue("[set]", GetName(*set));
        _setHeader->SetStringID("HEADER_SET_BONUS");
        int worn = hero ? _playerHeroes->CountSetPieces(*hero, piece) : 0;
        const Shared::StatusModifier* bonuses[] = {&set->Bonus2, &set->Bonus3, &set->Bonus4};
        for (size_t i = 0; i < std::size(bonuses); ++i)
            if (static_cast<int>(bonuses[i]->Status) > 0)
                ShowLine(*_setBonuses[i],
                    ReplaceTag(Localize("EQUIPMENT", "LABEL_SET_BONUS"),
                        {{"pieces", std::to_string(i + 2)},
                            {"bonus", Item::GetSetBonus(bonuses[i]->Status, bonuses[i]->Value)}}),
                    worn >= static_cast<int>(i) + 2);
    }
}

void EquipmentView::ShowLine(Text& line, const std::string& text, bool isGiven) {
    line.Object().SetActive(!text.empty());
    line.SetValue(text);
    line.SetStyleInstead(isGiven ? "paper accent" : "");
}

}  // namespace ZVK
