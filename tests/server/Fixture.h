#pragma once

#include "../ErrorLines.h"
#include "engine/Digest.h"
#include "engine/Json.h"
#include "records/PlayerMessages.h"
#include "records/QuestMessages.h"
#include "server/GameServer.h"
#include "server/Tables.h"

#include <gtest/gtest.h>
#include <httplib.h>

using namespace Engine;
using namespace ZVK::HttpRequest;
namespace Shared = ZVK::Shared;
using Shared::CurrencyType;

// A server and a client's side of the wire. New players begin with a tank of three stars, "9001", and a wizard of five,
// "9002", whatever heroes the game has. Their battles are against nobody, so that they can be won without a fight.
struct ServerTest : testing::Test {
    explicit ServerTest(std::function<void(Server::Tables&)> adapt = AddHeroes) : Adapt(std::move(adapt)) {}

    std::function<void(Server::Tables&)> Adapt;
    DateTime Now = *DateTime::Parse("2026-05-01T12:00:00Z");
    double Dice = 0;  // what every throw brings, from 0 up to 1
    Server::GameServer Game{{.Content = SOURCE_DIR "/assets/server",
        .Now = [this] { return Now; },
        .Roll = [this] { return Dice; },
        .SkipsPrologue = true,
        .Adapt = Adapt}};
    httplib::Client Http{"127.0.0.1", Game.Port()};
    std::string Version = Server::Tables(SOURCE_DIR "/assets/server").Settings.SaltedClientVersion();

    static void AddHeroes(Server::Tables& tables) {
        tables.NewPlayer.Heroes.Heroes.clear();
        for (auto [id, star, type] : {std::tuple("9001", 3, ZVK::Hero::HeroClassType::Tank),
                 std::tuple("9002", 5, ZVK::Hero::HeroClassType::Wizard)}) {
            auto hero = std::make_shared<Shared::HeroDataModel>();
            hero->HeroId = id;
            hero->Star = star;
            hero->Class = type;
            hero->Inclusions = {Shared::HeroInclusion::Gacha};
            tables.Heroes.push_back(hero);
            auto owned = std::make_shared<Shared::HeroRosterData>();
            owned->HeroId = id;
            owned->Level = 1;
            tables.NewPlayer.Heroes.Heroes.push_back(owned);
        }
        for (const auto& chapter : tables.Chapters)
            for (const auto& segment : chapter->Segments)
                if (auto battle = std::dynamic_pointer_cast<Shared::BattleSegmentContent>(segment->Content))
                    battle->Enemies.clear();
    }

    std::string CallId;  // of the next tries; without one, each is a call of its own
    std::string Device = "me";

    httplib::Result Post(const std::string& endpoint, const std::string& body, std::string token = "") {
        return PostBy(Http, endpoint, body, std::move(token));
    }
    httplib::Result PostBy(
        httplib::Client& client, const std::string& endpoint, const std::string& body, std::string token = "") const {
        if (token.empty()) token = ToHex(Sha256(body));
        httplib::Headers headers{{"X-Quarn-Token", token}, {"X-Client-Version", Version}, {"X-DeviceId", Device}};
        if (!CallId.empty()) headers.emplace("X-Quarn-Call-Id", CallId);
        return client.Post("/api/" + endpoint, headers, body, "application/json");
    }
    // Null when the server refused.
    template <class Response, class Message>
    std::shared_ptr<Response> Ask(const std::string& endpoint, const Message& message) {
        auto reply = Post(endpoint, WriteJson(message));
        return reply && reply->status == 200 ? ReadJson<Response>(reply->body) : nullptr;
    }
    // The code of a refusal; 0 when there was none.
    template <class Message>
    int64_t Refused(const std::string& endpoint, const Message& message) {
        auto reply = Post(endpoint, WriteJson(message));
        return reply->status == 200 ? 0 : ReadJson<BaseResponse>(reply->body)->ErrorCode;
    }

    std::string NewPlayer() {
        return Ask<CreatePlayerResponse>("CreatePlayer", CreatePlayerMessage{"Ki"})->Player->PlayerId;
    }
    std::shared_ptr<Shared::PlayerDataModel> Player(const std::string& id) {
        return Ask<GetPlayerResponse>("GetPlayer", GetPlayerMessage{id})->Player;
    }
    // How often the player has done what a task counts.
    int32_t Achieved(const std::string& id, const std::string& quest, const std::string& task) {
        auto player = Player(id);
        for (const auto& entry : player->Quest.Quests)
            if (entry->QuestId == quest && entry->QuestItemId == task) return entry->Achieved;
        return 0;
    }
    int32_t Held(const std::string& id, CurrencyType type) { return Player(id)->Currency.Currencies.ValueOr(type, 0); }
    int32_t Held(const std::string& id, const std::string& item) {
        return Player(id)->Inventory.Items.ValueOr(item, 0);
    }
};
