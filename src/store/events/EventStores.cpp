#include "store/events/EventStores.h"

#include "foundation/RecordRules.h"
#include "store/events/EventStoreDataManager.h"
#include "store/events/EventStoreUIPopupHandler.h"

namespace ZVK {

bool EventStores::IsStoreAvailable(std::string_view eventId) const { return _stores->IsStoreAvailable(eventId); }

void EventStores::ShowStore(const std::string& eventId, Callback<> onBack) {
    _popup->SetEventId(eventId);
    _popup->SetOnBack(std::move(onBack));
    _popup->ShowStore();
}

void EventStores::ShowDeals(const std::string& eventId, Callback<> onBack) {
    _popup->SetEventId(eventId);
    _popup->SetOnBack(std::move(onBack));
    _popup->ShowDeals();
}

std::string EventStores::MainCurrency(std::string_view eventId) const {
    auto items = _stores->TryGetStoreItems(eventId);
    auto currency =
        items && items->StoreFront ? GetInfo<Shared::EventStoreMainCurrency>(items->StoreFront->Infos) : nullptr;
    return currency ? currency->MainCurrency : "";
}

}  // namespace ZVK
