// Accounts, remote configuration and versions, without a screen.

#include "../data/World.h"
#include "engine/Lifecycle.h"
#include "engine/Settings.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PlayerSignals.h"
#include "foundation/StartupSignals.h"
#include "integrations/AppConfig.h"
#include "integrations/account/AccountManager.h"
#include "integrations/analytics/KelvSignals.h"
#include "integrations/remote/RemoteConfigDataHandler.h"
#include "integrations/remote/RemoteDataManager.h"
#include "shell/front/LoginManager.h"
#include "shell/front/VersionManager.h"
#include "store/premium/Receipts.h"

#include <filesystem>
#include <unistd.h>

using namespace ZVK;
using namespace QXT;

namespace {

// An account service that answers what the test says, and whenever it says so.
struct Accounts : AccountImplementor {
    using AccountImplementor::OnVendorLoginFailed;
    using AccountImplementor::OnVendorLoginSuccess;
    bool IsHere = false;
    int Logouts = 0;

    bool IsLoggedIn() const override { return IsHere; }
    void GetServerStatus(OnGetServerStatusResult) override {}
    void InitSDK() override {}
    void Login() override {}
    void Logout() override {
        ++Logouts;
        OnVendorLogoutSuccess();
    }
    void FetchAccountProfile() override { OnVendorGetAccountProfileSuccess({.Email = "me@home"}); }
    void FetchAccountPicture(int, int) override {}
};

struct FrontServices : World {
    Accounts* Quarn = nullptr;
    std::string Heard;  // which signals came

    FrontServices() {
        Presets = [](Container& container) { container.Bind<Accounts, AccountImplementor>(); };
    }
    // A device that knows these, or nobody.
    void Begin(const std::string& playerId = {}, const std::string& accountId = {}) {
        Start();
        Quarn = &Get<Accounts>();
        Get<Settings>().SetText("PlayerId", playerId);
        Get<Settings>().SetText("AccountId", accountId);
        Heard.clear();
        Popups.clear();
        auto& signals = Get<SignalManager>();
        signals.Subscribe<LoginCheckedSignal>(&signals, [this](auto&) { Heard += "checked "; });
        signals.Subscribe<LoginCanceledSignal>(&signals, [this](auto&) { Heard += "cancelled "; });
        signals.Subscribe<LateBindingSignal>(&signals, [this](auto&) { Heard += "bound "; });
        signals.Subscribe<LoginDoneSignal>(
            &signals, [this](const LoginDoneSignal& done) { Heard += done.IsFirstTime ? "new " : "known "; });
        signals.Subscribe<ShowChoicePopupSignal>(
            &signals, [this](const ShowChoicePopupSignal& popup) { No = popup.NoAction; });
        signals.Fire(SystemCheckedSignal());
    }
    void LogIn(const std::string& accountId) {
        Get<LoginManager>().CheckLogin();
        Quarn->OnVendorLoginSuccess({accountId, "secret"});
    }
    bool HasHeard(const std::string& what) {
        return RunUntil([&] { return Heard.ends_with(what); });
    }
    bool IsAsked(const char* popup) {
        return RunUntil([&] { return !Popups.empty() && Popups.back() == popup; });
    }
    Callback<> No;
};

}  // namespace

TEST_F(FrontServices, AnAccountFindsItsPlayerOnEveryDevice) {
    Begin();
    LogIn("sun");
    ASSERT_TRUE(HasHeard("new "));
    std::string first = Get<LoginManager>().PlayerId();
    EXPECT_EQ(Get<LoginManager>().AccountId(), "sun");
    EXPECT_EQ(Get<Settings>().GetText("AccountId"), "sun");
    EXPECT_TRUE(Get<SignalManager>().IsInHistory<UserSignedUpSignal>());

    Begin();
    LogIn("sun");
    ASSERT_TRUE(HasHeard("known "));
    EXPECT_EQ(Get<LoginManager>().PlayerId(), first);

    Begin();
    Quarn->IsHere = true;  // but the device has forgotten as whom
    LogIn("sun");
    ASSERT_TRUE(HasHeard("known "));
    EXPECT_EQ(Get<LoginManager>().PlayerId(), first);

    Begin();
    LogIn("sun");
    Get<LoginManager>().SkipLogin();  // while the account is looked for
    ASSERT_TRUE(HasHeard("known "));
    EXPECT_EQ(Get<LoginManager>().PlayerId(), first);

    Begin(first, "sun");  // the device knows both, and asks nobody
    Get<LoginManager>().CheckLogin();
    ASSERT_TRUE(HasHeard("known "));

    Begin();
    Get<LoginManager>().SkipLogin();
    ASSERT_TRUE(HasHeard("new "));
    std::string guest = Get<LoginManager>().PlayerId();
    EXPECT_NE(guest, first);

    // An account that is free is bound to the player who is there.
    Begin(guest);
    LogIn("moon");
    ASSERT_TRUE(HasHeard("known "));
    EXPECT_EQ(Get<LoginManager>().PlayerId(), guest);
    EXPECT_EQ(Get<LoginManager>().AccountId(), "moon");

    // One that is bound while he plays can be shown at once.
    Begin();
    Get<LoginManager>().CheckLogin();
    Get<LoginManager>().SkipLogin();
    Quarn->OnVendorLoginSuccess({"sun", ""});  // on the page that he has left
    ASSERT_TRUE(HasHeard("new "));
    Quarn->IsHere = true;
    Get<LoginManager>().LateBinding();
    Quarn->OnVendorLoginSuccess({"star", ""});
    ASSERT_TRUE(HasHeard("bound "));
    EXPECT_EQ(Heard, "checked new bound ");
    EXPECT_TRUE(Popups.empty());
    EXPECT_EQ(Get<LoginManager>().Email(), "me@home");
}

TEST_F(FrontServices, AnAccountOfAnotherPlayerIsTakenAfterTwoQuestions) {
    Begin();
    LogIn("sun");
    ASSERT_TRUE(HasHeard("new "));
    std::string first = Get<LoginManager>().PlayerId();
    Begin();
    Get<LoginManager>().SkipLogin();
    ASSERT_TRUE(HasHeard("new "));
    std::string guest = Get<LoginManager>().PlayerId();

    Get<LoginManager>().LateBinding();
    Quarn->OnVendorLoginSuccess({"sun", ""});
    ASSERT_TRUE(IsAsked("popup.login_account_inuse"));
    No();
    ASSERT_TRUE(HasHeard("bound "));
    EXPECT_EQ(Quarn->Logouts, 1);
    EXPECT_EQ(Get<LoginManager>().PlayerId(), guest);
    EXPECT_FALSE(Get<LoginManager>().HasAccountId());

    Get<ReceiptCache>().SaveReceipt({"diamonds", "paid", "gems1", "gems1", false});
    Get<LoginManager>().LateBinding();
    Quarn->OnVendorLoginSuccess({"sun", ""});
    ASSERT_TRUE(IsAsked("popup.login_purchase_open"));
    Get<ReceiptCache>().Clear();

    Get<LoginManager>().LateBinding();
    Quarn->OnVendorLoginSuccess({"sun", ""});
    ASSERT_TRUE(IsAsked("popup.login_account_inuse"));
    Ok();
    ASSERT_TRUE(IsAsked("popup.login_account_exists"));
    EXPECT_EQ(Get<LoginManager>().PlayerId(), guest);
    Ok();
    EXPECT_EQ(Get<Settings>().GetText("PlayerId"), first);
    EXPECT_TRUE(Get<Lifecycle>().IsQuitting());

    Begin(guest, "sun");  // it couldn't be bound to him, and was used elsewhere since
    Get<ReceiptCache>().SaveReceipt({"diamonds", "paid", "gems1", "gems1", false});
    Get<LoginManager>().CheckLogin();
    ASSERT_TRUE(IsAsked("popup.login_account_inuse"));
    No();
    ASSERT_TRUE(HasHeard("known "));
    EXPECT_FALSE(Get<LoginManager>().HasAccountId());
}

TEST_F(FrontServices, AConnectedPlayerLogsInAgainWithTheSameAccountOnly) {
    Begin();
    LogIn("sun");
    ASSERT_TRUE(HasHeard("new "));
    auto again = [&](const char* account) {
        Heard.clear();
        Popups.clear();
        Get<LoginManager>().LateBinding();
        if (*account) Quarn->OnVendorLoginSuccess({account, ""});
        App->Frame(0.01);
        return Heard + (Popups.empty() ? "" : Popups.back());
    };
    EXPECT_EQ(again("moon"), "popup.other_account");
    EXPECT_EQ(Quarn->Logouts, 1);
    EXPECT_EQ(again("sun"), "bound ");
    Quarn->IsHere = true;
    EXPECT_EQ(again(""), "popup.logged_in");
    EXPECT_EQ(Get<LoginManager>().AccountId(), "sun");
}

TEST_F(FrontServices, EveryLoginReportsItsEndOnce) {
    struct Case {
        const SkarvelAccountError* Framework;
        int Vendor;  // its code, or none
        std::string Heard, Title;
    };
    for (const Case& failure : {Case{&VendorError, 1001, "cancelled ", ""},
             Case{&VendorError, 7, "checked ", "Error Vendor 7"}, Case{&UserIsNotLoggedIn, 0, "cancelled ", "Error 3"},
             Case{nullptr, 0, "cancelled ", "Error UNKNOWN_ERROR_CODE"}}) {
        SCOPED_TRACE(failure.Title);
        Begin();
        std::string title;
        Get<SignalManager>().Subscribe<ShowPopupSignal>(
            &Get<SignalManager>(), [&](const ShowPopupSignal& popup) { title = popup.Title; });
        Get<LoginManager>().CheckLogin();
        Get<LoginManager>().CheckLogin();
        QXT::AccountError error;
        if (failure.Framework) error.skarvel = *failure.Framework;
        if (failure.Vendor) error.vendor.emplace().code = failure.Vendor;
        Quarn->OnVendorLoginFailed(error);
        Quarn->OnVendorLoginFailed(error);
        App->Frame(0.01);
        EXPECT_EQ(Heard, failure.Heard);
        EXPECT_EQ(title, failure.Title);
    }
}

TEST_F(FrontServices, ARefusedAccountIsAskedForAgain) {
    Begin();
    Game.SetMood(Server::Mood::Refusing);
    LogIn("sun");
    ASSERT_TRUE(IsAsked("popup.login_failed_to_load"));
    Game.SetMood(Server::Mood::Fine);
    Ok();
    ASSERT_TRUE(HasHeard("new "));
}

TEST_F(FrontServices, AnAccountThatCantBeBoundIsBoundAtTheNextStart) {
    Begin();
    auto& signals = Get<SignalManager>();
    signals.Subscribe<PlayerDataLoadedSignal>(&signals, [this](auto&) { Game.SetMood(Server::Mood::Refusing); });
    LogIn("sun");
    ASSERT_TRUE(IsAsked("popup.login_failed_to_bind"));
    No();
    Game.SetMood(Server::Mood::Fine);
    std::string player = Get<Settings>().GetText("PlayerId"), account = Get<Settings>().GetText("AccountId");
    EXPECT_EQ(account, "sun");

    Begin(player, account);
    Get<LoginManager>().CheckLogin();
    ASSERT_TRUE(HasHeard("known "));
    Begin();
    LogIn("sun");  // on another device
    ASSERT_TRUE(HasHeard("known "));
    EXPECT_EQ(Get<LoginManager>().PlayerId(), player);
}

// Whoever plays already needs no account to go on.
TEST_F(FrontServices, ARefusedAccountLeavesThePlayerInTheGame) {
    Begin();
    Get<LoginManager>().SkipLogin();
    ASSERT_TRUE(HasHeard("new "));
    Game.SetMood(Server::Mood::Refusing, -1);
    Get<LoginManager>().LateBinding();
    Quarn->OnVendorLoginSuccess({"sun", ""});
    ASSERT_TRUE(IsAsked("popup.late_binding_failed"));
    Game.SetMood(Server::Mood::Fine);
    No();
    ASSERT_TRUE(HasHeard("bound "));
    EXPECT_FALSE(Get<Lifecycle>().IsQuitting());
    EXPECT_FALSE(Get<LoginManager>().HasAccountId());
    EXPECT_EQ(Quarn->Logouts, 1);
}

TEST_F(FrontServices, TokensStandInTheProtectedStoreOnly) {
    std::string old = R"({"quarn":{"isLoggedIn":true,"accountID":"sun","accessToken":"secret"}})";
    DataFolder = testing::TempDir() + "front-tokens-" + std::to_string(getpid());
    std::filesystem::remove_all(DataFolder);
    std::filesystem::create_directories(DataFolder);
    Settings(DataFolder).SetText("_Account_Progress_", old);
    for (int start = 0; start < 2; ++start) {
        Start();
        EXPECT_EQ(Get<AccountManager>().GetAccessToken(QXT::AccountVendor::Quarn), "secret");
        EXPECT_FALSE(Get<Settings>().Has("_Account_Progress_"));
        EXPECT_TRUE(Get<ProtectedSettings>().Has("_Account_Progress_"));
    }
    Get<AccountManager>().Logout(QXT::AccountVendor::Quarn);
    EXPECT_FALSE(Get<AccountManager>().HasLoggedIn(QXT::AccountVendor::Quarn));
    App = nullptr;
    std::filesystem::remove_all(DataFolder);
}

TEST_F(FrontServices, TheRemoteConfigurationComesInAnyCase) {
    struct Case {
        const char* Name;
        Server::Mood Mood;
        std::string Stored, Country;
    };
    Content content({SOURCE_DIR "/assets"});
    std::string copy = R"({"version":")" + QXT::AppConfig::Load(content).version.buildVersion +
                       R"(","data":[{"key":"country","value":"JP"}]})";
    for (const Case& fetch : {Case{"fetched", Server::Mood::Fine, copy, "ID"},
             Case{"stored", Server::Mood::Refusing, copy, "JP"}, Case{"late", Server::Mood::Silent, copy, "JP"},
             Case{"damaged", Server::Mood::Nonsense, copy.substr(0, 40), ""},
             Case{"of another build", Server::Mood::Refusing, "{\"version\":\"9" + copy.substr(12), ""}}) {
        SCOPED_TRACE(fetch.Name);
        Game.SetMood(fetch.Mood);
        Presets = [&](Container& container) { container.Find<Settings>()->SetText("_RemoteData_Cache", fetch.Stored); };
        Start();
        int count = 0;
        Get<SignalManager>().Subscribe<RemoteConfigDataLoadedSignal>(&Get<SignalManager>(), [&] { ++count; });
        ASSERT_TRUE(RunUntil([&] { return count > 0; }, 0.005));
        EXPECT_EQ(Get<ClientIdentity>().Country, fetch.Country);
        Game.SetMood(Server::Mood::Fine);
        App->Run(3, 0.1);
        EXPECT_EQ(count, 1);
    }
}
