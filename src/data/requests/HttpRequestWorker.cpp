#include "data/requests/HttpRequestWorker.h"

#include "foundation/GameClock.h"

#include <algorithm>

namespace ZVK {

void HttpRequestWorker::AddAndSend(Engine::HttpRequest request, Completion onRequestComplete, bool isInBackground) {
    (isInBackground ? _backgroundAdds : _adds).push_back({std::move(request), std::move(onRequestComplete), {}, {}});
}

void HttpRequestWorker::SendFrom(std::deque<Operation>& adds, size_t connections) {
    for (; !adds.empty() && _requests.size() < connections; adds.pop_front()) {
        _requests.push_back(std::move(adds.front()));
        _requests.back().SentAt = _clock->UtcNow();
        _requests.back().Reply = _http->Send(std::move(_requests.back().Request));
    }
}

void HttpRequestWorker::Tick() {
    SendFrom(_adds, MaxConnection);
    SendFrom(_backgroundAdds, MaxConnection - 1);
    auto isDone = [](const Operation& operation) { return operation.Reply->IsDone; };
    while (true) {
        auto done = std::find_if(_requests.begin(), _requests.end(), isDone);
        if (done == _requests.end()) break;
        // It is forgotten first: a completion that fails doesn't come again, and leaves the others to the next frame.
        Operation operation = std::move(*done);
        _requests.erase(done);
        auto date = operation.Reply->FindHeader("Date"), age = operation.Reply->FindHeader("Age");
        bool isServers = operation.Reply->Body.starts_with('{');  // whoever else answers may have another time
        if (auto moment = date && isServers ? DateTime::ParseHttp(*date) : std::nullopt) {
            if (age && *age != "0")
                _gameClock->HearKept(*moment);
            else
                _gameClock->Hear(*moment, operation.SentAt);
        }
        operation.OnRequestComplete(operation.Reply);
    }
}

}  // namespace ZVK
