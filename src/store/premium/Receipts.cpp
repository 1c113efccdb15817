#include "store/premium/Receipts.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Settings.h"

namespace ZVK {

// ---- What is in a receipt

namespace {

const JsonValue* FindText(const JsonValue& object, std::string_view name) {
    const JsonValue* member = object.Find(name);
    return member && member->What == JsonValue::Kind::Text ? member : nullptr;
}

// The order lies two texts deep, each a JSON object of its own.
JsonValue OrderOf(const JsonValue& receipt) {
    const JsonValue* payload = FindText(receipt, "Payload");
    JsonValue inner = payload ? JsonValue::Parse(payload->Text) : JsonValue();
    const JsonValue* order = FindText(inner, "json");
    return order ? JsonValue::Parse(order->Text) : JsonValue();
}

// Whoever has a receipt may claim what it paid for, so the log gets nothing of it.
std::string Unread(const std::string& receipt) {
    Log::Warning("Unable to parse receipt of {} letters", receipt.size());
    return receipt;
}

}  // namespace

std::string ProcessReceipt(const std::string& receipt) {
    JsonValue all = JsonValue::Parse(receipt);
    JsonValue order = OrderOf(all);
    const JsonValue* id = FindText(order, "orderId");
    if (!id) return Unread(receipt);
    if (JsonValue* transaction = all.Find("TransactionID"))
        *transaction = *id;
    else
        all.Members.push_back({"TransactionID", *id});
    return all.ToJson();
}

std::string GetPurchaseToken(const std::string& receipt) {
    JsonValue order = OrderOf(JsonValue::Parse(receipt));
    const JsonValue* token = FindText(order, "purchaseToken");
    return token ? token->Text : Unread(receipt);
}

static std::string GetMember(const std::string& receipt, std::string_view name) {
    JsonValue all = JsonValue::Parse(receipt);
    const JsonValue* member = FindText(all, name);
    return member ? member->Text : Unread(receipt);
}
std::string GetStore(const std::string& receipt) { return GetMember(receipt, "Store"); }
std::string GetTransactionId(const std::string& receipt) { return GetMember(receipt, "TransactionID"); }

// ---- The one that isn't confirmed

void ReceiptCache::SaveReceipt(SavedReceipt receipt) {
    _saved = std::move(receipt);
    _settings->SetText(RECEIPT_KEY, WriteJson(*_saved));
    _settings->Flush();
}

const std::optional<SavedReceipt>& ReceiptCache::GetReceipt() {
    std::string text = _saved ? "" : _settings->GetText(RECEIPT_KEY);
    if (text.empty()) return _saved;
    auto stored = ReadJson<SavedReceipt>(text);
    if (!stored || stored->StoreId.empty() || stored->ProductId.empty() || stored->Receipt.empty())
        Log::Warning("Empty/Incomplete Receipt of {} letters", text.size());
    else
        _saved = *stored;
    return _saved;
}

void ReceiptCache::Clear() {
    _saved.reset();
    _settings->Delete(RECEIPT_KEY);
    _settings->Flush();
}

}  // namespace ZVK
