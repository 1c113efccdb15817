#include "tools/pack/Figures.h"

#include "engine/Content.h"
#include "engine/Format.h"
#include "records/HeroDefinitions.h"
#include "records/SkillDefinitions.h"

#include <algorithm>

using namespace ZVK;

namespace {

std::string Lower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return lower;
}

// Who strikes with a blade, and casts where it stands, runs to its target for that.
bool StrikesClose(const Hero::HeroFrontData& hero, const AllSkillsPreset& skills) {
    using Hero::HeroAttackType;
    if (hero.AttackType == HeroAttackType::Ranged || hero.AttackType == HeroAttackType::Instant) return false;
    auto skill = std::find_if(skills.SkillList.begin(), skills.SkillList.end(), [&](const auto& entry) {
        return !hero.HeroData.Skills.empty() && entry->SkillId == hero.HeroData.Skills.front();
    });
    return skill != skills.SkillList.end() && (*skill)->SkillSequenceData &&
           (*skill)->SkillSequenceData->IntroCastPosition == Skill::SkillCastPosition::InPlace;
}

}  // namespace

std::map<std::string, std::string> MakeFigures(Engine::Content& content) {
    std::map<std::string, std::string> figures{{"Battle_", R"({ "from": "battle/character" })"}};
    auto heroes = content.Load<AllHeroesPreset>("presets/heroes");
    auto skins = content.Load<AllHeroSkinsPreset>("presets/skins");
    auto skills = AllSkillsPreset::LoadFolder(content, "presets/skills");
    if (!heroes || !skins) return figures;
    for (const auto& skin : skins->AllHeroSkinPreset) {
        auto hero = std::find_if(heroes->HeroList.begin(), heroes->HeroList.end(),
            [&](const auto& entry) { return entry->DefaultSkinAssetId == skin->AssetId; });
        if (hero == heroes->HeroList.end()) continue;
        figures["Battle_" + skin->AssetId] = Engine::Format(
            R"({{ "from": "battle/character", "clips": "battle/{0}",
  "AvatarAnimHandler": {{ "IdleSprite": "hero/{1}/stage", "AttackSprite": "hero/{1}/stage" }},
  "set": {{ "Body/Picture": {{ "SpriteRenderer": {{ "Shown": "hero/{1}/stage" }} }},
            "RingBack": {{ "SpriteRenderer": {{ "Shown": "ring-back-{2}" }} }},
            "RingFront": {{ "SpriteRenderer": {{ "Shown": "ring-front-{2}" }} }} }} }})",
            StrikesClose(**hero, skills) ? "figure-close" : "figure", Lower(skin->AssetId),
            Lower(Engine::NameOf((*hero)->HeroData.Faction)));
    }
    return figures;
}
