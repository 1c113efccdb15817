#pragma once

#include "engine/Container.h"
#include "engine/Settings.h"
#include "integrations/account/Account.h"

namespace QXT {

struct AccountCache {
    bool isLoggedIn = false;
    std::string accountID, accessToken;
    RECORD(AccountCache, isLoggedIn, accountID, accessToken)
};

// Where the player has logged in. Since access tokens are in it, it stands in the protected store; a record that an
// older client has left in the open is taken over and removed there.
class AccountProgress : public Service {
public:
    static constexpr char KEYWORD[] = "_Account_Progress_";

    void Load();
    void SetData(AccountVendor vendor, const std::string& accountID, const std::string& accessToken);
    void ClearData(AccountVendor vendor);
    const AccountCache& GetStatus(AccountVendor vendor) const;

private:
    struct Caches {
        AccountCache quarn, facebook, googlePlay;
        RECORD(Caches, quarn, facebook, googlePlay)
    };
    void Save();

    Inject<ProtectedSettings> _protected;
    Inject<Settings> _settings;
    Caches _values;
};

}  // namespace QXT
