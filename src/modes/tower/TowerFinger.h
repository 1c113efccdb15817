#pragma once

#include <deque>

namespace ZVK {

// How a finger moves the tower: the column follows it softly, and runs on when it lets go while it moves. Heights are
// parts of the screen's, from the bottom.
class TowerFinger {
public:
    void Press(float height);
    float Follow(float height, float delta);  // how far the column goes with it, in such parts
    void Restart(float height);               // its way counts from here
    void Record(float height);                // in each fixed step
    void LetGo();

    float RunOn(float delta);  // how far the column goes after it, in units of the world
    void Stop() { _speed = {}; }

private:
    // Follows a goal softly, and stops there.
    struct Smoothed {
        float Value = 0, Velocity = 0;
        void Approach(float goal, float smoothTime, float delta);
    };

    float _start = 0;
    Smoothed _way;              // from the start
    std::deque<float> _places;  // the latest
    Smoothed _speed;            // after it, which runs out
    float _runOutTime = 0.25f;
};

}  // namespace ZVK
