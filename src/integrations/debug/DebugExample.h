#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"

namespace QXT {

using namespace Engine;

class DebugManager;

// A row of every kind, over values of its own.
class DebugExample : public Component {
    COMPONENT(DebugExample, Component)
public:
    enum class Rarity { Common, Rare, Epic, Legendary };

protected:
    void Start() override;
    void OnDestroy() override;

private:
    void AddValues(const char* tab);
    void AddStates(const char* tab);

    Inject<DebugManager> _debug;
    Inject<Pictures> _pictures;
    int32_t _number = 0;
    float _share = 2.5f;
    bool _isOn = false;
    Rarity _rarity = Rarity::Common;
    std::string _name = "MyName";
};
ENUM_NAMES(DebugExample::Rarity, Common, Rare, Epic, Legendary)

}  // namespace QXT
