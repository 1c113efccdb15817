#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The pages of all features, in the order in which they are drawn.
std::vector<GalleryPage> AllGalleryPages();

// The engine, the title, and what lies over every scene.
GalleryPages ShellPages();

// Signs in as a guest, so that pages can show a player's things. Whether there is a server that lets it.
bool SignIn(Engine::Application& application);

// Opens the stage of a page. The scene holds it alone.
void ShowPage(const GalleryPage& page, Engine::Application& application);

}  // namespace ZVK
