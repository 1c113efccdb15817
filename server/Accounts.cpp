#include "records/PlayerMessages.h"
#include "server/Call.h"
#include "server/Friends.h"
#include "server/PlayerStore.h"
#include "server/Profile.h"
#include "server/Rewards.h"

namespace Server {

namespace {

constexpr size_t LongestId = 200;  // of those that only the client knows

std::shared_ptr<Shared::PlayerDataModel> MakePlayer(Call& call, const std::string& name) {
    auto player = std::make_shared<Shared::PlayerDataModel>(call.Content.NewPlayer);
    player->PlayerId = call.Store.NewPlayerId();
    player->PlayerInfo.Name = name;
    player->IsActive = true;
    player->StartDay = call.Now;
    // The first day's reward waits already.
    player->LoginStatus.LastCheck = call.Now - Engine::TimeSpan::FromDays(1);
    player->PassiveIncome.LastCalculate = player->PassiveIncome.LastClaim = call.Now;
    for (auto& hero : player->Heroes.Heroes) {
        hero = std::make_shared<Shared::HeroRosterData>(*hero);
        hero->RosterId = call.Store.NewPlayerId();
    }
    call.Store.Save(*player);
    return player;
}

std::string AccountKey(Shared::AccountPlatform platform, const std::string& accountId) {
    return std::to_string(static_cast<int>(platform)) + "/" + accountId;
}

// Clients begin with a placeholder. The name in its place has the twelve letters that fit into the main menu.
void CreatePlayer(Call& call, const CreatePlayerMessage& body, CreatePlayerResponse& reply) {
    bool isNameless = body.Name.empty() || body.Name == "Player Name";
    if (!isNameless) CheckPlayerName(body.Name);
    std::string number = std::to_string(1000 + static_cast<int32_t>(call.Roll() * 9000));
    reply.Player = MakePlayer(call, isNameless ? "Lumen " + number : body.Name);
}

void GetPlayer(Call& call, const GetPlayerMessage& body, GetPlayerResponse& reply) {
    // A client that never heard that its player began anew goes on with the new one.
    std::string id = body.PlayerId;
    for (std::string next = id; !next.empty(); next = call.Store.LoadLedger(id)->Successor) id = next;
    reply.Player = std::make_shared<Shared::PlayerDataModel>(call.Player(id));
    call.TellNewDay(reply);  // the client may only have lost step, and show the day before
    call.Notes().LoadedAt = call.Now;
    call.Notes().IsClientStarting = true;
    TellExperience(call, *reply.Player, reply);
}

void ResetAccount(Call& call, const ResetAccountMessage& body, ResetAccountResponse& reply) {
    Shared::PlayerDataModel& old = call.Player(body.PlayerId);
    reply.NewPlayer = MakePlayer(call, old.PlayerInfo.Name);
    reply.NewPlayerId = reply.NewPlayer->PlayerId;
    reply.NewPlayer->HasReset = true;
    for (const auto& [platform, account] : old.Account.Accounts) {
        call.Store.Bind(AccountKey(platform, account), reply.NewPlayerId);
        reply.NewPlayer->Account.Accounts[platform] = account;
    }
    old.IsActive = false;
    call.Notes().Successor = reply.NewPlayerId;
    LeaveFriends(call);
    old.Account.Accounts.clear();
    call.Store.Save(*reply.NewPlayer);
    call.Save();
    *reply.NewPlayer = call.Player(reply.NewPlayerId);  // what else the reply tells is the new player's, too
    TellExperience(call, *reply.NewPlayer, reply);
}

void LoadAccount(Call& call, const LoadAccountMessage& body, LoadAccountResponse& reply) {
    reply.PlayerId = call.Store.PlayerOf(AccountKey(body.Platform, body.AccountId));
}

void BindAccount(Call& call, const BindAccountMessage& body, BindAccountResponse&) {
    if (body.AccountId.empty() || body.AccountId.size() > LongestId) throw Refusal{10105, "There is no such account"};
    std::string key = AccountKey(body.AccountPlatform, body.AccountId);
    std::string owner = call.Store.PlayerOf(key);
    if (!owner.empty() && owner != body.PlayerId) throw Refusal{10105, "The account belongs to another player"};
    call.Player(body.PlayerId).Account.Accounts[body.AccountPlatform] = body.AccountId;
    call.Store.Bind(key, body.PlayerId);
}

void UnbindAccount(Call& call, const UnbindAccountMessage& body, UnbindAccountResponse&) {
    auto& accounts = call.Player(body.PlayerId).Account.Accounts;
    if (const std::string* account = accounts.Find(body.Platform))
        call.Store.Unbind(AccountKey(body.Platform, *account));
    accounts.Remove(body.Platform);
}

void RecordTutorial(Call& call, const RecordTutorialMessage& body, RecordTutorialResponse&) {
    auto& completed = call.Player(body.PlayerId).Tutorial.TutorialsCompleted;
    if (body.TutorialId.size() > LongestId) throw Refusal{10109, "There is no such lesson"};
    if (std::find(completed.begin(), completed.end(), body.TutorialId) == completed.end())
        completed.push_back(body.TutorialId);
}

// Places outside of the game: a milestone pays the first visit.
void JoinDiscord(Call& call, const JoinDiscordMessage& body, JoinDiscordResponse&) {
    call.Player(body.PlayerId);
    call.Notes().Visited["Discord"] = true;
}
void FollowTwitter(Call& call, const FollowTwitterMessage& body, FollowTwitterResponse&) {
    call.Player(body.PlayerId);
    call.Notes().Visited["Twitter"] = true;
}
void FillSurvey(Call& call, const FillSurveyMessage& body, FillSurveyResponse&) {
    call.Player(body.PlayerId);
    call.Notes().Visited["Survey"] = true;
}

}  // namespace

void AddAccounts(Endpoints& endpoints) {
    endpoints.Add("CreatePlayer", CreatePlayer);
    endpoints.Add("GetPlayer", GetPlayer);
    endpoints.Add("ResetAccount", ResetAccount);
    endpoints.Add("LoadAccount", LoadAccount);
    endpoints.Add("BindAccount", BindAccount);
    endpoints.Add("UnbindAccount", UnbindAccount);
    endpoints.Add("RecordTutorial", RecordTutorial);
    endpoints.Add("JoinDiscord", JoinDiscord);
    endpoints.Add("FollowTwitter", FollowTwitter);
    endpoints.Add("FillSurvey", FillSurvey);
}

}  // namespace Server
