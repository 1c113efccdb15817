#pragma once

#include "engine/DateTime.h"

#include <functional>
#include <memory>
#include <string>

// The local game server: what the client talks to when there is no other. It speaks the whole protocol over HTTP on
// 127.0.0.1, keeps players in SQLite and gives out the static tables. It holds only what the client asks for.

namespace Server {

class BundleShelf;
struct Tables;

// How it treats the coming requests, for tests of a client in trouble.
enum class Mood {
    Fine,
    Slow,      // answers late
    Silent,    // takes the request and never answers
    Refusing,  // answers with status 503 and no envelope
    Barred,    // somebody on the way answers in its place, with status 400 and no envelope
    Cut,       // breaks the reply off in the middle
    Nonsense,  // answers something that isn't JSON
};

class GameServer {
public:
    struct Setup {
        std::string DataFolder;                 // of the players' database; none keeps them in memory
        bool IsRehearsing = false;              // a power cut may cost its players the last minutes
        std::string Content;                    // assets/server
        std::string Bundles;                    // of the packed asset bundles; there needn't be any
        int Port = 0;                           // 0 takes a free one
        std::function<Engine::DateTime()> Now;  // the system's clock when there is none
        std::function<double()> Roll;           // random numbers from 0 up to 1; the system's when there are none
        std::function<std::string()> NewId;     // of whatever is new; ones that nobody guesses when there are none
        bool SkipsPrologue = false;             // new players begin at the main menu
        std::string From;                       // new players begin at this segment, such as "4-8", and fit for it
        std::function<void(Tables&)> Adapt;     // a test's changes to the content
        std::string UploadToken;                // who has it may upload skills and buffs; nobody when it is empty
    };
    explicit GameServer(Setup setup);
    ~GameServer();
    GameServer(const GameServer&) = delete;

    int Port() const;
    std::string Address() const;  // of its endpoints
    // Counts for the next `requests`, or until it is changed.
    void SetMood(Mood mood, int requests = -1);
    // Instead of the one in its settings; none when it has no length.
    void SetMaintenance(Engine::DateTime start, Engine::TimeSpan length);
    // How often an endpoint has been asked.
    int Requests(const std::string& endpoint) const;
    BundleShelf& Bundles();
    void Wait();  // until it is stopped from outside

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace Server
