#include "../hub/MenuWorld.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemSignals.h"
#include "engine/Device.h"
#include "engine/widgets/Button.h"
#include "foundation/LocalizationManager.h"
#include "quests/mail/MailMenuUiHandler.h"
#include "quests/mail/MailRules.h"
#include "records/Attachments.h"

namespace ZVK {

using namespace Shared;

// The main menu of a new player, to whom the server sends the welcome letter and what a test adds.
struct MailTest : MenuWorld {
    int Fetches = 0;

    MailTest()
        : MenuWorld([](Server::Tables& tables) {
              auto send = [&](const char* title, std::shared_ptr<RewardItem> reward) {
                  auto letter = std::make_shared<AutoMailDataModel>();
                  letter->Active = true;
                  letter->Mail = std::make_shared<MailDataModel>();
                  letter->Mail->MailId = letter->Mail->Title = title;
                  if (reward) letter->Mail->Reward.Rewards = {reward};
                  tables.Mails.push_back(letter);
              };
              send("News", nullptr);
              send("Dress", std::make_shared<GameItemRewardItem>("SKN0691", 1));
              auto& parcel = tables.Mails.back()->Mail->Reward.Rewards;
              parcel.push_back(std::make_shared<GameItemRewardItem>("SHA0041", 50));
              while (parcel.size() < 12) parcel.push_back(std::make_shared<GameItemRewardItem>("TCK001", 1));
              auto hero = std::make_shared<HeroRewardItem>();
              hero->Amount = 1;
              hero->Hero = std::make_shared<HeroRosterData>();
              hero->Hero->HeroId = "041";
              send("Friend", hero);
              auto later = std::make_shared<AutoMailDateRangeRequirement>();
              later->StartDate = ManualClock().Start + TimeSpan::FromHours(1);
              later->EndDate = later->StartDate + TimeSpan::FromDays(1);
              send("Late", nullptr);
              tables.Mails.back()->Requirements = {later};
              tables.NewPlayer.Heroes.Capacity = static_cast<int>(tables.NewPlayer.Heroes.Heroes.size());
          }) {}

    void SetUp() override {
        MenuWorld::SetUp();
        auto& signals = Get<SignalManager>();
        signals.Subscribe<SkinEarnedSignal>(
            &signals, [this](const SkinEarnedSignal& skin) { Told.push_back(skin.SkinId + " by " + skin.EarnedFrom); });
        signals.Subscribe<ConnectionStartSignal>(&signals, [this](const ConnectionStartSignal& started) {
            Fetches += started.Request && started.Request->Name() == std::string("GetMail");
        });
        Visit(MainTabScreen::Campaign);
    }
    bool ShowsBadge(const std::string& count) {
        return Hand.WaitUntil([&] {
            SceneObject* badge = Hand.Find("Buttons/Mail/Badge/Number");
            return badge && badge->Get<Text>()->Value() == count;
        });
    }
    std::vector<std::string> Listed() {
        std::vector<std::string> titles;
        for (const auto& row : Hand.Find("Mail/Scroll/Content")->Children())
            if (row->IsActive()) titles.push_back(row->Find("Title")->Get<Text>()->Value());
        return titles;
    }
    bool OpenMail(const std::string& title) {
        Hand.Wait(0.4);  // a second tap opens nothing
        for (const auto& row : Hand.Find("Mail/Scroll/Content")->Children())
            if (row->IsActive() && row->Find("Title")->Get<Text>()->Value() == title) {
                Hand.TapAt(row->ScreenArea().Center());
                return Hand.WaitFor("Letter/Panel/Buttons", 2);
            }
        return false;
    }
    bool CanTap(std::string_view button) { return Hand.Find(button)->Get<Button>()->IsInteractable(); }
};

TEST_F(MailTest, ANewPlayerReadsClaimsAndTidiesUp) {
    auto& player = Get<PlayerDataManager>();
    int tickets = player.GetItemCount("TCK001"), gold = player.GetCurrency(CurrencyType::Gold);
    EXPECT_TRUE(ShowsBadge("4"));
    ASSERT_TRUE(Hand.Tap("Right/Buttons/Mail/Button"));
    ASSERT_TRUE(Hand.WaitFor("Mail/Scroll/Content/Row"));
    EXPECT_EQ(Listed(), (std::vector<std::string>{"You found the light", "News", "Dress", "Friend"}));
    EXPECT_FALSE(CanTap("Mail/Buttons/Delete"));

    ASSERT_TRUE(OpenMail("You found the light"));
    ASSERT_TRUE(Hand.Tap("Letter/Panel/Buttons/Claim"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    EXPECT_EQ(player.GetItemCount("TCK001"), tickets + 3);
    EXPECT_EQ(player.GetCurrency(CurrencyType::Gold), gold + 1000);
    Hand.Wait(0.5);
    EXPECT_TRUE(ShowsBadge("3"));

    // The back key claims, too, and leaves it when the server refuses.
    ASSERT_TRUE(OpenMail("Dress"));
    Hand.Wait(0.5);
    EXPECT_LT(Hand.Find("Letter/Panel")->ScreenArea().Height, 1240) << "it fits on the smallest screen";
    Game.SetMood(Server::Mood::Refusing);
    Hand.PressBack();
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Letter/Panel"); }));
    EXPECT_EQ(TakeTold(), Lines{"popup.mail_claim_failed"});
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(OpenMail("Dress"));
    Hand.PressBack();
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    Hand.Wait(0.5);
    EXPECT_TRUE(player.HasItem("SKN0691"));
    EXPECT_TRUE(Hand.Find("Buttons/Bag/Badge/Number")) << "the shards make a hero";
    EXPECT_EQ(Told, std::vector<std::string>{"SKN0691 by mail"});

    // It can be put away also when the server doesn't note that.
    ASSERT_TRUE(OpenMail("News"));
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Letter/Panel/Buttons/Read"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Letter/Panel"); }));
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(OpenMail("News"));
    ASSERT_TRUE(Hand.Tap("Letter/Panel/Buttons/Read"));
    Hand.Wait(0.5);
    EXPECT_TRUE(ShowsBadge("1"));

    ASSERT_TRUE(Hand.Tap("Mail/Buttons/Delete"));
    ASSERT_TRUE(Hand.Tap("Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Listed().size() == 1; }));
    EXPECT_FALSE(CanTap("Mail/Buttons/Delete"));
    EXPECT_TRUE(CanTap("Mail/Buttons/Claim"));
}

// Nor anything else on a screen that has just opened.
TEST_F(MailTest, TheSecondTapOfTwoOpensNoLetter) {
    ASSERT_TRUE(Hand.WaitFor("Right/Buttons/Mail/Button"));
    Vector2 place = Hand.Find("Right/Buttons/Mail/Button")->ScreenArea().Center();
    Hand.TapAt(place);
    Hand.TapAt(place);
    Hand.Wait(1);
    EXPECT_TRUE(Hand.Find("Mail/Scroll"));
    EXPECT_FALSE(Hand.Find("Letter/Panel"));
    Hand.TapAt(place);
    Hand.Wait(1);
    EXPECT_TRUE(Hand.Find("Letter/Panel"));
}

TEST_F(MailTest, AHeroWithoutAPlaceStaysInItsMail) {
    ASSERT_TRUE(Hand.Tap("Right/Buttons/Mail/Button"));
    ASSERT_TRUE(Hand.Tap("Mail/Buttons/Claim"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    const std::string noRoom = "popup.mail_claim_failed_insufficient_zivi_capacity";
    ASSERT_TRUE(Hand.WaitUntil([&] { return std::ranges::count(Told, noRoom) == 1; }));
    ASSERT_TRUE(Hand.Tap("Buttons/No"));
    EXPECT_TRUE(ShowsBadge("2"));  // with the news
    ASSERT_TRUE(Hand.Tap("Mail/Buttons/Claim"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return std::ranges::count(Told, noRoom) == 2; }));
    ASSERT_TRUE(Hand.Tap("Buttons/No"));
    ASSERT_TRUE(OpenMail("Friend"));
    ASSERT_TRUE(Hand.Tap("Letter/Panel/Buttons/Claim"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return std::ranges::count(Told, noRoom) == 3; }));
    EXPECT_FALSE(Hand.Find("Letter"));
}

TEST_F(MailTest, ALetterThatComesLaterIsToldOfAndStandsOnTop) {
    ASSERT_TRUE(ShowsBadge("4"));
    Later(TimeSpan::FromHours(1));
    Hand.Wait(11);
    Get<SignalManager>().Fire(PlayerDataUpdatedSignal());
    EXPECT_TRUE(ShowsBadge("5"));
    ASSERT_TRUE(Hand.Tap("Right/Buttons/Mail/Button"));
    ASSERT_TRUE(Hand.WaitFor("Mail/Scroll/Content/Row"));
    EXPECT_EQ(Listed().front(), "Late");
    ASSERT_TRUE(Hand.Tap("Mail/Back"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Mail/Scroll"); }));
}

// Those that come again and again have ids of their own; the club's tell the player's tier.
TEST_F(MailTest, TheGamesLettersSpeakThePlayersLanguage) {
    MailDataModel mail;
    mail.MailId = "clubseason-4-season-1";
    mail.Title = "The season is over";
    Get<LocalizationManager>().SetLanguage(Language::ID);
    Letter letter = Read(mail, Get<IHeroFrontLibrary>());
    EXPECT_EQ(letter.Title, "Musim telah berakhir");
    EXPECT_NE(letter.Content.find("“Lentera”"), std::string::npos) << letter.Content;
}

TEST_F(MailTest, AsksTheServerOnlyWhenItHasTo) {
    auto& inbox = *Get<Scenes>().Active()->GetAll<MailMenuUiHandler>().at(0);
    int answers = 0;
    Callback<> count{&inbox, [&] { ++answers; }};
    Hand.Wait(11);
    Fetches = 0;
    inbox.UpdateMailData(false, false, count);
    Hand.WaitUntil([&] { return answers == 1; });
    Hand.Wait(3);
    inbox.UpdateMailData(false, false, count);
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(Fetches, 1);

    // What was changed meanwhile is asked for again, also while an answer is on its way.
    inbox.UpdateMailData(true, false, count);
    inbox.UpdateMailData(true, false, count);
    EXPECT_TRUE(Hand.WaitUntil([&] { return answers == 4; }));
    EXPECT_EQ(Fetches, 3);
}

// ---- Rules

MailDataModel Mail(bool isRead, bool isClaimed, bool hasReward, DateTime received = {}) {
    MailDataModel mail;
    mail.Title = "A";
    mail.IsRead = isRead;
    mail.IsClaimed = isClaimed;
    mail.ReceivedTime = received;
    if (hasReward) mail.Reward.Rewards = {std::make_shared<GameItemRewardItem>("TCK001", 1)};
    return mail;
}

TEST(MailRules, TimesAreToldInTheirLargestUnit) {
    DateTime now = *DateTime::Parse("2026-12-23T12:00:00Z");
    auto text = [](const TimeLabel& label) { return label.Id + " " + std::to_string(label.Amount); };
    struct Case {
        double Hours;  // since it came
        std::string Received, Expiry;
    };
    for (const Case& c : std::initializer_list<Case>{{59.0 / 3600, "LABEL_TIMESTAMP_SECOND 59", "LABEL_EXPIRE_DAY 13"},
             {1.5, "LABEL_TIMESTAMP_HOUR 1", "LABEL_EXPIRE_DAY 13"},
             {25, "LABEL_TIMESTAMP_DAY 1", "LABEL_EXPIRE_DAY 12"},
             {13 * 24 + 2, "LABEL_TIMESTAMP_DAY 13", "LABEL_EXPIRE_HOUR 22"},
             {15 * 24, "LABEL_TIMESTAMP_DAY 15", "LABEL_EXPIRE_SECOND 0"}}) {
        DateTime received = now - TimeSpan::FromHours(c.Hours);
        EXPECT_EQ(text(ReceivedLabel(Mail(true, false, true, received), now)), c.Received);
        EXPECT_EQ(text(ExpiryLabel(Mail(true, false, true, received), now)), c.Expiry);
        EXPECT_EQ(ExpiryLabel(Mail(false, false, true, received), now).Id, "LABEL_EXPIRE_UNAVAILABLE");
        EXPECT_EQ(ExpiryLabel(Mail(true, false, false, received), now).Id, "LABEL_EXPIRE_UNAVAILABLE");
    }
}

TEST(MailRules, UnreadMailsAndRewardsWait) {
    MailDataModel silent = Mail(false, false, true);
    silent.Title.clear();
    struct Case {
        MailDataModel Mail;
        int Count;
        bool CanBeDeleted;
    };
    for (const Case& c : std::initializer_list<Case>{{Mail(false, false, false), 1, false},
             {Mail(true, false, true), 1, false}, {Mail(true, false, false), 0, true},
             {Mail(true, true, true), 0, true}, {Mail(false, true, true), 0, false}, {silent, 0, false}}) {
        EXPECT_EQ(MailMenuUiHandler::GetMailNotificationCount({std::make_shared<MailDataModel>(c.Mail)}), c.Count);
        EXPECT_EQ(CanBeDeleted(c.Mail), c.CanBeDeleted);
    }
}

TEST(MailRules, LinksAreColoredAndStayWhole) {
    EXPECT_EQ(ColorLinks("See <link=https://a.b>a.b</link> or <b>a.b</b>.", "B92A1C"),
        "See <link=https://a.b><color=#B92A1C>a.b</color></link> or <b>a.b</b>.");
    EXPECT_EQ(ColorLinks("1 < 2 <link=x", "B92A1C"), "1 < 2 <link=x");
}

TEST(MailRules, APreviewEndsAfterAWord) {
    auto fits = [](const std::string& line) { return line.size() <= 12; };
    for (auto [text, shown] : std::initializer_list<std::pair<const char*, const char*>>{{"Good night", "Good night"},
             {"A <b>light</b>\nfor you", "A light..."}, {"Extraordinarily long", "Extraordinarily long"}})
        EXPECT_EQ(Preview(text, fits), shown);
}

}  // namespace ZVK
