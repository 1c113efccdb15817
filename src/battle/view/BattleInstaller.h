#pragma once

namespace Engine {
class Container;
}

namespace ZVK::Battle {

// The services of the scene "Battle".
void InstallBattleScene(Engine::Container& container);
// Those of the small battle in the main menu.
void InstallMiniBattle(Engine::Container& container);

}  // namespace ZVK::Battle
