#include "bundles/AssetBundleWorker.h"

#include "engine/Log.h"

#include <chrono>

namespace ZVK {

using Clock = std::chrono::steady_clock;
static constexpr std::chrono::milliseconds AnswerTime(4);  // in a frame

void AssetBundleWorker::Load(const std::string& bundle, const std::string& asset, bool isAtlas, Callback<Bundle> done,
    Callback<BundleError> failed) {
    if (bundle.empty() || asset.empty()) {
        Log::Warning("Cancelling AssetBundle load operation because of empty bundle or asset name");
        return failed(BundleError::EMPTY_NAME);
    }
    AssetLoadJob job{bundle, asset, isAtlas, std::move(done), std::move(failed), {}};
    if (!_manager->IS_INITIALIZED() || _loadJobs.size() >= MAX_LOAD_JOB) return _loadQueue.push_back(std::move(job));
    job.BundleLoadOps = _manager->LoadBundleAsync(bundle);
    _loadJobs.push_back(std::move(job));
}

void AssetBundleWorker::ClearJob() {
    auto ended = std::exchange(_endedJobs, {});
    auto jobs = std::exchange(_loadJobs, {});
    auto queue = std::exchange(_loadQueue, {});
    for (const AssetLoadJob& job : ended) job.OnLoadFailed(BundleError::BUNDLE_NOT_FOUND);
    for (const AssetLoadJob& job : jobs) job.OnLoadFailed(BundleError::BUNDLE_NOT_FOUND);
    for (const AssetLoadJob& job : queue) job.OnLoadFailed(BundleError::BUNDLE_NOT_FOUND);
}

void AssetBundleWorker::LateTick() {
    auto hasEnded = [](const AssetLoadJob& job) {
        return std::all_of(job.BundleLoadOps.begin(), job.BundleLoadOps.end(),
            [](const auto& operation) { return operation->IsDone || operation->IsAborted; });
    };
    auto waiting = std::stable_partition(_loadJobs.begin(), _loadJobs.end(), hasEnded);
    std::move(_loadJobs.begin(), waiting, std::back_inserter(_endedJobs));
    _loadJobs.erase(_loadJobs.begin(), waiting);
    for (auto since = Clock::now(); !_endedJobs.empty() && Clock::now() - since < AnswerTime;) {
        AssetLoadJob job = std::move(_endedJobs.front());
        _endedJobs.pop_front();
        Answer(job);  // which may ask for more
    }

    if (_loadQueue.empty() || _loadJobs.size() >= MAX_LOAD_JOB || !_manager->IS_INITIALIZED()) return;
    AssetLoadJob next = std::move(_loadQueue.front());
    _loadQueue.pop_front();
    next.BundleLoadOps = _manager->LoadBundleAsync(next.BundleName);
    _loadJobs.push_back(std::move(next));
}

void AssetBundleWorker::Answer(const AssetLoadJob& job) const {
    bool isWhole = std::all_of(job.BundleLoadOps.begin(), job.BundleLoadOps.end(),
        [](const auto& operation) { return operation->Bundle != nullptr; });
    if (!isWhole) {
        Log::Warning("Canceling assetbundle load: Failed loading asset bundle with id {}", job.BundleName);
        return job.OnLoadFailed(BundleError::BUNDLE_NOT_FOUND);
    }
    const Bundle& bundle = job.BundleLoadOps.front()->Bundle;
    if (job.IsAtlas ? bundle->HasAtlas(job.AssetName) : bundle->Find(job.AssetName) != nullptr)
        return job.OnLoaded(bundle);
    job.OnLoadFailed(job.IsAtlas ? BundleError::SUBASSET_NOT_FOUND : BundleError::ASSET_NOT_FOUND);
}

}  // namespace ZVK
