/*
 * Fills two tabs of the developers' panel, one with the login state and actions, one with the
 * profile. Everything works on the vendor chosen in the dropdown: the lambdas read _vendor when
 * they run, so another choice changes all rows without adding them again.
 */
#include "integrations/account/AccountDebug.h"

#include "integrations/DebugManager.h"
#include "integrations/account/AccountManager.h"

namespace QXT {

void AccountDebug::Init() {
    _debug->Init();
    const char *state = "QXT/Package/Account/State", *profile = "QXT/Package/Account/Profile";
    _debug->AddDropdown(
        "Vendor Name", state, [this] { return _vendor; }, [this](AccountVendor vendor) { _vendor = vendor; },
        EnumInfoOf(AccountVendor()));
    _debug->AddInspector("Is Logged In", state, [this] { return _accounts->IsLoggedIn(_vendor); });
    _debug->AddInspector("Has Logged In", state, [this] { return _accounts->HasLoggedIn(_vendor); });
    _debug->AddInspector("Account ID", state, [this] { return _accounts->GetAccountId(_vendor); });
    _debug->AddInspector("Access Token", state, [this] { return !_accounts->GetAccessToken(_vendor).empty(); });
    // Passes an empty callback; the outcome can be read from the state rows above.
    _debug->AddButton("Login", state, [this] { _accounts->Login(_vendor, {}); });
    _debug->AddButton("Logout", state, [this] { _accounts->Logout(_vendor); });
    // The answer is stored under the vendor it came from, so choosing another one meanwhile
    // doesn't mix up profiles.
    _debug->AddButton("Get Profile", state,
        [this] { _accounts->GetAccountProfile(_vendor, On(&AccountDebug::ReceiveAccountProfile)); });
    _debug->AddButton("Get Picture", state, [this] { _accounts->GetAccountPicture(_vendor, 100, 100, {}); });
    // Looking up a vendor without a profile creates an empty one, so these rows stay blank until a
    // profile has been received.
    _debug->AddInspector("Id", profile, [this] { return _profiles[_vendor].Id; });
    _debug->AddInspector("Name", profile, [this] { return _profiles[_vendor].Name; });
    _debug->AddInspector("First Name", profile, [this] { return _profiles[_vendor].FirstName; });
    _debug->AddInspector("Last Name", profile, [this] { return _profiles[_vendor].LastName; });
    _debug->AddInspector("Age", profile, [this] { return _profiles[_vendor].Age; });
    _debug->AddInspector("Gender", profile, [this] { return _profiles[_vendor].Gender; });
    _debug->AddInspector("Email", profile, [this] { return _profiles[_vendor].Email; });
    _debug->AddInspector("Picture", profile, [this] { return _profiles[_vendor].Picture; });
}

}  // namespace QXT
