#pragma once

#include "battle/view/BattleNumberHandler.h"
#include "battle/view/BattleTextHandler.h"
#include "engine/Time.h"
#include "simulation/BattleRecord.h"

namespace Engine {
class Layouts;
}

namespace ZVK::Battle {

class WorldPin;

// What a floating label says.
struct BattleNumber {
    BattleIncidentType IncidentType = BattleIncidentType::None;
    Skill::BuffEffectType BuffEffectType = Skill::BuffEffectType::Empty;
    DamageStatus Status = DamageStatus::None;
    std::optional<int> Value;           // without one it is a word, or marks alone
    bool DamageOrHealIncident = false;  // a number; otherwise a text that names a buff
    bool IsCrit = false, IsBlock = false, IsExtra = false, IsEffective = false;
};

// The words and numbers that rise over the figures: damage, healing, energy, and buffs that come or act. Labels are
// made once and used again.
class BattleNumberManager : public Component {
    COMPONENT(BattleNumberManager, Component)
public:
    // Over a place in the world. Gives what to wait for; null when there is nothing to show.
    virtual Ref<IAnimating> ShowBattleNumber(const BattleNumber& number, Vector3 position);
    // Whether numbers have a row, or texts an entry, for a buff.
    virtual bool TryGetBuffEffectType(BuffEffectType buff, bool damageOrHealIncident) const;
    // Lets a label cover no other one. Signs of buffs keep to it, too.
    void PutAboveOthers(WorldPin& pin, int marks = 0);

    static int DigitCount(int value);

private:
    template <class Handler>
    Handler& TakeLabel(std::vector<Ref<Handler>>& pool, const Ref<Handler>& original);
    Ref<IAnimating> Place(Component& label, Ref<IAnimating> shown, Vector3 position, int marks);
    struct Standing {
        Ref<WorldPin> Label;
        float Above, Side;  // from its middle to its upper edge and to its sides, in pixels
        double Since;

        bool IsNear(float x, float side) const;  // beside it there is no room for one that reaches so far
    };
    float FindRoom(Vector3 place, float above, float side, float scale, bool isUpwards) const;

    std::vector<float> _offsets{-2.25f, -1.85f, -1.45f, -1.05f, -0.65f, -0.25f};  // sideways, by the number of digits
    Ref<BattleNumberHandler> _numberTemplate;
    Ref<BattleTextHandler> _textTemplate;
    Ref<SceneObject> _battleNumberParent;
    std::vector<DamageStatusInfo> _damageStatusInfos;
    float _ceiling = 0;  // what no label reaches above, in design pixels
    Inject<Layouts> _layouts;
    Inject<Time> _time;
    std::vector<Ref<BattleNumberHandler>> _battleNumberList;
    std::vector<Ref<BattleTextHandler>> _battleTextList;
    std::vector<Standing> _standing;
};

}  // namespace ZVK::Battle
