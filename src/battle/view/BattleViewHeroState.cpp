#include "battle/view/BattleViewHeroState.h"

#include "battle/FrontBattleInfo.h"
#include "battle/view/BattleViewTypes.h"
#include "simulation/BattleBuff.h"
#include "simulation/BattleGenerator.h"
#include "simulation/BattleState.h"
#include "simulation/SkillDataLibrary.h"

namespace ZVK::Battle {

void BattleViewHeroState::Init(const FrontBattleInfo& battleInfo) {
    ResetBattleHeroState();
    for (int slot = 0; slot < SlotCount; ++slot) {
        const HeroDetailStat* participant = battleInfo.GetParticipant(slot);
        if (!participant) continue;
        HeroState& hero = _heroStates[static_cast<size_t>(slot)].emplace();
        hero.Index = slot;
        hero.MaxHealthPoint = hero.HealthPoint = participant->BattleStat.PrimaryStat.Health;
        hero.EnergyPoint = _battleSettings->EnergyStarting;
        if (const auto& modifier = battleInfo.GetModifier(slot)) {
            hero.HealthPoint = static_cast<int>(modifier->HealthRatio * static_cast<float>(hero.MaxHealthPoint));
            hero.EnergyPoint = static_cast<int>(modifier->EnergyRatio * HeroState::MaxEnergyPoint);
        }
        hero.HealthLimit = hero.MaxHealthPoint;
        hero.CurrentTempHealthPoint = hero.HealthPoint;
        hero.CurrentTempEnergyPoint = hero.EnergyPoint;
    }
    for (auto& hero : _heroStates) {
        IBattleAvatar* avatar = hero ? _stage->GetBattleAvatar(hero->Index) : nullptr;
        if (!avatar) continue;
        Subscribe(*avatar);
        Raise(*hero, OnInitValue);
        if (hero->IsSkillReady()) avatar->ShowVFXOnAvatar(GenericVFX::FullEnergy);
    }
}

void BattleViewHeroState::Subscribe(IBattleAvatar& avatar) {
    avatar.OnTakesDamage.Add(On([this](int slot, int amount) {
        if (HeroState* hero = Find(slot)) SetTempHealthPoint(*hero, hero->CurrentTempHealthPoint - amount);
    }));
    avatar.OnHealed.Add(On([this](int slot, int amount) {
        HeroState* hero = Find(slot);
        if (!hero) return;
        int health = hero->CurrentTempHealthPoint, most = std::max({health, hero->HealthLimit, GetHealthLimit(*hero)});
        SetTempHealthPoint(*hero, std::min(health + amount, most));
    }));
    avatar.OnEnergyPointChanged.Add(On([this](int slot, int amount) {
        HeroState* hero = Find(slot);
        if (!hero) return;
        int energy = hero->CurrentTempEnergyPoint;
        SetTempEnergyPoint(*hero,
            energy + (amount < 0 ? std::max(amount, -energy) : std::min(amount, HeroState::MaxEnergyPoint - energy)));
    }));
    avatar.OnCastingSkill.Add(On([this](int slot) {
        if (HeroState* hero = Find(slot)) SetTempEnergyPoint(*hero, 0);
    }));
}

void BattleViewHeroState::Follow(const BattleGeneratable& battle) {
    _battle = battle.GetResult();
    _state = &battle.State();
}

void BattleViewHeroState::TakeOver() {
    if (!_battle) return;
    for (auto& hero : _heroStates) {
        if (!hero) continue;
        auto slot = static_cast<size_t>(hero->Index);
        int health = _battle->LastHealth[slot];
        bool isChanged = health != hero->CurrentTempHealthPoint;
        hero->CurrentTempHealthPoint = health;
        if (health > 0 && !hero->IsAlive) {
            Rise(*hero);
        } else if (health <= 0 && hero->IsAlive) {
            Fall(*hero);
        }
        if (isChanged) Raise(*hero, OnAvatarPointsValueChanged);
        hero->HealthLimit = GetHealthLimit(*hero);
        if (hero->IsAlive) TakeOverBuffs(*hero);
        SetTempEnergyPoint(*hero, _battle->LastEnergy[slot]);  // after buffs that lend some
    }
    UpdateHeroStatesPoint();
}

// A hit tells of each kind of buff once, however many it puts.
void BattleViewHeroState::TakeOverBuffs(HeroState& hero) {
    std::map<BuffEffectType, int> held;
    std::vector<const BuffFrontData*> others;
    for (const BattleBuff* buff : _state->BuffAll[static_cast<size_t>(hero.Index)])
        if (buff->Data().BuffEffectType != BuffEffectType::Empty)
            ++held[buff->Data().BuffEffectType];
        else if (const BuffFrontData* data = _buffLibrary->TryGetBuffFrontData(buff->BuffId()))
            others.push_back(data);
    if (others != hero.OtherBuffs) {
        hero.OtherBuffs = std::move(others);
        OnOtherBuffsChanged(hero.Index, hero.OtherBuffs);
    }
    for (auto [buff, count] : std::map(hero.ActiveBuffs))
        if (count > held[buff]) RemoveBuff(hero.Index, buff, count - held[buff]);
    for (auto [buff, count] : held)
        for (int i = hero.ActiveBuffs[buff]; i < count; ++i) PutBuff(hero.Index, buff, nullptr);
}

HeroState* BattleViewHeroState::Find(int index) {
    if (index < 0 || index >= SlotCount) return nullptr;
    auto& hero = _heroStates[static_cast<size_t>(index)];
    return hero ? &*hero : nullptr;
}

const HeroState* BattleViewHeroState::GetHeroState(int index) const {
    return const_cast<BattleViewHeroState*>(this)->Find(index);
}

bool BattleViewHeroState::CheckAliveAfterDamage(int index, int amount) const {
    const HeroState* hero = GetHeroState(index);
    return !hero || hero->CurrentTempHealthPoint > amount || IsAliveInBattle(*hero);
}

void BattleViewHeroState::UpdateHeroStatesPoint() {
    for (auto& hero : _heroStates) {
        if (!hero) continue;
        hero->HealthPoint = hero->CurrentTempHealthPoint;
        hero->EnergyPoint = hero->CurrentTempEnergyPoint;
    }
}

void BattleViewHeroState::ResetBattleHeroState() {
    _heroStates = {};
    _battle.reset();
    _state = nullptr;
}

// ---- Health and energy

// What the record says of a turn can be shown in another order than it happened, and a hero may fall and rise in it.
bool BattleViewHeroState::IsAliveInBattle(const HeroState& hero) const {
    return _battle && _battle->LastHealth[static_cast<size_t>(hero.Index)] > 0;
}

int BattleViewHeroState::GetHealthLimit(const HeroState& hero) const {
    return _state ? _state->BattleStats[static_cast<size_t>(hero.Index)].PrimaryStat.Health : hero.HealthLimit;
}

void BattleViewHeroState::Fall(HeroState& hero) {
    hero.IsAlive = false;
    hero.ActiveBuffs.clear();
    hero.OtherBuffs.clear();
    if (IBattleAvatar* avatar = _stage->GetBattleAvatar(hero.Index)) avatar->Die();
    OnDead(hero.Index);
}

void BattleViewHeroState::Rise(HeroState& hero) {
    hero.IsAlive = true;
    IBattleAvatar* avatar = _stage->GetBattleAvatar(hero.Index);
    if (!avatar) return;
    avatar->StandUp();
    if (hero.CurrentTempEnergyPoint >= HeroState::MaxEnergyPoint)
        avatar->ShowVFXOnAvatar(GenericVFX::FullEnergy);  // its fall has taken it away
}

void BattleViewHeroState::SetTempHealthPoint(HeroState& hero, int healthPoint) {
    if (healthPoint == hero.CurrentTempHealthPoint) return;
    bool isHurt = healthPoint < hero.CurrentTempHealthPoint;
    hero.CurrentTempHealthPoint = healthPoint;
    if (healthPoint <= 0 && !IsAliveInBattle(hero)) {
        Fall(hero);
    } else if (healthPoint > 0 && !hero.IsAlive && IsAliveInBattle(hero)) {
        Rise(hero);
    } else if (isHurt && healthPoint < hero.HealthPoint) {
        if (IBattleAvatar* avatar = _stage->GetBattleAvatar(hero.Index)) avatar->Hit();
    }
    Raise(hero, OnAvatarPointsValueChanged);
}

// Energy that is lent and taken back may leave its bounds for a while, as in the battle itself.
void BattleViewHeroState::SetTempEnergyPoint(HeroState& hero, int energyPoint) {
    if (energyPoint == hero.CurrentTempEnergyPoint) return;
    bool wasFull = hero.CurrentTempEnergyPoint >= HeroState::MaxEnergyPoint;
    bool isFull = energyPoint >= HeroState::MaxEnergyPoint;
    hero.CurrentTempEnergyPoint = energyPoint;
    IBattleAvatar* avatar = _stage->GetBattleAvatar(hero.Index);
    if (avatar && isFull && !wasFull && hero.IsAlive) avatar->ShowVFXOnAvatar(GenericVFX::FullEnergy);
    if (avatar && wasFull && !isFull) avatar->RemoveVFXOnAvatar(GenericVFX::FullEnergy);
    Raise(hero, OnAvatarPointsValueChanged);
}

void BattleViewHeroState::Raise(const HeroState& hero, PointUpdated& event) {
    // The bar of a hero that lives is never empty.
    int health = hero.IsAlive ? std::max(hero.CurrentTempHealthPoint, 1) : hero.CurrentTempHealthPoint;
    auto ratio = [](int value, int most) {
        return std::clamp(static_cast<float>(value) / static_cast<float>(std::max(most, 1)), 0.f, 1.f);
    };
    int energy = std::clamp(hero.CurrentTempEnergyPoint, 0, HeroState::MaxEnergyPoint);
    event(hero.Index, health, energy, ratio(health, hero.MaxHealthPoint), ratio(energy, HeroState::MaxEnergyPoint));
}

// ---- Buffs

void BattleViewHeroState::PutBuff(int index, BuffEffectType buff, const SkillFrontData* source) {
    const BuffFrontData* data = buff == BuffEffectType::Empty ? nullptr : _buffLibrary->GetBuffFrontDataByType(buff);
    HeroState* hero = Find(index);
    if (!data || !hero || !hero->IsAlive) return;
    int& count = hero->ActiveBuffs[buff];
    if (count != 0 && data->StackType != BuffStackType::Stack) return;
    ++count;
    if (buff == BuffEffectType::Virtue) LendEnergy(*hero);
    if (IBattleAvatar* avatar = _stage->GetBattleAvatar(index)) avatar->OnPutBuff(buff, source);
}

void BattleViewHeroState::PutFurtherBuff(int index, BuffEffectType buff) {
    HeroState* hero = Find(index);
    if (!hero || !_state) return;
    int held = 0;
    for (const BattleBuff* other : _state->BuffAll[static_cast<size_t>(index)])
        held += other->Data().BuffEffectType == buff;
    if (held > hero->ActiveBuffs[buff]) PutBuff(index, buff, nullptr);
}

// The record doesn't tell of it.
void BattleViewHeroState::LendEnergy(HeroState& hero) {
    if (!_state) return;
    for (const BattleBuff* buff : _state->BuffAll[static_cast<size_t>(hero.Index)])
        if (buff->Data().BuffEffectType == BuffEffectType::Virtue)
            hero.LentEnergy = static_cast<int>(buff->Power.Astral);
    SetTempEnergyPoint(hero, hero.CurrentTempEnergyPoint + hero.LentEnergy);
}

void BattleViewHeroState::RemoveBuff(int index, BuffEffectType buff, int amount) {
    HeroState* hero = Find(index);
    if (!hero) return;
    if (auto found = hero->ActiveBuffs.find(buff); found != hero->ActiveBuffs.end() && amount > 0)
        found->second = std::max(found->second - amount, 0);
    if (buff == BuffEffectType::Virtue && amount > 0)
        SetTempEnergyPoint(*hero, hero->CurrentTempEnergyPoint - std::exchange(hero->LentEnergy, 0));
    if (IBattleAvatar* avatar = _stage->GetBattleAvatar(index)) avatar->OnRemoveBuff(buff, amount);
    OnRemoveBuff(index, buff, amount);
}

}  // namespace ZVK::Battle
