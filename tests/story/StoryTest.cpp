#include "Stage.h"
#include "engine/Content.h"
#include "engine/Pointer.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/AudioSettings.h"
#include "foundation/RecordRules.h"
#include "server/Tables.h"
#include "story/novel/CharacterHandler.h"
#include "story/novel/SkipWindow.h"
#include "story/novel/VNManager.h"
#include "story/novel/VnCommands.h"

#include <algorithm>

using namespace ZVK;
using namespace ZVK::Story;

namespace {

struct Script : Theatre {
    void SetUp() override { Open("story/trial"); }
    // The line, once all of it can be read.
    std::string Written() {
        auto& text = *Set->Find("Dialog/Box/Story")->Get<Text>();
        return text.Object().Parent()->Opacity == 1 && text.Written == 1 ? text.Value() : "";
    }
    void Tap() { Hand.TapAt({360, 640}); }
};

}  // namespace

TEST_F(Script, RunsItsBlocksSideBySideAndWaitsForVariables) {
    Play("weather", Language::EN);
    Hand.Wait(0.1);
    Tap();  // he reads faster than it is written
    Hand.Wait(0.9);
    EXPECT_EQ(Audio->Heard, "to intense; ");
    EXPECT_EQ(Written(), "Rain: True.");
    Tap();  // the line is there already, so it goes on
    Hand.Wait(0.6);
    EXPECT_EQ(Written(), "How wet!");
    EXPECT_EQ(Audio->Heard, "to intense; ");
    Tap();
    Hand.Wait(0.8);
    EXPECT_EQ(Written(), "");
    EXPECT_EQ(Audio->Heard, "to intense; to calm; ");
    EXPECT_EQ(Ends, 0);
    Hand.Wait(1);  // it never calls Finish
    EXPECT_EQ(Audio->Heard, "to intense; to calm; play After; silence; ");
    EXPECT_EQ(Ends, 1);
}

TEST_F(Script, EndsOnceAndSpeaksItsOwnLanguage) {
    Play("short");
    Hand.Wait(0.6);
    EXPECT_EQ(Written(), "Halo.");
    SceneObject& ana = *Hand.Find("Stage/Holder");
    EXPECT_EQ(ana.Opacity, 1);
    EXPECT_EQ(ana.Position(), Set->Find("View/Stage/Positions/Left")->Position());
    Tap();
    Hand.Wait(1);
    Manager->Finish();
    EXPECT_EQ(Ends, 1);
    EXPECT_EQ(Audio->Heard, "play First; silence; ");

    ExpectErrorLine("no scene never");
    Play("never");
    EXPECT_EQ(Ends, 2);
}

TEST_F(Script, CanBeReadAgainFromItsFirstLineOn) {
    EXPECT_FALSE(Hand.Tap("Top/Log", 0.02));
    Play("short");
    Hand.Wait(0.6);
    ASSERT_TRUE(Hand.Tap("Top/Log"));
    EXPECT_TRUE(Hand.Find("Log/Panel/View/Content")->Get<Text>()->Value().ends_with("Halo."));
    Hand.PressBack();
    EXPECT_FALSE(Hand.Find("Log/Panel/View"));
    Tap();
    Hand.Wait(1);
    EXPECT_EQ(Ends, 1);
}

TEST_F(Script, StandsStillWhileThePlayerThinksAboutSkipping) {
    Play("short", Language::ID, true);
    Hand.Wait(0.3);
    EXPECT_EQ(Audio->Saved, "First");
    auto& skip = Find<SkipButton>();
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(Hand.Tap("Top/Skip/Button", 0.1));
        skip.EnableSkipButton();
        Hand.Wait(0.3);
        if (i == 0) skip.DisableSkipButton();
        Hand.Wait(0.3);
    }
    ASSERT_TRUE(Hand.Tap("Top/Skip/Button"));
    Hand.Wait(0.5);
    Tap();
    ASSERT_TRUE(Hand.Tap("SkipWindow/Panel/No"));
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Top/Skip/Button"));
    Hand.Wait(0.5);
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_EQ(Ends + Skips, 0);
    ASSERT_TRUE(Hand.Tap("Top/Skip/Button"));
    ASSERT_TRUE(Hand.Tap("SkipWindow/Panel/Yes"));
    Hand.Wait(0.4);
    EXPECT_EQ(Ends, 0);  // the skip has a sequence of its own
    Hand.Wait(1);
    EXPECT_EQ(Ends, 1);
    EXPECT_EQ(Skips, 1);
    EXPECT_EQ(Audio->Saved, "Home");
}

TEST_F(Script, LetsAFigureStepOutOfItsSilhouette) {
    auto& ana = Find<CharacterHandler>("View/Characters/Ana");
    EXPECT_EQ(ana.GetExpressionSpriteNames(), (std::vector<std::string>{"Ana_glad", "Ana_sad_eyes", "Ana_sad_mouth"}));
    Image& figure = *ana.MainSprite();
    bool isDone = false;
    ana.FadeInCharacter("sad", 1, 0.5f, true, Facing::RIGHT, {&Listener, [&] { isDone = true; }});
    Hand.Wait(0.4);
    EXPECT_EQ(figure.Tint.A, 0);
    Hand.Wait(0.2);
    EXPECT_EQ(figure.Tint, (Color{0.3f, 0.3f, 0.3f, 1}));
    EXPECT_EQ(figure.Object().Scale().X, -1);
    Image& mouth = *ana.Object().Find("Sad/Mouth")->Get<Image>();
    EXPECT_EQ(mouth.Tint, figure.Tint);
    Hand.Wait(0.7);
    EXPECT_FALSE(isDone);
    Hand.Wait(0.4);
    EXPECT_TRUE(isDone);

    ana.ChangeExpression("glad", true);
    EXPECT_FALSE(mouth.Object().IsActiveInHierarchy());
    EXPECT_EQ(ana.Object().Find("Glad")->Get<Image>()->Tint.A, 1);

    ana.FadeOutCharacter(0.5f, {&Listener, [&] { isDone = false; }});
    Hand.Wait(1);
    EXPECT_FALSE(isDone);
    EXPECT_FALSE(ana.Object().IsActive());
    EXPECT_EQ(figure.Tint, (Color{1, 1, 1, 0}));
    EXPECT_EQ(figure.Object().Scale().X, 1);

    // Sent away while still coming.
    ana.FadeInCharacter("glad", 1, 0, false, Facing::LEFT, {&Listener, [&] { isDone = true; }});
    Hand.Wait(0.75);
    bool isGone = false;
    ana.FadeOutCharacter(1, {&Listener, [&] { isGone = true; }});
    EXPECT_TRUE(isDone);
    Hand.Wait(1.3);
    EXPECT_TRUE(isGone);
    EXPECT_FALSE(ana.Object().IsActive());
}

// ---- The game's stories

namespace {

struct Stories : Theatre {
    static constexpr double Step = 0.1;

    std::vector<VNSettings::VNReference> AllSets() {
        auto settings = App.Get<Content>().Load<VNSettings>("presets/stories");
        auto sets = settings->_vnObjects;
        sets.insert(sets.end(), settings->_chronicleObjects.begin(), settings->_chronicleObjects.end());
        return sets;
    }
    // Plays every scene of every set.
    void PlayAll(const std::function<void()>& lead) {
        for (const auto& set : AllSets()) {
            Open(set.chapterObject);
            std::vector<std::string> scenes;
            for (const auto& scene : Set->Find("Scenes")->Children()) scenes.push_back(scene->Name);
            for (const std::string& scene : scenes) {
                SCOPED_TRACE(set.chapterName + " " + scene);
                Open(set.chapterObject);
                Play(scene);
                lead();
                EXPECT_EQ(Ends, 1);
            }
        }
    }
    void Tap() {
        auto& pointer = App.Get<Pointer>();
        pointer.Press({360, 640});
        pointer.Release({360, 640});
    }
};

}  // namespace

TEST_F(Stories, PlayToTheirEndByTaps) {
    PlayAll([this] {
        for (int i = 0; i < 3000 && Ends == 0; ++i) {
            App.Frame(Step);
            Tap();
        }
        std::string last;
        for (const auto& command : Manager->GetActiveFlowchart()->Blocks().begin()->second)
            if (auto say = dynamic_cast<Say*>(command.get())) last = say->storyText;
        EXPECT_EQ(Find<SayDialog>().GetWriter().Written(), Manager->GetActiveFlowchart()->SubstituteVariables(last));
    });
}

TEST_F(Stories, EndWhenTheyAreSkipped) {
    PlayAll([this] {
        for (int i = 0; i < 40; ++i) App.Frame(Step);
        ASSERT_TRUE(Hand.Tap("Top/Skip/Button"));
        ASSERT_TRUE(Hand.Tap("SkipWindow/Panel/Yes"));
        for (int i = 0; i < 30 && Ends == 0; ++i) App.Frame(Step);
        EXPECT_EQ(Skips, 1);
    });
}

// Code opens menus and begins lessons at fixed places of the campaign.
TEST_F(Stories, StandWhereTheCampaignNeedsThem) {
    Server::Tables tables(SOURCE_DIR "/assets/server");
    auto settings = App.Get<Content>().Load<VNSettings>("presets/stories");
    const std::set<std::string> alone{
        "0-1", "0-3", "0-4", "0-5", "0-16", "0-18", "1-1", "1-3", "1-8", "1-11", "2-8", "2-11", "3-2", "4-2", "4-8"};
    for (const auto& chapter : tables.Chapters) {
        std::vector<std::string> told, scenes;
        int episodes = 0;
        for (size_t i = 0; i < chapter->Segments.size(); ++i) {
            const auto& segment = *chapter->Segments[i];
            EXPECT_EQ(segment.SegmentId, std::to_string(i + 1));
            std::string place = chapter->ChapterId + "-" + segment.SegmentId;
            EXPECT_FALSE(segment.IsContinue && alone.contains(place)) << place;
            auto story = dynamic_cast<const Shared::StorySegmentContent*>(segment.Content.get());
            EXPECT_FALSE(story && !segment.IsEpisode) << place;
            EXPECT_FALSE(segment.IsEpisode && tables.Team(chapter->ChapterId, segment.SegmentId)) << place;
            episodes += segment.IsEpisode;
            EXPECT_EQ(segment.SegmentType == Shared::SegmentType::Story, story != nullptr) << place;
            if (story) told.push_back(story->SceneId);
        }
        if (std::string set = settings->GetChapter("Chapter" + chapter->ChapterId); !set.empty()) {
            Open(set);
            for (const auto& scene : Set->Find("Scenes")->Children()) scenes.push_back(scene->Name);
        }
        EXPECT_EQ(told, scenes) << chapter->ChapterId;
        EXPECT_EQ(episodes, chapter->TotalEpisode) << chapter->ChapterId;
    }
    EXPECT_TRUE(tables.Segment("0", "2")->IsContinue);
    EXPECT_EQ(tables.Chapters.back()->Segments.back()->SegmentType, Shared::SegmentType::Battle);
}

// Each from its first segment to its last, and then the key to the hero's high mudra.
TEST_F(Stories, OfHeroesLeadToTheirEnd) {
    Server::Tables tables(SOURCE_DIR "/assets/server");
    auto settings = App.Get<Content>().Load<VNSettings>("presets/stories");
    EXPECT_GE(tables.Chronicles.size(), 4u);
    for (const auto& chronicle : tables.Chronicles) {
        const std::string& id = chronicle->ChronicleId;
        auto name = GetInfo<Shared::ChronicleNameProperty>(chronicle->Properties);
        ASSERT_TRUE(name && chronicle->RelatedHeroes.size() == 1 && tables.Hero(chronicle->RelatedHeroes[0])) << id;
        std::vector<std::string> told, scenes;
        size_t segments = 0;
        for (std::string next = chronicle->FirstSegment; !next.empty() && segments <= chronicle->Segments.size();) {
            const auto* segment = chronicle->Segments.Find(next);
            ASSERT_TRUE(segment) << id << "-" << next;
            EXPECT_EQ(chronicle->Segments.begin()[static_cast<std::ptrdiff_t>(segments)].first, next) << id;
            ++segments;
            if (dynamic_cast<const Shared::ChronicleSceneContent*>((*segment)->Content.get())) told.push_back(next);
            next = (*segment)->NextSegment;
        }
        EXPECT_EQ(segments, chronicle->Segments.size()) << id;
        EXPECT_GE(told.size(), 2u) << id;
        EXPECT_GE(segments - told.size(), 2u) << id;
        Open(settings->GetChronicle(name->Name + "Chronicle"));
        for (const auto& scene : Set->Find("Scenes")->Children()) scenes.push_back(scene->Name);
        EXPECT_EQ(told, scenes) << id;
        EXPECT_TRUE(std::ranges::any_of(chronicle->Reward.Rewards, [&](const auto& reward) {
            auto item = dynamic_cast<const Shared::GameItemRewardItem*>(reward.get());
            auto key = item ? dynamic_cast<const Shared::ItemUnlockHighMudra*>(tables.Item(item->ItemId)) : nullptr;
            return key && key->Unlocks == chronicle->RelatedHeroes;
        })) << id;
    }
}

// Also what the menus go on with after a skip.
TEST_F(Stories, LetSoundOnlyWhatThereIs) {
    auto& content = App.Get<Content>();
    std::set<std::string> known;
    for (const std::string& file : content.List("art"))
        if (JsonValue art = JsonValue::Parse(*content.Read(file)); const JsonValue* sounds = art.Find("Sounds"))
            for (const auto& [name, value] : sounds->Members) known.insert(name);
    for (const auto& music : content.Load<AudioManagerSettings>("audio")->BgmGroupDataList) {
        for (const auto* clips : {&music.Clips, &music.LayerClips})
            for (const auto& clip : *clips) EXPECT_TRUE(known.contains(clip.Name)) << clip.Name;
        known.insert(music.GroupName);
    }
    for (const auto& chapter : Server::Tables(SOURCE_DIR "/assets/server").Chapters)
        for (const auto& segment : chapter->Segments) EXPECT_TRUE(known.contains(segment->BGM)) << segment->Name;
    for (const auto& set : AllSets()) {
        bool isChapter = set.chapterName.starts_with("Chapter");
        Open(set.chapterObject);
        for (const auto& scene : Set->Find("Scenes")->Children()) {
            Flowchart& script = *scene->Get<Flowchart>();
            std::vector<std::string> saved = FindSavedBgm(script);
            EXPECT_EQ(std::count(saved.begin(), saved.end(), scene->Get<VNSceneInfo>()->SavedBgm()), isChapter)
                << scene->Name;
            for (const auto& [name, block] : script.Blocks())
                for (const auto& command : block) {
                    std::string sound;
                    if (auto music = dynamic_cast<CrossFadeBgm*>(command.get())) sound = music->bgmName;
                    if (auto effect = dynamic_cast<PlaySfx*>(command.get())) sound = effect->sfxName;
                    if (auto around = dynamic_cast<FadeInAmbience*>(command.get())) sound = around->ambienceName;
                    EXPECT_TRUE(sound.empty() || known.contains(sound)) << scene->Name << ": " << sound;
                }
        }
    }
}

// What a scene shows has to be listed for it, or it would never be loaded.
TEST_F(Stories, ShowOnlyWhatIsLoadedForThemAndSayEverythingTwice) {
    for (const auto& set : AllSets()) {
        Open(set.chapterObject);
        int number = 0;
        for (const auto& scene : Set->Find("Scenes")->Children()) {
            std::set<SceneObject*> shown;
            for (const auto& [name, block] : scene->Get<Flowchart>()->Blocks())
                for (const auto& command : block) {
                    if (auto say = dynamic_cast<Say*>(command.get())) {
                        EXPECT_FALSE(say->storyText.empty() || say->EN.empty()) << scene->Name << say->storyText;
                    }
                    if (auto portrait = dynamic_cast<Portrait*>(command.get()))
                        shown.insert(&portrait->character->Object());
                    if (auto fade = dynamic_cast<FadeInCharacter*>(command.get()))
                        shown.insert(&fade->character->Object());
                    if (auto fade = dynamic_cast<FadeTo*>(command.get())) shown.insert(fade->target.get());
                    if (auto call = dynamic_cast<Call*>(command.get()); call && call->method == "EnableEvent")
                        shown.insert(&Manager->Sprites().at(std::stoul(call->argument))->Object());
                }
            auto isListed = [&](const std::vector<int32_t>& scenes, SceneObject& object) {
                EXPECT_EQ(std::count(scenes.begin(), scenes.end(), number), shown.count(&object))
                    << scene->Name << " and " << object.Name;
            };
            for (auto character : Set->GetAllBelow<CharacterHandler>())
                isListed(character->Scenes(), character->Object());
            for (auto picture : Set->GetAllBelow<SpriteHandler>()) isListed(picture->GetScenes(), picture->Object());
            ++number;
        }
    }
}
