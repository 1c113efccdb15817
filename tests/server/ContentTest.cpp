#include "../ErrorLines.h"
#include "engine/Content.h"
#include "foundation/RecordRules.h"
#include "records/IconPresets.h"
#include "records/Records.h"
#include "server/Heroes.h"

#include <gtest/gtest.h>
#include <set>

using namespace ZVK::Shared;

namespace {

// What the game's own tables name must be there: nothing else would notice before a player does.
struct ContentTest : testing::Test {
    Server::Tables Content = [] {
        ZVK::AddRecords();
        return Server::Tables(SOURCE_DIR "/assets/server");
    }();

    void CheckHero(const std::string& id, const std::string& where) {
        EXPECT_TRUE(Content.Hero(id)) << where << " names the hero " << id;
    }
    void CheckRewards(const std::vector<std::shared_ptr<RewardItem>>& rewards, const std::string& where) {
        EXPECT_FALSE(rewards.empty()) << where << " gives nothing";
        for (const auto& reward : rewards) {
            EXPECT_GT(reward->Amount, 0) << where;
            auto item = std::dynamic_pointer_cast<GameItemRewardItem>(reward);
            if (item && item->ItemId.starts_with("SHA0"))
                CheckHero(item->ItemId.substr(4), where);
            else
                EXPECT_TRUE(!item || Content.Item(item->ItemId)) << where << " names the item " << item->ItemId;
        }
    }
};

TEST_F(ContentTest, RewardsAreThere) {
    for (const auto& chapter : Content.Chapters) {
        if (chapter->TotalEpisode > 0) CheckRewards(chapter->CompletionReward.Rewards, "chapter " + chapter->ChapterId);
        for (const auto& segment : chapter->Segments) {
            std::string where = chapter->ChapterId + "-" + segment->SegmentId;
            CheckRewards(segment->ClearReward.Rewards, where);
            for (const auto& source : segment->PassiveIncome.Incomes)
                if (auto item = std::dynamic_pointer_cast<ItemPassiveIncome>(source))
                    EXPECT_TRUE(Content.Item(item->ItemId)) << where << " brings " << item->ItemId;
        }
    }
    for (const auto& chronicle : Content.Chronicles) {
        CheckRewards(chronicle->Reward.Rewards, chronicle->ChronicleId);
        for (const auto& [id, segment] : chronicle->Segments)
            CheckRewards(segment->Reward.Rewards, chronicle->ChronicleId + "-" + id);
    }
    for (const auto& day : Content.DailyRewards) CheckRewards(day->Reward.Rewards, "day " + std::to_string(day->Day));
    for (const auto& errand : Content.Errands) CheckRewards(errand->Rewards.Rewards, errand->ErrandId);
    for (const auto& offer : Content.SpecialOffers) CheckRewards(offer->Reward.Rewards, offer->SpecialOfferId);
    for (const auto& item : Content.Milestones) CheckRewards(item->Reward.Rewards, item->MilestoneItemId);
    for (const auto& quest : Content.Quests)
        for (const auto& chest : quest->Rewards) CheckRewards(chest.Reward.Rewards, quest->QuestId);
    for (const auto& quest : Content.CommunityQuests)
        for (const auto& item : quest->CommunityQuest->Items)
            for (const auto& milestone : item->Rewards) CheckRewards(milestone.Reward.Rewards, quest->CommunityQuestId);
    for (const auto& letter : Content.Mails) CheckRewards(letter->Mail->Reward.Rewards, letter->Mail->MailId);
    for (const auto& [code, mail] : Content.RedeemCodes) CheckRewards(mail->Reward.Rewards, code);
    for (const auto& item : Content.Items) {
        if (auto box = std::dynamic_pointer_cast<ItemLootbox>(item))
            for (const auto& content : box->Contents) CheckRewards(content.Value, item->ItemId);
        if (auto special = std::dynamic_pointer_cast<ItemSpecial>(item)) CheckRewards(special->Rewards, item->ItemId);
    }
}

// What the server counts is counted in vain until a quest asks for it.
TEST_F(ContentTest, QuestsAskForEveryKindOfTask) {
    std::set<const std::type_info*> asked;
    for (const auto& quest : Content.Quests)
        for (const auto& task : quest->Items) asked.insert(&typeid(*task));
    std::vector<const Engine::RecordInfo*> kinds;
    std::set<const Engine::RecordInfo*> families;  // which only gather others, or have conditions of their own
    for (const Engine::RecordTable* table : ZVK::RecordTables())
        for (auto record : table->Records) {
            if (!record().IsA(QuestItem::Record())) continue;
            kinds.push_back(&record());
            if (record().Base) families.insert(&record().Base());
        }
    EXPECT_FALSE(kinds.empty());
    for (const Engine::RecordInfo* kind : kinds)
        EXPECT_TRUE(families.contains(kind) || asked.contains(kind->TypeId)) << kind->Name;
}

TEST_F(ContentTest, InhabitantsHaveHeroesAndFramesThatThereAre) {
    std::set<std::string> ids;
    for (const auto& one : Content.Inhabitants) {
        EXPECT_EQ(one->FriendCode.size(), 16u) << one->Name;
        EXPECT_TRUE(ids.insert(one->FriendCode).second) << one->Name;
        auto frame = ZVK::GetInfo<PlayerFriendFrame>(one->Info);
        EXPECT_TRUE(frame && dynamic_cast<const FrameDataModel*>(Content.Item(frame->Frame))) << one->Name;
        std::set<std::string> guards;
        for (const auto& guard : one->Guard.Heroes) {
            const auto& hero = dynamic_cast<const HeroRosterData&>(*guard);
            CheckHero(hero.HeroId, one->Name);
            EXPECT_TRUE(ids.insert(hero.RosterId).second) << hero.RosterId;
            guards.insert(hero.RosterId);
            auto skin = dynamic_cast<const ItemSkin*>(Content.Item(hero.Skin));
            EXPECT_TRUE(hero.Skin.empty() || (skin && std::ranges::count(skin->EquipableFor, hero.HeroId)))
                << hero.Skin;
        }
        for (const std::string& id : one->Lends) EXPECT_TRUE(guards.contains(id)) << id;
    }
}

// Only those whom an errand asks for can be sent.
TEST_F(ContentTest, ErrandsFindTheirHeroes) {
    for (const auto& errand : Content.Errands)
        EXPECT_TRUE(std::ranges::any_of(errand->Requirements, [&](const auto& need) {
            return need->Amount == errand->Slot;
        })) << errand->ErrandId;
}

TEST_F(ContentTest, ItemsHavePictures) {
    Engine::Content assets({SOURCE_DIR "/assets"});
    std::string painted = *assets.Read("art/items.json");
    auto icons = assets.Load<ZVK::IconPresets>("icons");
    for (const auto& item : Content.Items) {
        bool isEquipment = std::dynamic_pointer_cast<ItemEquipment>(item) != nullptr;
        std::string picture(
            isEquipment ? "equip/" + item->IconId : std::string(icons->Item.Get(item->ItemId, ZVK::DisplayType::ICON)));
        bool isDrawn =
            picture.starts_with("currency-") || picture.starts_with("hero/") || picture.starts_with("token-");
        EXPECT_TRUE(isDrawn || painted.find("\"" + picture + "\"") != painted.npos) << item->ItemId << " " << picture;
    }
}

TEST_F(ContentTest, OffersHavePictures) {
    std::string packed = *Engine::Content({SOURCE_DIR "/assets"}).Read("bundles/special_offers.json");
    for (const auto& offer : Content.SpecialOffers)
        EXPECT_TRUE(packed.find("\"" + offer->SpecialOfferId + "_banner\"") != packed.npos) << offer->SpecialOfferId;
}

TEST_F(ContentTest, EventsOffersAndGoodsAreThere) {
    std::set<std::string> events, banners, offers, products;
    for (const auto& event : Content.Events) events.insert(event->EventId);
    for (const auto& banner : Content.Summons) banners.insert(banner->SummonId);
    for (const auto& offer : Content.SpecialOffers) offers.insert(offer->SpecialOfferId);
    for (const auto& product : Content.Products) products.insert(product.ProductId);
    auto expectProduct = [&](const std::string& id) {
        EXPECT_TRUE(products.contains(id) || ZVK::IsFreeProduct(id)) << "nobody sells " << id;
    };
    for (const auto& event : Content.Events) {
        auto redirect = ZVK::GetInfo<EventRedirect>(event->Infos);
        EXPECT_TRUE(!redirect || redirect->Target != "summoning" || banners.contains(redirect->Data)) << event->EventId;
    }
    for (const auto& quest : Content.Quests)
        if (auto ofEvent = std::dynamic_pointer_cast<EventQuestDataModel>(quest))
            EXPECT_TRUE(events.contains(ofEvent->EventId)) << quest->QuestId << " belongs to " << ofEvent->EventId;
    for (const auto& entry : Content.EventStores) {
        if (auto link = std::dynamic_pointer_cast<EventStoreConnect>(entry))
            EXPECT_TRUE(events.contains(link->EventId)) << link->StoreId << " belongs to " << link->EventId;
        if (auto deal = std::dynamic_pointer_cast<EventStoreDeal>(entry)) expectProduct(deal->ProductId);
    }
    for (const auto& session : Content.OfferSessions)
        EXPECT_TRUE(offers.contains(session->SpecialOfferId)) << session->SessionId;
    for (const auto& offer : Content.SpecialOffers) expectProduct(offer->ProductId);
    for (const auto& store : Content.PremiumStores)
        for (const auto& item : store->Items)
            if (auto deal = std::dynamic_pointer_cast<PremiumStoreItem>(item)) expectProduct(deal->ProductId);
    for (const auto& skin : Content.SkinStores) expectProduct(skin->ProductId);
}

// A store shows what its links lead to, one after the other.
TEST_F(ContentTest, EventStoresShowAllTheirGoods) {
    std::set<std::string> shown;
    for (const auto& entry : Content.EventStores) {
        if (auto ends = std::dynamic_pointer_cast<EventStoreItemOrderLinkEndPoint>(entry))
            shown.insert(ends->StoreId + " " + ends->First);
        if (auto link = std::dynamic_pointer_cast<EventStoreItemOrderLink>(entry))
            shown.insert(link->StoreId + " " + link->Next);
    }
    for (const auto& entry : Content.EventStores)
        if (auto item = std::dynamic_pointer_cast<EventStoreItem>(entry))
            EXPECT_TRUE(shown.contains(item->StoreId + " " + item->StoreItemId))
                << item->StoreId << " never shows " << item->StoreItemId;
}

TEST_F(ContentTest, HeroesAreThere) {
    for (const auto& hero : Content.NewPlayer.Heroes.Heroes) CheckHero(hero->HeroId, "a new player");
    for (const auto& recipe : Content.Fusions) {
        CheckHero(recipe->HeroId, "a recipe");
        for (const auto& material : recipe->Materials)
            if (auto hero = std::dynamic_pointer_cast<SpecificMaterial>(material)) CheckHero(hero->HeroId, "a recipe");
    }
    for (const auto& chapter : Content.Chapters)
        for (const auto& segment : chapter->Segments) {
            std::string where = chapter->ChapterId + "-" + segment->SegmentId;
            auto battle = std::dynamic_pointer_cast<BattleSegmentContent>(segment->Content);
            ASSERT_EQ(battle != nullptr, segment->SegmentType == SegmentType::Battle) << where;
            if (!battle) continue;
            EXPECT_EQ(battle->Enemies.size(), 6u) << where;  // "0" leaves a place empty
            for (const auto& enemy : battle->Enemies) {
                if (enemy->HeroId != "0") CheckHero(enemy->HeroId, where);
            }
        }
    for (const auto& chronicle : Content.Chronicles)
        for (const auto& [id, segment] : chronicle->Segments)
            if (auto battle = std::dynamic_pointer_cast<ChronicleBattleContent>(segment->Content)) {
                EXPECT_EQ(battle->Enemies.size(), 6u) << chronicle->ChronicleId << "-" << id;
                for (const auto& enemy : battle->Enemies)
                    if (enemy->HeroId != "0") CheckHero(enemy->HeroId, chronicle->ChronicleId);
            }
    for (const auto& banner : Content.Summons)
        for (const auto& action : banner->PipelineActions) {
            if (auto focus = std::dynamic_pointer_cast<FocusBannerFilter>(action))
                for (const std::string& id : focus->Contents) {
                    const HeroDataModel* hero = Content.Hero(id);
                    EXPECT_TRUE(hero && Server::CanBeDrawn(*hero) && hero->Star == focus->Rarity)
                        << banner->SummonId << " promises " << id;
                }
            auto filter = std::dynamic_pointer_cast<RarityFilter>(action);
            if (!filter) continue;
            float all = 0;
            for (const RarityChance& chance : filter->Chances) {
                all += chance.Chance;
                auto isMeant = [&](const auto& hero) {
                    return Server::CanBeDrawn(*hero) && hero->Star == chance.Value;
                };
                EXPECT_TRUE(std::ranges::any_of(Content.Heroes, isMeant))
                    << banner->SummonId << " has nobody of " << chance.Value << " stars";
            }
            EXPECT_NEAR(all, 1, 0.0001) << banner->SummonId << " shows other odds than it draws by";
        }
}

}  // namespace
