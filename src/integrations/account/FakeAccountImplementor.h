#pragma once

#include "engine/Routine.h"
#include "integrations/account/AccountImplementor.h"

namespace QXT {

// A vendor that isn't there: everybody has the same account with it, and each answer takes a second.
class FakeAccountImplementor : public AccountImplementor {
public:
    using AccountImplementor::Login;
    using AccountImplementor::Logout;
    static constexpr char TEST_ID[] = "test_id";

    bool IsLoggedIn() const override { return _isLoggedIn; }
    void GetServerStatus(OnGetServerStatusResult onResult) override;

protected:
    void InitSDK() override { _isInitialized = true; }
    void Login() override;
    void Logout() override;
    void FetchAccountProfile() override;
    void FetchAccountPicture(int width, int height) override;

private:
    void Answer(Callback<> answer);
    Routine AnswerLater(Callback<> answer);

    Inject<RoutineRunner> _routines;
    bool _isInitialized = false, _isLoggedIn = false;
};

}  // namespace QXT
