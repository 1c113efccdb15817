#pragma once

#include "engine/Component.h"

namespace Engine {
class Text;
}

namespace ZVK {

using namespace Engine;

class InventoryItemView;
class LocalizationObject;
class PlayerHeroes;
class StatIcon;

namespace Hero {
class HeroFrontDetail;
}
namespace Item {
class ItemDataLibrary;
}
namespace Shared {
struct ItemEquipment;
}

// All about a piece of equipment: its rarity, its stats, and the bonus of its set or for its class. Every popup that
// shows one has it.
class EquipmentView : public Component {
    COMPONENT(EquipmentView, Component)
public:
    // The lines of a bonus are bright when the hero has it; without a hero none is.
    void Show(const Shared::ItemEquipment& piece, const Hero::HeroFrontDetail* hero, int owned = 0);

private:
    struct Row {
        Ref<SceneObject> Line;
        Ref<StatIcon> Icon;
        Ref<Text> Name, Value;
        RECORD(Row, Line, Icon, Name, Value)
    };
    void ShowBonus(const Shared::ItemEquipment& piece, const Hero::HeroFrontDetail* hero);
    static void ShowLine(Text& line, const std::string& text, bool isGiven);

    Ref<Text> _name, _rarity, _rating, _category;
    Ref<InventoryItemView> _itemView;
    std::vector<Row> _stats;
    Ref<SceneObject> _setContainer;
    Ref<LocalizationObject> _setHeader;
    std::vector<Ref<Text>> _setBonuses;  // for two, three and four pieces; the first also serves for the class
    Inject<Item::ItemDataLibrary> _items;
    Inject<PlayerHeroes> _playerHeroes;
};

}  // namespace ZVK
