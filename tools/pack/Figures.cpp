#include "tools/pack/Figures.h"

#include "engine/Content.h"
#include "engine/Format.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"
#include "records/HeroDefinitions.h"
#include "records/SkillDefinitions.h"

#include <algorithm>

using namespace ZVK;

namespace {

using Items = std::vector<std::shared_ptr<Shared::ItemDataModel>>;

// Who strikes with a blade, and casts where it stands, runs to its target for that, or stands behind it at once.
const char* ClipsOf(const Hero::HeroFrontData& hero, const AllSkillsPreset& skills) {
    using Hero::HeroAttackType;
    if (hero.AttackType == HeroAttackType::Ranged || hero.AttackType == HeroAttackType::Instant) return "figure";
    auto skill = std::find_if(skills.SkillList.begin(), skills.SkillList.end(), [&](const auto& entry) {
        return !hero.HeroData.Skills.empty() && entry->SkillId == hero.HeroData.Skills.front();
    });
    const Skill::SkillSequenceData* sequence =
        skill != skills.SkillList.end() && (*skill)->SkillSequenceData ? &*(*skill)->SkillSequenceData : nullptr;
    if (!sequence || sequence->IntroCastPosition != Skill::SkillCastPosition::InPlace) return "figure";
    return sequence->MeleeTargetDistance < 0 ? "figure-behind" : "figure-close";
}

// Whom a skin belongs to: the hero who has it from the start, or the first who may wear it.
const Hero::HeroFrontData* WearerOf(const std::string& skin, const AllHeroesPreset& heroes, const Items& items) {
    std::string wearer;
    for (const auto& item : items)
        if (auto worn = std::dynamic_pointer_cast<Shared::ItemSkin>(item); worn && !worn->EquipableFor.empty())
            if (auto look = GetInfo<Shared::SkinVisualData>(worn->SkinInfo); look && look->AssetId == skin)
                wearer = worn->EquipableFor.front();
    for (const auto& hero : heroes.HeroList)
        if (hero->DefaultSkinAssetId == skin || hero->HeroData.HeroId == wearer) return hero.get();
    return nullptr;
}

}  // namespace

std::map<std::string, std::string> MakeFigures(Engine::Content& content, const Items& items) {
    std::map<std::string, std::string> figures{{"Battle_", R"({ "from": "battle/character" })"}};
    auto heroes = content.Load<AllHeroesPreset>("presets/heroes");
    auto skins = content.Load<AllHeroSkinsPreset>("presets/skins");
    auto skills = AllSkillsPreset::LoadFolder(content, "presets/skills");
    if (!heroes || !skins) return figures;
    for (const auto& skin : skins->AllHeroSkinPreset) {
        const Hero::HeroFrontData* hero = WearerOf(skin->AssetId, *heroes, items);
        if (!hero) continue;
        figures["Battle_" + skin->AssetId] = Engine::Format(
            R"({{ "from": "battle/character", "clips": "battle/{0}",
  "AvatarAnimHandler": {{ "IdleSprite": "hero/{1}/stage", "AttackSprite": "hero/{1}/stage" }},
  "set": {{ "Body/Picture": {{ "SpriteRenderer": {{ "Shown": "hero/{1}/stage" }} }},
            "RingBack": {{ "SpriteRenderer": {{ "Shown": "ring-back-{2}" }} }},
            "RingFront": {{ "SpriteRenderer": {{ "Shown": "ring-front-{2}" }} }} }} }})",
            ClipsOf(*hero, skills), ToLower(skin->AssetId), ToLower(Engine::NameOf(hero->HeroData.Faction)));
    }
    return figures;
}
