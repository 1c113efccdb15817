#include "BattleClient.h"
#include "battle/view/AnimationCommand.h"
#include "battle/view/AvatarAnimHandler.h"
#include "battle/view/BattleAvatarManager.h"
#include "battle/view/BattleVfxManager.h"
#include "battle/view/VFXAnimationHandler.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Animator.h"
#include "engine/World.h"
#include "simulation/BattleGenerator.h"

#include <filesystem>

namespace ZVK::Battle {
namespace {

struct StrikeTest : BattleClient {
    const Hero::HeroFrontData& Find(const std::string& id) {
        for (const auto& hero : Get<const AllHeroesPreset>().HeroList)
            if (hero->HeroData.HeroId == id) return *hero;
        throw std::runtime_error("There is no hero " + id);
    }
    // A battle that is held before its first blow.
    void OpenHeld(std::shared_ptr<FrontBattleInfo> info) {
        Get<TutorialManager>().BeginTutorial();
        Open(std::move(info), {.BattleType = BattleType::Simulator});
        Get<SignalManager>().Fire(ForcePauseSignal());
        Run(200);
    }
};

}  // namespace

TEST_F(StrikeTest, WhoStrikesFromBehindFacesHisTargetAndComesHome) {
    const struct {
        int Caster, Target;
        bool IsBehind;
    } cases[] = {{1, 7, true}, {7, 1, true}, {1, 10, false}, {7, 4, false}};  // no room behind the back row
    for (const auto& [caster, target, isBehind] : cases) {
        SCOPED_TRACE(Format("{} strikes {}", caster, target));
        auto info = std::make_shared<FrontBattleInfo>(1);
        Add(*info, caster, Find("035"));
        Add(*info, target, Find("083"));
        BattleGeneratable battle(*info, nullptr, Get<const BattleSettings>());
        battle.GenerateBattle();
        const BattleActionLog* skill = nullptr;
        for (const BattleRound* round : battle.GetResult().BattleChronicle->Rounds)
            for (const BattleTurn* turn : round->Turns)
                if (turn->Action.ActorIdx == caster && turn->Action.ActionType == BattleActionType::Skill)
                    skill = &turn->Action;
        ASSERT_TRUE(skill);

        OpenHeld(info);
        auto& stage = InScene<IBattleStage>();
        BattleAvatar& avatar = *InScene<BattleAvatarManager>()[caster];
        avatar.Handler()->SetCustomAnimatorController("battle/figure-behind");
        SceneObject& place = *stage.GetCharacterParent(target);
        float home = avatar.Object().WorldPosition().X, way = place.WorldPosition().X - home;
        int ends = 0, frames = 0;
        auto command =
            std::make_shared<const AnimationCommand>(Vector3(), place.WorldPosition(), &place, skill->AttackType,
                Callback<float, bool>{&avatar, [](float, bool) {}}, Callback<>{&avatar, [&] { ++ends; }});
        stage.StartSkillSequence(*skill, command);
        for (int frame = 0; frame < 900 && ends == 0; ++frame) {
            Run(1);
            float gone = avatar.Object().WorldPosition().X - home;
            if (gone == 0) continue;
            ++frames;
            EXPECT_EQ(std::abs(gone) > std::abs(way), isBehind);
            EXPECT_GT((way - gone) * avatar.Handler()->Object().Scale().X, 0);
        }
        EXPECT_EQ(ends, 1);
        EXPECT_GT(frames, 30);
        EXPECT_EQ(avatar.Object().WorldPosition().X, home);
        EXPECT_GT(way * avatar.Handler()->Object().Scale().X, 0);

        // Whoever falls in the midst of it ends it, too, and rises where he stood.
        stage.StartSkillSequence(*skill, command);
        ASSERT_TRUE(Hand.WaitUntil([&] { return avatar.Object().WorldPosition().X != home; }));
        avatar.Die();
        EXPECT_TRUE(Hand.WaitUntil([&] { return ends == 2; }));
        EXPECT_FALSE(avatar.Object().IsActive());
        avatar.StandUp();
        EXPECT_EQ(avatar.Handler()->Object().WorldPosition().X, home);
    }
}

TEST_F(StrikeTest, TheSecondPartOfAnEffectWaitsForItsClipEachTime) {
    OpenHeld(RandomSides(1));
    auto& effects = InScene<BattleVfxManager>();
    for (int time = 0; time < 2; ++time) {
        SceneObject* effect = effects.SpawnVFX("effects/skill-wind", true, Vector3(), 5);
        Run(5);
        EXPECT_FALSE(effect->Find("Bolt")->IsActive());
        Run(15);
        EXPECT_TRUE(effect->Find("Bolt")->IsActive());
        effects.DespawnVFX(effect);
    }
}

TEST_F(StrikeTest, AnEffectThatFollowsAnotherOfItsKindIsSeen) {
    OpenHeld(RandomSides(1));
    auto& effects = InScene<BattleVfxManager>();
    SceneObject* next = nullptr;
    SceneObject* effect = effects.SpawnVFX("effects/skill-wind", true, Vector3(), 5);
    auto* handler = effect->Get<VFXAnimationHandler>();
    handler->SetNotDone();
    handler->Setup(
        nullptr, false, {effect, [&] { next = effects.SpawnVFX("effects/skill-wind", true, Vector3(), 5); }});
    effects.DespawnVFX(effect);
    ASSERT_TRUE(next);
    EXPECT_TRUE(next->IsActive());
}

// They are taken away much later.
TEST_F(StrikeTest, NothingIsSeenOfAnEffectAfterItsEnd) {
    OpenHeld(RandomSides(1));
    std::vector<std::pair<std::string, SceneObject*>> ended;
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/assets/layouts/effects")) {
        std::string name = "effects/" + file.path().stem().string();
        SceneObject* effect = InScene<BattleVfxManager>().SpawnVFX(name, true, Vector3(), 10);
        if (effect->Get<Animator>()->Calls("AnimationEnd")) ended.push_back({name, effect});
    }
    EXPECT_GT(ended.size(), 30u);
    Run(180);
    for (const auto& [name, effect] : ended)
        for (SpriteRenderer* picture : effect->GetAllBelow<SpriteRenderer>()) {
            float opacity = 1;
            for (SceneObject* object = &picture->Object(); object != effect; object = object->Parent())
                opacity *= object->Opacity;
            EXPECT_TRUE(opacity == 0 || !picture->Shown) << name << ", " << picture->Object().Name;
        }
}

}  // namespace ZVK::Battle
