#pragma once

#include "engine/Container.h"
#include "integrations/account/Account.h"

#include <map>

namespace QXT {

class AccountManager;
class DebugManager;

// What developers can see of accounts, and do with them. Tokens aren't shown, only whether there is one.
class AccountDebug : public Service {
public:
    void Init();
    void ReceiveAccountProfile(AccountVendor vendor, const AccountProfile& profile) { _profiles[vendor] = profile; }

private:
    Inject<AccountManager> _accounts;
    Inject<DebugManager> _debug;
    std::map<AccountVendor, AccountProfile> _profiles;  // the last one of each
    AccountVendor _vendor = AccountVendor::Quarn;
};

}  // namespace QXT
