#pragma once

#include "engine/Component.h"
#include "engine/Easing.h"

#include <array>

namespace Engine {

class JsonValue;
class Theme;

// The name of a state or parameter of an animator. Compared by its hash, which code may store and pass on as a number.
struct AnimationName {
    int32_t Hash = 0;
    std::string_view Text;  // empty when only the hash is known

    constexpr AnimationName(int32_t hash) : Hash(hash) {}
    constexpr AnimationName(std::string_view text) : Text(text) {
        uint32_t hash = 2166136261u;
        for (char c : text) hash = (hash ^ static_cast<uint8_t>(c)) * 16777619u;
        Hash = static_cast<int32_t>(hash);
    }
    constexpr AnimationName(const char* text) : AnimationName(std::string_view(text)) {}
    AnimationName(const std::string& text) : AnimationName(std::string_view(text)) {}
    constexpr bool operator==(AnimationName other) const { return Hash == other.Hash; }
};

// A state machine with its clips, as a file under assets/clips has it. docs/animations.md tells how to write one.
// Animators share it.
struct AnimatorController {
    using Values = std::array<float, 4>;
    enum class Kind : uint8_t { Position, Rotation, Scale, Opacity, Tint, Active, Picture, Field };

    // What clips change: of the animator's object, or of one below it.
    struct Property {
        std::string Path;
        bool IsOptional = false;  // the object may be missing
        Kind What = Kind::Field;
        std::string Component, Field;
        bool operator==(const Property&) const = default;
    };
    struct Key {
        float Time = 0;
        Values To{};
        Ease Curve = Ease::Linear;  // of the way to here
    };
    struct Track {
        size_t Property = 0;
        std::vector<Key> Keys;
    };
    struct Event {
        float Time = 0;
        std::string Operation;
        EventArgument Argument;
        std::string Object;  // the path of the argument, if it is an object
    };
    struct Condition {
        size_t Parameter = 0;
        int Value = 0;
    };
    struct Parameter {
        std::string Name;
        int32_t Hash = 0;  // of the name
        bool IsTrigger = false;
    };
    struct State {
        std::string Name;
        int32_t Hash = 0;       // of the name
        uint64_t On = 0;        // triggers that lead here, a bit for each
        uint64_t From = ~0ull;  // states that it can be entered from
        std::vector<Condition> When;
        int Then = Stay;  // the next state at the clip's end
        float Length = 0;
        float Blend = 0;    // how long the way from the last state's pose takes
        float Stagger = 0;  // how much later each further sibling begins
        bool Loops = false, Keeps = false;
        std::vector<Track> Tracks;
        std::vector<Event> Events;  // by time
    };
    static constexpr int Stay = -1, Back = -2;

    std::string File;
    bool IsInRealTime = false;
    float Fastest = 100;  // times as fast as real time, in fast battles
    std::vector<Property> Properties;
    std::vector<Parameter> Parameters;
    std::vector<State> States;  // begins with the first
    std::vector<std::string> Pictures;

    int FindState(AnimationName name) const;
    int FindParameter(AnimationName name) const;

    // Faults are told in the log; the rest of the file works.
    static std::shared_ptr<const AnimatorController> Read(std::string file, const JsonValue& value, const Theme& theme);
};

}  // namespace Engine
