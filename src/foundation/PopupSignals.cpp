/*
 * Turns what the player lacks, given as names, a resource, currencies or a cost, into the popup
 * that says so. The constructors hand on to one another, from currency to resource to name to list
 * of names, and the one for a list of names fills the base class.
 */
#include "foundation/PopupSignals.h"

#include "foundation/CurrencyExtension.h"
#include "foundation/LocalizationManager.h"
#include "foundation/RecordTexts.h"
#include "records/Items.h"

namespace ZVK {

namespace {

std::vector<std::string> TermsOf(const std::vector<Shared::CurrencyType>& currencies) {
    std::vector<std::string> terms;
    for (Shared::CurrencyType currency : currencies) terms.push_back(ToGameTerm(ToDepletableResource(currency)));
    return terms;
}

std::string List(const std::vector<std::string>& names) {
    // No names give an empty text, and one name stands alone. From two on, a localized pattern
    // joins the first two, and further ones aren't shown.
    if (names.size() < 2) return names.empty() ? "" : names.front();
    return ReplaceTag(Localize("SYSTEM_MODULAR_STRING", "MULTIPLE_RESOURCES"),
        {{"firstResource", names[0]}, {"secondResource", names[1]}});
}

}  // namespace

using Insufficient = ShowInsufficientResourcePopupSignal;

// An empty `path` chooses the usual popup. The names go in joined, as the value of the one tag
// "Resource".
Insufficient::ShowInsufficientResourcePopupSignal(
    const std::vector<std::string>& names, Callback<> okAction, std::string path)
    : ShowChoicePopupSignal(path.empty() ? "popup.insufficient_resource" : std::move(path), {{"Resource", List(names)}},
          std::move(okAction)) {}

Insufficient::ShowInsufficientResourcePopupSignal(std::string name, Callback<> okAction, std::string path)
    : ShowInsufficientResourcePopupSignal(std::vector{std::move(name)}, std::move(okAction), std::move(path)) {}

Insufficient::ShowInsufficientResourcePopupSignal(DepletableResource resource, Callback<> okAction, std::string path)
    : ShowInsufficientResourcePopupSignal(ToGameTerm(resource), std::move(okAction), std::move(path)) {}

Insufficient::ShowInsufficientResourcePopupSignal(Shared::CurrencyType currency, Callback<> okAction, std::string path)
    : ShowInsufficientResourcePopupSignal(ToDepletableResource(currency), std::move(okAction), std::move(path)) {}

Insufficient::ShowInsufficientResourcePopupSignal(
    const std::vector<Shared::CurrencyType>& currencies, Callback<> okAction, std::string path)
    : ShowInsufficientResourcePopupSignal(TermsOf(currencies), std::move(okAction), std::move(path)) {}

// The type of the first value in each return picks the constructor: a currency, a name or a
// resource.
Insufficient Insufficient::FromRewardItem(
    const IItemCatalogue& items, const Shared::RewardItem* cost, Callback<> okAction, std::string path) {
    if (auto currency = dynamic_cast<const Shared::CurrencyRewardItem*>(cost))
        return {currency->Type, std::move(okAction), std::move(path)};
    if (auto item = dynamic_cast<const Shared::GameItemRewardItem*>(cost)) {
        auto data = items.GetItemData(item->ItemId);
        // An item that the catalogue doesn't know gives an empty name.
        return {data ? GetName(*data) : std::string(), std::move(okAction), std::move(path)};
    }
    // Reached for other kinds of reward and for a null `cost`, since `dynamic_cast` of null gives
    // null.
    return {DepletableResource::None, std::move(okAction), std::move(path)};
}

}  // namespace ZVK
