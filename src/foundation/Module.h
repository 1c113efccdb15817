#pragma once

#include "engine/Component.h"
#include "engine/Container.h"
#include "engine/Content.h"
#include "engine/Pilot.h"

#include <span>
#include <string_view>
#include <vector>

namespace ZVK {

// A page of the gallery: one screen, filled with sample data. Every screen has one, so that it can be looked at, and a
// test opens them all.
struct GalleryPage {
    std::string_view Name;  // also of its picture's file
    // Shows the screen on an empty stage, where the pilot can go on to press what changes it.
    void (*Show)(Engine::Pilot& pilot, Engine::SceneObject& stage);
};
using GalleryPages = std::span<const GalleryPage>;

// What a folder brings into the game. Each with components has a Module.cpp that defines one; shell/Modules.h lists
// them.
struct Module {
    using Install = void (*)(Engine::Container& container);
    Install Game = nullptr;                    // services that live as long as the application
    Install Main = nullptr, Battle = nullptr;  // those of the main menu's scene, and of battles
    Install Tower = nullptr, Labyrinth = nullptr;
    Engine::ComponentTable Components;
    std::vector<GalleryPages> Pages;
};

// A preset of the content folders, for everybody who injects `const T`. Tests bring their own.
template <class T>
void BindPreset(Engine::Container& container, const char* file) {
    container.BindInstance<const T>(container.Find<Engine::Content>()->Load<T>(file)).IfNotBound();
}

}  // namespace ZVK
