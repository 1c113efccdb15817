#pragma once

#include "engine/Json.h"
#include "records/Envelope.h"
#include "records/ErrorCodes.h"
#include "records/Player.h"
#include "server/Ledger.h"
#include "server/Tables.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>

namespace Server {

namespace ErrorCodes = ZVK::ErrorCodes;
namespace Shared = ZVK::Shared;
using namespace ZVK::HttpRequest;

// What a handler throws to say no. The status is never 200, since that alone means success to the client.
struct Refusal {
    int64_t Code;
    std::string Text;
    int Status = 400;
};

// The entry of a kind, made when it is missing.
template <class Item, class Base>
Item& ItemOf(std::vector<std::shared_ptr<Base>>& items) {
    for (const auto& item : items)
        if (auto found = std::dynamic_pointer_cast<Item>(item)) return *found;
    auto made = std::make_shared<Item>();
    items.push_back(made);
    return *made;
}

class PlayerStore;
class Judge;

// One request, as its handler sees it. The player it names is loaded when asked for, and stored when the handler is
// done.
class Call {
public:
    Call(PlayerStore& store, const Tables& tables, const Judge& judge, Engine::DateTime now,
        const std::function<double()>& roll)
        : Store(store), Content(tables), Battles(judge), Now(now), Roll(roll) {}

    PlayerStore& Store;
    const Tables& Content;
    const Judge& Battles;
    Engine::DateTime Now;
    std::string Device;                   // that asks
    const std::function<double()>& Roll;  // a random number from 0 up to 1

    // One of the rows by chance: each alike, or by its share of the whole.
    template <class T>
    const T& Draw(const std::vector<T>& rows) const {
        if (rows.empty()) throw Refusal{10020, "There is nothing to draw from"};
        return rows[static_cast<size_t>(Roll() * static_cast<double>(rows.size()))];
    }
    template <class T>
    const T& Draw(const std::vector<T>& rows, float T::* share) const {
        double left = 0;
        for (const T& row : rows) left += row.*share;
        if (left <= 0) throw Refusal{10020, "There is nothing to draw from"};
        left *= Roll();
        for (const T& row : rows)
            if ((left -= row.*share) < 0) return row;
        return rows.back();
    }

    Shared::PlayerDataModel& Player(const std::string& id);
    // Of the player that was loaded last.
    Ledger& Notes() const { return *_ledger; }
    const std::string& PlayerId() const { return _player->PlayerId; }
    void Save();
    // What goes along with every reply: that the server will soon be worked on, what the player hasn't seen yet, what
    // he is offered, and that his client still shows another day.
    void TellNews(BaseResponse& reply) const;
    void TellNewDay(BaseResponse& reply) const;  // when that is so

private:
    void TellMaintenance(BaseResponse& reply) const;

    std::shared_ptr<Shared::PlayerDataModel> _player;
    std::shared_ptr<Ledger> _ledger;
    Engine::Dictionary<Shared::CurrencyType, int32_t> _purse;  // as it was when he was loaded
};

// The endpoints by name. A handler takes the body and fills the reply.
class Endpoints {
public:
    using Handler = std::function<std::string(Call& call, const std::string& body)>;

    template <class Message, class Response>
    void Add(std::string name, void (*answer)(Call&, const Message&, Response&)) {
        _bodies[name] = &Engine::Detail::FieldTypeOf<Message>;
        _handlers[std::move(name)] = [answer](Call& call, const std::string& text) {
            std::shared_ptr<Message> body = Engine::ReadJson<Message>(text);
            if (!body) throw Refusal{10002, "The body can't be read"};
            Response reply;
            reply.StatusCode = 200;
            answer(call, *body, reply);
            call.TellNews(reply);
            return Engine::WriteJson(reply);
        };
    }
    // For endpoints that are asked without a body.
    template <class Response>
    void Add(std::string name, void (*answer)(Call&, Response&)) {
        _bodies[name] = nullptr;
        _handlers[std::move(name)] = [answer](Call& call, const std::string&) {
            Response reply;
            reply.StatusCode = 200;
            answer(call, reply);
            call.TellNews(reply);
            return Engine::WriteJson(reply);
        };
    }
    const Handler* Find(const std::string& name) const {
        auto found = _handlers.find(name);
        return found == _handlers.end() ? nullptr : &found->second;
    }
    // What each endpoint takes; null for those that are asked without a body.
    const std::map<std::string, const Engine::FieldType*>& Bodies() const { return _bodies; }

private:
    std::unordered_map<std::string, Handler> _handlers;
    std::map<std::string, const Engine::FieldType*> _bodies;
};

// Each file of handlers adds its own, and the first collects them all.
void AddAll(Endpoints& endpoints);
void AddSystem(Endpoints& endpoints);
void AddTables(Endpoints& endpoints);
void AddAccounts(Endpoints& endpoints);
void AddProfile(Endpoints& endpoints);
void AddCampaign(Endpoints& endpoints);
void AddChronicles(Endpoints& endpoints);
void AddHeroes(Endpoints& endpoints);
void AddBag(Endpoints& endpoints);
void AddBlacksmith(Endpoints& endpoints);
void AddMudras(Endpoints& endpoints);
void AddErrands(Endpoints& endpoints);
void AddQuests(Endpoints& endpoints);
void AddEvents(Endpoints& endpoints);
void AddMails(Endpoints& endpoints);
void AddFriends(Endpoints& endpoints);
void AddFightClub(Endpoints& endpoints);
void AddArena(Endpoints& endpoints);
void AddRental(Endpoints& endpoints);
void AddStore(Endpoints& endpoints);
void AddPremiumStore(Endpoints& endpoints);
void AddPayments(Endpoints& endpoints);
void AddOffers(Endpoints& endpoints);
void AddEventStores(Endpoints& endpoints);
void AddAltar(Endpoints& endpoints);
void AddSummoning(Endpoints& endpoints);
void AddIncome(Endpoints& endpoints);
void AddUploads(Endpoints& endpoints);
void AddTower(Endpoints& endpoints);
void AddLabyrinth(Endpoints& endpoints);
void AddDungeon(Endpoints& endpoints);

}  // namespace Server
