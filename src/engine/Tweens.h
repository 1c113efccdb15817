#pragma once

#include "engine/Container.h"
#include "engine/Easing.h"
#include "engine/Geometry.h"

#include <array>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

// Changes that take their time:
//
//     _tweens->Move(panel, {0, 40}, 0.25f).With(Ease::OutBack).Then(On(&Shop::OnShown));
//     _tweens->MoveInWorld(shot, target).AtSpeed(100);
//
//     Tween visit = _tweens->Sequence(*this);  // one after the other
//     visit.Append(_tweens->Move(coin, chest, 0.4f));
//     visit.Append(On([this] { Ring(); }));
//     visit.Wait(0.5f).Append(_tweens->Fade(coin, 0, 0.2f));
//
//     co_await Until([visit] { return !visit.IsRunning(); });
//
// A tween takes its first step in the frame that starts it, and begins from what it finds then. It ends with its
// target, without a word. They run on game time unless told otherwise.

namespace Engine {

class Graphic;
class SceneObject;
class Time;
class Tweens;

// A tween that was started; it may have ended since. Copies mean the same one.
class Tween {
public:
    Tween() = default;

    // How it runs, to be said where it is started.
    Tween& With(Ease ease);  // OutQuad if nothing is said; of a sequence, over the whole of it: Linear
    Tween& After(float seconds);
    Tween& AtSpeed(float perSecond);                      // evenly, however long that takes; not in a sequence
    Tween& Repeat(int times, bool thereAndBack = false);  // 0: for ever; a sequence only starts over
    Tween& InRealTime();                                  // goes on while the game is paused
    Tween& Steady();                                      // as long at every speed, but not while the game is paused
    Tween& Snapping();                                    // to whole numbers
    Tween& Named(std::string_view id);                    // for `Tweens::Pause`, `Resume` and `Kill`
    Tween& Then(Callback<> done);                         // at its end, unless it is killed or loses its target

    // For sequences: at the end, beside the last part, or at a time. What is added must not have begun.
    Tween& Append(Tween part);
    Tween& Append(Callback<> call);
    Tween& Join(Tween part);
    Tween& Insert(double at, Tween part);
    Tween& Insert(double at, Callback<> call);
    Tween& Wait(float seconds);

    bool IsRunning() const;  // paused ones too
    void Kill();

private:
    friend class Tweens;
    struct State;
    Tween(State& state);
    State* Get() const;

    State* _state = nullptr;
    uint32_t _run = 0;
};

class Tweens : public Service {
public:
    using Values = std::array<float, 4>;

    Tweens();
    ~Tweens() override;

    Tween Move(SceneObject& object, Vector3 to, float seconds = 0);  // in the parent
    Tween MoveInWorld(SceneObject& object, Vector3 to, float seconds = 0);
    Tween Rotate(SceneObject& object, Vector3 degrees, float seconds = 0);  // the short way round
    Tween Scale(SceneObject& object, Vector3 to, float seconds = 0);
    Tween Fade(SceneObject& object, float opacity, float seconds = 0);
    Tween Tint(Graphic& shown, Color to, float seconds = 0);
    Tween Change(
        const Owner& owner, std::function<float()> get, std::function<void(float)> set, float to, float seconds = 0);

    struct ShakeStyle {
        float Seconds = 0.1f;
        Vector3 Strength{1, 1, 1};
        int Vibrato = 10;       // swings a second
        float Randomness = 90;  // how far a swing leaves the line, in degrees
        bool IsSnapping = false;
        bool FadesOut = true;
    };
    // Comes on top of whatever else moves the object, which ends where it would be without.
    Tween Shake(SceneObject& object, const ShakeStyle& style);

    Tween Sequence(const Owner& owner);

    void Pause(std::string_view id);
    void Resume(std::string_view id);
    void Kill(std::string_view id);
    void Kill(const Owner& target);

    void RunFrame();

private:
    Tween Start(const Owner& target, std::function<Values()> get, std::function<void(const Values&)> set,
        const Values& to, float seconds);
    void Recycle(Tween::State& state);

    Inject<Time> _time;
    std::vector<std::unique_ptr<Tween::State>> _all;
    std::vector<Tween::State*> _running, _free;  // the running ones in the order in which they were started
    bool _isInFrame = false;
};

}  // namespace Engine
