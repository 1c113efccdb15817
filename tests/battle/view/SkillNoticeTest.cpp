/*
 * Checks how skill notices, the camera and hand-made tutorial steps behave while a battle is held
 * still. SetUp opens the battle, starts the tutorial, sends the pause and moves the campaign to
 * the lesson, and each test then works on the scene's SkillDisplayManager. Time passes only
 * through Run, so what a check sees depends on the frames run before it.
 */
#include "BattleClient.h"
#include "battle/view/CamMove.h"
#include "battle/view/SkillDisplayManager.h"
#include "battle/view/TestManualBattleAction.h"
#include "data/player/PlayerDataManager.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"

using namespace ZVK;
using namespace ZVK::Battle;

namespace {

// A battle in the second lesson, held before anybody moves, of heroes without a skill for that moment.
struct SkillNoticeTest : BattleClient {
    void SetUp() override {
        auto sides = std::make_shared<FrontBattleInfo>(1);
        const Hero::HeroFrontData& quiet = *Get<Hero::HeroDataLibrary>().TryGetHeroFrontData("050");
        for (int slot = 0; slot < SlotCount; ++slot) Add(*sides, slot, quiet, 40);
        Open(sides, {.BattleType = BattleType::Simulator});
        Get<TutorialManager>().BeginTutorial();
        // Comes after BeginTutorial, since it is the tutorial that holds the battle on this
        // signal.
        Get<SignalManager>().Fire(ForcePauseSignal());
        auto& campaign = Get<PlayerDataManager>().Player().Campaign;
        campaign.CurrentChapter = "0";
        campaign.CurrentSegment = "2";
    }
    // Runs 180 frames before looking, so an ordinary notice has gone by then and true means that
    // one is waiting. A notice under an inactive parent counts as hidden.
    bool IsShown() {
        Run(180);
        auto notices = Get<Scenes>().Active()->GetAll<BattleSkillNotificationHandler>();
        return std::ranges::any_of(notices, [](auto* notice) { return notice->Object().IsActiveInHierarchy(); });
    }
};

// "Swift Crit" stays up until ClearSkillPassive is fired. Shown a second time, it goes away by
// itself as "Light Feet" does.
TEST_F(SkillNoticeTest, OnlyTheFirstOneWaitsForItsLesson) {
    auto& display = InScene<SkillDisplayManager>();
    display.DisplayPassiveSkillNotification("Light Feet", 4);
    EXPECT_FALSE(IsShown());
    display.DisplayPassiveSkillNotification("Swift Crit", 4);
    EXPECT_TRUE(IsShown());
    Get<SignalManager>().Fire(ClearSkillPassive());
    EXPECT_FALSE(IsShown());
    display.DisplayPassiveSkillNotification("Swift Crit", 4);
    EXPECT_FALSE(IsShown());
}

TEST_F(SkillNoticeTest, ALooseCameraStandsStillForAGreatName) {
    auto& display = InScene<SkillDisplayManager>();
    SceneObject& camera = display.Object().AddChild("Camera");
    camera.Add<CamMove>();
    // Lets two frames pass before measuring, so that a change just made can take effect. Then any
    // difference in X over 30 frames counts as movement.
    auto moves = [&] {
        Run(2);
        float before = camera.WorldPosition().X;
        Run(30);
        return camera.WorldPosition().X != before;
    };
    EXPECT_TRUE(moves());
    display.ShowZoomInSkillName(*Get<SkillDataLibrary>().TryGetSkillFrontData("0691"));
    EXPECT_FALSE(moves());
}

TEST_F(SkillNoticeTest, AStepCanBeTriedWithTheSpaceBar) {
    auto& tried = InScene<SkillDisplayManager>().Object().AddChild("Step").Add<TestManualBattleAction>();
    tried.Step.BattleActionType = ManualBattleActionType::SpawnWorldObject;
    tried.Step.SpawnWorldObjectDataList.push_back(std::make_shared<ManualBattleActionWorldObjectData>());
    tried.Step.SpawnWorldObjectDataList[0]->ObjectID = "mark";
    tried.Step.SpawnWorldObjectDataList[0]->Layout = "battle/place";
    // Another key must leave the step alone. The space bar then places the object at once, as no
    // frame is run before the second look.
    Get<Input>().TextTyped("a");
    EXPECT_FALSE(Get<Scenes>().Active()->Find("WorldObjectContainer/Place"));
    Get<Input>().TextTyped(" ");
    EXPECT_TRUE(Get<Scenes>().Active()->Find("WorldObjectContainer/Place"));
}

}  // namespace
