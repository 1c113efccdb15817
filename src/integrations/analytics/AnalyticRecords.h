#pragma once

#include "integrations/analytics/AnalyticManager.h"

namespace QXT {

// What was sold, earned and spent, for vendors who count that.

struct InAppPurchaseItem {
    std::string Id, Currency;
    float Price = 0;
    EventPayload GetPayload() const { return {{"id", Id}, {"currency", Currency}, {"price", Price}}; }
};

struct VirtualItem {
    std::string Id, Type, Currency;
    float Price = 0;
    EventPayload GetPayload() const { return {{"id", Id}, {"type", Type}, {"currency", Currency}, {"price", Price}}; }
};

enum class CurrencyFlowType { Get, Spend };
struct CurrencyFlowItem {
    std::string Id, Category;
    CurrencyFlowType Type = CurrencyFlowType::Get;
};

enum class VendorDefaultEvent {
    ScreenViewed,
    SetGameVersion,
    SetPlayerLevel,
    SetPlayerXp,
    SetServerSessionId,
    SetCustomHeaderParam,
    RecordError,
    AFPurchase,
    ValidateAndSendInAppPurchase,
};

// A call that only one vendor knows: `SendDefaultEvent(DefaultParam::SendScreenViewed("shop"))`.
struct DefaultParam {
    using Texts = Dictionary<std::string, std::string>;

    std::string StrValue = {};
    int32_t IntValue = 0;
    float FloatValue = 0;
    int64_t LongValue = 0;
    EventPayload::Value ObjectValue = {};
    std::vector<std::string> StrValues = {};
    Vendor VendorValue = Vendor::Kelv;
    VendorDefaultEvent DefaultEventValue = VendorDefaultEvent::ScreenViewed;
    Texts StrDictValue = {};

    static DefaultParam SendScreenViewed(std::string screen) {
        return {.StrValue = std::move(screen), .DefaultEventValue = VendorDefaultEvent::ScreenViewed};
    }
    static DefaultParam SendSetGameVersion(std::string version) {
        return {.StrValue = std::move(version), .DefaultEventValue = VendorDefaultEvent::SetGameVersion};
    }
    static DefaultParam SendSetPlayerLevel(int32_t level) {
        return {.IntValue = level, .DefaultEventValue = VendorDefaultEvent::SetPlayerLevel};
    }
    static DefaultParam SendSetPlayerXp(int64_t xp) {
        return {.LongValue = xp, .DefaultEventValue = VendorDefaultEvent::SetPlayerXp};
    }
    static DefaultParam SendSetSetServerSessionId(std::string sessionId) {
        return {.StrValue = std::move(sessionId), .DefaultEventValue = VendorDefaultEvent::SetServerSessionId};
    }
    static DefaultParam SendSetCustomHeader(std::string name, EventPayload::Value value) {
        return {.StrValue = std::move(name),
            .ObjectValue = std::move(value),
            .DefaultEventValue = VendorDefaultEvent::SetCustomHeaderParam};
    }
    static DefaultParam SendRecordError(std::string code, std::string description) {
        return {.StrValues = {std::move(code), std::move(description)},
            .DefaultEventValue = VendorDefaultEvent::RecordError};
    }
    static DefaultParam SendAFPurchase(std::string price, std::string currency, Texts parameters = {}) {
        parameters["af_revenue"] = std::move(price);
        parameters["af_currency"] = std::move(currency);
        return {.VendorValue = Vendor::Appsflyer,
            .DefaultEventValue = VendorDefaultEvent::AFPurchase,
            .StrDictValue = std::move(parameters)};
    }
    static DefaultParam SendValidateAndSendInAppPurchase(std::string publicKey, std::string signature,
        std::string purchaseData, std::string price, std::string currency, Texts parameters) {
        return {.StrValues = {std::move(publicKey), std::move(signature), std::move(purchaseData), std::move(price),
                    std::move(currency)},
            .VendorValue = Vendor::Appsflyer,
            .DefaultEventValue = VendorDefaultEvent::ValidateAndSendInAppPurchase,
            .StrDictValue = std::move(parameters)};
    }
};

}  // namespace QXT
