#pragma once

#include "engine/Component.h"

namespace Engine {
class Text;
}

namespace ZVK {

using namespace Engine;

class PlayerDataManager;
class SignalManager;
class StatIcon;

namespace Hero {
class HeroFrontDetail;
}
namespace Shared {
struct PlayerMudraModel;
struct RewardDataModel;
}  // namespace Shared

// What a step costs, in gold, souls and seals, beside what the player has.
class MudraCostView : public Component {
    COMPONENT(MudraCostView, Component)
public:
    void SetCost(const Shared::RewardDataModel* cost);  // null costs nothing

protected:
    void OnCreate() override;

private:
    struct Price {
        Ref<SceneObject> Row;
        Ref<Text> Amount;
        RECORD(Price, Row, Amount)
    };
    Price _gold, _soul, _seal;
    Inject<PlayerDataManager> _player;
    Inject<SignalManager> _signalManager;
    const Shared::RewardDataModel* _cost = nullptr;
};

// The bonuses of a mudra, one to a row.
class MudraStatsView : public Component {
    COMPONENT(MudraStatsView, Component)
public:
    enum class Next { None, Kept, Rolled };  // what becomes of them with the next step
    void Show(const Shared::PlayerMudraModel& mudra, Next next = Next::None);

private:
    struct Row {
        Ref<SceneObject> Line;
        Ref<StatIcon> Icon;
        Ref<Text> Name, Now;
        Ref<SceneObject> Arrow;
        Ref<Text> Then;
        RECORD(Row, Line, Icon, Name, Now, Arrow, Then)
    };
    std::vector<Row> _rows;
};

// For analytics: "liriel6", and "hp%atk".
std::string DescribeHero(const Hero::HeroFrontDetail& hero);
std::string DescribeStats(const Shared::PlayerMudraModel& mudra);

}  // namespace ZVK
