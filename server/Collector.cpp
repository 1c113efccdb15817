#include "server/Collector.h"

#include "engine/Digest.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "integrations/Framework.h"
#include "integrations/kelv/KelvConfig.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <httplib.h>
#include <thread>

namespace Server {

using namespace Engine;

namespace {

// How every event begins.
constexpr std::string_view envelopeKeys[] = {"name", "player_id", "c_session_id", "s_session_id", "platform", "env",
    "app_token", "game_ver", "sdk_ver", "uuid", "unixts", "timezone", "timestamp_utc", "device_id", "ts", "body"};

bool IsEnvelope(const JsonValue& event) {
    return event.Members.size() >= std::size(envelopeKeys) &&
           std::equal(std::begin(envelopeKeys), std::end(envelopeKeys), event.Members.begin(),
               [](std::string_view key, const JsonValue::Member& member) { return member.Name == key; }) &&
           event.Find("uuid")->What == JsonValue::Kind::Text && event.Find("body")->What == JsonValue::Kind::Object;
}

std::string TokenOf(const httplib::Request& request) {
    constexpr std::string_view bearer = "Bearer ";
    std::string sender = request.get_header_value("Authorization");
    return sender.starts_with(bearer) ? sender.substr(bearer.size()) : "";
}

}  // namespace

Collector::Collector(
    const std::string& dataFolder, const std::string& content, Dictionary<std::string, std::string> remoteConfig)
    : _remoteConfig(std::move(remoteConfig)), _isWriting(!dataFolder.empty()) {
    Content assets({content + "/.."});
    auto config = QXT::LoadConfig<QXT::KelvConfig>(assets, "Kelv");
    for (const auto& application : {config->android.sandbox, config->android.production})
        if (!application.appToken.empty()) _keys[application.appToken] = application.hashKey;
    if (!_isWriting) return;
    std::filesystem::create_directories(dataFolder);
    _file.open(dataFolder + "/events.jsonl");
    if (!_file) Log::Error("Events can't be written to {}", dataFolder);
}

void Collector::Serve(httplib::Server& http) {
    http.Post("/kelv/events", [this](const httplib::Request& request, httplib::Response& response) {
        response.status = IsUp() ? Take(request) : 503;
    });
    http.Get(R"(/kelv/sdk/[^/]+\.json)", [this](const httplib::Request& request, httplib::Response& response) {
        response.status = !IsUp() ? 503 : IsKnown(request) ? 200 : 403;
        if (response.status != 200) return;
        Dictionary<std::string, Dictionary<std::string, std::string>> settings{
            {"default", {{"api_url", _address + "/api"}}}};
        response.set_content(WriteJson(settings), "application/json");
    });
    http.Get("/kelv/api/remoteConfig/player", [this](const httplib::Request& request, httplib::Response& response) {
        response.status = !IsUp() ? 503 : IsKnown(request) ? 200 : 403;
        if (response.status != 200) return;
        std::vector<Dictionary<std::string, std::string>> values;
        for (const auto& [key, value] : _remoteConfig) values.push_back({{"key", key}, {"value", value}});
        response.set_content(
            R"({"config_version":1,"remote_config":)" + WriteJson(values) + R"(,"metadata_experiments":[]})",
            "application/json");
    });
}

// The status of the answer.
int Collector::Take(const httplib::Request& request) {
    std::lock_guard lock(_lock);
    ++_refusals;
    const std::string* key = _keys.Find(TokenOf(request));
    // Digests take the same time to compare, however much of a wrong one is right.
    if (!key || Sha256(request.get_header_value("kelv-digest")) != Sha256(ToHex(HmacSha1(*key, request.body))))
        return 403;
    JsonValue events = JsonValue::Parse(request.body);
    if (events.Items.size() != 1 || !IsEnvelope(events.Items[0])) return 400;
    if (events.Items[0].Find("app_token")->Text != TokenOf(request)) return 400;
    --_refusals;
    if (!_ids.insert(events.Items[0].Find("uuid")->Text).second) return 200;  // the first answer was lost

    std::string line = request.body.substr(request.body.find('{'));
    line.resize(line.rfind('}') + 1);
    std::replace_if(line.begin(), line.end(), [](char c) { return c == '\n' || c == '\r'; }, ' ');
    if (_isWriting)
        _file << line + "\n" << std::flush;
    else
        _events.push_back(std::move(line));
    return 200;
}

bool Collector::IsKnown(const httplib::Request& request) const { return _keys.Contains(TokenOf(request)); }

// A silent one lets go of its callers when it isn't any more.
bool Collector::IsUp() {
    std::unique_lock lock(_lock);
    bool isFine = _mood == Mood::Fine;
    while (_mood == Mood::Silent) {
        lock.unlock();
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        lock.lock();
    }
    return isFine;
}

void Collector::SetMood(Mood mood) {
    std::lock_guard lock(_lock);
    _mood = mood;
}

std::vector<std::string> Collector::Events() const {
    std::lock_guard lock(_lock);
    return _events;
}

int Collector::Refusals() const {
    std::lock_guard lock(_lock);
    return _refusals;
}

}  // namespace Server
