#include "Fixture.h"
#include "engine/RecordClass.h"
#include "records/FriendMessages.h"
#include "server/Call.h"
#include "server/Friends.h"

#include <future>
#include <random>

namespace {

// Bodies of any endpoint's shape, with whatever a client oughtn't send. The seed is fixed, so that a fault comes back.
class Mischief {
public:
    std::string PlayerId;
    bool IsVerbose = false;  // all texts but his id are long

    double Roll() { return std::uniform_real_distribution<>()(_random); }
    bool Happens(double share) { return Roll() < share; }

    // Remembers the texts of a reply by their members' names: real ids lead further than made up ones.
    void Learn(const JsonValue& value, const std::string& name = "") {
        if (value.What == JsonValue::Kind::Text && value.Text.size() < 100) _known[name].push_back(value.Text);
        for (const JsonValue& item : value.Items) Learn(item, name);
        for (const auto& member : value.Members) {
            Learn(member.Value, member.Name);
            if (name == "Items") _known["ItemId"].push_back(member.Name);
        }
    }

    std::string Body(const FieldType* type) {
        if (!type || Happens(0.02)) return Any();
        return Value(*type, "");
    }

private:
    size_t Below(size_t count) { return static_cast<size_t>(Roll() * static_cast<double>(count)); }
    std::string One(const std::vector<std::string>& of) { return of[Below(of.size())]; }

    std::string Any() {
        return One({"null", "true", "-1", "1e400", "\"\"", "[]", "{}", "[null]", "[[{}]]", R"({"$type":"Nobody"})", "[",
            std::string(500, '['), "\"\\ud800\"", "\"\xff\""});
    }
    std::string Number() {
        if (Happens(0.4)) return "1";
        return One({"0", "2", "3", "-1", "100", "1000000", "2147483647", "-2147483648", "4294967296",
            "9223372036854775807", "-9223372036854775808", "0.5", "1e308", "1e-320"});
    }
    std::string Text(const std::string& name) {
        if (name == "PlayerId" && !Happens(0.04)) return PlayerId;
        if (IsVerbose || Happens(0.005)) return std::string(size_t{1} << (Happens(0.1) ? 20 : 18), 'x');
        if (Happens(0.9)) {
            auto same = _known.find(name);
            if (same == _known.end()) same = _known.find("RosterId");
            if (same == _known.end() || Happens(0.1))
                same = std::next(_known.begin(), static_cast<std::ptrdiff_t>(Below(_known.size())));
            // Mostly one of the latest.
            return same
                ->second[same->second.size() - 1 - Below(same->second.size()) * Below(100) / 100 * Below(100) / 100];
        }
        return One({"", "0", "1", "-1", "99999999999999999999", "a\nb", std::string("\0x", 2), "%s%n", "' OR 1=1 --",
            "../../etc", "\xf0\x9f\x8f\xae"});
    }
    std::string Value(const FieldType& type, const std::string& name) {
        if (Happens(0.04)) return Any();
        std::string json;
        auto repeat = [&](auto add) {
            size_t count = _depth == 1 && !IsVerbose && Happens(0.01) ? 3000 : Below(_depth > 1 ? 2 : 8);
            for (size_t i = 0; i < count; ++i) json += (i ? "," : "") + add();
        };
        switch (type.Kind) {
            case FieldKind::Bool: return Happens(0.7) ? "true" : "false";
            case FieldKind::Text: return WriteJson(Text(name));
            case FieldKind::Date: return One({R"("0001-01-01T00:00:00Z")", R"("9999-12-31T23:59:59Z")", "\"soon\""});
            case FieldKind::Span: return One({R"("00:00:01")", R"("-10675199.02:48:05")"});
            case FieldKind::Any: return Any();
            case FieldKind::Enum:
                return Happens(0.8) ? std::to_string(type.Enum().Values[Below(type.Enum().Values.size())].Number)
                                    : Number();
            case FieldKind::Optional: return Value(*type.Element, name);
            case FieldKind::List: repeat([&] { return Value(*type.Element, name); }); return "[" + json + "]";
            case FieldKind::Map:
                repeat([&] { return WriteJson(Text("")) + ":" + Value(*type.Element, name); });
                return "{" + json + "}";
            case FieldKind::Record:
            case FieldKind::Pointer:
                ++_depth;
                for (const FieldInfo& field : RecordClass::Of(type.Record()).Fields)
                    if (!Happens(0.03))
                        json += (json.empty() ? "\"" : ",\"") + std::string(field.Name) +
                                "\":" + Value(*field.Type, std::string(field.Name));
                --_depth;
                return "{" + json + "}";
            default: return Number();
        }
    }

    std::mt19937 _random{1};
    int _depth = 0;  // of records in each other
    std::map<std::string, std::vector<std::string>> _known;
};

struct HostileTest : ServerTest {
    // Everybody is rich, so that nothing ends at the till, and far enough for all places.
    HostileTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              auto& heroes = tables.NewPlayer.Heroes.Heroes;
              heroes.push_back(std::make_shared<Shared::HeroRosterData>(*heroes.front()));  // three can be lent
              tables.GoTo("4", "8");
              for (const auto& value : EnumInfoOf(CurrencyType()).Values)
                  tables.NewPlayer.Currency.Currencies[static_cast<CurrencyType>(value.Number)] = 2'000'000'000;
              for (const auto& item : tables.Items) tables.NewPlayer.Inventory.Items[item->ItemId] = 1000;
          }) {}

    static void ExpectNoDebts(const Shared::PlayerDataModel& player) {
        for (const auto& [type, held] : player.Currency.Currencies) EXPECT_GE(held, 0) << NameOf(type);
        for (const auto& [item, held] : player.Inventory.Items) EXPECT_GT(held, 0) << item;
        for (double held : {double(player.Exp), double(player.Level), double(player.SpiritPoint),
                 double(player.Heroes.Capacity), double(player.Social.FriendPoint)})
            EXPECT_GE(held, 0);
    }
};

// HOSTILE_CALLS asks for more of them.
TEST_F(HostileTest, NoClientCanHarmTheServerOrOthers) {
    const char* wish = std::getenv("HOSTILE_CALLS");
    const int calls = wish ? std::atoi(wish) : 10;
    Server::Endpoints endpoints;
    Server::AddAll(endpoints);
    std::string victim = NewPlayer();
    Mischief mischief;
    mischief.PlayerId = NewPlayer();
    // The two are friends, so that there is something to abuse.
    std::string code = Server::FriendCodeOf(victim), ownCode = Server::FriendCodeOf(mischief.PlayerId);
    EXPECT_EQ(Refused("SendFriendRequest", SendFriendRequestMessage{victim, ownCode}), 0);
    EXPECT_EQ(Refused("AcceptFriendRequest", AcceptFriendRequestMessage{mischief.PlayerId, code}), 0);
    auto lender = Player(victim);
    std::vector<std::string> lent;
    for (size_t i = 0; i < 3; ++i) lent.push_back(lender->Heroes.Heroes.at(i)->RosterId);
    EXPECT_EQ(Refused("UpdatePlayerLendData", UpdatePlayerLendDataMessage{victim, lent}), 0);
    httplib::Client second("127.0.0.1", Game.Port());
    for (httplib::Client* client : {&Http, &second}) {
        client->set_read_timeout(60);
        client->set_keep_alive(true);
        client->set_tcp_nodelay(true);
    }
    Log::SetLevel(Log::Level::Error);

    int number = 0;
    for (int round = 0; round < 3; ++round)
        for (const auto& [endpoint, type] : endpoints.Bodies()) {
            if (endpoint == "ResetAccount" && round < 2) continue;  // what he has leads further
            SCOPED_TRACE(endpoint);
            Now = Now + TimeSpan::FromHours(5);
            const std::string before = WriteJson(*Player(victim));
            for (int i = 0; i < calls; ++i) {
                mischief.IsVerbose = i == 0;
                std::string body = mischief.Body(type);
                Dice = mischief.Roll();
                CallId = std::to_string(++number);
                std::future<httplib::Result> again;
                if (i % 8 == 0) {
                    // The server closes a connection that has rested for five seconds, also while it is used again.
                    Http.stop();
                    second.stop();
                    again = std::async(std::launch::async, [&] { return PostBy(second, endpoint, body); });
                }
                auto reply = Post(endpoint, body);
                ASSERT_TRUE(reply) << to_string(reply.error()) << " at " << body.substr(0, 1000);
                ASSERT_LT(reply->status, 500) << body.substr(0, 1000);
                ASSERT_EQ(reply->body.find(victim), std::string::npos)
                    << "tells who others are: " << body.substr(0, 1000);
                if (again.valid()) {
                    auto same = again.get();
                    ASSERT_TRUE(same && same->body == reply->body) << "twice at once: " << body.substr(0, 1000);
                }
                if (i < 3 && reply->status == 200) mischief.Learn(JsonValue::Parse(reply->body));
            }
            CallId.clear();
            auto own = Player(mischief.PlayerId);
            mischief.PlayerId = own->PlayerId;  // he may have begun anew
            ExpectNoDebts(*own);
            mischief.Learn(JsonValue::Parse(WriteJson(*own)));
            EXPECT_LT(WriteJson(*own).size(), 200'000u);  // which every call reads and writes
            EXPECT_EQ(WriteJson(*Player(victim)), before);
            if (HasFailure()) return;
        }
    Log::SetLevel(Log::Level::Info);
}

}  // namespace
