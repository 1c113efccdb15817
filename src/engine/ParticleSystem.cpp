#include "engine/ParticleSystem.h"

#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Time.h"

namespace Engine {

DEFINE_COMPONENT(ParticleSystem,
    FIELDS(PlaysWhenShown, Loops, IsInRealTime, Duration, Rate, Bursts, Area, Lifetime, Size, Direction, Speed,
        Rotation, Spin, Gravity, SizeOverLife, SpeedOverLife, TintOverLife, ChangesSpeed),
    EVENTS(Play, Stop))

namespace {

float Mix(float from, float to, float share) { return from + (to - from) * share; }
Color Mix(Color from, Color to, float share) { return from.Mix(to, share); }

float Pick(ParticleSystem::Range range) { return RandomBetween(range.From, range.To); }

template <class T>
T Over(const std::vector<T>& values, float share, T otherwise) {
    if (values.empty()) return otherwise;
    float place = std::min(share, 1.f) * static_cast<float>(values.size() - 1);
    auto from = static_cast<size_t>(place);
    return from + 1 < values.size() ? Mix(values[from], values[from + 1], place - static_cast<float>(from))
                                    : values.back();
}

}  // namespace

void ParticleSystem::OnEnable() {
    WorldGraphic::OnEnable();
    if (PlaysWhenShown) Play();
}
void ParticleSystem::OnDisable() {
    WorldGraphic::OnDisable();
    _isPlaying = false;
    Clear();
}

void ParticleSystem::Play() {
    _isPlaying = true;
    _now = _due = 0;
}
void ParticleSystem::Stop() { _isPlaying = false; }

void ParticleSystem::Emit(int count) {
    const SceneObject& object = Object();
    for (int i = 0; i < count; ++i) {
        float angle = ToRadians(Pick(Direction)), speed = Pick(Speed);
        Vector3 way(std::cos(angle) * speed, std::sin(angle) * speed);
        Particle particle{
            .Lifetime = Pick(Lifetime), .Size = Pick(Size), .Rotation = Pick(Rotation), .Spin = Pick(Spin)};
        if (object.IsWidget()) {
            const Affine& place = object.ToScreen();
            Vector2 size = object.Size();
            particle.Position = place * Vector2{Pick({0, size.X}), Pick({0, size.Y})};
            particle.Velocity = place * Vector2{way.X, -way.Y} - place * Vector2{};
            particle.Size *= std::sqrt(std::abs(place.Determinant()));
        } else {
            const Matrix& place = object.ToWorld();
            particle.Position = place * Vector3(Pick({-Area.X / 2, Area.X / 2}), Pick({-Area.Y / 2, Area.Y / 2}));
            particle.Velocity = place.Turn(way);
            particle.Size *= place.AxisY.Length();
        }
        _live.push_back(particle);
    }
}

void ParticleSystem::GiveOut(float seconds) {
    float duration = std::max(Duration, Time::FixedStep);
    while (_isPlaying) {
        float end = std::min(_now + seconds, duration);
        _due += (end - _now) * Rate;
        int count = static_cast<int>(_due);
        _due -= static_cast<float>(count);
        for (const Burst& burst : Bursts)
            if (burst.Time >= _now && burst.Time < end) count += burst.Count;
        Emit(count);
        seconds -= end - _now;
        _now = end;
        if (_now < duration) return;
        _now = 0;
        _isPlaying = Loops;
    }
}

void ParticleSystem::LateUpdate() {
    float seconds = IsInRealTime ? _time->UnscaledDelta : _time->Delta;
    float fall = Object().IsWidget() ? Gravity : -Gravity;
    for (Particle& particle : _live) {
        particle.Age += seconds;
        particle.Velocity.Y += fall * seconds;
        particle.Rotation += particle.Spin * seconds;
        float pace = ChangesSpeed ? Over(SpeedOverLife, particle.Age / particle.Lifetime, 1.f) : 1;
        particle.Position += particle.Velocity * (seconds * pace);
    }
    std::erase_if(_live, [](const Particle& particle) { return particle.Age >= particle.Lifetime; });
    GiveOut(seconds);
}

void ParticleSystem::Draw(DrawPass& pass) {
    if (!Shown || pass.Opacity <= 0) return;
    Vector2 size = Shown->Size;
    Color tint = TintIn(pass);
    for (const Particle& particle : _live) {
        float share = particle.Age / particle.Lifetime;
        Vector3 at = pass.Seeing ? pass.Seeing->WorldToScreen(particle.Position) : particle.Position;
        if (pass.Seeing && !pass.Seeing->Sees(at.Z)) continue;
        float scale = particle.Size * Over(SizeOverLife, share, 1.f) / size.X;
        if (pass.Seeing) scale *= pass.Seeing->PixelsPerUnit(at.Z);
        Affine place = pass.ToPixels * Affine::Move(at.Flat()) * Affine::Rotate(-particle.Rotation) *
                       Affine::Scale({scale, scale}) * Affine::Move(-(size * Shown->Pivot));
        if (pass.Sees(place, {0, 0, size.X, size.Y}))
            pass.Target.Draw(*Shown, place, size, tint * Over(TintOverLife, share, Color()), Blending);
    }
}

}  // namespace Engine
