#include "hub/HubFeatures.h"

#include "foundation/PopupSignals.h"

namespace ZVK {

IHubFeature* HubFeatures::Find(HubFeature name) const {
    auto found = _features.find(name);
    return found == _features.end() ? nullptr : found->second.get();
}

IHubFeature* HubFeatures::FindOrTell(HubFeature name) const {
    IHubFeature* feature = Find(name);
    if (!feature) _signalManager->Fire(ShowTimedPopupSignal("popup.feature_upcoming"));
    return feature;
}

void HubFeatures::Open(HubFeature name, const std::string& id) const {
    if (IHubFeature* feature = FindOrTell(name)) feature->Open(id);
}

void HubFeatures::GetNotification(HubFeature name, Callback<int> answer) const {
    if (IHubFeature* feature = Find(name))
        feature->GetNotification(std::move(answer));
    else
        answer(0);
}

}  // namespace ZVK
