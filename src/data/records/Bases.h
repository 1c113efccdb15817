#pragma once

#include "engine/Geometry.h"
#include "engine/Record.h"

// What the records shared with the game server stand on. They are plain data: a member that is missing in a reply keeps
// its zero, false or empty value.

namespace ZVK::Shared {

using Vec2 = Engine::Vector2;
using Vec3 = Engine::Vector3;

// Master data: what is the same for every player. Both fields are the server's own.
struct MongoModelWithFixSharding {
    std::string ShardKey, Location;
    RECORD_FAMILY(MongoModelWithFixSharding, ShardKey, Location)
};

// What belongs to one player.
struct MongoModelWithSharding {
    RECORD_FAMILY(MongoModelWithSharding)
};

}  // namespace ZVK::Shared
