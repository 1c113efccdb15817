#include "integrations/account/AccountProgress.h"

#include "engine/Json.h"

namespace QXT {

void AccountProgress::Load() {
    const auto& type = Detail::FieldTypeOf<Caches>;
    ReadJson(_protected->GetText(KEYWORD), type, &_values);
    if (!_settings->Has(KEYWORD)) return;
    if (!_protected->Has(KEYWORD)) {
        ReadJson(_settings->GetText(KEYWORD), type, &_values);
        Save();
    }
    _settings->Delete(KEYWORD);
    _settings->Flush();
}

void AccountProgress::Save() { _protected->SetText(KEYWORD, WriteJson(_values)); }

const AccountCache& AccountProgress::GetStatus(AccountVendor vendor) const {
    return vendor == AccountVendor::Facebook     ? _values.facebook
           : vendor == AccountVendor::GooglePlay ? _values.googlePlay
                                                 : _values.quarn;
}

void AccountProgress::SetData(AccountVendor vendor, const std::string& accountID, const std::string& accessToken) {
    const_cast<AccountCache&>(GetStatus(vendor)) = {true, accountID, accessToken};
    Save();
}

void AccountProgress::ClearData(AccountVendor vendor) {
    const_cast<AccountCache&>(GetStatus(vendor)) = {};
    Save();
}

}  // namespace QXT
