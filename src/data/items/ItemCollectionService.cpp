#include "data/items/ItemCollectionService.h"

#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"

#include <algorithm>

namespace ZVK {

namespace {

// The text of the first entry with that key.
template <class Model, class Key>
std::string Say(const std::vector<Model>& models, Key Model::* key, const auto& wanted, const std::string& id,
    std::string Model::* fallback, std::string_view missing) {
    auto found = std::ranges::find(models, wanted, key);
    if (found == models.end()) return std::string(missing);
    return Localize("ITEM", id, (*found).*fallback);
}

std::string IdOf(Shared::CurrencyType type) { return "CURRENCY_" + ToUpper(NameOf(type)); }
std::string IdOf(std::string_view general) { return "GENERAL_" + std::string(general); }

}  // namespace

std::string ItemCollectionService::GetCurrencyName(Shared::CurrencyType type) const {
    return Say(_preset->CurrencyItems, &CurrencyItemsModel::CurrencyType, type, IdOf(type) + "_NAME",
        &CurrencyItemsModel::Name, Missing);
}
std::string ItemCollectionService::GetCurrencyDescription(Shared::CurrencyType type) const {
    return Say(_preset->CurrencyItems, &CurrencyItemsModel::CurrencyType, type, IdOf(type) + "_DESCRIPTION",
        &CurrencyItemsModel::Description, Missing);
}
std::string ItemCollectionService::GetGeneralName(std::string_view id) const {
    return Say(
        _preset->GeneralItems, &GeneralItemsModel::Id, id, IdOf(id) + "_NAME", &GeneralItemsModel::Name, Missing);
}
std::string ItemCollectionService::GetGeneralDescription(std::string_view id) const {
    return Say(_preset->GeneralItems, &GeneralItemsModel::Id, id, IdOf(id) + "_DESCRIPTION",
        &GeneralItemsModel::Description, "");
}

}  // namespace ZVK
