#include "battle/skills/Skills.h"

#include <climits>

// Passive skills that add a second strike to a hit, for some of those whom it found.
namespace ZVK::Battle {

namespace {

// On heroes of one faction, however often it comes to it. No skill takes the second strike for a hit of its own.
struct FactionRazer : On<Hook::DealDamage> {
    explicit FactionRazer(Hero::FactionType faction) : Faction(faction) { MaxTriggerPerTurn = INT_MAX; }

    void ProcessWave(Wave& wave) override {
        Flags struck;
        for (int target : wave.Targets) {
            bool isStruck = Stat(target).Faction == Faction;
            struck.Add(isStruck);
            if (isStruck)
                wave.DamageRoll(target);
            else
                wave.ZeroEntry();
        }
        if (!wave.AnyHit) return;
        wave.TriggerPassive();
        wave.DamageApplication(false);
        wave.ExtraRecord(struck);
    }

    Hero::FactionType Faction;
};

}  // namespace

SkillClasses AttackFollowUps() {
    return {
        Named("MoonRazer", FactionRazer(Hero::FactionType::Moon)),
        Named("SunRazer", FactionRazer(Hero::FactionType::Sun)),
    };
}

}  // namespace ZVK::Battle
