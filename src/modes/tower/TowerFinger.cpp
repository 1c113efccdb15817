#include "modes/tower/TowerFinger.h"

#include "engine/Time.h"

#include <algorithm>
#include <cmath>

namespace ZVK {

namespace {

constexpr float FollowTime = 0.1f, RecordTime = 0.125f;
constexpr size_t MaxPlaces = static_cast<size_t>(RecordTime / Engine::Time::FixedStep);
constexpr float RunOutRate = 1.5f, Standstill = 0.015f;
constexpr float FramesPerSecond = 30;  // at which speeds are given per frame

}  // namespace

void TowerFinger::Smoothed::Approach(float goal, float smoothTime, float delta) {
    float omega = 2 / std::max(0.0001f, smoothTime), x = omega * delta;
    float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    float change = Value - goal, push = (Velocity + omega * change) * delta;
    float next = goal + (change + push) * decay;
    Velocity = (Velocity - omega * push) * decay;
    if ((goal - Value) * (next - goal) > 0) {  // beyond it
        next = goal;
        Velocity = 0;
    }
    Value = next;
}

void TowerFinger::Press(float height) {
    Stop();
    Restart(height);
    _places.clear();
}

void TowerFinger::Restart(float height) {
    _start = height;
    _way = {};
}

float TowerFinger::Follow(float height, float delta) {
    float before = _way.Value;
    _way.Approach(height - _start, FollowTime, delta);
    return _way.Value - before;
}

void TowerFinger::Record(float height) {
    if (_places.size() > MaxPlaces) _places.pop_front();
    _places.push_back(height);
}

// Only its last stretch in one direction counts.
void TowerFinger::LetGo() {
    if (_places.size() < 2) return;
    float sum = 0;
    int count = 0;
    for (size_t i = _places.size() - 1; i > 0; --i) {
        float step = _places[i] - _places[i - 1];
        if (sum != 0 && step != 0 && (step < 0) != (sum < 0)) break;
        sum += step;
        ++count;
    }
    if (std::abs(sum) < Standstill) return;
    _runOutTime = std::abs(sum) / RunOutRate;
    _speed = {.Value = sum / (RecordTime * static_cast<float>(count) / static_cast<float>(MaxPlaces))};
}

float TowerFinger::RunOn(float delta) {
    if (_speed.Value == 0) return 0;
    _speed.Approach(0, _runOutTime, delta);
    float way = _speed.Value * FramesPerSecond * delta;
    if (std::abs(_speed.Value) < Standstill) Stop();
    return way;
}

}  // namespace ZVK
