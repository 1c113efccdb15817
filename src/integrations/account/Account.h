/*
 * Plain records shared by the code that deals with accounts at outside vendors: who the vendor is,
 * what a login or a profile yields, and how a request failed. An AccountError can carry two views
 * of one failure, the framework's fixed code and the vendor's own details.
 */
#pragma once

#include "engine/Dictionary.h"
#include "engine/Record.h"

#include <optional>
#include <string>

// Accounts that players have with others, and what can go wrong with them.

namespace QXT {

using namespace Engine;

enum class AccountVendor { Quarn, Facebook, GooglePlay };
// Repeats the values above, so a new vendor belongs in both lines.
ENUM_NAMES(AccountVendor, Quarn, Facebook, GooglePlay)

enum class AccountLoginState {
    // The first value is 0, so a value-initialised state reads as not logged in.
    Unauthorized,
    Authorized,
    AuthorizedNeedsRefresh,
    AuthorizedExpired,
    Unknown = 999,
};

struct AccountData {
    std::string AccountID, AccessToken;
    Dictionary<std::string, std::string> ExtraInformation = {};  // whatever else the vendor tells
};

struct AccountProfile {
    // All fields are text, the age too, so a missing one can simply stay empty.
    std::string Id, Name, FirstName, LastName, Age, Gender, Email, Picture;
};

// How the framework sees a failure.
struct SkarvelAccountError {
    int code;
    const char* message;
    // Only the codes count, not the messages: VendorError and VendorCustomError both have 0 and
    // compare equal.
    bool operator==(const SkarvelAccountError& other) const { return code == other.code; }
};
inline constexpr SkarvelAccountError VendorError{0, "Vendor error, please check vendor attribute for more information"};
inline constexpr SkarvelAccountError UserHasNotLoggedIn{
    2, "User has not logged in, please run Login API before making this call"};
inline constexpr SkarvelAccountError UserIsNotLoggedIn{3,
    "User currently is not logged in, please run login API again since this might be caused by authorization by vendor "
    "is expired"};
inline constexpr SkarvelAccountError AccountProfileNullFromVendor{
    4, "Got account profile data from vendor but it is null, please contact Skarvel Support team fot this matter"};
inline constexpr SkarvelAccountError AccountPictureNullFromVendor{5, "Got account picture from vendor but it is null"};
inline constexpr SkarvelAccountError VendorCustomError{0,
    "Vendor error, but vendor has no support for error report. Skarvel made minimal error report regarding this, "
    "please "
    "check vendor attribute for more information"};

// How the vendor sees it.
struct VendorAccountError {
    static constexpr int LoginPageClosed = 1001;  // by the player, who then needs no explanation
    // Stays -1 until a code is set, which keeps it apart from LoginPageClosed.
    int code = -1;
    std::string message = {};
    Dictionary<std::string, std::string> extraInfo = {};
};

struct AccountError {
    // Either part can be absent, so check each before reading it.
    std::optional<SkarvelAccountError> skarvel;
    std::optional<VendorAccountError> vendor;
};

}  // namespace QXT
