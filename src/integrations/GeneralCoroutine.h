#pragma once

#include "engine/Routine.h"

namespace QXT {

using namespace Engine;

// Keeps the routines that go on from scene to scene.
class CoroutineHelper : public Service {
public:
    RoutineId StartCoroutine(Routine routine) { return _runner->Start(this, std::move(routine)); }
    void StopCoroutine(RoutineId id) { _runner->Stop(id); }

private:
    Inject<RoutineRunner> _runner;
};

// Waits before a single call. What does more than that is a routine of its own.
class GeneralCoroutine : public Service {
public:
    RoutineId StartCoroutine(Routine routine) { return _helper->StartCoroutine(std::move(routine)); }
    void StopCoroutine(RoutineId id) { _helper->StopCoroutine(id); }

    RoutineId WaitForSeconds(float time, Callback<> callback, bool isRealtime = false);
    RoutineId CallNextFrame(Callback<> callback) { return AsyncProcess({}, std::move(callback)); }
    // The actions run at once, the callback a frame later.
    RoutineId AsyncProcess(const std::vector<Callback<>>& actions, Callback<> callback);
    // A frame after it is ready. Nobody asks any more once the callback's owner has ended.
    RoutineId WaitUntilReady(std::function<bool()> isReady, Callback<> callback);

private:
    Inject<CoroutineHelper> _helper;
};

}  // namespace QXT
