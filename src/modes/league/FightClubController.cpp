#include "modes/league/FightClubController.h"

#include "battle/BattleFormationData.h"
#include "battle/view/BattleUiHandler.h"
#include "battle/view/DisplayResultHandlers.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/TeamHero.h"
#include "data/player/Landing.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Layouts.h"
#include "engine/Settings.h"
#include "engine/widgets/Button.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/EitherPopupSignal.h"
#include "foundation/GameClock.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/PopupSignals.h"
#include "foundation/TimeMarkerTool.h"
#include "foundation/UiLayerSaverService.h"
#include "modes/league/FightClubDataExtensions.h"
#include "modes/league/FightClubVersusUiHandler.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;
using Battle::BattleType;

const std::vector<std::string> FightClubController::EmptyRosterIds(6);

namespace {

// The tier that a player had at his last visit, by his id.
constexpr const char* TierKey = "FightClubTier_";

// A duel under way, as this device remembers it until its end is told.
constexpr const char* DuelKey = "FightClubDuel";
struct BegunDuel {
    std::string PlayerId, SeasonId, Opponent;
    int32_t Points = 0;
    int32_t Tokens = 0;  // none once the server is known to have taken the party
    bool IsFought = false;
    RECORD(BegunDuel, PlayerId, SeasonId, Opponent, Points, Tokens, IsFought)
};

}  // namespace

void FightClubController::TellRefusal(const BaseResponse& refusal, const char* popup) {
    if (HasPopupOfItsOwn(refusal)) return;
    bool isOver = ActiveSeasonData && ActiveSeasonData->End <= _clock->UtcNow();
    _signalManager->Fire(ShowPopupSignal(isOver ? "popup.fightclub_season_over" : popup));
}

// ---- Into the club

void FightClubController::Open(Callback<bool> answer) {
    if (_data->ForgetWhatIsOver()) {
        PointIncrease.reset();
        QuickSubMenu = 0;
    }
    if (_data->IsActiveSeasonsLoaded) return OpenSeason(std::move(answer));
    _data->LoadData(On([this, answer](const ActiveSeasonDataLoadedEvent& loaded) {
        if (!loaded.Refusal) return OpenSeason(answer);
        ActiveSeasonData = nullptr;
        TellRefusal(*loaded.Refusal, "popup.fightclub_empty_data");
        answer(false);
    }));
}

void FightClubController::OpenSeason(Callback<bool> answer) {
    ActiveSeasonData = _data->Current();
    if (!ActiveSeasonData) {
        _signalManager->Fire(ShowPopupSignal("popup.fightclub_empty_data"));
        return answer(false);
    }
    if (ActiveSeasonData->Status != SeasonStatus::Ongoing) return TellUpcoming(*ActiveSeasonData, std::move(answer));
    LoadPlayer(std::move(answer));
}

void FightClubController::TellUpcoming(const FightClubActiveSeasonDataModel& season, Callback<bool> answer) {
    auto start = ToZVKLocalTime(season.Start).ToCalendar();
    _signalManager->Fire(ShowPopupSignal("popup.fightclub_season_upcoming",
        {{"SeasonUpcomingDate", Format("{:02}/{:02}/{:04}", start.Day, start.Month, start.Year)}}));
    answer(false);
}

void FightClubController::LoadPlayer(Callback<bool> answer) {
    if (_data->IsPlayerDataLoaded())
        // Those on guard may have grown or ascended since.
        return _data->UpdatePlayerInfo(
            On([this, answer](const auto&) { HasGuard() ? LoadTiers(answer) : ShowSetupDefenseTeam(answer); }));
    _data->LoadPlayerData(ActiveSeasonData->SeasonId, On([this, answer](const PlayerFightClubDataLoadedEvent& loaded) {
        if (!loaded.IsSuccess()) {
            TellRefusal(*loaded.Answer, "popup.fightclub_empty_data");
            return answer(false);
        }
        if (loaded.PlayerFightClub) TellOfLeftDuel();
        // Who has joined on another device got his tokens there.
        if (loaded.PlayerFightClub && !_data->CanChallenge()) _player->ReloadPlayerData(true);
        if (!HasGuard()) return ShowSetupDefenseTeam(answer);
        LoadTiers(answer);
    }));
}

// Whoever closes the game during a duel loses it. One whose result was only late is counted as if he came from there.
void FightClubController::TellOfLeftDuel() {
    auto duel = ReadJson<BegunDuel>(_settings->GetText(DuelKey, "{}"));
    const auto& player = *_data->PlayerFightClub;
    if (!duel || duel->PlayerId != player.PlayerId) return;
    _settings->Delete(DuelKey);
    if (duel->SeasonId != player.SeasonId) return;
    int change = player.LadderPoint - duel->Points;
    if (duel->IsFought)
        PointIncrease = {duel->Points, player.LadderPoint, change};
    else if (duel->Tokens == 0 || change != 0 || _player->GetItemCount("ART") < duel->Tokens)
        _signalManager->Fire(ShowPopupSignal(
            "popup.fightclub_duel_left", {{"Opponent", duel->Opponent}, {"Points", DescribeChange(change)}}));
}

void FightClubController::LoadTiers(Callback<bool> answer) {
    _data->LoadTiers(On([this, answer](const FightClubTiersDataLoadedEvent& loaded) {
        if (!_data->PlayerTier)
            TellRefusal(*loaded.Answer, "popup.fightclub_empty_data");
        else
            _settings->SetText(TierKey + _player->PlayerId(), WriteJson(*_data->PlayerTier));
        answer(_data->PlayerTier != nullptr);
    }));
}

// ---- The guard

// Who has joined may have parted with all of them since.
bool FightClubController::HasGuard() const {
    return std::ranges::any_of(GetFormationRosterIds(_data->PlayerFightClub),
        [this](const std::string& id) { return _playerHeroes->HeroRosterDictionary.Contains(id); });
}

void FightClubController::ShowSetupDefenseTeam(Callback<bool> answer) {
    if (_tutorialManager->IsFeatureLocked(TutorialMenuLock::ARENA)) {
        _signalManager->Fire(ShowLockedFeaturePopupSignal(TutorialMenuLock::ARENA));
        return answer(false);
    }
    // Players on one device share what it remembers.
    Ids party = _playerMemory->GetPartyMember(BattleType::Arena);
    for (std::string& id : party)
        if (!_playerHeroes->HeroRosterDictionary.Contains(id)) id.clear();
    auto arena = _data->GetArena(ActiveSeasonData->ArenaId);
    bool hasParty = std::ranges::any_of(party, [](const std::string& id) { return !id.empty(); });
    // A new team begins with the old one, so that it isn't lost to who only looks.
    Callback<> choose = On([this, answer, begin = hasParty ? party : EmptyRosterIds] {
        OpenSelection(begin, !_data->PlayerFightClub);
        // Whoever waits for the club shows something else then: behind the curtain.
        _signalManager->Fire(GlobalFadeOutSignal(On([answer] { answer(false); })));
    });
    if (_data->PlayerFightClub || !hasParty || !NoFormationRestriction(arena.get()))
        return _signalManager->Fire(ShowPopupSignal("popup.fightclub_set_defense", {}, choose));
    ShowEitherPopupSignal question;
    question.StringGroupPath = "popup.fightclub_use_prev_team";
    question.OkAction = On([this, party, answer] { UsePreviousParty(party, answer); });
    question.NoAction = choose;
    question.OnBack = On([answer] { answer(false); });
    _signalManager->Fire(question);
}

void FightClubController::UsePreviousParty(const Ids& party, Callback<bool> answer) {
    int combatPoint = Init(*_formationData, party, *_playerHeroes).GetTotalPlayerPartyRating(party);
    _formationData->Reset();
    _data->ReturningPlayerAction = On(&FightClubController::PlayerRejoin);
    _data->Join(ActiveSeasonData->SeasonId, combatPoint, party,
        On([this, answer](const PlayerFightClubDataLoadedEvent& joined) {
            if (joined.PlayerFightClub) return LoadTiers(answer);
            TellRefusal(*joined.Answer);
            answer(false);
        }));
}

void FightClubController::OpenDefensePartySelection() {
    _landing->QuickMenu = QuickMenu::FIGHTCLUB;  // also for who goes back without a change
    OpenSelection(GetFormationRosterIds(_data->PlayerFightClub), false);
}

// The battle's scene, in which nobody fights.
void FightClubController::OpenSelection(const Ids& party, bool isNew) {
    _selection = std::make_shared<ArenaTeamSelectionBattleInfo>(Callback<const Battle::ButtonBattleParams&>{
        this, [this, isNew](const Battle::ButtonBattleParams& button) { SaveDefense(button, isNew); }});
    _playerMemory->SetPartyMember(BattleType::Arena, party);
    _battleManager->TeamPreset = nullptr;
    _battleManager->OpenBattle(_selection, {.BattleType = BattleType::Arena, .ReturnScreen = "Main"},
        Battle::BattleBackgroundInfo(Battle::StageName::Arena),
        std::make_shared<Battle::BattleZiviVisualInfo>(_playerHeroes->HeroFrontDetails));
}

void FightClubController::SaveDefense(const Battle::ButtonBattleParams& button, bool isNew) {
    Ids party = _formationData->TempPlayerParty;
    auto reenable = button.ReenableCallback;
    if (std::ranges::all_of(party, &std::string::empty)) {
        _signalManager->Fire(ShowPopupSignal("popup.fightclub_defense_empty"));
        return reenable();
    }
    Callback<const PlayerFightClubDataLoadedEvent&> saved{
        this, [this, reenable](const PlayerFightClubDataLoadedEvent& answer) {
            if (!answer.PlayerFightClub) {
                TellRefusal(*answer.Answer);
                return reenable();
            }
            _landing->QuickMenu = QuickMenu::FIGHTCLUB;
            Callback<> leave = On([this] { _battleManager->CancelBattle(); });
            _signalManager->Fire(ShowPopupSignal("popup.fightclub_team_saved", {},
                On([this, leave] { _signalManager->Fire(GlobalFadeOutSignal(leave)); })));
        }};
    int combatPoint = _formationData->GetTotalPlayerPartyRating();
    _data->ReturningPlayerAction = On(&FightClubController::PlayerRejoin);
    if (isNew)
        _data->Join(ActiveSeasonData->SeasonId, combatPoint, party, saved);
    else
        _data->UpdateFormation(ActiveSeasonData->SeasonId, combatPoint, party, saved);
}

void FightClubController::PlayerRejoin() {
    auto tier = _data->PlayerTier;  // none when the game was closed between the seasons
    if (!tier) tier = ReadJson<FightClubTierDataModel>(_settings->GetText(TierKey + _player->PlayerId()));
    _signalManager->Fire(FightClubPlayerReturningEvent(ActiveSeasonData, tier));
}

// ---- Opponents and tokens

void FightClubController::RefreshMatching() {
    auto list = GetItem<PlayerMatchingOpponents>(_data->PlayerFightClub);
    if (list && list->EligibleForRefreshAt && _clock->UtcNow() < *list->EligibleForRefreshAt) {
        double seconds = (*list->EligibleForRefreshAt - _clock->UtcNow()).TotalSeconds();
        _signalManager->Fire(
            ShowPopupSignal("popup.fightclub_wait_matching", {{"WaitMatchingSeconds", Format("{:.0f}", seconds)}}));
        return;
    }
    _signalManager->Fire(ShowChoicePopupSignal("popup.fightclub_find_opponents", {}, RefreshAction));
}

void FightClubController::RefillToken(const std::string& insufficientTexts) {
    if (!ActiveSeasonData || !_data->PlayerFightClub) return;
    auto arena = _data->GetArena(ActiveSeasonData->ArenaId);
    const RefillCost* refill = arena ? arena->RefillCost.get() : nullptr;
    int price = std::abs(GetCostAmount(refill, _data->PlayerFightClub.get()));
    if (_player->GetCurrency(CurrencyType::Premium) < price) {
        _signalManager->Fire(ShowInsufficientResourcePopupSignal(
            DepletableResource::FightClubToken, GoToStoreAction, insufficientTexts));
        return;
    }
    _signalManager->Fire(
        ShowSpendingNoticePopupSignal("popup.refill_fightclub_token", true, On(&FightClubController::Refill),
            {{"SpendAmount", std::to_string(price)},
                {"TokenAmount", std::to_string(refill && refill->Reward ? refill->Reward->Amount : 0)}}));
}

void FightClubController::Refill(Callback<> close) {
    _data->RefillCost(On([this, close](const FightClubRefillCostEvent* refilled) {
        if (refilled) _signalManager->Fire(*refilled);
        RefillAction();
        close();
        if (refilled) _signalManager->Fire(ShowPopupSignal("popup.fightclub_refill_token_success"));
    }),
        On([this](const BaseResponse& refusal) { TellRefusal(refusal); }));
}

void FightClubController::PeekOpponent(
    const MatchingOpponent& opponent, Callback<const FightClubPeekOpponentEvent&> done) {
    if (!_data->PlayerFightClub) return;
    _data->PeekOpponent(_data->PlayerFightClub, opponent, std::move(done),
        On([this](const BaseResponse& refusal) { TellRefusal(refusal, "popup.fightclub_player_not_found"); }));
}

// ---- A duel

void FightClubController::StartArenaBattle(std::shared_ptr<MatchingOpponent> opponent) {
    if (!_data->CanChallenge()) return RefillToken("");
    if (!opponent) return _signalManager->Fire(ShowPopupSignal("popup.fightclub_player_not_found"));
    if (!_data->PlayerFightClub) return;
    CurrentOpponent = opponent;
    _isChallenging = true;
    _data->Challenge(_data->PlayerFightClub, *opponent, On([this](const FightClubChallengeEvent& challenge) {
        if (!std::exchange(_isChallenging, false)) return;
        if (auto begun = dynamic_cast<const FightClubChallengeSuccessEvent*>(&challenge))
            InitiateBattle(*begun);
        else
            TellRefusal(*challenge.Answer, "popup.fightclub_unable_challenge");
    }));
}

bool FightClubController::IsEquipmentIgnored() const {
    return ActiveSeasonData && IsIgnoreEquipment(_data->GetArena(ActiveSeasonData->ArenaId).get());
}

void FightClubController::InitiateBattle(const FightClubChallengeSuccessEvent& challenge) {
    if (std::ranges::none_of(challenge.OpponentParty, IsSomebody, &HeroPossession::HeroId))
        return _signalManager->Fire(ShowPopupSignal("popup.fightclub_empty_opponent_roster"));
    CurrentBattle = std::make_shared<ArenaFightBattleInfo>(
        challenge.Seed, On(&FightClubController::OnBattleConfirm), On(&FightClubController::OnBattleStart));
    OpponentParty = challenge.OpponentParty;
    auto visuals = std::make_shared<Battle::BattleZiviVisualInfo>(_playerHeroes->HeroFrontDetails);
    if (!FillEnemySide(challenge, *visuals))  // the duel couldn't be won, and would take a token
        return _signalManager->Fire(ShowPopupSignal("popup.unknown_zivi"));
    _timeMarker->Mark(FightClubConstants::OpenBattle);
    // Whoever has fought before begins with that party, and the first time with his guard.
    if (auto last = GetItem<PlayerAttackFormation>(_data->PlayerFightClub))
        _playerMemory->SetPartyMember(BattleType::Arena, GetRosterIds(last->Formation));
    _battleManager->TeamPreset = nullptr;
    _battleManager->OpenBattle(CurrentBattle,
        {.BattleType = BattleType::Arena,
            .ReturnScreen = "Main",
            .OnBattleDone = On(&FightClubController::OnBattleDone),
            .OnBattleWon = On(&FightClubController::OnBattleWon),
            .OnBattleLost = On(&FightClubController::OnBattleLose),
            .OnBattleBegin = On(&FightClubController::OnBattleBegin)},
        Battle::BattleBackgroundInfo(Battle::StageName::Arena), visuals);
    _landing->QuickMenu = QuickMenu::FIGHTCLUB;
}

bool FightClubController::FillEnemySide(
    const FightClubChallengeSuccessEvent& challenge, Battle::BattleZiviVisualInfo& visuals) {
    for (size_t place = 0; place < std::min<size_t>(6, challenge.OpponentParty.size()); ++place) {
        const auto& member = challenge.OpponentParty[place];
        if (!IsSomebody(member->HeroId)) continue;
        auto hero = Hero::BuildTeamHero(*_builder, *member, challenge.OpponentMudras, IsEquipmentIgnored());
        if (!hero.Detail) return false;
        int slot = static_cast<int>(place);
        CurrentBattle->AddRightSide(hero.Detail.get(), slot, hero.Condition, hero.Multiplier);
        if (!hero.RosterId.empty()) visuals.AddBattleParticipantVisualId(slot + 6, hero.RosterId, hero.VisualAssetId);
    }
    return true;
}

std::string FightClubController::GetOpponentRosterId(int place) const {
    size_t at = static_cast<size_t>(place);
    auto hero = at < OpponentParty.size() ? dynamic_cast<const HeroRosterData*>(OpponentParty[at].get()) : nullptr;
    return hero ? hero->RosterId : "";
}

bool FightClubController::IsFoughtBare() const {
    const auto& battle = _battleManager->CurrentBattleInfo();
    return battle && (battle == CurrentBattle || battle == _selection) && IsEquipmentIgnored();
}

void FightClubController::OnBattleBegin() {
    if (auto loading = _timeMarker->GetDurationUntil(FightClubConstants::OpenBattle, {}, true))
        _signalManager->Fire(FightClubBattleEnterEvent(*loading));
}

// The fight begins when both sides have been seen. Until the server has taken the party, nothing has happened. The game
// may be over before its answer comes.
void FightClubController::OnBattleConfirm(const Battle::ButtonBattleParams& button) {
    Ids party = _formationData->TempPlayerParty;
    int power = _formationData->GetTotalPlayerPartyRating();
    auto held = _data->PlayerFightClub;
    _settings->SetText(
        DuelKey, WriteJson(BegunDuel{held->PlayerId, held->SeasonId,
                     GetPlayerName(GetItem<PlayerNameItem>(CurrentOpponent).get(), CurrentOpponent->PlayerId),
                     held->LadderPoint, _player->GetItemCount("ART")}));
    _settings->Flush();
    _data->UpdateLastPartyHeroes(_formationData->GetHeroDetails());
    _data->ConfirmBattle(ActiveSeasonData->SeasonId, power, party,
        On([this, button, party, power, held](const PlayerFightClubDataLoadedEvent& confirmed) {
            if (confirmed.PlayerFightClub) return ShowVersus(button, party);
            if (confirmed.IsSuccess()) return ReloadRecord(held, power, On([=, this] { ShowVersus(button, party); }));
            // A refusal that ends the game may follow a lost yes: the next visit finds out.
            if (!HasPopupOfItsOwn(*confirmed.Answer)) _settings->Delete(DuelKey);
            TellRefusal(*confirmed.Answer);
            button.ReenableCallback();
        }));
}

// The server has taken the party, but told nothing of the player, and the duel can't be counted without his record. To
// load it as at the entrance would give the duel up. If that is refused as well, the old one will do.
void FightClubController::ReloadRecord(FightClubDataManager::Record old, int power, Callback<> done) {
    _data->PlayerFightClub = old;
    _data->UpdatePlayerInfo(On([this, old, power, done](const PlayerFightClubDataLoadedEvent&) {
        if (!_data->PlayerFightClub) _data->PlayerFightClub = old;
        if (auto shown = GetItem<PlayerCombatPoint>(_data->PlayerFightClub)) shown->Point = power;
        done();
    }));
}

void FightClubController::ShowVersus(const Battle::ButtonBattleParams& button, const Ids& party) {
    if (auto duel = ReadJson<BegunDuel>(_settings->GetText(DuelKey, "{}"))) {
        duel->Tokens = 0;
        _settings->SetText(DuelKey, WriteJson(*duel));
        _settings->Flush();
    }
    LastTierUpdate = GetItem<LastTierUpTime>(_data->PlayerFightClub);
    if (!button.UiHandler) return;  // the battle's scene is gone
    if (auto* again = button.UiHandler->DisplayDefeatHandler()->ChangeFormationButton())
        again->Object().SetActive(false);
    UiBackgroundHandler* overlay = _uiLayers->GetUiBackgroundHandler(UiLayer::Overlay);
    auto& versus = *_layouts->Build("league/versus", overlay->Object())->Get<FightClubVersusUiHandler>();
    versus.SetUiBackgroundHandler(overlay);
    versus.SetPlayerData(_data->PlayerFightClub);
    versus.SetOpponentData(CurrentOpponent);
    HeroParty ours;
    for (const auto& hero : _playerHeroes->HeroRosters())
        if (std::ranges::count(party, hero->RosterId)) ours.push_back(hero);
    versus.SetPlayerCharacters(ours);
    versus.SetOpponenetCharacters(OpponentParty);
    versus.Show();
    versus.SetOnHideAction(On([button] { button.DefaultAction(button.ReenableCallback); }));
}

void FightClubController::OnBattleStart(Callback<> startBattle) {
    if (IsEquipmentIgnored())
        for (size_t slot = 0; slot < _formationData->TempPlayerParty.size(); ++slot) {
            auto owned = _playerHeroes->HeroRosterDictionary.ValueOr(_formationData->TempPlayerParty[slot], nullptr);
            auto bare = owned ? _builder->Build(owned->HeroId, owned->Level) : nullptr;
            if (bare) CurrentBattle->AddLeftSide(bare.get(), static_cast<int>(slot));
        }
    startBattle();
}

// ---- Its result

void FightClubController::OnBattleWon(const Battle::BattleConfirmResult& result, Battle::ShowRewardCallback callback) {
    Report(
        true, result.BattleSeed, result.SkillInputs.value_or(std::vector<std::vector<int32_t>>()), On([this, callback] {
            int increase = PointIncrease ? PointIncrease->Increase : 0;
            callback({std::make_shared<FightClubLadderRewardItem>(increase)});
        }));
}

void FightClubController::OnBattleLose(Callback<> callback) { Report(false, 0, {}, std::move(callback)); }

void FightClubController::Report(bool won, int seed, const std::vector<std::vector<int32_t>>& casts, Callback<> done) {
    PointIncrease.reset();
    if (!_data->PlayerFightClub || !CurrentOpponent) return done();
    if (auto duel = ReadJson<BegunDuel>(_settings->GetText(DuelKey, "{}"))) {
        duel->IsFought = true;
        _settings->SetText(DuelKey, WriteJson(*duel));
    }
    _data->SendBattleResult(won, seed, _data->PlayerFightClub, CurrentOpponent, casts,
        On([this, done](const FightClubBattleResultEvent* result) {
            if (result) {
                _settings->Delete(DuelKey);
                TakeResult(*result);
            }
            done();
        }));
}

void FightClubController::TakeResult(const FightClubBattleResultEvent& result) {
    if (result.LadderIncrease) {
        int before = _data->PlayerFightClub ? _data->PlayerFightClub->LadderPoint : 0;
        PointIncrease = {before, before + *result.LadderIncrease, *result.LadderIncrease};
        if (result.TierIncrease.value_or(0) > 0) PointIncrease->NewTier = _data->PlayerTier;
    }
    if (result.TierIncrease.value_or(0) > 0 && LastTierUpdate && result.LastTierUpdate)
        _signalManager->Fire(FightClubPlayerTierIncreaseEvent(
            ActiveSeasonData, _data->PlayerTier, *result.LastTierUpdate - LastTierUpdate->Date));
    _signalManager->Fire(result);
}

void FightClubController::OnBattleDone(Callback<> callback) {
    CurrentOpponent = nullptr;
    callback();
}

}  // namespace ZVK
