/*
 * Puts the real screen controller, player, timer, input and incidents manager into a container
 * together with doubles for everything they would show or report. BattleScene's constructor binds
 * them all, hands over the battle and initializes the services. After that each call of Frame
 * moves time on and ticks them, and tests read the records in the doubles. Timing is in the test's
 * hands as well, through HoldsBack, FramesPerLabel and the length of a frame.
 */
#pragma once

#include "../../ErrorLines.h"
#include "battle/BattleReporter.h"
#include "battle/IBattleManager.h"
#include "battle/view/AnimationCommand.h"
#include "battle/view/BattleIncidentsManager.h"
#include "battle/view/BattlePlayer.h"
#include "battle/view/BattlePlayerTimer.h"
#include "battle/view/BattleSceneInput.h"
#include "battle/view/BattleScreenController.h"
#include "battle/view/BattleScreenSignals.h"
#include "battle/view/BattleViewController.h"
#include "battle/view/BattleViewHeroState.h"
#include "battle/view/BattleViewSettings.h"
#include "data/heroes/HeroDataLibrary.h"
#include "engine/Clock.h"
#include "simulation/trials/RandomBattle.h"

#include <gtest/gtest.h>

// A battle scene without a scene: figures that strike at once, or when the test says so, and displays that write down
// what they are told.

namespace ZVK::Battle {

struct TestAvatar : Service, IBattleAvatar {
    std::vector<BuffEffectType> Buffs, Inflicted;
    std::string Synergies;
    std::shared_ptr<const IAnimationCommand> Command;  // of the attack that it holds back
    bool HoldsBack = false;
    int Falls = 0, Flinches = 0;

    void Hit() override { ++Flinches; }
    // Falls counts only the step from living to dead, so two calls in a row count once until
    // StandUp is called. The buffs are cleared either way.
    void Die() override {
        if (!std::exchange(IsDeath, true)) ++Falls;
        Buffs.clear();
    }
    void StandUp() override { IsDeath = false; }
    // The command is stored in both cases. Normally the hit and then the end happen inside this
    // call, while an avatar that holds back leaves it to the test to execute them later.
    void DoAttack(std::shared_ptr<const IAnimationCommand> command) override {
        Command = std::move(command);
        if (HoldsBack) return;
        Command->ExecuteOnHit(1, false);
        Command->ExecuteOnDone();
    }
    void DoAttackEnd() override {}
    void OnPutBuff(BuffEffectType buff, const Skill::SkillFrontData*) override { Buffs.push_back(buff); }
    // Removes at most the given amount of equal buffs, the oldest first: taking 1 Burn from Burn,
    // Stun, Burn leaves Stun, Burn. Erasing yields the next position, so no element is skipped,
    // and an amount of 0 changes nothing.
    void OnRemoveBuff(BuffEffectType buff, int amount) override {
        for (auto at = Buffs.begin(); at != Buffs.end() && amount > 0;)
            at = *at == buff ? --amount, Buffs.erase(at) : at + 1;
    }
    std::vector<BuffEffectType> GetCrowdControlBuffApplied() const override { return {}; }
    const std::vector<BuffEffectType>& GetBuffInflictedOnHit() const override { return Inflicted; }
    void AddBuffInflictedOnHit(const std::vector<BuffEffectType>& buffs) override {
        Inflicted.insert(Inflicted.end(), buffs.begin(), buffs.end());
    }
    void ResetBuffInflictedOnHit() override { Inflicted.clear(); }
    void ShowVFXOnAvatar(GenericVFX) override {}
    void RemoveVFXOnAvatar(GenericVFX) override {}
    // Appends text of the form "A gives B C". No animation is returned, so there is none to wait
    // for.
    Ref<IAnimating> SynergyStart(
        BuffEffectType source, const std::vector<BuffEffectType>& synergyBuffs, Vector3) override {
        Synergies += std::string(NameOf(source)) + " gives";
        for (BuffEffectType buff : synergyBuffs) Synergies += " " + std::string(NameOf(buff));
        return nullptr;
    }
};

struct TestStage : Service, IBattleStage {
    // Empty slots hold null, which is why the tests check an avatar before they use it.
    std::array<std::unique_ptr<TestAvatar>, SlotCount> Avatars;
    std::vector<std::string> Signs;   // the buffs that were named
    // The shares into which a skill's effect is split, one hit for each.
    std::vector<float> SkillHits{1};  // the shares; the last one shows the rest

    void Setup(const FrontBattleInfo& battleInfo, BattleViewHeroState&) override {
        for (int slot = 0; slot < SlotCount; ++slot)
            if (battleInfo.GetParticipant(slot)) {
                Avatars[static_cast<size_t>(slot)] = std::make_unique<TestAvatar>();
                Avatars[static_cast<size_t>(slot)]->Idx = slot;
            }
    }
    bool IsReady() const override { return true; }
    // The stage keeps ownership, and the result is null for a slot without a participant.
    IBattleAvatar* GetBattleAvatar(int slot) const override { return Avatars[static_cast<size_t>(slot)].get(); }
    // The slot number serves as X, so TestNumbers can read from a label's position whom it belongs
    // to.
    Vector3 GetBattleAvatarPosition(int slot) const override { return {static_cast<float>(slot), 0}; }
    SceneObject* GetCharacterParent(int) const override { return nullptr; }
    void ShowVFX(GenericVFX, Vector3) override {}
    void ShowVFX(BattleIncidentType, int) override {}
    void ShowSkillVFXTarget(const Skill::SkillFrontData&, int) override {}
    Ref<IAnimating> DisplayBuff(const Skill::BuffFrontData& buff, Vector3) override {
        Signs.push_back(buff.BuffId);
        return nullptr;
    }
    void DisplayPassiveSkillNotification(const Skill::SkillFrontData&, int) override {}
    // Runs the whole skill within this call, whether or not the actor holds back, as HoldsBack
    // concerns attacks only.
    void StartSkillSequence(const BattleActionLog& log, std::shared_ptr<const IAnimationCommand> command) override {
        GetBattleAvatar(log.ActorIdx)->CastSkill();
        // The last share is told by its address, not its value, because shares may be equal: 0.5
        // and 0.5 give one hit marked false and one marked true.
        for (const float& share : SkillHits) command->ExecuteOnHit(share, &share == &SkillHits.back());
        command->ExecuteOnDone();
    }
    bool IsAnnouncingSkill() const override { return false; }
    void ShakeCamera() override {}
};

// Writes each label as a line, such as "7 Damage 40 Burn Inflict". They are over after some frames.
struct TestNumbers : BattleNumberManager {
    struct Label : Service, IAnimating {
        int* Frames;
        // Frame counts down without stopping at 0, so negative values mean done as well. With
        // FramesPerLabel at 0 a label is over at once.
        bool DoneAnimating() const override { return *Frames <= 0; }
    };
    std::string Shown;
    std::vector<BuffEffectType> Looks;  // that numbers have
    int FramesLeft = 0, FramesPerLabel = 0;
    Label Last;

    // The label points into this very object, so the object must stay where it is and not be
    // copied.
    TestNumbers() { Last.Frames = &FramesLeft; }
    const ComponentInfo& ActualInfo() const override { return BattleNumberManager::Info(); }
    // Looks is empty at first, so no buff has a look of its own until a test adds one.
    bool TryGetBuffEffectType(BuffEffectType buff, bool) const override {
        return std::find(Looks.begin(), Looks.end(), buff) != Looks.end();
    }
    Ref<IAnimating> ShowBattleNumber(const BattleNumber& number, Vector3 position) override {
        // Turns the X given by TestStage back into the slot, 7 for a position of 7.
        Shown += Format("{} {}", static_cast<int>(position.X), NameOf(number.IncidentType));
        // Tests whether there is a value, so a value of 0 is written too.
        if (number.Value) Shown += Format(" {}", *number.Value);
        if (number.BuffEffectType != BuffEffectType::Empty) Shown += Format(" {}", NameOf(number.BuffEffectType));
        if (number.Status != DamageStatus::None) Shown += Format(" {}", NameOf(number.Status));
        for (auto [isSet, name] : {std::pair(number.IsCrit, " crit"), {number.IsBlock, " block"},
                 {number.IsExtra, " extra"}, {number.IsEffective, " strong"}})
            if (isSet) Shown += name;
        Shown += "\n";
        // All labels share one countdown, and a new one can lengthen but never shorten it: with 3
        // frames left and 8 per label it becomes 8.
        FramesLeft = std::max(FramesLeft, FramesPerLabel);
        return &Last;
    }
    // Hands over the lines and empties the record, so the next call gives only what was shown
    // since.
    std::string Take() { return std::exchange(Shown, {}); }
};

// Serves the battle's data to the code under test and keeps the result that it sets. Opening,
// winning, losing and closing do nothing here, so tests read the outcome from TestScreens.
struct TestBattleManager : Service, IBattleManager {
    std::shared_ptr<FrontBattleInfo> Info;
    BattleType Type = BattleType::Campaign;
    BattleResult Result;
    BattleBackgroundInfo Background{StageName::Tunnel};
    std::shared_ptr<BattleZiviVisualInfo> Visuals;
    Battle::SecondaryBattleSetting Secondary;
    std::vector<std::string> Party;

    const std::shared_ptr<FrontBattleInfo>& CurrentBattleInfo() const override { return Info; }
    const BattleBackgroundInfo& CurrentBattleBackgroundInfo() const override { return Background; }
    const std::shared_ptr<BattleZiviVisualInfo>& ZiviVisualInfo() const override { return Visuals; }
    const Battle::SecondaryBattleSetting& SecondaryBattleSetting() const override { return Secondary; }
    const BattleResult& LastBattleResult() const override { return Result; }
    BattleType CurrentBattleType() const override { return Type; }
    const std::vector<std::string>& PlayerPartyRosterIds() const override { return Party; }
    void OpenBattle(std::shared_ptr<FrontBattleInfo>, BattleCommand, BattleBackgroundInfo,
        std::shared_ptr<BattleZiviVisualInfo>) override {}
    void PrepareBattle() override {}
    void SetPlayerPartyRosterIds(std::vector<std::string>) override {}
    void SetResult(BattleResult battleResult) override { Result = std::move(battleResult); }
    void WinBattle(const BattleConfirmResult&, ShowRewardCallback) override {}
    void LoseBattle(Callback<>) override {}
    void CloseBattle() override {}
    void RestartBattle() override {}
    void CancelBattle() override {}
    void SetBattleInfo(std::shared_ptr<FrontBattleInfo>) override {}
    void SetReturnScene(std::string) override {}
    void ResetTemporaryRoster() override {}
};

struct TestScreens : Service, IBattleViewController {
    // Kept from InitScreen so that a test can start the battle in the player's place.
    Callback<> OnBattleStart;
    std::optional<BattleConfirmResult> Victory;
    // Defeats, Turns and Selections count calls, while Rounds holds the number of the latest
    // round.
    int Defeats = 0, Rounds = 0, Turns = 0, Selections = 0;

    void InitScreen(Callback<> onBattleStart) override { OnBattleStart = std::move(onBattleStart); }
    void ViewZiviSelect() override { ++Selections; }
    void ViewBattle() override {}
    bool IsPreparationReady() const override { return true; }
    void ShowTurn(int, std::span<const HeroSpeed>) override { ++Turns; }
    void ShowRound(int round, int) override { Rounds = round; }
    void ShowEndRound() override {}
    void DisplayVictory(const BattleConfirmResult& confirmResult) override { Victory = confirmResult; }
    void DisplayDefeat() override { ++Defeats; }
};

struct TestReporter : BattleReporter {
    int Reports = 0;
    void Report() override { ++Reports; }
};

struct TestHeroes : Service, IHeroFrontLibrary {
    // Must be set before the first lookup, which BattleScene does before it creates the services.
    const BattleCatalogue* Catalogue = nullptr;
    // Gives a pointer into the catalogue, or null for an unknown id.
    const Hero::HeroFrontData* TryGetHeroFrontData(std::string_view heroId) const override {
        for (const auto& hero : Catalogue->HeroList)
            if (hero->HeroData.HeroId == heroId) return hero.get();
        return nullptr;
    }
};

struct BattleScene {
    // Loaded at the first call and then shared by all scenes until the program ends, so pointers
    // into it outlive each scene.
    static const BattleCatalogue& Catalogue() {
        static const BattleCatalogue catalogue(SOURCE_DIR "/tests/simulation/definitions");
        return catalogue;
    }

    explicit BattleScene(std::shared_ptr<FrontBattleInfo> info, BattleType type = BattleType::Simulator) {
        container->Bind<SignalManager>();
        container->Bind<Engine::Time>();
        container->Bind<ManualClock, Clock>();
        container->Bind<RoutineRunner>();
        container->BindInstance<const BattleSettings>(std::make_shared<const BattleSettings>());
        container->BindInstance<const BattleViewSettings>(std::make_shared<const BattleViewSettings>());
        container->BindInstance<SkillDataLibrary>(Keep(Catalogue().Skills));
        container->BindInstance<BuffDataLibrary>(Keep(Catalogue().Buffs));
        container->Bind<TestHeroes, IHeroFrontLibrary>();
        container->Bind<TestStage, IBattleStage>();
        container->BindInstance<TestNumbers, BattleNumberManager>(std::make_shared<TestNumbers>());
        container->Bind<TestBattleManager, IBattleManager>();
        container->Bind<TestScreens, IBattleViewController>();
        container->BindInstance<TestReporter, BattleReporter>(std::make_shared<TestReporter>());
        container->Bind<BattleSceneInput>();
        container->Bind<BattleIncidentsManager>();
        container->Bind<BattleViewHeroState>();
        container->Bind<BattlePlayer>();
        container->Bind<BattlePlayerTimer>();
        container->Bind<BattleScreenController>();
        // The order matters from here on: the doubles get their catalogue and battle before
        // services are created that may ask for them, and the hero data is announced before
        // initialization.
        Get<TestHeroes>().Catalogue = &Catalogue();
        Get<TestBattleManager>().Info = std::move(info);
        Get<TestBattleManager>().Type = type;
        container->CreateServices();
        Get<SignalManager>().Fire(HeroDataLoadedSignal());
        container->RunInitialize();
    }

    template <class T>
    T& Get() {
        return *container->Find<T>();
    }
    // Moves time by the scaled step, 0.4 at a scale of 4. At a scale of 0 the clock stands still,
    // but the frame number, the labels and the ticks go on. Routines run between the ticks and the
    // late ticks.
    void Frame(float seconds = 0.1f) {
        auto& time = Get<Engine::Time>();
        time.Delta = seconds * time.Scale;
        time.Now += time.Delta;
        ++time.Frame;
        // Counted down before the tick, so a label shown during this frame loses its first frame
        // only in the next one.
        --Get<TestNumbers>().FramesLeft;
        container->RunTick();
        Get<RoutineRunner>().RunFrame();
        container->RunLateTick();
    }
    BattleScreenController::State State() { return Get<BattleScreenController>().CurState(); }

    std::shared_ptr<Container> container = std::make_shared<Container>();

private:
    template <class T>
    static std::shared_ptr<T> Keep(const T& lasting) {
        // Builds a shared pointer that owns nothing, so dropping it never deletes the library,
        // which belongs to the static catalogue. The const is cast away because the container
        // binds the libraries as changeable types.
        return {std::shared_ptr<void>(), const_cast<T*>(&lasting)};
    }
};

// Copies a simulation setup into the type that the screen takes, keeping the seed, the slots and
// the modifiers, on which an equal battle depends. The cast selects Add as BattleInfo declares it.
inline std::shared_ptr<FrontBattleInfo> ForScreen(const BattleInfo& info) {
    auto shown = std::make_shared<FrontBattleInfo>(info.BattleSeed);
    for (int slot = 0; slot < SlotCount; ++slot)
        static_cast<BattleInfo&>(*shown).Add(info.GetParticipant(slot), slot, info.GetModifier(slot));
    return shown;
}

}  // namespace ZVK::Battle
