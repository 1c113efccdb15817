#pragma once

#include "engine/Settings.h"

namespace Kelv {

// What the client remembers of its own, in the file "kelv.prefs" beside the game's settings.
class FileLocalPrefs : public Engine::Settings {
public:
    FileLocalPrefs() = default;  // forgets everything in the end
    explicit FileLocalPrefs(const std::string& folder) : Settings(folder, "kelv.prefs") {}

    bool GetBool(std::string_view key, bool fallback = false) const { return GetInt(key, fallback) != 0; }
    void SetBool(std::string_view key, bool value) { SetInt(key, value); }
};

}  // namespace Kelv
