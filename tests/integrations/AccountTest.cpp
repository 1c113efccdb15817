#include "integrations/DebugManager.h"
#include "integrations/account/QuarnAccountImplementor.h"

#include <gtest/gtest.h>

using namespace Quarn::Account::Sdk;

namespace {

// Keeps what it is asked, for the test to answer.
struct SampleNative : Service, IAccountNative {
    std::vector<std::string> Methods, Ids;
    void Call(IAccountNativeListener&, std::string_view method, const std::vector<std::string>& arguments) override {
        Methods.emplace_back(method);
        Ids.push_back(arguments[0]);
    }
    std::string Ask(std::string_view method) override { return method == "getScopes" ? "openid email game" : "2"; }
};

std::string Payload(const std::string& id, const char* value) { return WriteJson(CallbackPayload{id, value}); }

}  // namespace

TEST(AccountTest, EveryCallIsAnsweredOnce) {
    auto services = std::make_shared<Container>();
    services->Bind<SampleNative, IAccountNative>();
    services->Bind<QuarnAccount>();
    services->CreateServices();
    auto& account = *services->Find<QuarnAccount>();
    auto& native = *services->Find<SampleNative>();
    std::string said;
    Callback<const AuthStateResult&> say{
        &account, [&](const AuthStateResult& result) {
            said += std::to_string(result.IsError() ? result.error->code : 100 + result.authState) + " ";
        }};
    account.OnError.Add({&account, [&](const Error& error) { said += "error " + std::to_string(error.code) + " "; }});
    account.OnAuthStateChanged.Add(
        {&account, [&](AuthState state) { said += "state " + std::to_string(static_cast<int>(state)) + " "; }});

    account.Login(false, say);
    EXPECT_EQ(account.GetAuthState(), AuthState::Unauthorized);
    account.Initialize({}, say);
    account.Initialize({}, say);
    EXPECT_EQ(std::exchange(said, {}), "10 error 10 11 ");
    account.NativeOnCallback(Payload(native.Ids[0], R"({"error":{"code":1,"message":"offline"}})"));
    EXPECT_FALSE(account.IsInitialized());  // and may be tried again
    account.Initialize({}, say);
    for (int i = 0; i < 2; ++i) account.NativeOnCallback(Payload(native.Ids[1], R"({"authState":1})"));
    EXPECT_EQ(std::exchange(said, {}), "1 101 ");

    account.Login(true, say);
    account.NativeOnCallback(Payload("stranger", "{}"));
    for (const char* state : {"7", "x", "", "1x"}) account.NativeOnAuthStateChanged(state);
    EXPECT_EQ(std::exchange(said, {}), "state 7 ");
    EXPECT_EQ(account.GetAuthState(), AuthState::AuthorizedNeedsRefresh);
    EXPECT_EQ(account.GetScopes(), (std::vector<std::string>{"openid", "email", "game"}));
    account.Dispose({});
    account.Login(false, say);
    EXPECT_EQ(std::exchange(said, {}), "12 ");
    EXPECT_EQ(native.Methods, (std::vector<std::string>{"initialize", "initialize", "login", "dispose"}));
}

TEST(AccountTest, WhileTheServiceStartsItMayBeAsked) {
    auto services = std::make_shared<Container>();
    services->BindInstance(std::make_shared<Content>(std::vector<std::string>{}));
    services->Bind<QXT::DebugManager>();
    services->Bind<SampleNative, IAccountNative>();
    services->Bind<QuarnAccount>();
    services->BindInstance<const QXT::AppConfig>(std::make_shared<QXT::AppConfig>());
    services->Bind<QXT::QuarnAccountIntegrator>();
    services->CreateServices();
    auto& integrator = *services->Find<QXT::QuarnAccountIntegrator>();
    auto& native = *services->Find<SampleNative>();
    std::string said;
    integrator.OnInitError.Add({&integrator, [&](const Error& error) { said += std::to_string(error.code) + " "; }});
    Callback<> ready{&integrator, [&] { said += "ready "; }};
    integrator.Init();
    integrator.Init(ready);
    EXPECT_EQ(std::exchange(said, {}), "ready ");
    services->Find<QuarnAccount>()->NativeOnCallback(Payload(native.Ids[0], R"({"error":{"code":1}})"));
    integrator.Init(ready);  // tries again
    EXPECT_EQ(said, "1 ");
    EXPECT_EQ(native.Methods.size(), 2u);
}
