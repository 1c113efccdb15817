#include "data/requests/HttpRequestWorker.h"

#include "engine/Log.h"

namespace ZVK {

void HttpRequestWorker::AddAndSend(Engine::HttpRequest request, Completion onRequestComplete) {
    _adds.push_back({std::move(request), std::move(onRequestComplete), nullptr});
}

void HttpRequestWorker::Tick() {
    for (; !_adds.empty() && _requests.size() < MaxConnection; _adds.pop_front()) {
        _requests.push_back(std::move(_adds.front()));
        _requests.back().Reply = _http->Send(std::move(_requests.back().Request));
    }
    std::vector<Operation> done;
    std::erase_if(_requests, [&done](Operation& operation) {
        bool isDone = operation.Reply->IsDone;
        if (isDone) done.push_back(std::move(operation));
        return isDone;
    });
    for (Operation& operation : done) operation.OnRequestComplete(operation.Reply);
}

}  // namespace ZVK
