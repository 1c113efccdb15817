#include "engine/Tweens.h"

#include "engine/Graphic.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Time.h"

#include <algorithm>

namespace Engine {

namespace {

using Values = Tweens::Values;

Values ValuesOf(Vector3 v) { return {v.X, v.Y, v.Z}; }
Vector3 VectorOf(const Values& v) { return {v[0], v[1], v[2]}; }

}  // namespace

struct Tween::State {
    struct Part {
        double At;
        Tween What;
        Callback<> Call;  // instead of a tween
        bool IsOver = false;
    };

    uint32_t Run = 0;  // how many tweens have used this state: older handles are empty
    bool IsActive = false;

    const Owner* Target = nullptr;
    Life Living;
    std::function<Values()> Read;
    std::function<void(const Values&)> Write;
    Values From{}, To{};
    std::vector<Part> Parts;  // of a sequence, by time

    Ease Curve = Ease::OutQuad;
    double Delay = 0, Seconds = 0;  // so exact that a part's end and its sequence's are one moment
    float Speed = 0;
    int Times = 1;
    bool IsThereAndBack = false, IsInRealTime = false, IsSteady = false, IsSnapping = false, IsShake = false;
    std::string Id;
    Callback<> Done;

    double Elapsed = 0;
    int Round = 0;
    bool IsNew = true, HasBegun = false, IsPaused = false, IsPart = false;

    double Length() const { return Delay + Seconds * Times; }
    void Add(Part part) { Parts.insert(std::ranges::upper_bound(Parts, part.At, {}, &Part::At), std::move(part)); }
    bool GoTo(double time);
    void GoToPart(double time);
    void StartOver();
    void Show(float share);
    void Kill();
};

// ---- Tween

Tween::Tween(State& state) : _state(&state), _run(state.Run) {}

Tween::State* Tween::Get() const {
    assert(IsRunning() && "this tween has ended");
    return _state;
}

bool Tween::IsRunning() const { return _state && _state->Run == _run && _state->IsActive; }

Tween& Tween::With(Ease ease) {
    Get()->Curve = ease;
    return *this;
}
Tween& Tween::After(float seconds) {
    Get()->Delay = seconds;
    return *this;
}
Tween& Tween::AtSpeed(float perSecond) {
    Get()->Speed = perSecond;
    return With(Ease::Linear);
}
Tween& Tween::Repeat(int times, bool thereAndBack) {
    Get()->Times = times;
    _state->IsThereAndBack = thereAndBack;
    return *this;
}
Tween& Tween::InRealTime() {
    Get()->IsInRealTime = true;
    return *this;
}
Tween& Tween::Steady() {
    Get()->IsSteady = true;
    return *this;
}
Tween& Tween::Snapping() {
    Get()->IsSnapping = true;
    return *this;
}
Tween& Tween::Named(std::string_view id) {
    Get()->Id = id;
    return *this;
}
Tween& Tween::Then(Callback<> done) {
    Get()->Done = std::move(done);
    return *this;
}

Tween& Tween::Append(Tween part) { return Insert(Get()->Seconds, part); }
Tween& Tween::Append(Callback<> call) { return Insert(Get()->Seconds, std::move(call)); }
Tween& Tween::Join(Tween part) { return Insert(Get()->Parts.empty() ? 0 : _state->Parts.back().At, part); }
Tween& Tween::Insert(double at, Tween part) {
    part.Get()->IsPart = true;
    Get()->Add({at, part, {}});
    _state->Seconds = std::max(_state->Seconds, at + part._state->Length());
    return *this;
}
Tween& Tween::Insert(double at, Callback<> call) {
    Get()->Add({at, {}, std::move(call)});
    return *this;
}
Tween& Tween::Wait(float seconds) {
    Get()->Seconds += seconds;
    return *this;
}

void Tween::Kill() {
    if (IsRunning()) _state->Kill();
}

// ---- How one runs

// Shows how things stand that long after the start. Whether it is over.
bool Tween::State::GoTo(double time) {
    if (!IsActive || !Living) return true;
    time -= Delay;
    if (time < 0) return false;
    if (!HasBegun) {
        HasBegun = true;
        if (Read) From = Read();
        if (Speed > 0) Seconds = (VectorOf(To) - VectorOf(From)).Length() / Speed;
    }
    double rounds = Seconds > 0 ? time / Seconds : 1;
    bool isOver = Seconds <= 0 || (Times > 0 && rounds >= Times);
    int round = isOver ? std::max(Times, 1) - 1 : static_cast<int>(rounds);
    for (; Round < round && !Parts.empty() && IsActive; ++Round) {
        GoToPart(Seconds);
        StartOver();
    }
    float share = isOver ? 1 : static_cast<float>(rounds - round);
    if (IsThereAndBack && round % 2 == 1) share = 1 - share;
    share = ApplyEase(Curve, share);
    if (Write)
        Show(share);
    else
        GoToPart(share * Seconds);
    return isOver;
}

void Tween::State::GoToPart(double time) {
    for (size_t i = 0; i < Parts.size() && Parts[i].At <= time && IsActive; ++i) {
        Part& part = Parts[i];
        if (part.IsOver) continue;
        State* tween = part.What._state;
        part.IsOver = !tween || tween->GoTo(time - part.At);
        if (!part.IsOver) continue;
        if (!tween)
            part.Call();
        else if (tween->IsActive && tween->Living)
            tween->Done();
    }
}

void Tween::State::StartOver() {
    for (size_t i = Parts.size(); i-- > 0;) {
        Parts[i].IsOver = false;
        if (State* tween = Parts[i].What._state) {
            if (tween->HasBegun && tween->Write && tween->Living && !tween->IsShake) tween->Show(0);
            tween->Round = 0;
            tween->StartOver();
        }
    }
}

void Tween::State::Show(float share) {
    Values now;
    for (size_t i = 0; i < now.size(); ++i) {
        now[i] = From[i] + (To[i] - From[i]) * share;
        if (IsSnapping && !IsShake) now[i] = std::round(now[i]);
    }
    Write(now);
}

void Tween::State::Kill() {
    if (IsShake && HasBegun && Living) Show(1);
    IsActive = false;
    for (Part& part : Parts) part.What.Kill();
}

// ---- The service

Tweens::Tweens() = default;
Tweens::~Tweens() = default;

Tween Tweens::Start(const Owner& target, std::function<Values()> get, std::function<void(const Values&)> set,
    const Values& to, float seconds) {
    if (_free.empty()) {
        _all.push_back(std::make_unique<Tween::State>());
        _free.push_back(_all.back().get());
    }
    Tween::State& state = *_free.back();
    _free.pop_back();
    state.IsActive = true;
    state.Target = &target;
    state.Living = target.GetLife();
    state.Read = std::move(get);
    state.Write = std::move(set);
    state.To = to;
    state.Seconds = seconds;
    state.IsNew = !_isInFrame;
    _running.push_back(&state);
    return state;
}

Tween Tweens::Move(SceneObject& object, Vector3 to, float seconds) {
    return Start(
        object, [&object] { return ValuesOf(object.Position()); },
        [&object](const Values& now) { object.SetPosition(VectorOf(now)); }, ValuesOf(to), seconds);
}
Tween Tweens::MoveInWorld(SceneObject& object, Vector3 to, float seconds) {
    return Start(
        object, [&object] { return ValuesOf(object.WorldPosition()); },
        [&object](const Values& now) { object.SetWorldPosition(VectorOf(now)); }, ValuesOf(to), seconds);
}
Tween Tweens::Rotate(SceneObject& object, Vector3 degrees, float seconds) {
    // Begins from the same angles, written so that less than half a turn is left.
    auto nearest = [](float from, float to) { return to + std::remainder(from - to, 360.f); };
    return Start(
        object,
        [&object, degrees, nearest] {
            Vector3 now = object.Rotation();
            return Values{nearest(now.X, degrees.X), nearest(now.Y, degrees.Y), nearest(now.Z, degrees.Z)};
        },
        [&object](const Values& now) { object.SetRotation(VectorOf(now)); }, ValuesOf(degrees), seconds);
}
Tween Tweens::Scale(SceneObject& object, Vector3 to, float seconds) {
    return Start(
        object, [&object] { return ValuesOf(object.Scale()); },
        [&object](const Values& now) { object.SetScale(VectorOf(now)); }, ValuesOf(to), seconds);
}
Tween Tweens::Fade(SceneObject& object, float opacity, float seconds) {
    return Start(
        object, [&object] { return Values{object.Opacity}; }, [&object](const Values& now) { object.Opacity = now[0]; },
        {opacity}, seconds);
}
Tween Tweens::Tint(Graphic& shown, Color to, float seconds) {
    return Start(
        shown, [&shown] { return Values{shown.Tint.R, shown.Tint.G, shown.Tint.B, shown.Tint.A}; },
        [&shown](const Values& now) { shown.Tint = {now[0], now[1], now[2], now[3]}; }, {to.R, to.G, to.B, to.A},
        seconds);
}
Tween Tweens::Change(
    const Owner& owner, std::function<float()> get, std::function<void(float)> set, float to, float seconds) {
    return Start(
        owner, [get = std::move(get)] { return Values{get()}; },
        [set = std::move(set)](const Values& now) { set(now[0]); }, {to}, seconds);
}

Tween Tweens::Shake(SceneObject& object, const ShakeStyle& style) {
    struct Shaker {
        SceneObject& Object;
        ShakeStyle Style;
        int Swing = 0;  // the one that goes on, counted from 1
        float Angle = 0;
        Vector3 From, To, Now;

        void operator()(const Values& share) {
            int swings = std::max(2, static_cast<int>(static_cast<float>(Style.Vibrato) * Style.Seconds));
            float place = share[0] * static_cast<float>(swings);
            while (static_cast<float>(Swing) <= place && Swing < swings) {
                ++Swing;
                From = To;
                To = Swing < swings ? Next(static_cast<float>(Swing) / static_cast<float>(swings)) : Vector3();
            }
            Vector3 next = share[0] >= 1 ? Vector3() : From + (To - From) * (place - static_cast<float>(Swing - 1));
            if (Style.IsSnapping) next = {std::round(next.X), std::round(next.Y), std::round(next.Z)};
            Object.SetPosition(Object.Position() + next - Now);
            Now = next;
        }
        Vector3 Next(float share) {
            float bend = Swing == 1 ? 180 : Style.Randomness;
            Angle += 180 + RandomBetween(-bend, bend);
            float strength = Style.FadesOut ? 1 - share : 1, angle = ToRadians(Angle);
            Vector3 way = Style.Strength * strength;
            return {way.X * std::cos(angle), way.Y * std::sin(angle), way.Z * std::cos(angle)};
        }
    };
    Tween tween = Start(object, nullptr, Shaker{object, style}, {1}, style.Seconds);
    tween._state->IsShake = true;
    return tween.With(Ease::Linear);
}

Tween Tweens::Sequence(const Owner& owner) { return Start(owner, nullptr, nullptr, {}, 0).With(Ease::Linear); }

void Tweens::Pause(std::string_view id) {
    for (auto& state : _all)
        if (state->IsActive && state->Id == id) state->IsPaused = true;
}
void Tweens::Resume(std::string_view id) {
    for (auto& state : _all)
        if (state->IsActive && state->Id == id) state->IsPaused = false;
}
void Tweens::Kill(std::string_view id) {
    for (auto& state : _all)
        if (state->IsActive && state->Id == id) state->Kill();
}
void Tweens::Kill(const Owner& target) {
    for (auto& state : _all)
        if (state->IsActive && state->Target == &target) state->Kill();
}

void Tweens::Recycle(Tween::State& state) {
    for (auto& part : state.Parts)
        if (part.What._state) Recycle(*part.What._state);
    uint32_t run = state.Run;
    state = {};
    state.Run = run + 1;
    _free.push_back(&state);
}

void Tweens::RunFrame() {
    _isInFrame = true;
    size_t count = _running.size();  // what is started meanwhile waits for the next frame
    for (size_t i = 0; i < count; ++i) {
        Tween::State& state = *_running[i];
        if (!state.IsActive || state.IsPart || state.IsPaused) continue;
        // Of a tween that other code has started, this frame shows the start.
        bool isInRealTime = state.IsInRealTime || (state.IsSteady && _time->Delta > 0);
        if (!std::exchange(state.IsNew, false))
            state.Elapsed += static_cast<double>(isInRealTime ? _time->UnscaledDelta : _time->Delta);
        try {
            if (!state.GoTo(state.Elapsed)) continue;
            bool isDone = state.IsActive && state.Living;
            state.IsActive = false;
            if (isDone) state.Done();
        } catch (const std::exception& failure) {
            state.IsActive = false;
            Log::Error("A tween failed: {}", failure.what());
        }
    }
    _isInFrame = false;
    // Parts are recycled with their sequence, and don't look like parts any more then.
    std::erase_if(_running, [](const Tween::State* state) { return state->IsPart; });
    std::erase_if(_running, [this](Tween::State* state) {
        if (!state->IsActive) Recycle(*state);
        return !state->IsActive;
    });
}

}  // namespace Engine
