#include "bundles/AssetBundleLoadOperation.h"

#include "engine/Log.h"

namespace ZVK {

namespace {
constexpr double LongestFrame = 1;  // seconds; after more the client comes back from the background
}

AssetBundleWebRequestOperation::AssetBundleWebRequestOperation(Http& http, const Clock& clock, const BundleCache& cache,
    std::string name, std::string url, std::optional<AssetBundleVersionInfo> version, bool isKeptOnly)
    : AssetBundleLoadOperation(std::move(name)),
      _http(http),
      _clock(clock),
      _cache(cache),
      _url(std::move(url)),
      _version(std::move(version)),
      _isKeptOnly(isKeptOnly) {
    auto kept = _version ? _cache.Read(BundleName, *_version) : std::nullopt;
    if (kept)
        Take(std::move(*kept));
    else
        Resend();
}

void AssetBundleWebRequestOperation::Resend() {
    IsAborted = _hasNoRoom = _isReplaced = false;
    _progressSize = 0;
    _lastUpdateElapsed = 0;
    _lastCheck = _clock.Seconds();
    _reply = _http.Send({.Url = _url});
}

void AssetBundleWebRequestOperation::Abort() {
    AssetBundleLoadOperation::Abort();
    _reply = nullptr;
}

void AssetBundleWebRequestOperation::Check() {
    if (!_reply) return;
    if (_reply->IsDone) return Finish(*std::exchange(_reply, nullptr));
    double sinceLastCheck = _clock.Seconds() - std::exchange(_lastCheck, _clock.Seconds());
    if (_reply->Received != _progressSize) {
        _progressSize = _reply->Received;
        _lastUpdateElapsed = 0;
    } else if ((_lastUpdateElapsed += std::min(sinceLastCheck, LongestFrame)) >= WAIT_TIMEOUT) {
        if (_retryCount++ < MAX_RETRY) return Resend();
        Log::Error("Error {} {}", BundleName, "no more bytes arrive");
        Abort();
    }
}

void AssetBundleWebRequestOperation::Finish(const HttpReply& reply) {
    _progressSize = reply.Received;
    if (reply.Status == 404) {  // the game goes on without it
        Log::Warning("There is no AssetBundle {} at {}", BundleName, _url);
        IsDone = true;
        return;
    }
    bool isFine = reply.Status == 200 && (!_version || _version->Fits(reply.Body));
    if (!isFine) {
        std::string problem = reply.Status == 0     ? reply.Error
                              : reply.Status == 200 ? "isn't the file that the version file lists"
                                                    : "status " + std::to_string(reply.Status);
        Log::Error("Error {} {}", BundleName, problem);
        _isReplaced = reply.Status == 200;
        return Abort();
    }
    bool isKept = _version && _cache.Write(BundleName, *_version, reply.Body);
    if (_isKeptOnly && !isKept) {
        _hasNoRoom = true;
        return Abort();
    }
    Take(reply.Body);
    Log::Info("AssetBundle {} load is done...", BundleName);
}

void AssetBundleWebRequestOperation::Take(std::string bytes) {
    IsDone = true;
    if (!_isKeptOnly) Bundle = AssetBundle::Read(BundleName, std::move(bytes));
}

}  // namespace ZVK
