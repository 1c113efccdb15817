#pragma once

#include "engine/World.h"

#include <span>
#include <vector>

namespace Engine {

class Time;

// Sparks, coins, smoke: many small copies of a picture that fly about for a moment. They start anywhere on a widget, or
// in the world within `Area` around the object, and are measured in design pixels or units of the world.
class ParticleSystem : public WorldGraphic {
    COMPONENT(ParticleSystem, WorldGraphic)
public:
    // Each particle takes a value between these two.
    struct Range {
        float From = 0, To = 0;
        RECORD(Range, From, To)
    };
    struct Burst {
        float Time = 0;
        int Count = 0;
        RECORD(Burst, Time, Count)
    };
    struct Particle {
        Vector3 Position;  // in the world, or on the screen
        Vector3 Velocity;
        float Age = 0, Lifetime = 1;  // in seconds
        float Size = 1, Rotation = 0, Spin = 0;
    };

    bool PlaysWhenShown = true;
    bool Loops = true;
    bool IsInRealTime = false;
    float Duration = 1;  // of one round of giving out particles
    float Rate = 0;      // a second
    std::vector<Burst> Bursts;

    Vector2 Area;
    Range Lifetime{1, 1}, Size{1, 1};
    Range Direction{0, 360};  // in degrees, counterclockwise from the right
    Range Speed, Rotation, Spin;
    float Gravity = 0;  // downwards
    // How values go on over a particle's life, evenly spread; nothing: they stay.
    std::vector<float> SizeOverLife, SpeedOverLife;
    std::vector<Color> TintOverLife;
    bool ChangesSpeed = true;  // whether `SpeedOverLife` counts

    void Play();
    void Stop();  // those that fly stay to their end
    void Clear() { _live.clear(); }
    void Emit(int count);
    bool IsPlaying() const { return _isPlaying; }
    // Those that fly now, to be read and moved.
    std::span<Particle> Live() { return _live; }

    void Draw(DrawPass& pass) override;
    bool IsHit(Vector2) const override { return false; }

protected:
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

private:
    void GiveOut(float seconds);

    Inject<Time> _time;
    std::vector<Particle> _live;
    float _now = 0;  // in the round
    float _due = 0;  // part of the next particle
    bool _isPlaying = false;
};

}  // namespace Engine
