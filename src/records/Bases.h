#pragma once

#include "engine/Geometry.h"
#include "engine/Record.h"

// What the records shared with the game server stand on. They are plain data: a member that is missing in a reply keeps
// its zero, false or empty value.
//
// A record that has an id or kinds of its own is held by shared pointer, null when absent, but never null in a list.
// All others are values.

// Records without fields of their own, in one line each: the base of a family, one of its kinds, and an empty record.
#define RECORD_ROOT(Self)                                                                                              \
    struct Self {                                                                                                      \
        RECORD_FAMILY(Self)                                                                                            \
    }
#define RECORD_KIND(Self, Base)                                                                                        \
    struct Self : Base {                                                                                               \
        RECORD_OF(Self, Base)                                                                                          \
    }
#define RECORD_EMPTY(Self)                                                                                             \
    struct Self {                                                                                                      \
        RECORD(Self)                                                                                                   \
    }

namespace ZVK::Shared {

using Vec2 = Engine::Vector2;
using Vec3 = Engine::Vector3;

// Master data: what is the same for every player. Both fields are the server's own.
struct MongoModelWithFixSharding {
    std::string ShardKey, Location;
    RECORD_FAMILY(MongoModelWithFixSharding, ShardKey, Location)
};

}  // namespace ZVK::Shared
