#pragma once

#include "engine/Container.h"
#include "records/Rewards.h"

namespace ZVK {

struct CurrencyItemsModel {
    Shared::CurrencyType CurrencyType{};
    std::string Name, Description;  // for a language that has no text of its own
    RECORD(CurrencyItemsModel, CurrencyType, Name, Description)
};
struct GeneralItemsModel {
    std::string Id, Name, Description;
    RECORD(GeneralItemsModel, Id, Name, Description)
};
struct ItemCollectionPreset {
    std::vector<CurrencyItemsModel> CurrencyItems;
    std::vector<GeneralItemsModel> GeneralItems;
    RECORD(ItemCollectionPreset, CurrencyItems, GeneralItems)
};

// What is said of currencies, and of things that are shown like items but stand in no catalogue, such as "FCP", the
// points of the fight club. assets/presets/item-collection.json lists them.
class ItemCollectionService : public Engine::Service {
public:
    // Instead of the text for what isn't listed. A missing general description is empty.
    static constexpr std::string_view Missing = "STRING_NOT_EXIST";

    std::string GetCurrencyName(Shared::CurrencyType type) const;
    std::string GetCurrencyDescription(Shared::CurrencyType type) const;
    std::string GetGeneralName(std::string_view id) const;
    std::string GetGeneralDescription(std::string_view id) const;

private:
    Engine::Inject<const ItemCollectionPreset> _preset;
};

}  // namespace ZVK
