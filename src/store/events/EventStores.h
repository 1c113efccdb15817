#pragma once

#include "hub/HubFeatures.h"

namespace ZVK {

class EventStoreDataManager;
class EventStoreUIPopupHandler;

// Shows the stores of events to whoever asks from another feature.
class EventStores : public Service, public IEventStores {
public:
    bool IsStoreAvailable(std::string_view eventId) const override;
    void ShowStore(const std::string& eventId, Callback<> onBack) override;
    void ShowDeals(const std::string& eventId, Callback<> onBack) override;
    std::string MainCurrency(std::string_view eventId) const override;

private:
    Inject<EventStoreDataManager> _stores;
    Inject<EventStoreUIPopupHandler> _popup;
};

}  // namespace ZVK
