#include "server/GameServer.h"

#include "engine/Digest.h"
#include "engine/Log.h"
#include "records/Records.h"
#include "server/Bundles.h"
#include "server/Collector.h"
#include "server/Identities.h"
#include "server/Judge.h"
#include "server/PlayerStore.h"

#include <chrono>
#include <condition_variable>
#include <httplib.h>
#include <map>
#include <mutex>
#include <random>
#include <thread>

namespace Server {

using namespace Engine;

struct Reply {
    int Status;
    std::string Body;
};

namespace {

// A thread for each connection. Clients keep some open that they don't use, and others are left without an answer; none
// of these may keep the rest waiting.
class Threads : public httplib::TaskQueue {
public:
    using Taken = decltype(std::declval<TaskQueue&>().enqueue({}));  // a bool, but nothing in older releases

    Taken enqueue(std::function<void()> serve) override {
        std::lock_guard lock(_lock);
        ++_running;
        std::thread([this, serve = std::move(serve)] {
            serve();
            std::lock_guard lock(_lock);
            if (--_running == 0) _allEnded.notify_all();
        }).detach();
        return Taken(true);
    }
    void shutdown() override {
        std::unique_lock lock(_lock);
        _allEnded.wait(lock, [this] { return _running == 0; });
    }

private:
    std::mutex _lock;
    std::condition_variable _allEnded;
    int _running = 0;
};

}  // namespace

void AddAll(Endpoints& endpoints) {
    for (auto add : {AddSystem, AddTables, AddAccounts, AddProfile, AddCampaign, AddChronicles, AddIncome, AddHeroes,
             AddBag, AddBlacksmith, AddMudras, AddErrands, AddQuests, AddEvents, AddMails, AddStore, AddPremiumStore,
             AddPayments, AddEventStores, AddFriends, AddFightClub, AddArena, AddRental, AddAltar, AddSummoning,
             AddUploads, AddTower, AddDungeon, AddLabyrinth, AddOffers})
        add(endpoints);
}

struct GameServer::State {
    explicit State(Setup setup)
        : Options(std::move(setup)), Store(Options.DataFolder, Options.IsRehearsing), Content(Options.Content) {
        if (Options.SkipsPrologue) Content.SkipPrologue();
        if (size_t dash = Options.From.find('-'); !Options.From.empty())
            Content.BeginAt(
                Options.From.substr(0, dash), Options.From.substr(std::min(dash, Options.From.size() - 1) + 1));
        if (Options.Adapt) Options.Adapt(Content);
        ReadRules();
        if (!Options.Roll)
            Options.Roll = [random = std::mt19937(std::random_device()())]() mutable {
                return std::uniform_real_distribution<>()(random);
            };
        Store.NewId = Options.NewId;
        AddAll(Known);
    }

    void ReadRules() { Battles = std::make_unique<Judge>(Content, Options.Content + "/../presets", Store); }

    DateTime Now() const {
        if (Options.Now) return Options.Now();
        auto now = std::chrono::system_clock::now().time_since_epoch();
        return DateTime::FromUnixSeconds(std::chrono::duration_cast<std::chrono::seconds>(now).count());
    }

    Mood TakeMood() {
        if (MoodyRequests == 0) return Mood::Fine;
        if (MoodyRequests > 0) --MoodyRequests;
        return Present;
    }

    void WaitWhileSilent(std::unique_lock<std::mutex>& lock) const {
        while (Present == Mood::Silent) {
            lock.unlock();
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            lock.lock();
        }
    }

    void Answer(const httplib::Request& request, httplib::Response& response);
    Mood WaitForMood();
    void AnswerPage(httplib::Response& response, const std::string& page, const char* type);
    Reply WorkOut(const std::string& endpoint, const httplib::Request& request);
    static Reply Refuse(const Refusal& refusal);
    void Check(const std::string& endpoint, const httplib::Request& request) const;

    Setup Options;
    std::mutex Lock;  // one request at a time: a player's record is read, changed and written whole
    PlayerStore Store;
    Tables Content;
    std::unique_ptr<Judge> Battles;
    Endpoints Known;
    BundleShelf Bundles{Options.Bundles};
    Identities Accounts{Store, Lock, [this] { return Now(); }, [this] { return WaitForMood() == Mood::Fine; }};
    Collector Events{Options.DataFolder, Options.Content, Content.Settings.RemoteConfig};
    std::map<std::string, int> Asked;
    Mood Present = Mood::Fine;
    int MoodyRequests = 0;
    httplib::Server Http;
    int Port = 0;
    std::thread Thread;
};

Reply GameServer::State::Refuse(const Refusal& refusal) {
    BaseResponse reply;
    reply.IsSuccess = false;
    reply.ErrorCode = refusal.Code;
    reply.ErrorDesc = refusal.Text;
    reply.StatusCode = refusal.Status;
    return {refusal.Status, WriteJson(reply)};
}

// Sent by the tool of the game's makers, not by clients.
static bool IsUpload(const std::string& endpoint) { return endpoint == "InsertBuff" || endpoint == "InsertSkill"; }

// The sender must know the version's salt. A client's body must be the one that was signed; uploads need the token.
void GameServer::State::Check(const std::string& endpoint, const httplib::Request& request) const {
    bool isPost = request.method == "POST";
    std::string version =
        isPost ? request.get_header_value("X-Client-Version") : request.get_param_value("client-version");
    if (version != Content.Settings.SaltedClientVersion())
        throw Refusal{ErrorCodes::ClientOld, "This client is too old"};
    if (IsUpload(endpoint)) {
        // Digests take the same time to compare, however much of a wrong token is right.
        if (Options.UploadToken.empty() ||
            Sha256(request.get_header_value("X-Upload-Token")) != Sha256(Options.UploadToken))
            throw Refusal{10005, "Nothing may be uploaded with this token", 403};
        return;
    }
    // Without a text: the client has one in each language.
    if (Content.Settings.IsInMaintenance(Now()) && endpoint != "ServerStatus")
        throw Refusal{ErrorCodes::Maintenance, "", 503};
    if (isPost && request.get_header_value("X-Quarn-Token") != ToHex(Sha256(request.body)))
        throw Refusal{10004, "The body isn't the one that was signed", 401};
}

// What a GET asks with travels in its address.
static std::string BodyOf(const httplib::Request& request) {
    if (request.method == "POST") return request.body;
    Dictionary<std::string, std::string> fields;
    for (const auto& [name, value] : request.params) fields[name] = value;
    return WriteJson(fields);
}

Reply GameServer::State::WorkOut(const std::string& endpoint, const httplib::Request& request) {
    Store.Begin();
    try {
        Check(endpoint, request);
        // Whoever asks again for a reply that never arrived gets it, and nothing happens twice. Refusals have changed
        // nothing, and aren't kept.
        std::string device = request.get_header_value("X-DeviceId"), id = request.get_header_value("X-Quarn-Call-Id");
        if (auto kept = id.empty() ? std::nullopt : Store.KeptReply(device, id)) {
            Store.Cancel();
            return {200, *kept};
        }
        const Endpoints::Handler* handler = Known.Find(endpoint);
        if (!handler) throw Refusal{10000, "This server can't do " + endpoint + " yet", 501};
        Call call(Store, Content, *Battles, Now(), Options.Roll);
        call.Device = device;
        Reply reply{200, (*handler)(call, BodyOf(request))};
        call.Save();
        if (!id.empty()) Store.KeepReply(device, id, reply.Body, Now());
        Store.Commit();
        if (IsUpload(endpoint)) ReadRules();
        return reply;
    } catch (const Refusal& refusal) {
        Store.Cancel();
        return Refuse(refusal);
    } catch (const std::exception& failure) {
        Store.Cancel();
        Log::Error("The server failed at {}: {}", endpoint, failure.what());
        return Refuse({10001, "The server failed", 500});
    }
}

void GameServer::State::Answer(const httplib::Request& request, httplib::Response& response) {
    std::unique_lock lock(Lock);
    std::string endpoint = request.matches[1];
    ++Asked[endpoint];
    Mood mood = TakeMood();
    if (mood == Mood::Refusing || mood == Mood::Barred) {
        response.status = mood == Mood::Barred ? 400 : 503;
        return;
    }

    Reply reply = WorkOut(endpoint, request);
    if (mood == Mood::Silent) {
        WaitWhileSilent(lock);
        response.status = 503;
        return;
    }
    lock.unlock();
    if (mood == Mood::Slow) std::this_thread::sleep_for(std::chrono::milliseconds(300));
    response.status = reply.Status;
    std::string body = mood == Mood::Nonsense ? "<html>" : reply.Body;
    size_t end = mood == Mood::Cut ? body.size() / 2 : body.size();
    response.set_content_provider(
        body.size(), "application/json", [body, end](size_t offset, size_t length, httplib::DataSink& sink) {
            if (offset >= end) return false;
            return sink.write(body.data() + offset, std::min(length, end - offset));
        });
}

// How it treats what isn't asked by the game's protocol. A silent server answers when it isn't any more, a slow one
// late.
Mood GameServer::State::WaitForMood() {
    std::unique_lock lock(Lock);
    Mood mood = MoodyRequests == 0 ? Mood::Fine : Present;
    if (mood == Mood::Silent) WaitWhileSilent(lock);
    if (mood != Mood::Slow) return mood;
    lock.unlock();
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    return Mood::Fine;
}

// What others' services do for the real game.
void GameServer::State::AnswerPage(httplib::Response& response, const std::string& page, const char* type) {
    Mood mood = WaitForMood();
    if (mood == Mood::Fine || mood == Mood::Nonsense)
        response.set_content(mood == Mood::Fine ? page : "<", type);
    else
        response.status = 503;
}

GameServer::GameServer(Setup setup) {
    ZVK::AddRecords();
    _state = std::make_unique<State>(std::move(setup));
    auto answer = [this](const httplib::Request& request, httplib::Response& response) {
        _state->Answer(request, response);
    };
    _state->Http.Get(R"(/api/(\w+))", answer);
    _state->Http.Post(R"(/api/(\w+))", answer);
    _state->Http.Get("/login", [this](const httplib::Request&, httplib::Response& response) {
        _state->AnswerPage(response, "<!doctype html><title>Log in</title>", "text/html");
    });
    _state->Http.Get("/remote-config", [this](const httplib::Request&, httplib::Response& response) {
        _state->AnswerPage(response, WriteJson(_state->Content.Settings.RemoteConfig), "application/json");
    });
    _state->Bundles.Serve(_state->Http);
    _state->Accounts.Serve(_state->Http);
    _state->Events.Serve(_state->Http);
    _state->Http.set_mount_point("/pages", _state->Options.Content + "/pages");  // what the game's links lead to
    // Any page in a browser on this machine could ask it, too. The browser says so, or names the page's own host where
    // that has been made to lead here. It says "none" where the player has opened an address, and a letter can have
    // brought him any: so that is enough for the game's pages only.
    _state->Http.set_pre_routing_handler([](const httplib::Request& request, httplib::Response& response) {
        std::string host = request.get_header_value("Host");
        host.resize(std::min(host.rfind(':'), host.size()));
        bool isOwn = host == "127.0.0.1" || host == "localhost";
        bool isOpened = request.get_header_value("Sec-Fetch-Site") == "none" && request.path.starts_with("/pages/");
        if (isOwn && (isOpened || !request.has_header("Sec-Fetch-Site")))
            return httplib::Server::HandlerResponse::Unhandled;
        response.status = 403;
        // Ends the connection: what follows the head would be taken for another request.
        response.set_content_provider("text/plain", [](size_t, httplib::DataSink&) { return false; });
        return httplib::Server::HandlerResponse::Handled;
    });
    // Of the clock that the rules count by, so that clients can set theirs.
    _state->Http.set_post_routing_handler([this](const httplib::Request&, httplib::Response& response) {
        response.set_header("Date", _state->Now().ToHttpText());
    });
    _state->Http.new_task_queue = [] { return new Threads; };
    _state->Http.set_tcp_nodelay(true);  // the end of a reply would wait for the client to confirm its beginning
    _state->Http.set_payload_max_length(1 << 20);  // some ten times the longest that anybody sends
    // The library's own let a second server listen on the same port.
    _state->Http.set_socket_options([](socket_t socket) {
        int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
    });
    int port = _state->Options.Port;
    if (port != 0 && !_state->Http.bind_to_port("127.0.0.1", port)) port = -1;
    if (port == 0) port = _state->Http.bind_to_any_port("127.0.0.1");
    if (port < 0) throw std::runtime_error("The server's port is taken");
    _state->Port = port;
    _state->Events.SetAddress("http://127.0.0.1:" + std::to_string(port) + "/kelv");
    _state->Thread = std::thread([this] { _state->Http.listen_after_bind(); });
    while (!_state->Http.is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

GameServer::~GameServer() {
    SetMood(Mood::Fine);  // a silent one would hold its callers for ever
    _state->Bundles.SetMood(Mood::Fine);
    _state->Events.SetMood(Mood::Fine);
    _state->Http.stop();
    _state->Thread.join();
}

int GameServer::Port() const { return _state->Port; }

std::string GameServer::Address() const { return "http://127.0.0.1:" + std::to_string(Port()) + "/api/"; }

void GameServer::SetMood(Mood mood, int requests) {
    std::lock_guard lock(_state->Lock);
    _state->Present = mood;
    _state->MoodyRequests = mood == Mood::Fine ? 0 : requests;
}

void GameServer::SetMaintenance(DateTime start, TimeSpan length) {
    std::lock_guard lock(_state->Lock);
    _state->Content.Settings.MaintenanceAt = start;
    _state->Content.Settings.MaintenanceMinutes = static_cast<int32_t>(length.TotalMinutes());
}

int GameServer::Requests(const std::string& endpoint) const {
    std::lock_guard lock(_state->Lock);
    auto found = _state->Asked.find(endpoint);
    return found == _state->Asked.end() ? 0 : found->second;
}

BundleShelf& GameServer::Bundles() { return _state->Bundles; }

void GameServer::Wait() {
    while (_state->Http.is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(200));
}

}  // namespace Server
