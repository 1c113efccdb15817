#pragma once

#include "data/heroes/HeroFrontDetail.h"
#include "data/requests/Endpoint.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PlayerSignals.h"
#include "records/CampaignMessages.h"
#include "records/HeroMessages.h"
#include "records/ItemMessages.h"
#include "records/PlayerMessages.h"
#include "records/QuestMessages.h"
#include "records/SpecialOffers.h"
#include "records/System.h"
#include "simulation/BattleConfirmResult.h"

#include <set>

namespace ZVK {

class AnalyticDataManager;
struct AltarRequestManager;
struct BattleRequestManager;
struct CampaignRequestManager;
class ErrandDataManager;
struct ErrandRequestManager;
class LocalSettingsUtility;
struct MudraRequestManager;
struct PlayerRequestManager;
class QuestDataManager;
struct QuestRequestManager;
struct SettingRequestManager;
struct IPurchasing;

namespace Hero {
class FrontDetailBuilder;
class FrontDetailEquiper;
class HeroDataLibrary;
}  // namespace Hero
namespace Item {
class ItemDataLibrary;
}

using namespace HttpRequest;

// A screen to open right after the way back to the main menu.
enum class QuickMenu {
    NONE,
    GACHA,
    DAILYBONUS,
    EPISODE,
    ARENA,
    ZIVILIST,
    FIGHTCLUB,
    PREMIUMSHOP,
    PREMIUMSHOPDIAMOND,
    GENERALSTORE,
    EVENTSELECTION,
    CHRONICLE,
    SKINSHOP
};

// What the player has chosen in the settings, kept under "setting_list". The volumes are the audio manager's.
struct ListSetting {
    float BgmVolumeSetting = 0, SfxVolumeSetting = 0, VoiceVolumeSetting = 0;
    Language LanguageSetting = Language::EN;
    bool NotifOfflineIncomeRewardsSetting = true, NotifErrandSetting = true, NotifLabyrinthSetting = true,
         NotifFightClubSetting = true, NotifEventAnnouncementSetting = true, PowerSavingSetting = false,
         IllustAsIconSetting = true, FasterBattleSetting = false;
    RECORD(ListSetting, BgmVolumeSetting, SfxVolumeSetting, VoiceVolumeSetting, LanguageSetting,
        NotifOfflineIncomeRewardsSetting, NotifErrandSetting, NotifLabyrinthSetting, NotifFightClubSetting,
        NotifEventAnnouncementSetting, PowerSavingSetting, IllustAsIconSetting, FasterBattleSetting)
};

// The client's only copy of the player: the server's record, and what is derived from it. Every action goes through
// here: it asks the server, applies the reply, and only then tells its caller, also of a refusal, which changes
// nothing. Each topic has its own file.
class PlayerDataManager : public Service, public IInitializable {
public:
    using Rewards = std::vector<std::shared_ptr<Shared::RewardItem>>;
    using Ids = std::vector<std::string>;

    // ---- The record (PlayerDataManager.cpp)
    // The player is loaded, or created, once the login is checked; the heroes are built once the catalogues are there.
    void Initialize() override;

    bool IsPlayerDataAvailable() const { return _player != nullptr; }
    Shared::PlayerDataModel& Player() { return *_player; }
    const Shared::PlayerDataModel& Player() const { return *_player; }
    const std::string& PlayerId() const { return _player->PlayerId; }

    void SetPlayer(std::shared_ptr<Shared::PlayerDataModel> player, PlayerLoadType loadType);
    // Builds anew what is derived from the record.
    void ReloadData();
    void ReloadData(const std::string& playerId, Callback<> done);
    void ReloadData(std::shared_ptr<Shared::PlayerDataModel> player);
    // Fetches the record again and keeps what is built from it, as far as it still holds.
    void ReloadPlayerData();
    std::shared_ptr<Hero::HeroFrontDetail> Build(const std::shared_ptr<Shared::HeroRosterData>& hero);

    int CurrentCampaignChapterInt() const;
    int CurrentCampaignSegmentInt() const;
    bool HasCompletedSegment(std::string_view chapterId, std::string_view segmentId) const;
    bool HasCompletedChapter(std::string_view chapterId) const;
    bool HasReachChapter(std::string_view chapterId) const;
    bool HasSurpassedSegment(std::string_view chapterId, std::string_view segmentId) const;
    bool HasClaimedChapterReward(std::string_view chapterId) const;
    bool IsFirstChapterCompleted() const;
    bool IsBattleButtonAccessible() const;
    bool IsInFreePlay() const;
    bool IsFTUECompleted() const;
    bool IsEligibleToPremiumShop() const;

    bool IsNewZivi(std::string_view heroId) const;  // never collected before
    void GetCollectedZivi();
    void GetHeroCollected(Answer<GetHeroCollectedResponse> done);
    void GetHeroCollectedId(Answer<GetHeroCollectedIdResponse> done);

    // ---- Rewards and payments, which are rewards below zero (PlayerRewards.cpp)
    void AddRewards(const Rewards& rewards);
    void AddReward(std::shared_ptr<Shared::RewardItem> reward);
    // The same without a signal. The player's experience counts as a currency here.
    void UpdatePlayerRewardData(const Rewards& rewards);

    const Dictionary<Shared::CurrencyType, int32_t>& Currencies() const { return _player->Currency.Currencies; }
    int GetCurrency(Shared::CurrencyType type) const { return Currencies().ValueOr(type, 0); }
    void SetCurrency(const std::optional<Shared::PlayerCurrency>& currency);
    void AddCurrencies(Shared::CurrencyType type, int amount) { _player->Currency.Currencies[type] += amount; }
    void RemoveCurrencies(Shared::CurrencyType type, int amount);  // down to 0
    bool CheckResourceAvailability(Shared::CurrencyType type, int needed) const { return GetCurrency(type) >= needed; }

    const Dictionary<std::string, int32_t>& InventoryItems() const { return _player->Inventory.Items; }
    int GetItemCount(std::string_view itemId) const { return InventoryItems().ValueOr(itemId, 0); }
    bool HasItem(std::string_view itemId) const { return GetItemCount(itemId) > 0; }
    void AddItems(const std::string& itemId, int amount);
    void RemoveItems(const std::string& itemId, int amount);
    bool CheckResourceAvailability(std::string_view itemId, int needed) const { return GetItemCount(itemId) >= needed; }

    // A hero won, or one that changed.
    void UpdateHeroDetail(std::shared_ptr<Shared::HeroRosterData> hero);
    void RemoveHeroDetail(const std::string& rosterId);

    // ---- Heroes (PlayerHeroes.cpp)
    // In the order in which they are shown. Guests of a battle are never among them.
    std::vector<std::shared_ptr<Shared::HeroRosterData>>& HeroRosters() { return _player->Heroes.Heroes; }
    Dictionary<std::string, std::shared_ptr<Shared::HeroRosterData>> HeroRosterDictionary;
    Dictionary<std::string, std::shared_ptr<Hero::HeroFrontDetail>> HeroFrontDetails;
    std::vector<std::string> LockedHeroes;                                 // roster ids
    Dictionary<std::string, std::string> TemporarySkinRosterIdDictionary;  // the skins worn before others were tried on

    void LevelUpHero(const std::string& rosterId, Answer<HeroLevelUpResponse> done, int times = 1);
    void RankUpHero(const std::string& rosterId, Answer<HeroRankUpResponse> done);
    void LockHero(const std::string& rosterId, Answer<LockHeroResponse> done);
    void UnlockHero(const std::string& rosterId, Answer<UnlockHeroResponse> done);
    bool IsHeroLocked(std::string_view rosterId) const;
    void BuyZiviCapacity(int price, Answer<IncreaseHeroCapacityResponse> done);

    void EquipHero(const std::string& rosterId, Hero::EquipSlotType slot, const std::string& itemId,
        Answer<SetHeroEquipmentResponse> done);
    void UnequipHero(const std::string& rosterId, Hero::EquipSlotType slot, const std::string& itemId,
        Answer<UnequipHeroEquipmentResponse> done);
    // One item id for each slot; empty ones leave it as it is.
    void AutoEquip(const std::string& rosterId, const Ids& itemIds, Answer<BulkEquipResponse> done);
    void UnequipAll(const std::string& rosterId, const Ids& itemIds, Answer<BulkUnequipResponse> done);
    // Nothing happens for a hero that isn't owned.
    void EquipHeroSkin(const std::string& rosterId, const std::string& skinItemId, Answer<BaseZvkResponse> done);
    void UnequipHeroSkin(const std::string& rosterId, Answer<BaseZvkResponse> done);
    void EquipTemporarySkin(const std::string& rosterId, const std::string& skinItemId, Callback<> done);
    void UnequipTemporarySkin(const std::string& rosterId, Callback<> done);
    Ids GetEquippedSkins() const;

    void SacrificeZivi(const Ids& rosterIds, Answer<SacrificeResponse> done);
    void FuseZivi(const std::string& heroId, const Ids& ingredients, Answer<FusionResponse> done);

    static std::string NameForAnalytics(const Hero::HeroFrontData& hero);

    void SortZivi();
    // Whether an equipment is made for the hero's class, and how many pieces of its set the hero wears.
    static bool HasClassBonus(const Hero::HeroFrontDetail& hero, const Shared::ItemEquipment& item);
    int CountSetPieces(const Hero::HeroFrontDetail& hero, const Shared::ItemEquipment& item) const;
    void RestoreZiviEquippablesToInventory(const Ids& rosterIds);

    // ---- The bag and mudras (PlayerInventory.cpp)
    void SellBag(const std::string& itemId, int amount, Answer<SellBagResponse> done);
    void UseItem(const std::string& itemId, int useAmount, Answer<UseItemResponse> done);
    void Open(const std::string& itemId, int amount, Answer<OpenLootboxResponse> done);
    void MarkAsRead(const std::string& identifier);
    void SortInventory();

    void LoadPlayerMudras();
    // Null when the hero has none.
    std::shared_ptr<Shared::PlayerMudraModel> GetMudra(std::string_view rosterId) const;
    void UnlockMudra(const std::string& rosterId, Answer<UnlockMudraResponse> done);
    void LevelupMudra(const std::string& rosterId, bool keepStatus, Answer<LevelupMudraResponse> done);
    void UnlockHighMudra(const std::string& rosterId, Answer<UnlockHighMudraResponse> done);
    void RankupMudra(const std::string& rosterId, Answer<RankupMudraResponse> done);
    void RerollMudra(const std::string& rosterId, Answer<RerollMudraResponse> done);
    void SetMudraToDetail(std::shared_ptr<Shared::PlayerMudraModel> mudra, const std::string& rosterId);

    // ---- The campaign, rewards of time, the profile (PlayerProgress.cpp)
    bool IsBattleWon = true;  // the last battle of the campaign
    float ExpPercent = 0;     // of the way to the next level
    void BattleResult(const Battle::BattleConfirmResult& result, const Ids& formation,
        Answer<CampaignBattleResultResponse> done);
    void CompleteSegment(const std::string& chapterId, const std::string& segmentId,
        Answer<CompleteSegmentResponse> done);
    void ClaimeChapterCompletionReward(const std::string& chapterId,
        Answer<ClaimCampaignCompletionRewardResponse> done);
    void AcceptDailyRequest(Answer<AcceptDailyRewardResponse> done);
    void ClaimPassiveIncome(Answer<ClaimPassiveIncomeResponse> done);
    void RequestPassiveIncome(Answer<CalculatePassiveIncomeResponse> done = {});
    // `completedCount` is how many lessons are done with it; the device remembers the highest.
    void RecordTutorial(const std::string& tutorialId, int completedCount, Answer<RecordTutorialResponse> done);
    int TutorialCompletedCount() const;
    void ChangeProfileName(const std::string& playerId, const std::string& name, Answer<ChangePlayerNameResponse> done);
    void ChangeProfileBio(const std::string& playerId, const std::string& bio, Answer<ChangePlayerBioResponse> done);
    void ChangePlayerName(const std::string& name);  // in the record, after the server's consent
    void JoinDiscord(Answer<JoinDiscordResponse> done);
    void FollowTwitter(Answer<FollowTwitterResponse> done);
    void FillSurvey(Answer<FillSurveyResponse> done);

    // ---- Errands and quests (PlayerTasks.cpp)
    void StartErrand(const std::string& errandId, const Ids& rosterIds, Answer<StartErrandResponse> done);
    void SpeedupErrand(const std::string& errandId, Answer<SpeedupErrandResponse> done);
    void ClaimErrand(const std::string& errandId, Answer<ClaimErrandResponse> done);
    void ClaimAllErrand(Answer<ClaimErrandResponse> done);
    void ResetErrand(Answer<ResetErrandResponse> done);
    void OnErrandComplete(std::string_view errandId);
    Ids GetRosterOnErrands() const;  // the heroes that are away

    // What is being claimed already isn't claimed again, and its caller never hears of it.
    void ClaimQuestPoint(const std::string& questId, const std::string& questItemId, Answer<ClaimQuestResponse> done);
    void ClaimAllQuestPoint(const std::string& questId, Answer<ClaimQuestResponse> done);
    void CollectQuestReward(const std::string& questId, int point, Answer<CollectQuestResponse> done);
    void ClaimMilestoneReward(const std::string& milestoneItemId, Answer<ClaimMilestoneResponse> done);
    void ClaimAllMilestoneReward(Answer<ClaimMilestoneResponse> done);
    void UpdateQuestStatus(Answer<GetPlayerQuestStatusResponse> done, bool isForBadges = false);

    std::shared_ptr<Shared::QuestPerformed> FindQuestPerformed(std::string_view questId,
        std::string_view questItemId) const;
    int GetQuestPoint(std::string_view questId) const;
    bool CouldClaimQuestItem(const Shared::QuestDataModel& quest, const Shared::QuestItem& item) const;
    bool CouldClaimReward(const Shared::QuestDataModel& quest, int point) const;
    bool IsQuestItemClaimed(const Shared::QuestDataModel& quest, const Shared::QuestItem& item) const;
    bool IsCollected(std::string_view questId, int point) const;

    // ---- Purchases and special offers (PlayerOffers.cpp)
    void AddStorePurchased(Shared::PlayerPurchasetDataModel purchase);
    bool IsStorePurchased(std::string_view storeItemId) const { return PurchaseCount(storeItemId) > 0; }
    int PurchaseCount(std::string_view storeItemId) const;

    const std::vector<std::shared_ptr<Shared::SpecialOfferOffered>>& Offered() const { return _offered; }
    void Eligible(const std::vector<std::shared_ptr<Shared::SpecialOfferOffered>>& offers, bool replace);
    void NotEligible(std::string_view specialOfferId);
    std::shared_ptr<Shared::SpecialOfferOffered> GetSpecialOfferOffered(std::string_view specialOfferId) const;
    std::shared_ptr<Shared::SpecialOfferDataModel> PendingSpecialOffer;  // couldn't be shown at once

    // ---- Settings, parties, and what else this device remembers (PlayerSettings.cpp)
    ListSetting Setting;  // changes hold at once; `SaveSetting` keeps them
    void SaveSetting();
    std::vector<std::shared_ptr<Shared::FAQModel>> FAQ;
    Shared::TermOfServiceModel TermOfservice;

    // Six roster ids, empty for an empty slot. Only some kinds of battle remember their party.
    void SetPartyMember(Battle::BattleType type, const Ids& rosterIds);
    Ids GetPartyMember(Battle::BattleType type) const;
    // While a battle has guests, the party of its kind lives in memory only: what is stored stays as it was.
    void BeginGuestParty(Battle::BattleType type, Ids rosterIds);
    void EndGuestParty() { _guestParty.reset(); }
    void SetLastWonCampaignParty(const Ids& rosterIds);
    Ids GetLastWonCampaignParty() const;
    void EnterDungeon(const std::string& eventId);
    bool HasEnteredDungeon(const std::string& eventId) const;
    void SetLastTrackedInventoryNotificationCount(int count);
    int GetLastTrackedInventoryNotificationCount() const;
    bool HasUncheckedInventoryNotification = true;

    // ---- What screens leave for each other
    int FooterIdx = 0;
    std::string LastChronicleZiviId;
    ZVK::QuickMenu QuickMenu = ZVK::QuickMenu::NONE;
    bool IsWaitGlobalFadeInQuickMenu = false;
    std::shared_ptr<Shared::PlayerFightClubDataModel> PlayerFightClub;

private:
    // The caller's callback, after `apply` when the reply is a success. With a name, a failure is logged.
    template <class Reply, class F>
    Answer<Reply> After(F apply, Answer<Reply> done, const char* name = nullptr) {
        return {this, [apply = std::move(apply), done = std::move(done), name](std::shared_ptr<Reply> reply) {
            if (reply->IsSuccess)
                apply(*reply);
            else if (name)
                LogFailure(name, *reply);
            done(reply);
        }};
    }
    static const Rewards& RewardsOf(const BaseResponse& reply);
    static const Rewards& PaymentOf(const BaseResponse& reply);
    static void LogFailure(const char* name, const BaseResponse& reply);

    void CreateNewPlayer();
    void GetPlayerData(const std::string& playerId);
    void ShowNoPlayer(const char* popup);
    void InitData();
    void TakeHeroes(Shared::PlayerDataModel& fresh);
    void Apply(const Shared::RewardItem& reward);

    void TakeRaisedHero(const std::shared_ptr<Shared::HeroRosterData>& hero);
    void AdjustItemAfterEquip(const Ids& removed, const Ids& equipped);
    void WearSkin(Shared::HeroRosterData& hero, const std::string& skinItemId);
    template <class Reply>
    Answer<Reply> AfterMudraChange(const std::string& rosterId, Answer<Reply> done) {
        return After<Reply>([this, rosterId](const Reply& reply) {
            if (!PaymentOf(reply).empty()) AddRewards(PaymentOf(reply));
            if (reply.PlayerMudra) SetMudraToDetail(reply.PlayerMudra, rosterId);
        }, std::move(done));
    }

    template <class F>
    void TakeErrandReward(const ClaimErrandResponse& reply, F isClaimed);
    void TakeQuest(const ClaimQuestResponse& reply, const std::string& questId);
    Answer<ClaimMilestoneResponse> AfterMilestone(Answer<ClaimMilestoneResponse> done);

    void InitPlayerSetting();
    void SaveParty(std::string_view prefix, const Ids& rosterIds);
    Ids LoadParty(std::string_view prefix) const;
    struct GuestParty {
        std::string_view Prefix;
        Ids RosterIds;
    };

    Inject<SignalManager> _signalManager;
    Inject<PlayerRequestManager> _playerRequests;
    Inject<AltarRequestManager> _altarRequests;
    Inject<BattleRequestManager> _battleRequests;
    Inject<CampaignRequestManager> _campaignRequests;
    Inject<ErrandRequestManager> _errandRequests;
    Inject<QuestRequestManager> _questRequests;
    Inject<MudraRequestManager> _mudraRequests;
    Inject<SettingRequestManager> _settingRequests;
    Inject<Item::ItemDataLibrary> _items;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<Hero::FrontDetailBuilder> _builder;
    Inject<Hero::FrontDetailEquiper> _equiper;
    Inject<ErrandDataManager> _errands;
    Inject<QuestDataManager> _quests;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Settings> _settings;
    Inject<Clock> _clock;
    Inject<Lifecycle> _lifecycle;
    Inject<AnalyticDataManager> _analytics;
    Inject<IPurchasing, Maybe> _purchasing;

    std::shared_ptr<Shared::PlayerDataModel> _player;
    std::optional<GuestParty> _guestParty;
    std::vector<std::string> _collectedZivi;  // hero ids, of all that were ever owned
    Dictionary<std::string, std::shared_ptr<Shared::PlayerMudraModel>> _mudras;  // by roster id
    std::set<std::string> _claimedQuestPoints;
    int _questClaims = 0;
    std::vector<Answer<GetPlayerQuestStatusResponse>> _questStatusCallers;
    bool _isClaimingQuestReward = false, _isClaimingMilestoneReward = false;
    std::vector<std::shared_ptr<Shared::SpecialOfferOffered>> _offered;
};

// Fetches the record again when the server finds that the client's is out of date.
class PlayerDataCorrection : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<class Scheduler> _scheduler;
};

}  // namespace ZVK
