#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"
#include "records/Stats.h"

namespace ZVK {

using namespace Engine;

// The sign beside a stat's name, drawn by the image of its own object.
class StatIcon : public Component {
    COMPONENT(StatIcon, Component)
public:
    void Show(Hero::StatType stat);  // of a piece of equipment
    void Show(Hero::StatusModifierType bonus);

private:
    struct Look {
        Hero::StatusModifierType Stat = {};  // of a stat in points and in percent, the one in points
        Sprite Picture;
        Color Tint;
        RECORD(Look, Stat, Picture, Tint)
    };
    std::vector<Look> _looks;
};

}  // namespace ZVK
