#include "../../ErrorLines.h"
#include "battle/view/BattleNumberManager.h"
#include "engine/Layouts.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "shell/Client.h"

using namespace ZVK;
using namespace ZVK::Battle;
using enum BattleIncidentType;

namespace {

// All words and digits that can be read, with a space after each line.
std::string Read(const SceneObject& object) {
    if (!object.IsActive()) return {};
    auto* text = object.Get<Text>();
    std::string read = text ? text->Value() : "";
    for (const auto& child : object.Children()) read += Read(*child);
    return read + (object.Name == "Digits" || object.Name == "Mark" ? " " : "");
}

struct BattleNumbers : testing::Test {
    std::unique_ptr<Application> Client =
        MakeClient({std::make_shared<SdlGraphics>(72, 128), SOURCE_DIR "/assets", ""});
    BattleNumberManager* Numbers = nullptr;

    BattleNumbers() {
        Client->Get<Scenes>().Load("Gallery");
        Client->Frame(0.01);
        SceneObject& stage = *Client->Get<Scenes>().Active()->Find("Stage");
        Numbers = Client->Get<Layouts>().Build("battle/numbers", stage)->Get<BattleNumberManager>();
    }
    SceneObject& Label() { return *Numbers->Object().Children().back(); }
};

}  // namespace

TEST_F(BattleNumbers, AreShortAndCarryTheirSign) {
    for (auto [type, value, shown] : {std::tuple(Damage, 7, "7"), {Damage, 1234, "1234"}, {Damage, 999'999, "999999"},
             {Damage, 1'000'000, "1.0M"}, {Damage, 12'345'678, "12.3M"}, {Heal, 250, "+250"}, {AddEnergy, 50, "+50"},
             {ReduceEnergy, 5, "-5"}, {Damage, 0, ""}}) {
        auto label =
            Numbers->ShowBattleNumber({.IncidentType = type, .Value = value, .DamageOrHealIncident = true}, {});
        EXPECT_EQ(Read(Label()), std::string(shown) + " ") << value;
        EXPECT_FALSE(label->DoneAnimating());
        for (int i = 0; i < 8; ++i) Client->Frame(0.1);
        EXPECT_TRUE(label->DoneAnimating());
        EXPECT_FALSE(Label().IsActive());
    }
    EXPECT_EQ(Numbers->Object().Children().size(), 3u);  // one label served for all
}
