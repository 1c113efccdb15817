#include "integrations/account/FakeAccountImplementor.h"

namespace QXT {

void FakeAccountImplementor::Answer(Callback<> answer) {
    if (_isInitialized) _routines->Start(this, AnswerLater(std::move(answer)));
}

Routine FakeAccountImplementor::AnswerLater(Callback<> answer) {
    co_await RealSeconds(1);
    answer();
}

void FakeAccountImplementor::Login() {
    Answer(On([this] {
        _isLoggedIn = true;
        OnVendorLoginSuccess({TEST_ID, ""});
    }));
}

void FakeAccountImplementor::Logout() {
    Answer(On([this] {
        _isLoggedIn = false;
        OnVendorLogoutSuccess();
    }));
}

void FakeAccountImplementor::FetchAccountProfile() {
    Answer(On([this] {
        OnVendorGetAccountProfileSuccess(
            {TEST_ID, "test_name", "test_firstname", "test_lastname", "test_age", "test_gender", "test_email", ""});
    }));
}

void FakeAccountImplementor::FetchAccountPicture(int, int) {
    Answer(On([this] { OnVendorGetAccountPictureSuccess(nullptr); }));
}

void FakeAccountImplementor::GetServerStatus(OnGetServerStatusResult onResult) {
    onResult(true, "This is fake guys, of course it Up", std::nullopt);
}

}  // namespace QXT
