// The campaign, segment by segment, with a real server behind it.

#include "../data/Victory.h"
#include "battle/BattleFormationData.h"
#include "battle/IBattleManager.h"
#include "battle/view/AvatarAnimHandler.h"
#include "bundles/AssetBundleManager.h"
#include "data/campaign/CampaignDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/requests/UnsentResult.h"
#include "engine/Scenes.h"
#include "engine/Settings.h"
#include "engine/widgets/Image.h"
#include "foundation/ActivitySignals.h"
#include "foundation/EitherPopupSignal.h"
#include "foundation/IAudioManager.h"
#include "foundation/ISceneLoaderService.h"
#include "foundation/LoadingSignals.h"
#include "foundation/StartupSignals.h"
#include "records/HeroDefinitions.h"
#include "server/Bundles.h"
#include "server/Tables.h"
#include "shell/Modules.h"
#include "shell/front/LoginManager.h"
#include "story/CampaignPlayer.h"
#include "story/novel/CharacterHandler.h"
#include "story/novel/FlowchartManager.h"
#include "story/novel/VnCommands.h"

#include <filesystem>

using namespace ZVK;

namespace {

struct SceneList : Service, ISceneLoaderService {
    std::string Loaded;
    void LoadSceneAsync(const std::string& name) override { Loaded += name + " "; }
};

struct CampaignTest : World {
    std::unique_ptr<Server::GameServer> Own;
    std::string Shelf;  // the server's bundles, if there are any
    Service Hub;
    Callback<> No, Back;  // the other answer to the last question, and the back key's
    std::string Stories;  // that have ended
    int Ends = 0;
    size_t Rewards = 0;  // that were shown and collected
    bool IsLoading = false;

    CampaignTest() {
        Presets = [](Container& container) {
            AddStoryCommands();
            InstallFront(container);
            container.Bind<SceneList, ISceneLoaderService>();
        };
        Tables = [](Layouts& layouts) {
            AddModules(layouts);
            layouts.AddInstaller("FrontInstaller", [](Container&) {});  // all of it is there already
        };
    }
    ~CampaignTest() override { App = nullptr; }  // the server waits for its clients to leave
    // With a player who stands there, against whom nobody has a chance. `continuing` segments of the chapter follow at
    // once.
    void StartAt(const std::string& chapter, const std::string& segment, const std::set<std::string>& continuing = {}) {
        App = nullptr;
        Own = std::make_unique<Server::GameServer>(Server::GameServer::Setup{
            .Content = SOURCE_DIR "/assets/server", .Bundles = Shelf, .Adapt = [&](Server::Tables& tables) {
                Shared::PlayerCampaign& start = tables.NewPlayer.Campaign;
                start.CurrentChapter = chapter;
                start.CurrentSegment = segment;
                start.ChapterId = std::stoi(chapter);
                start.SegmentId = std::stoi(segment);
                for (const auto& known : tables.Chapter(chapter)->Segments) {
                    known->IsContinue = continuing.contains(known->SegmentId);
                    if (auto battle = dynamic_cast<Shared::BattleSegmentContent*>(known->Content.get()))
                        for (const auto& enemy : battle->Enemies) enemy->HealthModifier = enemy->AttackModifier = 0.01f;
                }
            }});
        Address = Own->Address();
        Start();
        auto& signals = Get<SignalManager>();
        ASSERT_TRUE(RunUntil([&] { return signals.IsInHistory<IdCheckSignal>(); }));
        Get<LoginManager>().SkipLogin();
        signals.Fire(InitialAssetBundleLoadedSignal());
        ASSERT_TRUE(RunUntil([&] { return signals.IsInHistory<AllLoadDoneSignal>(); }));
        Get<Engine::Scenes>().Load("Gallery");
        App->Frame(0.01);
        WaitForServer();
        signals.Subscribe<FinishedVNSignal>(
            &Hub, [this](const FinishedVNSignal& story) { Stories += story.ActionLabel + " "; });
        signals.Subscribe<LoadAssetStartSignal>(&Hub, [this] { IsLoading = true; });
        signals.Subscribe<LoadAssetEndSignal>(&Hub, [this] { IsLoading = false; });
        signals.Subscribe<ShowChoicePopupSignal>(
            &Hub, [this](const ShowChoicePopupSignal& question) { No = question.NoAction; });
        signals.Subscribe<ShowEitherPopupSignal>(
            &Hub, [this](const ShowEitherPopupSignal& question) { Back = question.OnBack; });
        signals.Subscribe<DisplayRewardPopupSignal>(&Hub, [this](const DisplayRewardPopupSignal& shown) {
            Rewards += shown.RewardItems.size();
            shown.OnClickAction();
        });
        Popups.clear();
    }
    std::string Place() {
        const Shared::PlayerCampaign& campaign = Get<PlayerDataManager>().Player().Campaign;
        return campaign.CurrentChapter + "-" + campaign.CurrentSegment;
    }
    Battle::IBattleManager& Battles() { return Get<Battle::IBattleManager>(); }
    int Enemies() {
        int enemies = 0;
        for (int slot = 6; slot < 12; ++slot)
            if (!Battles().ZiviVisualInfo()->GetParticipantVisualId(slot).empty()) {
                ++enemies;
                EXPECT_TRUE(Battles().ZiviVisualInfo()->IsShadow(slot));
            }
        return enemies;
    }
    std::string& Scenes() { return Get<SceneList>().Loaded; }
    CampaignPlayer& Campaign() { return Get<CampaignPlayer>(); }
    Callback<> End() {
        return {&Hub, [this] { ++Ends; }};
    }
    Story::FlowchartManager* Set() {
        auto all = Get<Engine::Scenes>().Active()->GetAll<Story::FlowchartManager>();
        return all.empty() ? nullptr : all.back();
    }
    // The open battle, with all heroes there are.
    void Win() {
        bool isPaid = false;
        auto& party = Get<Battle::BattleFormationData>().TempPlayerParty;
        party.clear();
        for (const auto& [rosterId, hero] : Get<PlayerHeroes>().HeroFrontDetails) {
            Battles().CurrentBattleInfo()->AddLeftSide(hero.get(), static_cast<int>(party.size()));
            party.push_back(rosterId);
        }
        Battles().WinBattle(
            WinBattle(*Battles().CurrentBattleInfo()), {&Hub, [&](const auto& rewards) { isPaid = !rewards.empty(); }});
        ASSERT_TRUE(RunUntil([&] { return isPaid; }));
        Battles().CloseBattle();
    }
    // Leads the story on the screen to its end.
    void EndStory(const std::string& scene) {
        ASSERT_TRUE(RunUntil([&] { return Set() && Set()->SceneName() == scene; }));
        EXPECT_TRUE(Campaign().IsVNPlaying());
        Set()->Finish();
    }
};

}  // namespace

TEST_F(CampaignTest, AStoryIsToldAndTheServerLeadsOn) {
    StartAt("0", "3");
    EXPECT_TRUE(Campaign().IsCurrentSegmentVN());
    std::string events;
    Get<SignalManager>().Subscribe<TrackAnalyticSignal>(
        &Hub, [&](const TrackAnalyticSignal& event) { events += event.PayloadID + " "; });
    int started = 0;
    Campaign().OnVNStartsPlaying.Add({&Hub, [&] { ++started; }});
    Campaign().PlaySegment(End());
    EndStory("0-3");
    ASSERT_TRUE(RunUntil([this] { return Ends > 0; }));
    EXPECT_EQ(Place(), "0-4");
    EXPECT_EQ(Stories, "0-3 ");
    EXPECT_EQ(events, "ftue_sub ftue_main ");  // the first story's
    EXPECT_EQ(Ends + started, 2);
    EXPECT_GT(Rewards, 0u);
    EXPECT_FALSE(Campaign().IsVNPlaying());
    EXPECT_TRUE(Campaign().WasVNPlayed());
    Campaign().VNEndStoryCheck(End());
    EXPECT_EQ(Ends, 2);
    EXPECT_FALSE(Campaign().WasVNPlayed());
}

TEST_F(CampaignTest, WhatContinuesFollowsTheBattleOverItsScene) {
    StartAt("0", "9", {"10"});
    Campaign().PlaySegment();
    ASSERT_TRUE(RunUntil([this] { return !Scenes().empty(); }));
    EXPECT_EQ(Scenes(), "Battle ");
    EXPECT_EQ(Enemies(), 4);
    EXPECT_EQ(Get<IAudioManager>().GetSavedBgm(), Campaign().GetCurrentSegment()->BGM);

    Win();
    EndStory("0-10");
    ASSERT_TRUE(RunUntil([this] { return Place() == "0-11" && Scenes() != "Battle "; }));
    EXPECT_EQ(Scenes(), "Battle Main ");
    EXPECT_FALSE(Campaign().IsVNPlaying());
}

TEST_F(CampaignTest, ABattleThatFollowsAnotherAsksForItsOwnGuests) {
    StartAt("0", "5", {"6"});
    Campaign().PlaySegment();
    ASSERT_TRUE(RunUntil([this] { return !Scenes().empty(); }));
    Win();
    EXPECT_TRUE(RunUntil([this] { return Scenes() == "Battle Battle "; }));
    EXPECT_EQ(Own->Requests("GetChapterSegmentTeamPreset"), 2);
}

TEST_F(CampaignTest, WhoEndsAChapterWithABattleIsToldWhenItWasTheLastStory) {
    StartAt("3", "12");
    Campaign().PlaySegment();
    ASSERT_TRUE(RunUntil([this] { return !Scenes().empty(); }));
    Win();
    EXPECT_EQ(Place(), "4-1");
    Popups.clear();
    Campaign().VNEndStoryCheck(End());
    EXPECT_EQ(Popups.size(), 1u);
    EXPECT_EQ(Ends, 0);
    Ok();
    EXPECT_EQ(Ends, 1);
}

TEST_F(CampaignTest, AnAnswerThatComesWhileABattleIsPreparedLeadsToTheNextOne) {
    StartAt("0", "9");
    Campaign().PlaySegment();
    Get<PlayerDataManager>().Player().Campaign.CurrentSegment = "12";
    ASSERT_TRUE(RunUntil([this] { return !Scenes().empty(); }));
    EXPECT_EQ(Enemies(), 5);
}

TEST_F(CampaignTest, ALostBattleEndsTheChain) {
    StartAt("0", "4", {"4"});
    Campaign().PlaySegment();
    ASSERT_TRUE(RunUntil([this] { return !Scenes().empty(); }));
    int told = 0, questions = 0;
    Get<SignalManager>().Subscribe<TimeoutSignal>(&Hub, [&] { ++questions; });
    for (Server::Mood mood : {Server::Mood::Refusing, Server::Mood::Cut}) {  // which changes nothing
        WaitForServer();
        int asked = Own->Requests("CampaignBattleResult");
        Own->SetMood(mood, 1);
        Battles().LoseBattle({&Hub, [&] { ++told; }});
        ASSERT_TRUE(RunUntil([&] { return Own->Requests("CampaignBattleResult") > asked + 1; }));
    }
    EXPECT_EQ(told, 2);
    EXPECT_EQ(Popups.size() + static_cast<size_t>(questions), 0u);
    Battles().CloseBattle();
    EXPECT_EQ(Scenes(), "Battle Main ");
    EXPECT_EQ(Place(), "0-4");
}

TEST_F(CampaignTest, ARefusalIsToldAndCanBeSentAgainOrGivenUp) {
    StartAt("0", "3", {"3"});
    Campaign().PlaySegment(End());
    ASSERT_TRUE(RunUntil([this] { return Set() != nullptr; }));
    WaitForServer();
    Own->SetMood(Server::Mood::Refusing, 1);
    Set()->Finish();
    ASSERT_TRUE(RunUntil([this] { return !Popups.empty(); }));
    EXPECT_EQ(Popups.back(), "popup.segment_result_failed");
    WaitForServer();
    Own->SetMood(Server::Mood::Refusing, 1);
    Ok();
    ASSERT_TRUE(RunUntil([this] { return Popups.size() > 1; }));
    Back();
    EXPECT_EQ(Popups.size(), 3u);  // it gives nothing up
    EXPECT_EQ(Ends, 0);
    int asked = Own->Requests("GetPlayer");
    No();
    EXPECT_TRUE(RunUntil([&] { return Own->Requests("GetPlayer") > asked; }));  // it may have counted
    EXPECT_EQ(Ends, 1);  // though the segment continues, it isn't told again
    EXPECT_EQ(Place(), "0-3");
    EXPECT_FALSE(Campaign().IsVNPlaying());

    StartAt("0", "4");
    WaitForServer();
    Own->SetMood(Server::Mood::Refusing, 1);
    Campaign().PlaySegment(End());
    ASSERT_TRUE(RunUntil([this] { return !Popups.empty(); }));
    EXPECT_EQ(Popups.back(), "popup.segment_failed");
    Ok();
    EXPECT_EQ(Ends, 2);
    EXPECT_EQ(Scenes(), "");
}

// Somebody on the way may refuse what the server has written down.
TEST_F(CampaignTest, WhatHasCountedCanBeSentAgain) {
    StartAt("0", "3");
    Campaign().PlaySegment(End());
    ASSERT_TRUE(RunUntil([this] { return Set() != nullptr; }));
    WaitForServer();
    int asked = Own->Requests("CampaignBattleResult");
    Own->SetMood(Server::Mood::Silent, 1);
    Set()->Finish();
    ASSERT_TRUE(RunUntil([&] { return Own->Requests("CampaignBattleResult") > asked; }));
    Own->SetMood(Server::Mood::Fine);
    ASSERT_TRUE(RunUntil([this] { return !Popups.empty(); }));
    Ok();
    ASSERT_TRUE(RunUntil([this] { return Ends == 1; }));
    EXPECT_EQ(Popups, std::vector<std::string>{"popup.segment_result_failed"});
    EXPECT_EQ(Place(), "0-4");
}

// Both results read alike. Taken for the first one once more, the second wouldn't count.
TEST_F(CampaignTest, AStoryAfterOneThatWasPutOffIsAnother) {
    StartAt("0", "3");
    const std::string player = Get<PlayerDataManager>().PlayerId();
    auto play = [&] {
        Campaign().PlaySegment(End());
        EndStory("0-3");
        return Get<Settings>().GetText("UnsentResult" + player);
    };
    std::string first = play();
    ASSERT_TRUE(RunUntil([this] { return Ends == 1; }));
    Get<Settings>().SetText("UnsentResult" + player, first);  // as if the answer had been lost

    Own->SetMood(Server::Mood::Barred);
    Get<UnsentResult>().Tell(player, {});
    ASSERT_TRUE(RunUntil([this] { return !Popups.empty(); }));
    EXPECT_EQ(Popups.back(), "popup.late_result_open");
    EXPECT_TRUE(Get<UnsentResult>().IsKept());
    No();
    Get<PlayerDataManager>().Player().Campaign.CurrentSegment = "3";
    EXPECT_NE(play(), first);
}

TEST_F(CampaignTest, PlayingOnceMoreChangesNothing) {
    StartAt("1", "2");
    auto preset = std::make_shared<Shared::TeamPresetDataModel>();
    Battles().TeamPreset = preset;
    Campaign().PlaySegmentIndividually("0", "18", End());
    EndStory("0-18");
    EXPECT_EQ(Ends, 1);
    EXPECT_EQ(Place(), "1-2");

    Campaign().PlaySegmentIndividually("0", "5", End());
    EXPECT_EQ(Scenes(), "Battle ");
    EXPECT_EQ(Battles().TeamPreset, nullptr);
    EXPECT_EQ(Battles().CurrentBattleType(), Battle::BattleType::Chronicle);
    size_t rewards = 1;
    Battles().WinBattle({.IsWin = true}, {&Hub, [&](const auto& items) { rewards = items.size(); }});
    EXPECT_EQ(rewards, 0u);
    Battles().CloseBattle();
    EXPECT_EQ(Scenes(), "Battle Main ");
    EXPECT_EQ(Ends, 2);
    EXPECT_EQ(Own->Requests("CampaignBattleResult") + Own->Requests("CompleteSegment"), 0);
}

TEST_F(CampaignTest, TheIntroDownloadsNothingAndOffersTheRestAtItsEnd) {
    // All bundles with small pictures; those that are marked so come with the client.
    std::string folder = testing::TempDir() + "intro", picture = SdlGraphics(8, 8).Capture();
    std::filesystem::remove_all(folder);
    Content content({SOURCE_DIR "/assets"});
    std::map<std::string, Server::BundleRecipe> recipes;
    for (const std::string& file : content.List("bundles")) {
        JsonValue list = JsonValue::Parse(*content.Read(file));
        for (const auto& [name, recipe] : list.Members) {
            recipes[name].Files["any.png"] = picture;
            auto assets = recipe.Find("Assets");
            if (!assets) continue;
            for (const auto& [asset, source] : assets->Members) {
                bool isLayout = source.Text.ends_with(".json");
                recipes[name].Files[asset + (isLayout ? ".json" : ".png")] =
                    isLayout ? *content.Read(source.Text) : picture;
            }
        }
    }
    auto skins = content.Load<AllHeroSkinsPreset>("presets/skins");
    for (const auto& skin : skins->AllHeroSkinPreset)
        for (const char* bundle : {"battle_char", "battle_char_0"})
            recipes[bundle].Files["Battle_" + skin->AssetId + ".json"] = R"({ "from": "battle/character" })";
    auto files = Server::PackBundles(recipes);
    Shelf = folder + "/shelf";
    Server::SaveBundles(files, Shelf);
    std::erase_if(files, [tags = content.Load<AssetBundleTags>("assetbundle-tag")](const auto& file) {
        return std::none_of(tags->bundles.begin(), tags->bundles.end(),
            [&](const auto& entry) { return entry.bundleName == file.first; });
    });
    Server::SaveBundles(files, folder + "/client/AssetBundles/" + AssetBundleManager::PlatformFolder);
    ContentFolders.push_back(folder + "/client");

    auto expectNoDownloads = [&] {
        for (const auto& [name, recipe] : recipes) EXPECT_EQ(Own->Bundles().Requests(name), 0) << name;
    };
    for (std::string segment : {"1", "3", "10", "18"}) {
        StartAt("0", segment);
        auto& bundles = Get<AssetBundleManager>();
        bundles.BYPASS_UPDATE = true;  // as the title has it during the intro
        bundles.Initialize(Get<const ServerUrlPreset>().AssetBundleUrl);
        ASSERT_TRUE(RunUntil([&] { return bundles.IS_INITIALIZED(); }));
        Campaign().PlaySegment(End());
        if (segment == "1") {
            ASSERT_TRUE(RunUntil([this] { return Scenes() == "Battle "; }));
            Get<Engine::Scenes>().Load("Battle");
            ASSERT_TRUE(RunUntil(
                [this] { return !Get<Engine::Scenes>().Active()->GetAll<Battle::AvatarAnimHandler>().empty(); }, 0.02));
            expectNoDownloads();
            continue;
        }
        ASSERT_TRUE(RunUntil([this] { return Set() && Set()->GetActiveFlowchart()->Object().IsActive(); }));
        EXPECT_FALSE(IsLoading);
        EXPECT_EQ(Set()->Sprites()[segment == "3" ? 0 : segment == "10" ? 1 : 2]->Sprite()->Shown->Size.X, 8);
        Set()->Finish();
        ASSERT_TRUE(RunUntil([this] { return Ends > 0; }));
        Ends = 0;
        expectNoDownloads();
        EXPECT_EQ(Popups.size(), segment == "18" ? 1u : 0u);
    }
    EXPECT_EQ(Popups[0], "popup.update_asset_bundle");
    Back();
    EXPECT_EQ(Popups.size(), 2u);  // the No would end the game
    EXPECT_FALSE(Get<AssetBundleManager>().BYPASS_POPUP);
    Ok();
    EXPECT_TRUE(Get<AssetBundleManager>().BYPASS_POPUP);
    App->Frame(0.01);
    EXPECT_EQ(Get<Engine::Scenes>().Active()->Name(), "Front");
    std::filesystem::remove_all(folder);
}
