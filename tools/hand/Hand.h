#pragma once

#include "engine/Clock.h"
#include "engine/Pilot.h"
#include "server/GameServer.h"

#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Plays the client by commands, a line each, with a game server of its own. Nothing is seen or heard of it, and its
// time runs as fast as it can. docs/hand.md tells of the commands.
class Hand {
public:
    struct Setup {
        std::string Assets;            // of the project
        std::string Content, Bundles;  // what the build made of the art; it goes without
        std::string Data;              // of the client and of the server, who find it again the next time
        std::string Server;            // the address of another one's endpoints
        int Width = 720, Height = 1280;
        bool SendsEvents = false;
        bool HasDebugPanel = false;
        std::optional<Engine::DateTime> Now;  // when it begins; the device's time when there is none
        std::string From;                     // the segment at which new players begin, such as "4-8"
        bool HasAll = false;                  // a player who has the first evening behind him, with the whole menu open
        std::function<void(const std::string& line)> Say;
    };
    explicit Hand(Setup setup);
    ~Hand();

    // Says what it sees, and last a line that begins with "ok" or "no". Whether it was "ok".
    bool Do(std::string_view line);
    bool HasEnded() const { return _hasEnded; }

    Engine::Pilot& Pilot() { return *_pilot; }
    Server::GameServer& Game() { return *_game; }

private:
    struct Command {
        std::string_view Name;
        // Gets what stands after the name. An answer that begins with "no" tells why not; an empty one means "ok".
        std::string (Hand::*Run)(const std::string& rest);
    };
    static const Command Commands[];

    std::string Look(const std::string& word);
    std::string Read(const std::string& word);
    std::string Tap(const std::string& widget);
    std::string TapTwice(const std::string& widget);
    std::string Drag(const std::string& way);
    std::string Type(const std::string& text);
    std::string Press(const std::string& key);
    std::string Back(const std::string&);
    std::string Wait(const std::string& what);
    std::string Picture(const std::string& file);
    std::string Film(const std::string& folder);
    std::string SetMood(const std::string& mood);
    std::string SetMaintenance(const std::string& rest);
    std::string SetNetwork(const std::string& state);
    std::string Later(const std::string& span);
    std::string Restart(const std::string&);
    std::string Monkey(const std::string& rest);
    std::string End(const std::string&);

    void Start();
    void Close();
    bool HasClientEnded() const;  // by itself, to be started again
    void OpenMenu();
    void OnFrame();
    std::vector<std::string> Names(const std::vector<Engine::Pilot::Target>& targets) const;
    // Waits for something that a finger can reach, by the end of its path, its text, or a place such as "360,640".
    std::optional<Engine::Vector2> Find(std::string_view widget, double seconds = 10);

    Setup _setup;
    std::atomic<int64_t> _serverTicks;  // the server has threads of its own
    Engine::TimeSpan _serverAhead;
    std::unique_ptr<Server::GameServer> _game;
    Engine::DateTime _now;  // the client's
    std::unique_ptr<Engine::Application> _client;
    std::optional<Engine::Pilot> _pilot;
    bool _hasEnded = false, _hasNetwork = true;

    std::string _film;  // the folder, while one is made
    int _frames = 0, _framesEach = 0;
};
