#include "simulation/HeroDetail.h"

#include "engine/Log.h"
#include "simulation/SkillDataLibrary.h"

#include <algorithm>

namespace ZVK::Battle {

std::shared_ptr<HeroDetailStat> HeroDetailStat::Build(const Hero::HeroFrontData& hero, int level, int rank,
    const SkillDataLibrary& skills, const BuffDataLibrary& buffs) {
    const Hero::HeroData& data = hero.HeroData;
    auto detail = std::make_shared<HeroDetailStat>();
    detail->HeroId = data.HeroId;
    detail->HeroAttack.Action = hero.AttackType;
    level = std::min(level, MaxLevel(data.Star));
    detail->BattleStat = {data, level, rank == HighestRank ? GetHighestRank(level) : rank};
    for (const std::string& id : data.Skills) {
        const SkillData* skill = skills.TryGetSkillData(id);
        if (!skill) {
            Engine::Log::Error("Hero {} has the skill {}, which doesn't exist", data.HeroId, id);
            continue;
        }
        detail->AddSkill(*skill, false, buffs);
        for (const Skill::StatModInfo& change : skill->PermanentMods)
            detail->BattleStat.ModifyStat(change.Stat, change.Value);
    }
    detail->SetUnlockedSkillDataList();
    return detail;
}

std::shared_ptr<HeroDetailStat> HeroDetailStat::Copy(const std::optional<HeroStatMultiplier>& multiplier) const {
    auto copy = std::make_shared<HeroDetailStat>(*this);
    copy->BattleStat = BattleStat.Copy(multiplier);
    return copy;
}

void HeroDetailStat::AddSkill(const SkillData& skill, bool isUnlocked, const BuffDataLibrary& buffs) {
    SkillUnlockList->push_back({&skill, isUnlocked});
    for (const SkillWave& wave : skill.SkillWaves)
        for (const BuffInfo& info : wave.BuffInfos) {
            auto isSame = [&](const BuffDataProperty& other) { return other.BuffInfo->UniqueId == info.UniqueId; };
            if (std::ranges::any_of(*BuffDataList, isSame)) continue;
            if (const BuffData* buff = buffs.TryGetBuffData(info.BuffId))
                BuffDataList->push_back({buff, &info});
            else
                Engine::Log::Error(
                    "Skill {} puts the buff {}, which doesn't exist", skill.SkillId.Text(), info.BuffId.Text());
        }
}

void HeroDetailStat::SetUnlockedSkillDataList() {
    constexpr int ranks[] = {0, 0, 2, 4};  // further skills stay as they are
    std::vector<HeroSkill>& skills = *SkillUnlockList;
    for (size_t i = 0; i < std::min(skills.size(), std::size(ranks)); ++i)
        skills[i].IsUnlocked = BattleStat.Rank >= ranks[i];
}

}  // namespace ZVK::Battle
