#pragma once

#include "foundation/PopupSignals.h"
#include "foundation/StringExtensions.h"
#include "records/Rewards.h"

#include <algorithm>

// Texts that stand in content files of their own instead of the tables of texts.

namespace ZVK {

// What there is to tell of a feature.
struct Information {
    InformationType Type = InformationType::Zivi_Synth;
    std::string Guide, Lore;
    std::string BG;  // a picture
    RECORD(Information, Type, Guide, Lore, BG)

    void Set(InformationType type, std::string guide, std::string lore, std::string background) {
        *this = {type, std::move(guide), std::move(lore), std::move(background)};
    }
};
struct InformationTextPreset {
    static constexpr std::string_view DEFAULT_TEXT = "N/A";
    std::vector<Information> InformationList;
    RECORD(InformationTextPreset, InformationList)

    // The first of the feature, or null.
    const Information* GetInformationText(InformationType type) const {
        auto found = std::ranges::find(InformationList, type, &Information::Type);
        return found == InformationList.end() ? nullptr : &*found;
    }
};

struct CurrencyDescription {
    Shared::CurrencyType Currency = Shared::CurrencyType::Gold;
    std::string Description;
    RECORD(CurrencyDescription, Currency, Description)
};
struct ItemDescription {
    std::string ItemID, Description;
    RECORD(ItemDescription, ItemID, Description)
};
struct ItemDescriptionPresets {
    std::vector<CurrencyDescription> CurrencyDescriptions;
    std::vector<ItemDescription> ItemDescriptions;
    RECORD(ItemDescriptionPresets, CurrencyDescriptions, ItemDescriptions)

    // Null when there is none. Letter case doesn't count in ids.
    const std::string* GetCurrencyDescription(Shared::CurrencyType type) const {
        auto found = std::ranges::find(CurrencyDescriptions, type, &CurrencyDescription::Currency);
        return found == CurrencyDescriptions.end() ? nullptr : &found->Description;
    }
    const std::string* GetItemDescription(std::string_view itemId) const {
        auto found = std::ranges::find(
            ItemDescriptions, ToLower(itemId), [](const ItemDescription& item) { return ToLower(item.ItemID); });
        return found == ItemDescriptions.end() ? nullptr : &found->Description;
    }
};

}  // namespace ZVK
