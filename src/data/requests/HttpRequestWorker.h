#pragma once

#include "engine/Http.h"

#include <deque>
#include <vector>

namespace ZVK {

using namespace Engine;

class GameClock;

// Sends the requests of all endpoints, at most three at once; the others wait in order. From the answers it sets the
// game's clock.
class HttpRequestWorker : public Service, public ITickable {
public:
    using Completion = Callback<std::shared_ptr<const HttpReply>>;

    void AddAndSend(Engine::HttpRequest request, Completion onRequestComplete);
    void Tick() override;
    bool IsBusy() const { return !_adds.empty() || !_requests.empty(); }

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

    Inject<Http> _http;
    Inject<Clock> _clock;
    Inject<GameClock> _gameClock;
    std::deque<Operation> _adds;
    std::vector<Operation> _requests;
};

}  // namespace ZVK
