#pragma once

#include "engine/widgets/Image.h"

#include <vector>

namespace Engine {

class Camera;
class Theme;
class TriggerBox;
class World;

// A graphic that stands in the world, where cameras draw it back to front: by `SortingOrder`, then by distance.
class WorldGraphic : public Image {
    COMPONENT(WorldGraphic, Image)
public:
    int SortingOrder = 0;
    float PixelsPerUnit = 100;  // how many design pixels of the picture are as long as a unit of the world

protected:
    void OnEnable() override;
    void OnDisable() override;

    Inject<World> _world;
};

// The figure of a hero, a door, a background: a picture with its pivot at the object's place. A negative scale mirrors
// it.
class SpriteRenderer : public WorldGraphic {
    COMPONENT(SpriteRenderer, WorldGraphic)
public:
    float Flash = 0;  // how much of `FlashColor` covers it, from 0 to 1
    Color FlashColor;
    float Brightness = 1;  // of the light that it stands in, on top of its tint

    void Draw(DrawPass& pass) override;
};

// A line of text in the world, with its middle at the object's place: a number on a door, a name on a sign.
class WorldText : public WorldGraphic {
    COMPONENT(WorldText, WorldGraphic)
public:
    void SetValue(std::string value);
    void Draw(DrawPass& pass) override;

private:
    std::string _value;
    std::string _style = "body";  // of the theme
    TextBlock _block;
    float _blockScale = 0;  // how sharp it is; 0 means that it has to be set again
    Inject<Graphics> _graphics;
    Inject<Theme> _theme;
};

// Everything that isn't a widget, for the cameras to look at.
class World : public Service {
public:
    void Draw(const Camera& camera, DrawPass& pass);
    // The nearest thing with a `TriggerBox` along a ray, or null. `way` has the length 1.
    SceneObject* HitBy(Vector3 from, Vector3 way, uint32_t layers, float farthest) const;

private:
    friend class TriggerBox;
    friend class WorldGraphic;
    struct Seen {
        WorldGraphic* Shown;
        size_t Place;  // in `_graphics`: of two at the same distance, the one that woke later is in front
        float Distance;
    };
    std::vector<WorldGraphic*> _graphics;
    std::vector<Seen> _seen;
    std::vector<TriggerBox*> _boxes;
};

}  // namespace Engine
