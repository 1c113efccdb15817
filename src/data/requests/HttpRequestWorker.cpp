#include "data/requests/HttpRequestWorker.h"

#include "foundation/GameClock.h"

#include <algorithm>

namespace ZVK {

void HttpRequestWorker::AddAndSend(Engine::HttpRequest request, Completion onRequestComplete) {
    _adds.push_back({std::move(request), std::move(onRequestComplete), nullptr, {}});
}

void HttpRequestWorker::Tick() {
    for (; !_adds.empty() && _requests.size() < MaxConnection; _adds.pop_front()) {
        _requests.push_back(std::move(_adds.front()));
        _requests.back().SentAt = _clock->UtcNow();
        _requests.back().Reply = _http->Send(std::move(_requests.back().Request));
    }
    auto isDone = [](const Operation& operation) { return operation.Reply->IsDone; };
    while (true) {
        auto done = std::find_if(_requests.begin(), _requests.end(), isDone);
        if (done == _requests.end()) break;
        // It is forgotten first: a completion that fails doesn't come again, and leaves the others to the next frame.
        Operation operation = std::move(*done);
        _requests.erase(done);
        if (auto date = operation.Reply->FindHeader("Date"))
            if (auto moment = DateTime::ParseHttp(*date)) _gameClock->Hear(*moment, operation.SentAt);
        operation.OnRequestComplete(operation.Reply);
    }
}

}  // namespace ZVK
