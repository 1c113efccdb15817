#include "store/events/EventStores.h"

#include "store/events/EventStoreDataManager.h"
#include "store/events/EventStoreUIPopupHandler.h"

namespace ZVK {

bool EventStores::IsStoreAvailable(std::string_view eventId) const { return _stores->IsStoreAvailable(eventId); }

void EventStores::ShowStore(const std::string& eventId, Callback<> onBack) {
    _popup->SetEventId(eventId);
    _popup->SetOnBack(std::move(onBack));
    _popup->ShowStore();
}

}  // namespace ZVK
