#pragma once

#include "bundles/AssetBundle.h"
#include "bundles/BundleCache.h"
#include "engine/Http.h"

namespace ZVK {

// A bundle on its way. It ends done, with the bundle or without one when there is none, or aborted.
class AssetBundleLoadOperation {
public:
    explicit AssetBundleLoadOperation(std::string name) : BundleName(std::move(name)) {}
    // Of a bundle that is there already.
    explicit AssetBundleLoadOperation(std::shared_ptr<const AssetBundle> bundle)
        : BundleName(bundle->Name()), IsDone(true), Bundle(std::move(bundle)) {}
    virtual ~AssetBundleLoadOperation() = default;

    virtual void Check() {}  // every now and then, until it has ended
    virtual void Abort() { IsAborted = !IsDone; }

    const std::string BundleName;
    bool IsDone = false, IsAborted = false;
    std::shared_ptr<const AssetBundle> Bundle;
};

// Downloads a bundle into the cache, or takes it from there. What the version file lists is checked against it; without
// a version nothing is kept.
class AssetBundleWebRequestOperation : public AssetBundleLoadOperation {
public:
    static constexpr int MAX_RETRY = 3;
    static constexpr double WAIT_TIMEOUT = 15;  // seconds without a new byte, after which it is asked for again

    // With `isKeptOnly` the bundle goes to the cache, and not to memory.
    AssetBundleWebRequestOperation(Http& http, const Clock& clock, const BundleCache& cache, std::string name,
        std::string url, std::optional<AssetBundleVersionInfo> version, bool isKeptOnly);

    void Check() override;
    void Abort() override;
    // Begins anew after an abort. What has stalled too often before still counts.
    void Resend();
    int64_t ProgressSize() const { return _progressSize; }  // bytes
    // Why it was aborted: there is no room on the device, or the server sent another file than it had listed.
    bool HasNoRoom() const { return _hasNoRoom; }
    bool IsReplaced() const { return _isReplaced; }

private:
    void Take(std::string bytes);
    void Finish(const HttpReply& reply);

    Http& _http;
    const Clock& _clock;
    const BundleCache& _cache;
    const std::string _url;
    const std::optional<AssetBundleVersionInfo> _version;
    const bool _isKeptOnly;
    std::shared_ptr<const HttpReply> _reply;
    int64_t _progressSize = 0;
    double _lastCheck = 0, _lastUpdateElapsed = 0;
    int _retryCount = 0;
    bool _hasNoRoom = false, _isReplaced = false;
};

}  // namespace ZVK
