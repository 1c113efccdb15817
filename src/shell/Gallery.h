#pragma once

#include "engine/Pilot.h"

#include <span>
#include <string_view>

namespace ZVK {

// A page of the gallery: one screen, filled with sample data. Every screen has one, so that it can be looked at, and a
// test opens them all.
struct GalleryPage {
    std::string_view Name;  // also of its picture's file
    // Shows the screen on an empty stage, where the pilot can go on to press what changes it.
    void (*Show)(Engine::Pilot& pilot, Engine::SceneObject& stage);
};
using GalleryPages = std::span<const GalleryPage>;

// The pages of all features, in the order in which they are drawn.
std::vector<GalleryPage> AllGalleryPages();

// Signs in as a guest, so that pages can show a player's things. Whether there is a server that lets it.
bool SignIn(Engine::Application& application);

// Opens the stage of a page. The scene holds it alone.
void ShowPage(const GalleryPage& page, Engine::Application& application);

}  // namespace ZVK
