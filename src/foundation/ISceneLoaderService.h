#pragma once

#include <string>

namespace ZVK {

// Moves between the scenes in which the game is played: "Main", "Battle", "Tower", "Labyrinth".
struct ISceneLoaderService {
    virtual ~ISceneLoaderService() = default;
    virtual void LoadSceneAsync(const std::string& name) = 0;
};

}  // namespace ZVK
