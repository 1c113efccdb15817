#pragma once

#include "engine/Record.h"
#include "foundation/SignalManager.h"

namespace QXT {
class RemoteDataItem;
class RemoteDataManager;
}  // namespace QXT

namespace ZVK {

struct ClientIdentity;

// Offers of which each player sees one: the remote key that names it, and the ids to choose from.
struct SpecialOfferVariant {
    std::string RemoteConfigId;
    std::vector<std::string> Variants;
    RECORD(SpecialOfferVariant, RemoteConfigId, Variants)
};

// The remote configuration, as the game asks for it. `RemoteConfigDataLoadedSignal` tells that it is there; it comes in
// every run, though there may be nothing in it.
class RemoteConfigDataHandler : public Service, public IInitializable {
public:
    void Initialize() override;

    bool IsEmpty() const;
    std::string GetValue(std::string_view key) const;  // in any case; empty when there is none
    std::string GetCountryId() const { return GetValue("Country"); }
    const std::vector<SpecialOfferVariant>& SpecialOfferVariants() const { return _variants; }

private:
    void OnReceiveRemoteData(const QXT::RemoteDataItem& item);

    Inject<QXT::RemoteDataManager> _remoteDataManager;
    Inject<SignalManager> _signalManager;
    Inject<ClientIdentity> _identity;
    std::vector<SpecialOfferVariant> _variants;
};

}  // namespace ZVK
