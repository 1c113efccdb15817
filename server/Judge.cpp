#include "server/Judge.h"

#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/LentHeroes.h"
#include "data/heroes/TeamHero.h"
#include "data/items/ItemDataLibrary.h"
#include "engine/Json.h"
#include "foundation/RecordRules.h"
#include "records/SystemMessages.h"
#include "records/Teams.h"
#include "server/PlayerStore.h"
#include "server/Rental.h"
#include "simulation/BattleCatalogue.h"
#include "simulation/BattleGenerator.h"

#include <algorithm>

namespace Server {

using namespace ZVK::Battle;
using ZVK::Hero::HeroFrontDetail;

namespace {

constexpr int MaxTurns = 1000, MaxTries = 500;

// The client starts anew then: no second try could help.
[[noreturn]] void Refuse(const char* reason) { throw Refusal{ErrorCodes::InvalidBattle, reason}; }

std::shared_ptr<ZVK::Skill::SkillFrontData> ToDefinition(const Shared::SkillDataModel& row) {
    auto skill = std::make_shared<ZVK::Skill::SkillFrontData>();
    skill->SkillId = row.SkillId;
    skill->Type = row.Type;
    skill->SkillWaves = row.SkillWaves;
    skill->PermanentMods = row.PermanentMods;
    skill->TriggerChance = row.TriggerChance;
    skill->BehaviourScript = row.BehaviourScript;
    return skill;
}

std::shared_ptr<ZVK::Skill::BuffFrontData> ToDefinition(const Shared::BuffDataModel& row) {
    auto buff = std::make_shared<ZVK::Skill::BuffFrontData>();
    buff->BuffId = row.BuffId;
    buff->BuffType = row.BuffType;
    buff->StackType = row.StackType;
    buff->Duration = row.Duration;
    buff->BuffEffectType = row.BuffEffectType;
    buff->BehaviourScript = row.BehaviourScript;
    return buff;
}

struct HeroTable : ZVK::IHeroFrontLibrary {
    HeroTable(const std::string& presets, PlayerStore& store) : Catalogue(presets) {
        if (auto uploaded = Engine::ReadJson<InsertSkillMessage>(store.Definitions("skills")))
            for (const auto& skill : uploaded->Skills) Catalogue.SkillList.push_back(ToDefinition(*skill));
        if (auto uploaded = Engine::ReadJson<InsertBuffMessage>(store.Definitions("buffs")))
            for (const auto& buff : uploaded->Buffs) Catalogue.BuffList.push_back(ToDefinition(*buff));
        Catalogue.Skills.Load({Catalogue.SkillList});  // of equal ids the last counts
        Catalogue.Buffs.Load({Catalogue.BuffList});
    }
    BattleCatalogue Catalogue;

    const ZVK::Hero::HeroFrontData* TryGetHeroFrontData(std::string_view heroId) const override {
        auto found = std::ranges::find_if(
            Catalogue.HeroList, [heroId](const auto& hero) { return hero->HeroData.HeroId == heroId; });
        return found == Catalogue.HeroList.end() ? nullptr : found->get();
    }
};

// Heroes cast as reported, each when it stands next in its round's list. A hero with a further turn in the round may
// have kept its skill for that one, which no list tells: `choices` says at which of the chances it cast. Opponents cast
// as soon as they can, so a report that leaves one of their casts out isn't true.
class ReportedCasts : public IBattleInput {
public:
    ReportedCasts(const SkillInputs& casts, std::vector<bool>& choices) : _casts(casts), _choices(choices) {}

    bool IsSkillAvailable(int hero, int round) override {
        bool isNext = !IsRoundDone(round) && _casts[static_cast<size_t>(round)][_done] == hero;
        if (!IsPlayerSide(hero)) _isTrue &= isNext;
        if (!isNext || !IsPlayerSide(hero)) return isNext;
        if (_next == _choices.size()) _choices.push_back(true);
        return _choices[_next++];
    }
    void ResetInput(int) override { ++_done; }
    bool IsRoundDone(int round) const {
        size_t at = static_cast<size_t>(round);
        return at >= _casts.size() || _done == _casts[at].size();
    }
    void BeginRound() { _done = 0; }
    bool IsTrue() const { return _isTrue; }

private:
    const SkillInputs& _casts;
    std::vector<bool>& _choices;
    size_t _next = 0;
    size_t _done = 0;  // casts of this round
    bool _isTrue = true;
};

// Nothing, when the left side doesn't win with these casts.
std::optional<BattleResult> Win(const BattleInfo& battle, const SkillInputs& casts, std::vector<bool>& choices) {
    ReportedCasts input(casts, choices);
    BattleGeneratable course(battle, &input, BattleSettings());
    int round = 0;
    for (int turn = 0; turn < MaxTurns && !course.IsDone(); ++turn) {
        course.GenerateTurn();
        if (!input.IsTrue()) return {};
        if (course.DoneRound() == round) continue;
        if (!input.IsRoundDone(round++)) return {};
        input.BeginRound();
    }
    if (course.GetResult().Winner >= 0 || casts.size() != static_cast<size_t>(course.DoneRound())) return {};
    return course.GetResult();
}

// What the battle starts from counts more than what the hero brings along.
void Place(BattleInfo& battle, const HeroDetailStat& hero, size_t slot, const SideStart& start,
    std::optional<HeroInfoModifier> condition = {}, std::optional<HeroStatMultiplier> boost = {}) {
    if (const auto& goesOn = start.Conditions[slot % SideSize]) condition = goesOn;
    battle.Add(&hero, static_cast<int>(slot), condition, start.Boost ? start.Boost : boost);
}

bool HasFallen(const SideStart& start, size_t place) {
    return start.Conditions[place] && start.Conditions[place]->HealthRatio <= 0;
}

bool HasExtraTurns(const BattleInfo& battle) {
    for (int slot = 0; slot < SlotCount; ++slot)
        if (const HeroDetailStat* hero = battle.GetParticipant(slot))
            for (const BuffDataProperty& buff : *hero->BuffDataList)
                if (buff.BuffData->BuffEffectType == BuffEffectType::ExtraTurn) return true;
    return false;
}

}  // namespace

bool HasEnemies(const std::vector<std::shared_ptr<Shared::HeroNPC>>& enemies) {
    return std::ranges::any_of(enemies, Shared::IsSomebody, &Shared::HeroNPC::HeroId);
}

Judge::Judge(const Tables& tables, const std::string& presets, PlayerStore& store)
    : _container(std::make_shared<Engine::Container>()) {
    auto heroes = std::make_shared<HeroTable>(presets, store);
    _container->BindInstance<HeroTable, ZVK::IHeroFrontLibrary>(heroes);
    _container->BindInstance(std::shared_ptr<SkillDataLibrary>(heroes, &heroes->Catalogue.Skills));
    _container->BindInstance(std::shared_ptr<BuffDataLibrary>(heroes, &heroes->Catalogue.Buffs));
    _container->Bind<ZVK::Item::ItemDataLibrary>();
    _container->Bind<ZVK::Hero::FrontDetailEquiper>();
    _container->Bind<ZVK::Hero::FrontDetailBuilder>();
    auto& items = *_container->Find<ZVK::Item::ItemDataLibrary>();
    items.SetItems(tables.Items);
    items.SetSets(tables.EquipmentSets);
    _builder = _container->Find<ZVK::Hero::FrontDetailBuilder>();
}

void Judge::AddParty(BattleInfo& battle, const Call& call, const Shared::PlayerDataModel& player,
    const std::vector<std::string>& formation, const Shared::TeamPresetDataModel* team, const SideStart& start) const {
    // The seed in a team's settings is that of the first try only.
    const bool areOthersAllowed = !team || !ZVK::GetInfo<Shared::DisallowOwnPlayerHero>(team->Settings);
    if (formation.size() > SideSize) Refuse("A party has six heroes at most");
    for (size_t slot = 0; slot < formation.size(); ++slot) {
        const std::string& id = formation[slot];
        if (id.empty()) continue;
        if (std::ranges::count(formation, id) > 1) Refuse("A hero can't stand in two places");
        if (HasFallen(start, slot)) Refuse("The fallen can't fight");
        auto isGuest = [&](const auto& member) { return member->MemberId == id; };
        if (team)
            if (auto guest = std::ranges::find_if(team->Members, isGuest); guest != team->Members.end()) {
                auto detail = _builder->Build((*guest)->HeroId, (*guest)->Level);
                if (detail)
                    Place(battle, *detail->HeroDetail, slot, start,
                        HeroInfoModifier{(*guest)->HealthRatio, (*guest)->EnergyRatio},
                        HeroStatMultiplier{(*guest)->HealthModifier, (*guest)->AttackModifier});
                continue;
            }
        if (const Shared::PlayerBorrowedHeroItem* borrowed = FindBorrowed(call, id)) {
            auto guest = ZVK::ToRosterData(id, borrowed->Info);
            auto detail = guest ? _builder->Build(guest) : nullptr;
            if (!detail) Refuse("This hero can't fight here");
            Place(battle, *detail->HeroDetail, slot, start, HeroInfoModifier{guest->HealthRatio, guest->EnergyRatio},
                HeroStatMultiplier{guest->HealthModifier, guest->AttackModifier});
            continue;
        }
        auto owned = std::ranges::find(player.Heroes.Heroes, id, &Shared::HeroRosterData::RosterId);
        if (owned == player.Heroes.Heroes.end() || !areOthersAllowed) Refuse("This hero can't fight here");
        auto hero = ZVK::Hero::BuildTeamHero(*_builder, **owned, call.Notes().Mudras, false);
        if (!hero.Detail) Refuse("This hero can't fight here");
        Place(battle, *hero.Detail->HeroDetail, slot, start);
    }
}

void Judge::AddEnemies(
    BattleInfo& battle, const std::vector<std::shared_ptr<Shared::HeroNPC>>& enemies, const SideStart& start) const {
    for (size_t i = 0; i < std::min<size_t>(SideSize, enemies.size()); ++i) {
        const Shared::HeroNPC& enemy = *enemies[i];
        if (!Shared::IsSomebody(enemy.HeroId) || HasFallen(start, i)) continue;
        if (auto detail = _builder->Build(enemy.HeroId, enemy.Level))
            Place(battle, *detail->HeroDetail, i + SideSize, start, {},
                HeroStatMultiplier{enemy.HealthModifier, enemy.AttackModifier});
    }
}

void Judge::AddTeam(BattleInfo& battle, int first, const ClubTeam& team, bool ignoresEquipment) const {
    for (size_t i = 0; i < std::min<size_t>(SideSize, team.Heroes.size()); ++i) {
        auto hero = ZVK::Hero::BuildTeamHero(*_builder, *team.Heroes[i], team.Mudras, ignoresEquipment);
        if (hero.Detail)
            battle.Add(hero.Detail->HeroDetail.get(), first + static_cast<int>(i), hero.Condition, hero.Multiplier);
    }
}

bool Judge::IsWonByItself(const BattleInfo& battle) {
    BattleGeneratable course(battle, nullptr, BattleSettings());
    course.GenerateBattle();
    return course.GetResult().Winner < 0;
}

int Judge::Rating(const ClubTeam& team, bool ignoresEquipment) const {
    int rating = 0;
    for (const auto& member : team.Heroes) {
        auto hero = ZVK::Hero::BuildTeamHero(*_builder, *member, team.Mudras, ignoresEquipment);
        if (!hero.Detail) continue;
        const BattleStat& stat = hero.Detail->HeroDetail->BattleStat;
        rating += GetRatingMultiplied(stat.PrimaryStat, stat.Level, hero.Multiplier.value_or(HeroStatMultiplier()));
    }
    return rating;
}

BattleResult Judge::Confirm(const BattleInfo& battle, const std::optional<SkillInputs>& casts) {
    if (!casts) Refuse("This battle must be fought");
    const bool hasExtraTurns = HasExtraTurns(battle);
    std::vector<bool> choices;
    for (int tries = 0;; ++tries) {
        if (auto result = Win(battle, *casts, choices)) return *result;
        // Next, the last of those that cast waits for another turn.
        while (!choices.empty() && !choices.back()) choices.pop_back();
        if (!hasExtraTurns || choices.empty() || tries == MaxTries) Refuse("This battle wasn't won so");
        choices.back() = false;
    }
}

}  // namespace Server
