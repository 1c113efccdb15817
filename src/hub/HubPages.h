#pragma once

#include "engine/Scenes.h"
#include "foundation/Module.h"

namespace ZVK {

enum class MainTabScreen;

// Opens the main menu on a tab, for pages that go on from there. The daily bonus doesn't greet the player.
void EnterMain(Engine::Pilot& pilot, MainTabScreen tab);

// Until nothing that was asked waits for its answer.
void WaitForServer(Engine::Pilot& pilot);

// A screen of the scene that is open, or whatever else there is one of.
template <class T>
T& InScene(Engine::Pilot& pilot) {
    return *pilot.Client().Get<Engine::Scenes>().Active()->GetAll<T>().at(0);
}

// The tabs of the main menu, as the player who has signed in sees them.
GalleryPages HubPages();

}  // namespace ZVK
