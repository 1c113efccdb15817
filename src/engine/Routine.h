#pragma once

#include "engine/Container.h"

#include <coroutine>
#include <exception>
#include <memory>
#include <type_traits>
#include <vector>

// Work that goes on over several frames, written as a coroutine:
//
//     Routine Shop::ShowBought(int amount) {
//         co_await Seconds(0.5f);
//         for (int i = 0; i < amount; ++i) {
//             AddCoin();
//             co_await NextFrame();
//         }
//         co_await Until([this] { return _isReady; });
//         co_await FadeOut();                            // another routine
//     }
//
// Its first step runs inside `StartRoutine`. It ends with its component, and for good when the component's object is
// deactivated; a component that is only disabled goes on. `co_await` stands alone in its statement, and arguments are
// taken by value: g++ 12 miscompiles other forms.

namespace Engine {

class RoutineRunner;
class Time;

enum class Wait : uint8_t { None, Frame, EndOfFrame, GameTime, RealTime, Condition, Routine };

// What a routine waits for. Made by the functions below.
struct Waiting {
    Wait For = Wait::None;
    float Seconds = 0;
    // The closure of `Until` lies in the routine's own frame while it waits.
    bool (*Holds)(const void* closure) = nullptr;
    const void* Closure = nullptr;
};

class [[nodiscard]] Routine {
public:
    struct promise_type {
        Waiting Next;
        double Since = 0;        // when the wait began, by the clock it runs on
        int64_t SinceFrame = 0;  // a wait never ends in the step in which it began
        bool SinceEndOfFrame = false;
        std::coroutine_handle<promise_type> Inner;  // the routine that this one awaits
        std::exception_ptr Failure;

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { Failure = std::current_exception(); }
    };
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (_handle) _handle.destroy();
    }

    // Awaiting a routine runs it to its end first.
    bool await_ready() const { return false; }
    void await_suspend(Handle outer) {
        outer.promise().Next = {Wait::Routine};
        outer.promise().Inner = _handle;
    }
    void await_resume() const {}

private:
    friend class RoutineRunner;
    explicit Routine(Handle handle) : _handle(handle) {}
    Handle _handle;
};

template <class F = std::nullptr_t>
struct Awaitable {
    Waiting What;
    F Closure{};
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle routine) {
        What.Closure = &Closure;
        routine.promise().Next = What;
    }
    void await_resume() const {}
};

inline Awaitable<> NextFrame() { return {{Wait::Frame}}; }
inline Awaitable<> EndOfFrame() { return {{Wait::EndOfFrame}}; }  // after the frame has been drawn
inline Awaitable<> Seconds(float seconds) { return {{Wait::GameTime, seconds}}; }
inline Awaitable<> RealSeconds(float seconds) { return {{Wait::RealTime, seconds}}; }
// Asks once a frame, from the next one on.
template <class F>
Awaitable<F> Until(F condition) {
    static_assert(std::is_trivially_copyable_v<F>, "capture only pointers and plain values");
    return {{Wait::Condition, 0,
                [](const void* closure) { return static_cast<bool>((*static_cast<const F*>(closure))()); }},
        condition};
}

// Names a started routine. Stopping one that has ended does nothing.
struct RoutineId {
    uint64_t Number = 0;
    explicit operator bool() const { return Number != 0; }
};

// Runs the routines of all components and services. One that stops itself ends at its next wait.
class RoutineRunner : public Service {
public:
    ~RoutineRunner() override;

    RoutineId Start(const Owner* owner, Routine routine);
    void Stop(RoutineId id);
    void StopAll(const Owner* owner);
    bool IsRunning(RoutineId id) const;

    void RunFrame() { Advance(false); }
    void RunEndOfFrame() { Advance(true); }

private:
    struct Entry {
        RoutineId Id;
        const Owner* Of;
        Life Living;
        Routine Code;
        bool IsRunning = false, IsStopped = false;
    };

    void Advance(bool isEndOfFrame);
    void Step(Entry& entry, bool isEndOfFrame);
    bool Resume(Routine::Handle routine, bool isEndOfFrame);
    bool IsOver(const Routine::promise_type& promise, bool isEndOfFrame) const;

    Inject<Time> _time;
    std::vector<std::unique_ptr<Entry>> _entries;
    uint64_t _last = 0;
};

}  // namespace Engine
