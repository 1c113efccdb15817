#include "data/tutorial/TutorialSequenceLibraryPreset.h"
#include "engine/Content.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "foundation/DescriptionPresets.h"
#include "records/AvatarIcons.h"
#include "records/HeroDefinitions.h"
#include "records/Notifications.h"
#include "records/SkillDefinitions.h"
#include "records/UrlPresets.h"
#include "records/VisualPresets.h"

#include <gtest/gtest.h>
#include <set>

using namespace ZVK;

template <class T>
std::shared_ptr<T> Read(std::string_view text) {
    std::string problem;
    auto preset = Engine::ReadJson<T>(
        text, {.Warn = [](std::string_view line) { ADD_FAILURE() << line; }, .IsContent = true}, &problem);
    EXPECT_TRUE(preset) << problem;
    return preset;
}

TEST(Presets, SkillsAreWrittenByHand) {
    auto preset = Read<AllSkillsPreset>(R"({"SkillList": [
        {"SkillId": "1", "Type": "Active", "SkillSequenceData": {}, "BehaviourScript": "Strike",
         "SkillWaves": [{"Potency": 120, "Targetting": "SingleEnemy", "BuffInfos": [{"UniqueId": "a", "BuffId": "017"}]}]},
        {"SkillId": "2", "Type": "Passive"},
        {"SkillId": "3"}]})");
    std::vector<std::string> errors;
    Engine::Log::Listen([&](Engine::Log::Level, std::string_view line) { errors.emplace_back(line); });
    auto skills = preset->GetAllSkillData();
    Engine::Log::Listen(nullptr);
    EXPECT_EQ(errors, std::vector<std::string>{"Skill 3 Doesn't Have Skill Sequence Preset, Please Add One"});
    EXPECT_EQ(skills.at(0)->SkillWaves.at(0).BuffInfos.at(0).Chance, 100);
    EXPECT_EQ(skills.at(0)->SkillSequenceData->MeleeTargetDistance, 5);
    EXPECT_EQ(skills.at(1)->TriggerChance, 100);
}

TEST(Presets, ASkinStandsABitLowerUnlessItSaysOtherwise) {
    auto preset = Read<AllHeroSkinsPreset>(R"({"AllHeroSkinPreset": [{"AssetId": "x", "Appearance": {}}]})");
    EXPECT_EQ(preset->AllHeroSkinPreset.at(0)->Appearance.DetailOffset, (Engine::Vector2{0, -2}));
}

TEST(Presets, RaritiesShareTheirFrames) {
    using enum RarityType;
    for (auto [rarity, group] :
        {std::pair(-1, GOLD), {0, GOLD}, {3, BRONZE}, {4, SILVER}, {5, GOLD}, {9, DIAMOND}, {10, RAINBOW}, {11, GOLD}})
        EXPECT_EQ(RarityIconPreset::GetZiviRarity(rarity), group) << rarity;
    for (auto [rarity, group] : {std::pair(-3, SPECIAL), {0, SPECIAL}, {6, BRONZE}, {7, SILVER}, {13, GOLD},
             {16, DIAMOND}, {19, DIAMOND}, {20, RAINBOW}})
        EXPECT_EQ(RarityIconPreset::GetEquipmentRarity(rarity), group) << rarity;

    auto frames = Read<RarityIconPreset>(R"({"Zivi": {"Icons": {"GOLD": {"Frame": "card-gold"}}}})");
    EXPECT_EQ(frames->GetZiviRarityIcon(DisplayType::FRAME, 5), "card-gold");
    EXPECT_EQ(frames->GetZiviRarityIcon(DisplayType::STAR, 5), "");
    EXPECT_EQ(frames->GetZiviRarityIcon(DisplayType::FRAME, 1), "");
}

TEST(Presets, AvatarsThatCameLateHaveTheirPicturesToo) {
    AvatarIcons avatars;
    avatars.Icons["A1"] = "ki";
    avatars.DefaultBackground = "plain";
    for (const char* icon : {"old", "new"})
        for (const char* id : {"A1", "A2"}) avatars.AddAvatarIconCache(id, icon);
    for (auto [id, type, icon] : {std::tuple("A1", DisplayType::ICON, "ki"), {"A2", DisplayType::ICON, "new"},
             {"A3", DisplayType::ICON, ""}, {"A2", DisplayType::BACKGROUND, "plain"}})
        EXPECT_EQ(avatars.GetAvatar(id, type), icon) << id;
}

TEST(Presets, ASegmentReplacesThePicturesThatItNames) {
    auto story = Read<StoryChapterVisualPreset>(R"({"Chapters": {"1": {"Background": "wood", "Character": "Ki",
        "OverrideSegments": {"2": {"Background": "cave"}}}}})");
    for (auto [chapter, segment, background, character] :
        {std::tuple("1", "1", "wood", "Ki"), {"1", "2", "cave", "Ki"}, {"2", "1", "", ""}}) {
        StoryVisual visual = story->GetChapterSegmentVisualData(chapter, segment);
        EXPECT_EQ(visual.Background, background);
        EXPECT_EQ(visual.Character, character);
    }
}

TEST(Presets, AFloorWithoutItsOwnTemplateHasTheBattleOne) {
    auto tower = Read<TowerFloorVisualDataPreset>(R"({"FloorVariants": {"Stone": {
        "RepresentativeColour": {"R": 0, "G": 0, "B": 0}, "FloorBattlePrefab": "battle", "FloorFinalPrefab": "top"}}})");
    EXPECT_EQ(tower->GetFloorHandler("Stone", FloorPrefabType::TopFloor), "top");
    EXPECT_EQ(tower->GetFloorHandler("Stone", FloorPrefabType::Chest), "battle");
    EXPECT_EQ(tower->GetFloorHandler("stone", FloorPrefabType::Battle), "");
    EXPECT_EQ(tower->GetRepresentativeColor("Stone"), (Engine::Color{0, 0, 0, 1}));
    EXPECT_EQ(tower->GetRepresentativeColor("stone"), Engine::Color());
}

TEST(Presets, DescriptionsAreFoundWhateverTheCaseOfTheirItem) {
    auto preset =
        Read<ItemDescriptionPresets>(R"({"CurrencyDescriptions": [{"Currency": "Soul", "Description": "Light"}],
        "ItemDescriptions": [{"ItemID": "Wpn01", "Description": "Sharp"}, {"ItemID": "WPN01", "Description": "Blunt"}]})");
    ASSERT_TRUE(preset->GetItemDescription("wpN01") && preset->GetCurrencyDescription(Shared::CurrencyType::Soul));
    EXPECT_EQ(*preset->GetItemDescription("wpN01"), "Sharp");
    EXPECT_FALSE(preset->GetItemDescription("WPN0"));
    EXPECT_FALSE(preset->GetCurrencyDescription(Shared::CurrencyType::Gold));

    InformationTextPreset features;
    features.InformationList.emplace_back().Set(InformationType::Tower, "Climb", "It was high", "place/valley");
    EXPECT_EQ(features.GetInformationText(InformationType::Tower)->Guide, "Climb");
    EXPECT_FALSE(features.GetInformationText(InformationType::Errand));
}

TEST(Presets, AnEndpointWithoutAPathGivesTheRoot) {
    auto urls = Read<ServerUrlPreset>(
        R"({"RootUrl": "http://x/", "ServerStatusUrl": "http://y/", "APIList": {"GetZivi": "hero/all"}})");
    EXPECT_EQ(urls->GetUrl("GetZivi"), "http://x/hero/all");
    EXPECT_EQ(urls->GetUrl("getzivi"), "http://x/");
    EXPECT_EQ(urls->GetServerStatusUrl("GetZivi"), "http://y/hero/all");
}

TEST(Presets, NotificationsHaveNamesIdsAndTextsOfTheirOwn) {
    Engine::Content content({SOURCE_DIR "/assets"});
    std::string texts = *content.Read("texts/notifications.json"), heroes = *content.Read("presets/heroes.json");
    std::set<std::string> names;
    std::set<int> ids;
    auto preset = content.Load<NotificationPreset>("presets/notifications");
    for (const NotificationModel& model : preset->Notifications) {
        names.insert(model.Name);
        ids.insert(model.Id);
        std::vector<NotificationContentModel> contents = model.RandomContents;
        if (model.NotificationContentType == NotificationContentType::Fixed) contents.push_back(model.FixedContent);
        for (const auto& personal : model.PersonalizedZiviContents) {
            contents.push_back(personal.Content);
            for (const std::string& id : personal.ZiviIds)
                EXPECT_NE(heroes.find(R"("HeroId": ")" + id + R"(", "Name": ")" + personal.Name), heroes.npos) << id;
        }
        EXPECT_FALSE(contents.empty()) << model.Name;
        for (const auto& content : contents)
            EXPECT_NE(texts.find("\"" + content.StringType + "\""), texts.npos) << model.Name;
    }
    EXPECT_EQ(names.size(), preset->Notifications.size());
    EXPECT_EQ(ids.size(), preset->Notifications.size());
    EXPECT_TRUE(names.contains("errand_complete") && names.contains("login_reminder_7_days"));
}

TEST(Presets, ATutorialIsDueFromItsPlaceOnInItsScene) {
    auto preset = Read<TutorialDataPreset>(R"({"TutorialDatas": [
        {"Name": "First Battle", "TutorialLocation": "BATTLE", "TutorialChapter": 0, "TutorialSegment": 3,
         "TutorialSequence": {"Dialogues": [{}, {"Text": "Tap!", "BattleAction": {"Type": 3}}]}},
        {"Name": "Errand", "TutorialLocation": "MAIN", "TutorialChapter": 1, "TutorialSegment": 2}]})");
    preset->Initialize();
    EXPECT_EQ(preset->TutorialDatas.at(0)->TutorialSequence->Dialogues.at(1)->RootPrefix, "FIRST_BATTLE_1");
    EXPECT_EQ(preset->GetTutorialDatasIndex(1, 2), 1u);
    EXPECT_EQ(preset->GetTutorialDatasIndex(1, 1), 0u);
    for (auto [index, chapter, segment, scene, isDue] : {std::tuple(1, 1, 2, "Main", true), {1, 1, 1, "Main", false},
             {1, 2, 0, "Main", true}, {1, 1, 2, "Battle", false}, {2, 9, 9, "Main", false}})
        EXPECT_EQ(preset->IsTriggered(index, chapter, segment, scene), isDue) << index << chapter << segment << scene;
    EXPECT_TRUE(preset->IsHiddenTutorialTriggered(1, 1, 2, "Battle"));

    auto library = Read<TutorialSequenceLibraryPreset>(R"({"TutorialLibrary": [{"Dialogues": [{"Text": "Tap!"}]}]})");
    EXPECT_EQ(library->TutorialLibrary.at(0)->Dialogues.at(0)->StringType, "TUTORIAL");
}

TEST(Presets, EffectsOfSkillsAreSettledAtLoad) {
    using namespace Skill;
    using Battle::Record::BattleIncidentType;
    SkillVFXSetData effect;
    effect.MainSettings.DefaultPrefab = "plain";
    effect.MainSettings.CustomPrefabs = {{"Pyra", "hot"}};
    effect.MainSettings.ParentedToCaster = true;
    effect.AnimationSettings.AdvAnimSequenceOnWaitVFXDone = effect.AnimationSettings.SpecificAnimationState = true;
    effect.AnimationSettings.SpecificStateValue = effect.AnimationSettings.MaxRandomValue = 0;
    effect.IncidentSettings.IncidentData = {
        {.IncidentType = BattleIncidentType::PutBuff, .BuffTypes = {BuffEffectType::Burn}},
        {.IncidentType = BattleIncidentType::PutBuff}};
    effect.Validate();
    EXPECT_TRUE(effect.MainSettings.ParentedToCaster && effect.AnimationSettings.WaitVFXDone);
    EXPECT_EQ(effect.AnimationSettings.SpecificStateValue, 1);
    EXPECT_EQ(effect.AnimationSettings.MaxRandomValue, -1);
    EXPECT_EQ(effect.GetVFXPrefab("Pyra") + effect.GetVFXPrefab("pyra") + effect.GetVFXPrefab(""), "hotplainplain");
    EXPECT_TRUE(effect.IncidentSettings.IsValid(BattleIncidentType::PutBuff, BuffEffectType::Burn));
    EXPECT_FALSE(effect.IncidentSettings.IsValid(BattleIncidentType::PutBuff, BuffEffectType::Venom));
    EXPECT_FALSE(effect.IncidentSettings.IsValid(BattleIncidentType::Heal, BuffEffectType::Burn));
}
