#include "World.h"
#include "engine/Json.h"
#include "foundation/LocalizationManager.h"
#include "foundation/RecordTexts.h"
#include "foundation/StringExtensions.h"
#include "records/HeroDefinitions.h"
#include "records/SkillDefinitions.h"
#include "simulation/BattleStat.h"
#include "simulation/NamedClass.h"

#include <regex>
#include <set>

using namespace ZVK;

namespace {

// The game's heroes with all that belongs to them.
struct HeroPresetsTest : World {
    HeroPresetsTest() { Start(); }

    template <class T>
    const T& Preset() {
        return *App->Services().Find<const T>();
    }
    void Need(bool isThere, const std::string& who, std::string_view what) {
        EXPECT_TRUE(isThere) << who << " lacks " << what;
    }
    // In both languages.
    void NeedText(const std::string& type, const std::string& id) {
        for (Language language : {Language::ID, Language::EN}) {
            Get<LocalizationManager>().SetLanguage(language);
            Need(!Get<LocalizationManager>().Find(type, id).empty(), id, "its text");
        }
    }

    // The ids of the pictures that the build makes.
    std::set<std::string> Pictures() {
        std::set<std::string> ids;
        Content assets({SOURCE_DIR "/assets"});
        for (const char* list : {"art/skills.json", "art/buffs.json"}) {
            JsonValue art = JsonValue::Parse(*assets.Read(list));
            for (const JsonValue::Member& picture : art.Find("Painted")->Members) ids.insert(picture.Name);
        }
        JsonValue look = JsonValue::Parse(*assets.Read("look/pictures.json"));
        for (const JsonValue& hero : look.Find("Heroes")->Items) {
            const std::string& name = hero.Find("Name")->Text;
            ids.insert("hero/" + name);
            if (hero.Find("Scene")) ids.insert("hero/IL_" + name + "_01");
        }
        return ids;
    }
};

}  // namespace

TEST_F(HeroPresetsTest, NameOnlyWhatIsThere) {
    std::set<std::string> pictures = Pictures(), skins, buffs, skills, uniqueIds, heroes;
    for (const auto& skin : Preset<AllHeroSkinsPreset>().AllHeroSkinPreset) {
        skins.insert(skin->AssetId);
        Need(pictures.contains("hero/" + skin->AssetId), skin->AssetId, "a picture");
        NeedText("SKIN", ToUpper(skin->AssetId) + "_LORE");
    }
    for (const auto& buff : Preset<AllBuffsPreset>().BuffList) {
        EXPECT_TRUE(buffs.insert(buff->BuffId).second) << buff->BuffId << " is there twice";
        Need(Battle::FindBuffClass(buff->BehaviourScript), buff->BuffId, buff->BehaviourScript);
        Need(pictures.contains(buff->Icon), buff->BuffId, buff->Icon);
        NeedText("BUFF", buff->BuffId + "_INFORMATION");
        if (buff->BuffEffectType == Skill::BuffEffectType::ExtraTurn) {  // otherwise a battle may never end
            EXPECT_EQ(buff->StackType, Skill::BuffStackType::One);
        }
    }
    for (const auto& skill : Preset<AllSkillsPreset>().GetAllSkillData()) {
        const std::string& id = skill->SkillId;
        EXPECT_TRUE(skills.insert(id).second) << id << " is there twice";
        if (skill->Type != Skill::SkillType::Permanent)
            Need(Battle::FindSkillClass(skill->BehaviourScript), id, skill->BehaviourScript);
        Need(pictures.contains(skill->SkillIcon), id, skill->SkillIcon);
        NeedText("SKILL", id + "_NAME");
        NeedText("SKILL", id + "_DESCRIPTION");
        for (const std::string& buff : skill->BuffSynergy) Need(buffs.contains(buff), id, buff);
        for (const Skill::SkillWaveData& wave : skill->SkillWaves)
            for (const Skill::SkillBuffInfo& buff : wave.BuffInfos) {
                Need(buffs.contains(buff.BuffId), id, buff.BuffId);
                EXPECT_TRUE(uniqueIds.insert(buff.UniqueId).second) << buff.UniqueId << " stands for two buffs";
            }
    }
    std::set<std::string> unused = skills;
    for (const auto& hero : Preset<AllHeroesPreset>().HeroList) {
        const Hero::HeroData& data = hero->HeroData;
        EXPECT_TRUE(heroes.insert(data.HeroId).second) << data.HeroId << " is there twice";
        Need(skins.contains(hero->DefaultSkinAssetId), data.HeroId, hero->DefaultSkinAssetId);
        NeedText("ENEMY_FLAVOUR_TEXT", ToUpper(data.HeroId + "_" + data.Name));
        for (const std::string& skill : data.Skills) {
            Need(skills.contains(skill), data.HeroId, skill);
            unused.erase(skill);
        }
    }
    EXPECT_EQ(unused, std::set<std::string>());
    for (const char* named : {"050", "069", "083", "559"}) Need(heroes.contains(named), "The story", named);
}

TEST_F(HeroPresetsTest, SkillsTellFiguresThatTheyHave) {
    const std::regex missing(R"(\[|\b0\b)");  // a tag that nothing fills, or a wave or buff without that figure
    for (Language language : {Language::ID, Language::EN}) {
        Get<LocalizationManager>().SetLanguage(language);
        for (const auto& skill : Preset<AllSkillsPreset>().GetAllSkillData()) {
            std::string text = GetDescription(*skill);
            EXPECT_FALSE(std::regex_search(text, missing)) << skill->SkillId << ": " << text;
        }
    }
}

TEST_F(HeroPresetsTest, EveryLevelAndRankMakesAHeroStronger) {
    for (const auto& hero : Preset<AllHeroesPreset>().HeroList) {
        const Hero::HeroData& data = hero->HeroData;
        auto power = [&](int level, int rank) {
            return Battle::GetRating(Battle::BattleStat(data, level, rank).PrimaryStat, level);
        };
        std::string weaker;
        for (int level = 1; level <= Battle::MaxLevel(data.Star); ++level)
            for (int rank = 0; rank <= data.Star; ++rank) {
                bool hasGrown = level == 1 || power(level, rank) > power(level - 1, rank);
                if (!hasGrown || (rank > 0 && power(level, rank) <= power(level, rank - 1)))
                    weaker += std::to_string(level) + "/" + std::to_string(rank) + " ";
            }
        EXPECT_EQ(weaker, "") << data.Name;
    }
}
