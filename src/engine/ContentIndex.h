#pragma once

#include "engine/Record.h"

#include <string>

namespace Engine {

// A sound in "baked/sounds.json", the index by id that the build writes. Pictures have `PictureEntry`.
struct SoundEntry {
    std::string File;
    float Seconds = 0;
    RECORD(SoundEntry, File, Seconds)
};

}  // namespace Engine
