#include "simulation/trials/RandomBattle.h"

#include "simulation/BattleRandom.h"

#include <algorithm>
#include <stdexcept>

namespace ZVK::Battle {

namespace {

using Hero::StatType;
using Hero::StatusModifierType;

class Maker {
public:
    Maker(const BattleCatalogue& catalogue, int number, bool isMixed)
        : _catalogue(catalogue), _isMixed(isMixed), _random(number), _info(number) {
        for (const auto& skill : catalogue.SkillList)
            (skill->Type == SkillType::Active ? _actives : _others).push_back(skill->SkillId);
        if (catalogue.HeroList.empty() || _actives.empty() || _others.empty())
            throw std::invalid_argument("random battles need heroes, active skills and others");
    }

    BattleInfo Make() {
        int level = _random.Next(20, 100);
        for (Side side : {PlayerSide, EnemySide}) {
            int certain = *side.begin() + _random.Next(SideSize);
            for (int slot : side) {
                bool isEmpty = Happens(10);
                if (!isEmpty || slot == certain) Add(slot, level);
            }
        }
        return std::move(_info);
    }

private:
    bool Happens(int percent) { return _random.Next(100) < percent; }
    template <class T>
    const T& OneOf(const std::vector<T>& list) {
        return list[static_cast<size_t>(_random.Next(static_cast<int>(list.size())))];
    }

    void Add(int slot, int level) {
        Hero::HeroFrontData hero = *OneOf(_catalogue.HeroList);
        bool hasAnySkills = _isMixed || hero.HeroData.Skills.empty();
        if (hasAnySkills) PickSkills(hero.HeroData.Skills);
        bool isGrown = Happens(70);
        int rank = isGrown ? HighestRank : _random.Next(5);
        auto detail = HeroDetailStat::Build(hero, level, rank, _catalogue.Skills, _catalogue.Buffs);
        for (HeroSkill& skill : *detail->SkillUnlockList) skill.IsUnlocked |= hasAnySkills;
        if (Happens(50)) Equip(detail->BattleStat);

        std::optional<HeroInfoModifier> modifier;
        if (Happens(20)) {
            modifier.emplace();
            modifier->HealthRatio = static_cast<float>(_random.Next(20, 101)) / 100;
            modifier->EnergyRatio = static_cast<float>(_random.Next(101)) / 100;
        }
        _info.Add(detail.get(), slot, modifier);
    }

    void PickSkills(std::vector<std::string>& skills) {
        skills = {OneOf(_actives)};
        for (int i = 0; i < 3; ++i) {
            const std::string& skill = OneOf(_others);
            if (!std::ranges::count(skills, skill)) skills.push_back(skill);
        }
    }

    void Equip(BattleStat& stat) {
        for (StatType type : {StatType::Health, StatType::Attack, StatType::Defense, StatType::Speed, StatType::Astral,
                 StatType::Block, StatType::Critical, StatType::CriticalDamage})
            stat.ModifyEquipmentStat(type, _random.Next(20));
        for (StatusModifierType type : {StatusModifierType::SkillDamage, StatusModifierType::Precision,
                 StatusModifierType::CriticalRate, StatusModifierType::ReduceDamage})
            stat.ModifyClassStat(type, static_cast<float>(_random.Next(15)));
    }

    const BattleCatalogue& _catalogue;
    const bool _isMixed;
    BattleRandom _random;
    BattleInfo _info;
    std::vector<std::string> _actives, _others;
};

}  // namespace

BattleInfo RandomBattle(const BattleCatalogue& catalogue, int number, bool isMixed) {
    return Maker(catalogue, number, isMixed).Make();
}

}  // namespace ZVK::Battle
