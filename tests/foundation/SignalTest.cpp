#include "foundation/Checklist.h"
#include "foundation/SignalManager.h"

#include <gtest/gtest.h>

using namespace ZVK;

namespace {

struct ActivitySignal : ISignal {};
struct BoughtSignal : ActivitySignal {
    explicit BoughtSignal(int amount = 0) : Amount(amount) {}
    int Amount;
};
struct SoldSignal : ISignal {};
struct LeftSignal : ISignal {};

struct SignalTest : testing::Test {
    SignalManager Bus;
    Service Owner;
    std::string Heard;
    auto Hear(std::string text) {
        return [this, text] { Heard += text + " "; };
    }
    std::string Take() { return std::exchange(Heard, {}); }
};

TEST_F(SignalTest, ReachesSubscribersOfItsClassAndBasesInOrderOfFirstSubscription) {
    Bus.Subscribe<ISignal>(&Owner, Hear("any"));
    Bus.Subscribe<BoughtSignal>(&Owner, [this](const BoughtSignal& s) { Heard += std::to_string(s.Amount) + " "; });
    auto activity = Bus.Subscribe<ActivitySignal>(&Owner, Hear("activity"));
    Bus.SubscribeOnce<BoughtSignal>(&Owner, Hear("once"));
    Bus.Fire(BoughtSignal(5));
    Bus.LateTick();
    EXPECT_EQ(Take(), "any 5 once activity ");
    activity->Unsubscribe();
    {
        Service passing;
        Bus.Subscribe<BoughtSignal>(&passing, Hear("gone"));
    }
    Bus.Fire(BoughtSignal(6));
    EXPECT_EQ(Take(), "any 6 ");
}

TEST_F(SignalTest, WhatHandlersDoWaitsForTheEndOfTheFrame) {
    Bus.Subscribe<BoughtSignal>(&Owner, [this](const BoughtSignal& s) {
        Heard += std::to_string(s.Amount) + " ";
        if (s.Amount != 1) return;
        Bus.Fire(BoughtSignal(2));
        Bus.Subscribe<BoughtSignal>(&Owner, Hear("late"));
        Bus.Fire(SoldSignal());
    });
    Bus.Subscribe<SoldSignal>(&Owner, Hear("sold"));
    Bus.Fire(BoughtSignal(1));
    EXPECT_EQ(Take(), "1 ");
    Bus.Fire(BoughtSignal(3));
    EXPECT_EQ(Take(), "");
    Bus.LateTick();
    EXPECT_EQ(Take(), "2 late sold 3 late ");
}

TEST_F(SignalTest, RetroactiveSubscribersHearTheLastSignalOfExactlyTheirClass) {
    Bus.Fire(BoughtSignal(7));
    Bus.Subscribe<BoughtSignal>(&Owner, Hear("lasting"), Retroactive);
    Bus.SubscribeOnce<BoughtSignal>(&Owner, Hear("once"), Retroactive);
    Bus.Subscribe<ActivitySignal>(&Owner, Hear("base"), Retroactive);
    EXPECT_EQ(Take(), "lasting once ");
    Bus.Fire(BoughtSignal(8));
    EXPECT_EQ(Take(), "lasting base ");
    Bus.RemoveHistory<BoughtSignal>();
    Bus.SubscribeOnce<BoughtSignal>(&Owner, Hear("waits"), Retroactive);
    EXPECT_EQ(Take(), "");
}

TEST_F(SignalTest, AHandlerThatFailsLeavesTheBusWorking) {
    Bus.SubscribeOnce<SoldSignal>(&Owner, [] { throw std::runtime_error("no"); });
    Bus.Subscribe<BoughtSignal>(&Owner, Hear("fine"));
    EXPECT_THROW(Bus.Fire(SoldSignal()), std::runtime_error);
    EXPECT_FALSE(Bus.IsInHistory<SoldSignal>());
    Bus.Fire(BoughtSignal());
    EXPECT_EQ(Take(), "fine ");

    // A checklist has run then, too.
    Bus.CreateChecklist()
        .Add<BoughtSignal>(&Owner, [] { throw std::runtime_error("no"); })
        .Add<LeftSignal>(&Owner, Hear("never"))
        .SetHandler(&Owner, Hear("never"));
    Bus.Fire(BoughtSignal());
    EXPECT_THROW(Bus.Fire(LeftSignal()), std::runtime_error);
    Bus.LateTick();
    Take();
    Bus.Fire(BoughtSignal());
    Bus.Fire(LeftSignal());
    EXPECT_EQ(Take(), "fine ");
}

TEST_F(SignalTest, AChecklistRunsOnceWhenAllItsSignalsHaveCome) {
    Bus.Fire(SoldSignal());
    Bus.CreateChecklist()
        .Add<BoughtSignal>(&Owner, [this](const BoughtSignal& s) { Heard += std::to_string(s.Amount) + " "; })
        .Add<SoldSignal>(Retroactive)
        .SetHandler(&Owner,
            [this](const MultiSignal& all) { Heard += "all " + std::to_string(all.Peek<BoughtSignal>().Amount); });
    EXPECT_EQ(Take(), "");
    Bus.Fire(BoughtSignal(4));
    EXPECT_EQ(Take(), "4 all 4");
    Bus.LateTick();
    Bus.Fire(BoughtSignal(5));
    EXPECT_EQ(Take(), "");
    Bus.CreateChecklist().SetHandler(&Owner, Hear("empty"));
    EXPECT_EQ(Take(), "empty ");
}

}  // namespace
