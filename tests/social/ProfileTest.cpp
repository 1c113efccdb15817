#include "SettingWorld.h"
#include "data/player/PlayerMemory.h"
#include "engine/Device.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "server/Tables.h"
#include "views/ZiviListView.h"

namespace ZVK {

using namespace Shared;

// A player with more heroes than his card shows, and with two frames.
struct ProfileTest : SettingWorld {
    ProfileTest()
        : SettingWorld([](Server::Tables& tables) {
              auto& heroes = tables.NewPlayer.Heroes.Heroes;
              heroes.insert(heroes.end(), {heroes[0], heroes[1]});
              tables.NewPlayer.Inventory.Items["FRM0020"] = 1;
          }) {}

    void Enter(std::string_view field, std::string_view text) {
        ASSERT_TRUE(Hand.WaitFor(field));
        Hand.Wait(0.5);
        Hand.Find(field)->Get<InputField>()->SetValue("");
        Hand.Type(text);
        Hand.Wait(0.1);
    }
    // What was told, once the popup that tells it is answered.
    std::string Answer() {
        if (!Hand.Tap("Notice/Panel/Buttons/Yes")) return "nothing";
        Hand.Wait(0.5);
        return Told.back();
    }
    std::string TopUpId() { return dynamic_cast<SimulatedDevice&>(Get<Device>()).Clipboard; }
};

TEST_F(ProfileTest, OnlyTheFirstNewNameIsFree) {
    auto& player = Get<PlayerDataManager>();
    int gems = player.GetCurrency(CurrencyType::Premium);
    ASSERT_GE(gems, 200);
    ASSERT_LT(gems, 400);
    struct Case {
        std::string Name, Cost, Told;
        int Paid;
    };
    for (const Case& c : std::initializer_list<Case>{{"Lio", "0", "popup.set_player_name_success", 0},
             {"Lio", "200", "popup.set_player_name_unchanged", 0},
             {"Liora", "200", "popup.set_player_name_success", 200}}) {
        ASSERT_TRUE(Hand.Tap("Card/Name"));
        Enter("PlayerName/Panel/Body/Input", c.Name);
        EXPECT_EQ(Shown("Foot/Length"), std::to_string(c.Name.size()) + "/12");
        EXPECT_EQ(Shown("Cost/Amount"), c.Cost);
        ASSERT_TRUE(Hand.Tap("PlayerName/Panel/Confirm"));
        EXPECT_EQ(Answer(), c.Told);
        EXPECT_EQ(Player().PlayerInfo.Name, c.Name);
        EXPECT_EQ(player.GetCurrency(CurrencyType::Premium), gems - c.Paid);
        if (c.Told.ends_with("unchanged")) Hand.Tap("PlayerName/Panel/Paper/Close");
        ASSERT_TRUE(IsGone("PlayerName/Panel"));
    }
    EXPECT_EQ(Shown("Card/Name/Value"), "Liora");

    // The purse is asked first, and nothing is sent.
    ASSERT_TRUE(Hand.Tap("Card/Name"));
    ASSERT_TRUE(Hand.Tap("PlayerName/Panel/Confirm"));
    EXPECT_TRUE(Hand.Tap("Question/Panel/Buttons/No"));
    EXPECT_TRUE(IsGone("PlayerName/Panel"));
    ASSERT_TRUE(Hand.Tap("Settings/Back"));
    ASSERT_TRUE(Hand.WaitFor("PlayerHud/Player"));
    EXPECT_EQ(Shown("PlayerHud/Player/Name"), "Liora");
    EXPECT_EQ(Shown("PlayerHud/Currencies/Gems/Value"), std::to_string(gems - 200));
}

TEST_F(ProfileTest, WritesAboutHimself) {
    // The field that opens is ready, though he taps twice.
    Vector2 card = Hand.Find("Card/Bio")->ScreenArea().Center();
    Hand.TapAt(card);
    Hand.Wait(0.25);
    Hand.TapAt(card);
    Hand.Type("Soup <b>first</b>.");
    ASSERT_TRUE(Hand.Tap("PlayerBio/Panel/Confirm"));
    EXPECT_EQ(Answer(), "popup.set_player_description_success");
    EXPECT_EQ(Shown("Card/Bio/Value"), "Soup <b>first</b>.");
}

TEST_F(ProfileTest, WhoHasHadNoPartyOnThisDeviceIsntWeak) {
    EXPECT_FALSE(Hand.Find("Settings/Card/Power"));
    Get<PlayerMemory>().SetPartyMember(Battle::BattleType::Campaign, {Player().Heroes.Heroes[0]->RosterId});
    ASSERT_TRUE(Hand.Tap("Settings/Back"));
    ASSERT_TRUE(Hand.Tap("Side/Settings"));
    EXPECT_TRUE(Hand.WaitFor("Settings/Card/Power"));
}

TEST_F(ProfileTest, ChoosesExactlySixHeroes) {
    ASSERT_TRUE(Hand.Tap("Card/Heroes/Button"));
    ASSERT_TRUE(Hand.Tap("Showcase/Panel/Close"));
    ASSERT_TRUE(Hand.Tap("Card/Heroes/Button"));
    ASSERT_TRUE(Hand.WaitFor("Scroll/Content/HeroCard"));
    Hand.Wait(0.5);
    const auto& cards = Hand.Find("Showcase/Panel/Scroll/Content")->Children();
    auto tap = [&](size_t place) {
        Hand.TapAt(cards[place + 1]->ScreenArea().Center());
        Hand.Wait(0.1);
    };
    tap(5);  // one of the six whom the card shows
    EXPECT_FALSE(cards[6]->Find("Chosen")->IsActive());
    ASSERT_TRUE(Hand.Tap("Showcase/Panel/Confirm"));
    EXPECT_EQ(Answer(), "popup.prime_zivi_confirm_require_pick_6_zivi");
    tap(9);
    tap(6);
    EXPECT_EQ(Answer(), "popup.prime_zivi_validation_exceed_six_prime_zivi");
    ASSERT_TRUE(Hand.Tap("Showcase/Panel/Confirm"));
    EXPECT_EQ(Answer(), "popup.prime_zivi_confirm_success");
    const auto& heroes = Player().Heroes.Heroes;
    std::vector<std::string> expected;
    for (size_t place : {0, 1, 2, 3, 4, 9}) expected.push_back(heroes[place]->RosterId);
    EXPECT_EQ(Player().PlayerInfo.PrimeZivi, expected);
    EXPECT_FALSE(Hand.Find("Showcase/Panel"));
    EXPECT_EQ(Hand.Find("Card/Heroes/Cards")->Children().back()->Get<ZiviListView>()->Id(), heroes[9]->HeroId);
}

TEST_F(ProfileTest, WearsTheFaceOfAHero) {
    int isNew = std::stoi(Shown("Card/Face/Avatar/Badge/Number"));
    Game.SetMood(Server::Mood::Refusing);  // there is only the usual face then
    ASSERT_TRUE(Hand.Tap("Card/Face"));
    Hand.Wait(0.5);
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Tabs/Frames"));
    ASSERT_TRUE(Hand.Tap("AvatarChoice/Panel/Close"));
    ASSERT_TRUE(IsGone("AvatarChoice/Panel"));
    ASSERT_TRUE(Hand.Tap("Card/Face") && Hand.WaitFor("AvatarChoice/Panel/Faces"));
    auto& faces = Hand.Find("AvatarChoice/Panel/Faces/Content")->Children();
    ASSERT_TRUE(Hand.WaitUntil([&] { return faces.size() == 9; })) << "the template, the usual face, and seven heroes";
    Hand.Wait(0.5);
    EXPECT_TRUE(Hand.Find("Tabs/Faces/Dot"));
    Hand.TapAt(faces[2]->ScreenArea().Center());
    ASSERT_TRUE(Hand.Tap("Tabs/Frames"));
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Find("AvatarChoice/Panel/Frames") && !Hand.Find("AvatarChoice/Panel/Faces"));
    Hand.TapAt(Hand.Find("AvatarChoice/Panel/Frames/Content")->Children().back()->ScreenArea().Center());
    Hand.Wait(0.1);
    EXPECT_FALSE(Hand.Find("Tabs/Frames/Dot"));
    ASSERT_TRUE(Hand.Tap("AvatarChoice/Panel/Confirm"));
    EXPECT_EQ(Answer(), "popup.change_player_avatar_success");
    // The rarest of them.
    EXPECT_EQ(Player().PlayerInfo.AvatarId, "Nyra");
    EXPECT_EQ(Player().PlayerInfo.AvatarFrameId, "FRM0020");
    EXPECT_TRUE(IsGone("AvatarChoice/Panel"));
    EXPECT_EQ(Shown("Card/Face/Avatar/Badge/Number"), std::to_string(isNew - 4));
}

TEST_F(ProfileTest, CodesGoBothWays) {
    ASSERT_TRUE(Hand.Tap("Card/Ids/Player"));
    EXPECT_TRUE(Hand.WaitFor("PlayerId/Panel/Confirm"));
    EXPECT_EQ(TopUpId(), Player().PlayerId);
    ASSERT_TRUE(Hand.Tap("PlayerId/Panel/Confirm"));
    ASSERT_TRUE(IsGone("PlayerId/Panel"));
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Menu/TopUp"));
    EXPECT_EQ(Answer(), "popup.not_done");
    EXPECT_EQ(TopUpId(), Player().PlayerId);
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Menu/TopUp"));
    ASSERT_TRUE(Hand.WaitFor("TopUpCode/Panel/Confirm"));
    EXPECT_EQ(Shown("TopUpCode/Panel/Body/Code/Value"), TopUpId());
    EXPECT_NE(TopUpId(), Player().PlayerId);
    ASSERT_TRUE(Hand.Tap("TopUpCode/Panel/Confirm"));
    ASSERT_TRUE(IsGone("TopUpCode/Panel"));

    ASSERT_TRUE(Hand.Tap("Menu/Redeem"));
    auto canSend = [this] { return Hand.Find("RedeemCode/Panel/Confirm")->Get<Button>()->IsInteractable(); };
    ASSERT_TRUE(Hand.WaitFor("RedeemCode/Panel/Confirm"));
    EXPECT_FALSE(canSend());
    for (auto [code, told] :
        std::initializer_list<std::pair<const char*, const char*>>{{"sevenlanterns", "popup.redeem_failed"},
            {"six lanterns", "popup.redeem_success"}, {"SIXLANTERNS", "popup.redeem_failed"}}) {
        ASSERT_TRUE(Hand.Tap("RedeemCode/Panel/Body/Input"));
        Enter("RedeemCode/Panel/Body/Input", code);
        ASSERT_TRUE(Hand.Tap("RedeemCode/Panel/Confirm"));
        EXPECT_EQ(Answer(), told);
        EXPECT_EQ(canSend(), told == std::string("popup.redeem_failed")) << "a slip of the finger can be mended";
    }
    // What isn't the code's fault leaves it there, too.
    ASSERT_TRUE(Hand.Tap("RedeemCode/Panel/Body/Input"));
    Enter("RedeemCode/Panel/Body/Input", "LATER");
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    ASSERT_TRUE(Hand.Tap("RedeemCode/Panel/Confirm"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Told.back() == "popup.not_done"; }));
    EXPECT_EQ(Hand.Find("RedeemCode/Panel/Body/Input")->Get<InputField>()->Value(), "LATER");
    EXPECT_TRUE(canSend());
    Hand.PressBack();
    EXPECT_TRUE(IsGone("RedeemCode/Panel"));
}

TEST_F(ProfileTest, TheBackKeyLeadsToTheSettings) {
    for (auto [button, popup] : std::initializer_list<std::pair<const char*, std::string>>{
             {"Card/Face", "AvatarChoice"}, {"Card/Name", "PlayerName"}, {"Card/Ids/Player", "PlayerId"},
             {"Card/Heroes/Button", "Showcase"}, {"Menu/Credits", "Credits"}}) {
        ASSERT_TRUE(Hand.Tap(button)) << button;
        ASSERT_TRUE(Hand.WaitFor(popup + "/Panel"));
        Hand.Wait(0.5);
        Hand.PressBack();
    }
    EXPECT_TRUE(IsGone("Credits/Panel"));
    EXPECT_TRUE(Hand.Find("Settings/Card"));
}

}  // namespace ZVK
