#pragma once

#include "engine/Http.h"

#include <deque>
#include <vector>

namespace ZVK {

using namespace Engine;

class GameClock;
class UnsentResult;

// Sends the requests of all endpoints, at most three at once; the others wait in order. Those that somebody waits for
// go first, and one connection stays free for them. From the answers it sets the game's clock.
class HttpRequestWorker : public Service, public ITickable {
public:
    using Completion = Callback<std::shared_ptr<const HttpReply>>;

    void AddAndSend(Engine::HttpRequest request, Completion onRequestComplete, bool isInBackground = false);
    void Tick() override;
    bool IsBusy() const { return !_adds.empty() || !_backgroundAdds.empty() || !_requests.empty(); }

    // What the player has done in this run: confirmed by the server, and not yet, though somebody waits for it.
    int ConfirmedChanges = 0, OpenChanges = 0;
    Inject<UnsentResult> Unsent;

    // Sent with every request. A POST writes its signed headers here, so a GET after it carries them too.
    Dictionary<std::string, std::string> Headers{{"Content-Type", "application/json"},
        {"X-Content-Type-Options", "nosniff"}, {"X-Frame-Options", "SAMEORIGIN"},
        {"Content-Security-Policy", "default-src 'self'"}, {"X-Content-Security-Policy", "default-src 'self'"}};

private:
    static constexpr size_t MaxConnection = 3;
    struct Operation {
        Engine::HttpRequest Request;
        Completion OnRequestComplete;
        std::shared_ptr<const HttpReply> Reply;
        DateTime SentAt;  // by the device's clock
    };
    void SendFrom(std::deque<Operation>& adds, size_t connections);

    Inject<Http> _http;
    Inject<Clock> _clock;
    Inject<GameClock> _gameClock;
    std::deque<Operation> _adds, _backgroundAdds;
    std::vector<Operation> _requests;
};

}  // namespace ZVK
