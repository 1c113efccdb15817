#pragma once

#include "engine/Dictionary.h"
#include "server/GameServer.h"

#include <fstream>
#include <mutex>
#include <set>
#include <string>
#include <vector>

namespace httplib {
class Server;
struct Request;
struct Response;
}  // namespace httplib

namespace Server {

// The game's own analytics service. It takes events from the applications of "Kelv/KelvConfig", each once, and writes
// them to "events.jsonl" beside the players; the file begins anew with the server. It also tells clients how to behave,
// and what is configured for a player.
//
//     events                                         a list of one event, signed by the client
//     sdk/TOKEN.json                                 settings of the client
//     api/remoteConfig/player?api_key=&player_id=    a player's configuration
class Collector {
public:
    Collector(const std::string& dataFolder, const std::string& content,
        Engine::Dictionary<std::string, std::string> remoteConfig);
    void Serve(httplib::Server& http);
    void SetAddress(std::string address) { _address = std::move(address); }

    // Fine, silent, or refusing in any other mood. The server's own mood doesn't touch it.
    void SetMood(Mood mood);
    // What was accepted, when there is no folder to write it to.
    std::vector<std::string> Events() const;
    int Refusals() const;

private:
    bool IsUp();
    int Take(const httplib::Request& request);
    bool IsKnown(const httplib::Request& request) const;

    Engine::Dictionary<std::string, std::string> _keys, _remoteConfig;  // the keys by token
    std::string _address;
    mutable std::mutex _lock;
    Mood _mood = Mood::Fine;
    bool _isWriting;
    std::ofstream _file;
    std::vector<std::string> _events;
    std::set<std::string> _ids;
    int _refusals = 0;
};

}  // namespace Server
