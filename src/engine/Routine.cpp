#include "engine/Routine.h"

#include "engine/Log.h"
#include "engine/Time.h"

namespace Engine {

RoutineRunner::~RoutineRunner() = default;

RoutineId RoutineRunner::Start(const Owner* owner, Routine routine) {
    RoutineId id{++_last};
    _entries.push_back(std::make_unique<Entry>(Entry{id, owner, owner->GetLife(), std::move(routine)}));
    Step(*_entries.back(), false);
    return id;
}

void RoutineRunner::Stop(RoutineId id) {
    for (auto& entry : _entries)
        if (entry->Id.Number == id.Number) entry->IsStopped = true;
}

void RoutineRunner::StopAll(const Owner* owner) {
    for (auto& entry : _entries)
        if (entry->Of == owner) entry->IsStopped = true;
}

bool RoutineRunner::IsRunning(RoutineId id) const {
    for (auto& entry : _entries)
        if (entry->Id.Number == id.Number) return !entry->IsStopped && entry->Living;
    return false;
}

void RoutineRunner::Advance(bool isEndOfFrame) {
    // Routines started meanwhile join at the end and have taken their first step already.
    size_t count = _entries.size();
    for (size_t i = 0; i < count; ++i) Step(*_entries[i], isEndOfFrame);
    std::erase_if(
        _entries, [](const auto& entry) { return !entry->IsRunning && (entry->IsStopped || !entry->Living); });
}

void RoutineRunner::Step(Entry& entry, bool isEndOfFrame) {
    if (entry.IsStopped || !entry.Living || entry.IsRunning) return;
    entry.IsRunning = true;
    bool hasEnded = true;
    try {
        hasEnded = Resume(entry.Code._handle, isEndOfFrame);
    } catch (const std::exception& failure) {
        Log::Error("A routine failed: {}", failure.what());
    }
    entry.IsRunning = false;
    entry.IsStopped |= hasEnded;
}

// Goes as far as the routine can in this frame. Whether it has ended.
bool RoutineRunner::Resume(Routine::Handle routine, bool isEndOfFrame) {
    auto& promise = routine.promise();
    while (true) {
        if (promise.Next.For == Wait::Routine) {
            if (!Resume(promise.Inner, isEndOfFrame)) return false;
        } else if (!IsOver(promise, isEndOfFrame)) {
            return false;
        }
        promise.Next = {};
        routine.resume();
        if (promise.Failure) std::rethrow_exception(promise.Failure);
        if (routine.done()) return true;
        promise.Since = promise.Next.For == Wait::RealTime ? _time->UnscaledNow : _time->Now;
        promise.SinceFrame = _time->Frame;
        promise.SinceEndOfFrame = isEndOfFrame;
    }
}

bool RoutineRunner::IsOver(const Routine::promise_type& promise, bool isEndOfFrame) const {
    const Waiting& wait = promise.Next;
    if (wait.For == Wait::None) return true;
    bool beganNow = promise.SinceFrame == _time->Frame;
    if (wait.For == Wait::EndOfFrame) return isEndOfFrame && !(beganNow && promise.SinceEndOfFrame);
    if (isEndOfFrame || beganNow) return false;
    switch (wait.For) {
        case Wait::GameTime: return _time->Now - promise.Since >= wait.Seconds;
        case Wait::RealTime: return _time->UnscaledNow - promise.Since >= wait.Seconds;
        case Wait::Condition: return wait.Holds(wait.Closure);
        default: return true;
    }
}

}  // namespace Engine
