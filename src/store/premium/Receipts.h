#pragma once

#include "engine/Container.h"
#include "engine/Record.h"

#include <optional>

namespace Engine {
class Settings;
}

namespace ZVK {

using namespace Engine;

// The receipts of the platform's store, as the game's server wants them. One that can't be read is used as it is.
std::string ProcessReceipt(const std::string& receipt);  // with the order's id as that of the transaction
std::string GetPurchaseToken(const std::string& receipt);
std::string GetStore(const std::string& receipt);
std::string GetTransactionId(const std::string& receipt);

struct SavedReceipt {
    // For whatever was bought; see `IngameStoreDetail`.
    std::string StoreId, Receipt, ProductId, StoreItemId;
    bool IsDealItem = false;  // of an event's store
    RECORD(SavedReceipt, StoreId, Receipt, ProductId, StoreItemId, IsDealItem)
};

// The one purchase that is paid and not yet confirmed by the game's server. It is kept on the device, so that nothing
// is lost when the game ends meanwhile.
class ReceiptCache : public Service {
public:
    void SaveReceipt(SavedReceipt receipt);
    const std::optional<SavedReceipt>& GetReceipt();
    bool IsRecieptExists() { return GetReceipt().has_value(); }
    void Clear();

private:
    static constexpr char RECEIPT_KEY[] = "ReceiptCache";
    Inject<Settings> _settings;
    std::optional<SavedReceipt> _saved;
};

}  // namespace ZVK
