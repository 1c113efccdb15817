#include "integrations/remote/RemoteConfigDataHandler.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "foundation/ClientIdentity.h"
#include "foundation/StartupSignals.h"
#include "foundation/StringExtensions.h"
#include "integrations/remote/RemoteDataManager.h"

namespace ZVK {

namespace {
struct VariantTable {
    std::vector<SpecialOfferVariant> Variants;
    RECORD(VariantTable, Variants)
};
}  // namespace

void RemoteConfigDataHandler::Initialize() {
    _remoteDataManager->Init(On(&RemoteConfigDataHandler::OnReceiveRemoteData));
}

void RemoteConfigDataHandler::OnReceiveRemoteData(const QXT::RemoteDataItem& item) {
    for (const auto& [key, value] : item.GetAll()) Log::Info("Key : {} - Value : {}", key, value);
    _variants.clear();
    if (auto table = ReadJson<VariantTable>(item.GetValue("SpecialOffersWithVariant")))
        _variants = std::move(table->Variants);
    _identity->Country = GetCountryId();
    _signalManager->Fire(RemoteConfigDataLoadedSignal());
}

bool RemoteConfigDataHandler::IsEmpty() const {
    const auto& item = _remoteDataManager->GetRemoteData();
    return !item || item->IsEmpty();
}

std::string RemoteConfigDataHandler::GetValue(std::string_view key) const {
    if (const auto& item = _remoteDataManager->GetRemoteData())
        for (const auto& [name, value] : item->GetAll())
            if (ToLower(name) == ToLower(key)) return value;
    return {};
}

}  // namespace ZVK
