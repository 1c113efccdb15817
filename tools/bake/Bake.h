#pragma once

#include "engine/ContentIndex.h"
#include "engine/Pictures.h"
#include "engine/Theme.h"

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

// What the lists under assets/ ask for, and the tasks that make it. Any file there may hold any of the lists:
// look/pictures.json has the heroes and places, art/*.json the rest.

using Engine::Dictionary;
using Engine::PictureEntry;
using Engine::SoundEntry;
namespace fs = std::filesystem;

// Somebody beside the hero: the middle and the lower end, and how tall, as parts of the illustration's height. What is
// far away takes on the colour of the air. A painting that ends at the waist fades there.
struct CompanionArt {
    std::string Picture;
    float X = 0, Foot = 1, Tall = 0.3f, Air = 0.3f;
    bool IsMirrored = false, IsCut = false;
    RECORD(CompanionArt, Picture, X, Foot, Tall, Air, IsMirrored, IsCut)
};

// Where a hero stands in an illustration, and in which air and light: how much they colour the place is its `Tone`.
struct SceneArt {
    std::string Picture, Air, Light;
    float CentreX = 0.5f, Tone = 0.5f;
    std::vector<float> Moon;  // its middle, as parts of the picture's size; most have none
    std::vector<CompanionArt> Companions;
    RECORD(SceneArt, Picture, Air, Light, CentreX, Tone, Moon, Companions)
};

// A hero's painting. The face is given by its middle and the side of a square around it, as parts of the picture.
struct HeroArt {
    std::string Picture, Name, Faction, Class;
    int Rarity = 0;
    float FaceX = 0.5f, FaceY = 0.25f, FaceSide = 0.4f;
    std::optional<SceneArt> Scene;  // for an illustration
    RECORD(HeroArt, Picture, Name, Faction, Class, Rarity, FaceX, FaceY, FaceSide, Scene)
};

// A landscape. `CentreX` says which part of it a narrow screen shows: 0 the left end, 1 the right one. Patches cover
// what doesn't belong there, one after the other: x, y, width and height, and the x and y of what is copied there, in
// pixels of the painting.
struct PlaceArt {
    std::string Picture, Use;
    float CentreX = 0.5f, Blur = 0;
    std::vector<std::vector<int>> Patches;
    RECORD(PlaceArt, Picture, Use, CentreX, Blur, Patches)
};

// An icon filled with tones of the theme, for items, skills and the like.
struct PaintedIcon {
    std::string Icon, Tones;
    float Size = 64;  // in design pixels
    RECORD(PaintedIcon, Icon, Tones, Size)
};

// Frames "NAME1.png", "NAME2.png" … of an animation, or one picture.
struct MagicArt {
    std::string Frames;
    float Scale = 2;
    RECORD(MagicArt, Frames, Scale)
};

// A word of the game's name. Sizes in design pixels.
struct TitleArt {
    std::string Text;
    int Size = 100, Spacing = 0;
    RECORD(TitleArt, Text, Size, Spacing)
};

// A sound comes from one of the first three.
struct SoundRecipe {
    std::string File;                // of the sounds and music that are installed: "sounds/heal.wav"
    std::vector<std::string> Score;  // voices for the synthesizer, see Score.h
    std::string Synth;               // what sox makes from nothing: "synth 0.1 sine 900"
    std::string Effects;             // what sox does to it then
    float Level = -4;                // its loudest moment, in dB; 0 leaves a file as it is
    RECORD(SoundRecipe, File, Score, Synth, Effects, Level)
};

struct ArtList {
    std::vector<HeroArt> Heroes;
    std::vector<PlaceArt> Landscapes;
    std::vector<std::string> Icons;
    Dictionary<std::string, PaintedIcon> Painted;
    Dictionary<std::string, MagicArt> Magic;
    Dictionary<std::string, TitleArt> Titles;
    Dictionary<std::string, SoundRecipe> Sounds;
    RECORD(ArtList, Heroes, Landscapes, Icons, Painted, Magic, Titles, Sounds)

    // Of all files in a folder of assets. Reports what it can't read to the log.
    static ArtList Read(const fs::path& assets);
};

// Where the installed art lies; empty where there is none.
struct Packages {
    fs::path Core;       // with the folders images, sounds and music
    fs::path Icons;      // the icon package's own file
    fs::path SoundFont;  // for the synthesizer
    fs::path TitleFont;

    // `icons` is where the icon package was installed.
    static Packages Find(const fs::path& icons);
};

struct Made {
    Dictionary<std::string, PictureEntry> Pictures;
    Dictionary<std::string, SoundEntry> Sounds;
    RECORD(Made, Pictures, Sounds)
};

// Makes some files. It runs only when its recipe, one of its sources or this program has changed, and not at all when a
// source isn't installed.
struct Task {
    std::string Name;
    std::string Recipe;
    std::vector<fs::path> Sources;
    std::function<Made(const fs::path& folder)> Make;  // called on any thread; throws when a source is unusable
};

void AddHeroes(std::vector<Task>& tasks, const ArtList& list, const Packages& packages, const Engine::Theme& theme);
void AddPlaces(std::vector<Task>& tasks, const ArtList& list, const Packages& packages);
void AddIcons(std::vector<Task>& tasks, const ArtList& list, const Packages& packages);
void AddMagic(std::vector<Task>& tasks, const ArtList& list, const Packages& packages);
void AddTitles(std::vector<Task>& tasks, const ArtList& list, const Packages& packages);
void AddSounds(std::vector<Task>& tasks, const ArtList& list, const Packages& packages);

// The file is there whole or stays as it was: it throws when the disk doesn't take all of it.
void WriteText(const fs::path& file, const std::string& text);

// Makes what the lists of a project ask for and isn't there yet, and the indexes of it all. Returns how many tasks ran.
size_t Bake(const fs::path& project, const fs::path& out, const Packages& packages);
