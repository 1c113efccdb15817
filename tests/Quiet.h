#pragma once

#include "data/requests/HttpRequestWorker.h"
#include "engine/Application.h"

#include <functional>

namespace ZVK {

// Whether the server has answered everything, also in the background; for some frames, since one answer leads to the
// next question. Asked once a frame.
inline std::function<bool()> IsQuiet(Application& client) {
    return [&worker = client.Get<HttpRequestWorker>(), frames = 0]() mutable {
        frames = worker.IsBusy() ? 0 : frames + 1;
        return frames > 5;
    };
}

}  // namespace ZVK
