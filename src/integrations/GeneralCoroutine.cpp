/*
 * Turns delayed calls into small routines, which are started through CoroutineHelper and can be
 * stopped by the id returned. Each routine owns its callback by value, because it goes on after
 * the caller has returned.
 */
#include "integrations/GeneralCoroutine.h"

namespace QXT {

namespace {

Routine CallLater(float seconds, bool isRealtime, Callback<> callback) {
    if (isRealtime)
        co_await RealSeconds(seconds);
    else
        co_await Seconds(seconds);
    callback();
}

Routine CallAfterFrame(Callback<> callback) {
    co_await NextFrame();
    callback();
}

Routine CallWhen(std::function<bool()> isReady, Callback<> callback) {
    // The callback is tested first, so isReady, which may use the same owner, is no longer called
    // once the callback is empty.
    auto isOver = [&isReady, &callback] { return !callback || isReady(); };
    if (!isOver()) {
        co_await Until(isOver);
    }
    // Even a condition that already holds waits one frame, so the callback never runs inside
    // WaitUntilReady itself.
    co_await NextFrame();
    callback();
}

}  // namespace

RoutineId GeneralCoroutine::WaitForSeconds(float time, Callback<> callback, bool isRealtime) {
    return StartCoroutine(CallLater(time, isRealtime, std::move(callback)));
}

RoutineId GeneralCoroutine::AsyncProcess(const std::vector<Callback<>>& actions, Callback<> callback) {
    for (const auto& action : actions) action();
    return StartCoroutine(CallAfterFrame(std::move(callback)));
}

RoutineId GeneralCoroutine::WaitUntilReady(std::function<bool()> isReady, Callback<> callback) {
    return StartCoroutine(CallWhen(std::move(isReady), std::move(callback)));
}

}  // namespace QXT
