#include "server/Tables.h"

#include "engine/Digest.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "records/HeroDefinitions.h"
#include "simulation/StatGrowth.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <type_traits>

namespace Server {

namespace {

using namespace Engine;

// A file that is there but can't be read whole stops the server: half a table would only fail later, and elsewhere.
struct Reader {
    std::string Folder;

    template <class T>
    void Read(const std::string& name, T& rows) const {
        std::ifstream file(Folder + "/" + name + ".json", std::ios::binary);
        if (!file) return;
        std::ostringstream text;
        text << file.rdbuf();
        std::string problem;
        JsonReading how{
            .Warn = [&problem](std::string_view line) { problem += std::string(line) + "\n"; }, .IsContent = true};
        auto read = ReadJson<T>(text.str(), how);
        if (!read || !problem.empty()) throw std::runtime_error(name + ".json: " + problem);
        rows = std::move(*read);
    }
};

std::shared_ptr<Shared::HeroDataModel> RowOf(const ZVK::Hero::HeroFrontData& front) {
    const ZVK::Hero::HeroData& hero = front.HeroData;
    auto row = std::make_shared<Shared::HeroDataModel>();
    row->HeroId = hero.HeroId;
    row->Name = hero.Name;
    row->Star = hero.Star;
    row->Faction = hero.Faction;
    row->Class = hero.Class;
    row->Growth = hero.Growth;
    row->PrimaryStatus = hero.PrimaryStatus;
    row->Skills = hero.Skills;
    // Those that only enemies field can't be drawn.
    if (front.IsIncluded) row->Inclusions = {Shared::HeroInclusion::Compendium};
    if (front.IsIncluded && !hero.HeroId.starts_with("5")) row->Inclusions.push_back(Shared::HeroInclusion::Gacha);
    return row;
}

std::shared_ptr<Shared::HeroVisualDataModel> RowOf(const ZVK::HeroSkinPreset& skin) {
    const ZVK::AppearanceInfo& look = skin.Appearance;
    auto row = std::make_shared<Shared::HeroVisualDataModel>();
    row->AssetId = skin.AssetId;
    row->IsDefaultSkin = skin.IsDefaultSkin;
    row->AppearanceData = {.HasIllustration = look.HasIllustration,
        .DetailOffset = look.DetailOffset,
        .DetailScaling = look.DetailScaling,
        .DetailZoomOffset = look.DetailZoomOffset,
        .DetailIllustrationOffset = look.DetailIllustrationOffset,
        .DetailIllustrationScaling = look.DetailIllustrationScaling,
        .SummonDetailSmallOffset = look.SummonDetailSmallOffset,
        .SummonDetailSmallScaling = look.SummonDetailSmallScaling,
        .SummonDetailBigOffset = look.SummonDetailBigOffset,
        .SummonDetailBigScaling = look.SummonDetailBigScaling};
    row->MiscData = {skin.Miscellaneous.Lore, skin.Miscellaneous.Illustrator};
    return row;
}

template <class T, class Id>
const T* FindRow(const std::vector<std::shared_ptr<T>>& rows, Id T::* id, const std::string& wanted) {
    auto found = std::find_if(rows.begin(), rows.end(), [&](const auto& row) { return (*row).*id == wanted; });
    return found == rows.end() ? nullptr : found->get();
}

int FullyGrownRating(const Shared::HeroDataModel& hero) {
    return ZVK::Battle::GetRating(hero.PrimaryStatus, ZVK::Battle::MaxLevel(hero.Star));
}

// Who has five stars or more can be made: of one certain hero with a star less, of the same faction, best of the same
// class and never stronger, and of any two more like that one.
std::vector<std::shared_ptr<Shared::FusionDataModel>> RecipesFor(
    const std::vector<std::shared_ptr<Shared::HeroDataModel>>& heroes) {
    std::vector<std::shared_ptr<Shared::FusionDataModel>> recipes;
    for (const auto& goal : heroes) {
        if (goal->Star < 5 || goal->Inclusions.empty()) continue;
        const Shared::HeroDataModel* main = nullptr;
        for (const auto& hero : heroes)
            if (hero->Star == goal->Star - 1 && hero->Faction == goal->Faction && !hero->Inclusions.empty() &&
                FullyGrownRating(*hero) < FullyGrownRating(*goal) &&
                (!main || (hero->Class == goal->Class && main->Class != goal->Class)))
                main = hero.get();
        if (!main) continue;
        auto first = std::make_shared<Shared::SpecificMaterial>();
        first->HeroId = main->HeroId;
        first->Amount = 1;
        auto others = std::make_shared<Shared::RarityMaterial>();
        others->Rarity = main->Star;
        others->Faction = main->Faction;
        others->Amount = 2;
        auto recipe = recipes.emplace_back(std::make_shared<Shared::FusionDataModel>());
        recipe->HeroId = goal->HeroId;
        recipe->Rarity = goal->Star;
        recipe->Materials = {first, others};
    }
    return recipes;
}

template <class Kind>
const Shared::CostDataModel* NthOf(const std::vector<std::shared_ptr<Shared::CostDataModel>>& costs, int32_t place) {
    for (const auto& cost : costs)
        if (std::dynamic_pointer_cast<Kind>(cost) && place-- == 0) return cost.get();
    return nullptr;
}

// A banner promises only what the server draws by.
void CheckSteps(const std::vector<std::shared_ptr<Shared::SummonDataModel>>& banners) {
    auto isAny = []<class... Known>(const Shared::SummonPipelineAction* step, std::type_identity<Known>...) {
        return (... || dynamic_cast<const Known*>(step));
    };
    for (const auto& banner : banners)
        for (const auto& step : banner->PipelineActions)
            if (!isAny(step.get(), std::type_identity<Shared::RarityFilter>(),
                    std::type_identity<Shared::FocusBannerFilter>(), std::type_identity<Shared::HeroIncluder>(),
                    std::type_identity<Shared::GuarantedRaritiesOnFirstSummon>(),
                    std::type_identity<Shared::GuarantedRaritiesOnCertainType>(),
                    std::type_identity<Shared::SpiritPointRewardAction>()))
                Log::Error("{} has a step that isn't drawn by: {}", banner->SummonId, WriteJson(step));
}

}  // namespace

Tables::Tables(const std::string& folder) {
    if (!std::filesystem::exists(folder + "/settings.json"))
        throw std::runtime_error("The game server's content isn't in " + folder);
    Reader reader{folder};
    // Clients keep their copies until what is sent has changed, also by a new server that makes other rows of the same
    // files.
    auto stamp = [this](const char* collection, const auto& rows) {
        Versions[collection] = ToHex(Md5(WriteJson(rows))).substr(0, 12);
    };
    auto readKept = [&](const char* collection, auto& rows) {
        reader.Read(collection, rows);
        stamp(collection, rows);
    };
    // Heroes and skins are the client's own presets, so that both sides fight with the same numbers.
    ZVK::AllHeroesPreset heroes;
    reader.Read("../presets/heroes", heroes);
    for (const auto& hero : heroes.HeroList) {
        Heroes.push_back(RowOf(*hero));
        HeroFaces[hero->HeroData.HeroId] = hero->IconId;
    }
    stamp("game_hero", Heroes);
    ZVK::AllHeroSkinsPreset skins;
    reader.Read("../presets/skins", skins);
    for (const auto& skin : skins.AllHeroSkinPreset) HeroVisuals.push_back(RowOf(*skin));
    stamp("game_hero_visuals", HeroVisuals);
    readKept("game_item", Items);
    readKept("game_equipset", EquipmentSets);
    readKept("game_chapter", Chapters);
    readKept("game_cost", Costs);
    readKept("game_daily_reward", DailyRewards);
    readKept("game_altar_rewards", AltarRewards);
    readKept("game_blacksmith", Blacksmith);
    readKept("game_errand_availability", ErrandAvailability);
    readKept("game_errand_levelup_requirement", ErrandLevels);
    // These are asked for at every start, or never leave the server as tables.
    reader.Read("game_team", Teams);
    reader.Read("game_chronicle", Chronicles);
    reader.Read("game_errand", Errands);
    reader.Read("game_quest", Quests);
    reader.Read("game_milestone", Milestones);
    reader.Read("game_event", Events);
    reader.Read("game_community_quest", CommunityQuests);
    reader.Read("game_tower", Tower);
    reader.Read("game_labyrinth_reward", LabyrinthRewards);
    reader.Read("game_dungeon", Dungeons);
    reader.Read("game_dungeon_event", DungeonEvents);
    reader.Read("game_mail", Mails);
    reader.Read("game_inhabitant", Inhabitants);
    reader.Read("game_arena", Arenas);
    reader.Read("game_tier", Tiers);
    reader.Read("game_club_bot", ClubBots);
    reader.Read("redeem_codes", RedeemCodes);
    reader.Read("game_store", Store);
    reader.Read("game_product", Products);
    reader.Read("game_premium_store", PremiumStores);
    reader.Read("game_skin_store", SkinStores);
    reader.Read("game_special_offer", SpecialOffers);
    reader.Read("game_special_offer_session", OfferSessions);
    reader.Read("game_event_store", EventStores);
    reader.Read("game_mudra", Mudras);
    reader.Read("../presets/mudra", MudraConditions);
    reader.Read("game_summon", Summons);
    CheckSteps(Summons);
    reader.Read("support", Support);
    reader.Read("game_fusion", Fusions);
    for (const auto& recipe : RecipesFor(Heroes)) Fusions.push_back(recipe);
    reader.Read("player_levels", PlayerLevels);
    reader.Read("new_player", NewPlayer);
    reader.Read("settings", Settings);
}

std::string ServerSettings::SaltedClientVersion() const {
    std::string version = std::to_string(ClientVersion);
    return ClientSalt.empty() ? version : ToBase64(Md5(ClientSalt + version));
}

const Shared::ChapterDataModel* Tables::Chapter(const std::string& id) const {
    return FindRow(Chapters, &Shared::ChapterDataModel::ChapterId, id);
}
const Shared::SegmentDataModel* Tables::Segment(const std::string& chapterId, const std::string& segmentId) const {
    const Shared::ChapterDataModel* chapter = Chapter(chapterId);
    return chapter ? FindRow(chapter->Segments, &Shared::SegmentDataModel::SegmentId, segmentId) : nullptr;
}
std::shared_ptr<Shared::TeamPresetDataModel> Tables::Team(
    const std::string& chapterId, const std::string& segmentId) const {
    for (const SegmentTeam& row : Teams)
        if (row.ChapterId == chapterId && row.SegmentId == segmentId) return row.Team;
    return nullptr;
}
void Tables::CompleteSegment(Shared::PlayerCampaign& campaign) const {
    if (!IsCompleted(campaign, campaign.CurrentChapter, campaign.CurrentSegment))
        campaign.CompletedCampaign.push_back({campaign.CurrentChapter, campaign.CurrentSegment});
    auto next = [&](int chapter, int segment) {
        if (!Segment(std::to_string(chapter), std::to_string(segment))) return false;
        campaign.CurrentChapter = std::to_string(chapter);
        campaign.CurrentSegment = std::to_string(segment);
        campaign.ChapterId = chapter;
        campaign.SegmentId = segment;
        return true;
    };
    auto [chapter, segment] = ZVK::ReadCampaignPlace(campaign.CurrentChapter, campaign.CurrentSegment).value();
    if (!next(chapter, segment + 1)) next(chapter + 1, 1);
}
bool Tables::IsCompleted(const Shared::PlayerCampaign& campaign, const std::string& chapterId) const {
    const Shared::ChapterDataModel* chapter = Chapter(chapterId);
    return campaign.ChapterId > ZVK::ReadCampaignNumber(chapterId).value() ||
           (chapter && !chapter->Segments.empty() &&
               IsCompleted(campaign, chapterId, chapter->Segments.back()->SegmentId));
}
bool Tables::IsCompleted(
    const Shared::PlayerCampaign& campaign, const std::string& chapterId, const std::string& segmentId) {
    return std::ranges::any_of(campaign.CompletedCampaign,
        [&](const auto& done) { return done.ChapterId == chapterId && done.SegmentId == segmentId; });
}
void Tables::GoTo(const std::string& chapterId, const std::string& segmentId) {
    if (!Segment(chapterId, segmentId)) throw std::runtime_error("There is no segment " + chapterId + "-" + segmentId);
    Shared::PlayerCampaign& campaign = NewPlayer.Campaign;
    if (IsCompleted(campaign, chapterId, segmentId)) return;  // already further on
    for (; campaign.CurrentChapter != chapterId || campaign.CurrentSegment != segmentId; CompleteSegment(campaign)) {
        const Shared::SegmentDataModel& segment = *Segment(campaign.CurrentChapter, campaign.CurrentSegment);
        for (const auto& reward : segment.ClearReward.Rewards)
            if (auto hero = std::dynamic_pointer_cast<Shared::HeroRewardItem>(reward))
                NewPlayer.Heroes.Heroes.push_back(std::make_shared<Shared::HeroRosterData>(*hero->Hero));
    }
}
// Those of the way have fewer stars than their opponents, and win at a level two thirds higher.
void Tables::BeginAt(const std::string& chapterId, const std::string& segmentId) {
    GoTo(chapterId, segmentId);
    int32_t strongest = 0;
    for (int i = ZVK::ReadCampaignNumber(segmentId).value(); strongest == 0; ++i) {
        const Shared::SegmentDataModel* segment = Segment(chapterId, std::to_string(i));
        if (!segment) return;
        if (auto battle = dynamic_cast<const Shared::BattleSegmentContent*>(segment->Content.get()))
            for (const auto& enemy : battle->Enemies) strongest = std::max(strongest, enemy->Level);
    }
    for (const auto& hero : NewPlayer.Heroes.Heroes) {
        hero->Level = std::max(hero->Level, 5 * strongest / 3);
        hero->Rank = std::max(hero->Rank, ZVK::Battle::GetHighestRank(hero->Level));
    }
}
const Shared::ItemDataModel* Tables::Item(const std::string& id) const {
    return FindRow(Items, &Shared::ItemDataModel::ItemId, id);
}
std::vector<std::string> Tables::EquipmentOf(const std::vector<int32_t>& rarities) const {
    std::vector<std::string> ids;
    for (const auto& item : Items)
        if (dynamic_cast<const Shared::ItemEquipment*>(item.get()) && std::ranges::count(rarities, item->Rarity))
            ids.push_back(item->ItemId);
    return ids;
}
const Shared::HeroDataModel* Tables::Hero(const std::string& id) const {
    return FindRow(Heroes, &Shared::HeroDataModel::HeroId, id);
}
const Shared::CostDataModel* Tables::LevelUpCost(int32_t level) const {
    return NthOf<Shared::LevelUpCostDataModel>(Costs, level);
}
const Shared::CostDataModel* Tables::RankUpCost(int32_t rank) const {
    return NthOf<Shared::RankUpCostDataModel>(Costs, rank);
}

}  // namespace Server
