#include "battle/view/IncidentViewers.h"

#include "battle/view/BattlePlayerTimer.h"
#include "battle/view/BattleViewHeroState.h"
#include "battle/view/BattleViewTypes.h"
#include "simulation/BattleInfo.h"
#include "simulation/SkillDataLibrary.h"

namespace ZVK::Battle {

namespace {

bool Contains(const std::vector<BuffEffectType>& buffs, BuffEffectType buff) {
    return std::find(buffs.begin(), buffs.end(), buff) != buffs.end();
}

// Several buffs share `Empty`: that one of them has been told of says nothing of the others.
void AddOnce(std::vector<BuffEffectType>& buffs, const std::vector<BuffEffectType>& added) {
    for (BuffEffectType buff : added)
        if (buff != BuffEffectType::Empty && !Contains(buffs, buff)) buffs.push_back(buff);
}

// Whether a link of the same source, such as a critical hit, holds for the receiver too.
bool HasFlag(const ShownLink& shown, BattleIncidentType type) {
    for (const BattleIncidentChain* link = &shown.Incident; link; link = link->Chain)
        if (link->Type == type && link->Source == shown.Link.Source && shown.ValueOf(*link) != 0) return true;
    return false;
}

}  // namespace

// ---- What the viewers have in common

const BuffFrontData* BaseIncidentViewer::CheckSourceBuff(Id source) const {
    const SkillFrontData* skill = _skillLibrary->TryGetSkillFrontData(source);
    if (!skill) return _buffDataLibrary->TryGetBuffFrontData(source);
    const BuffFrontData* last = nullptr;
    for (const auto& wave : skill->SkillWaves)
        for (const auto& info : wave.BuffInfos)
            if (const BuffFrontData* buff = _buffDataLibrary->TryGetBuffFrontData(info.BuffId)) last = buff;
    return last;
}

BuffEffectType BaseIncidentViewer::CheckSourceBuffEffectType(Id source) const {
    const BuffFrontData* buff = CheckSourceBuff(source);
    return buff ? buff->BuffEffectType : BuffEffectType::Empty;
}

void BaseIncidentViewer::ApplyValue(const ShownLink& shown) const {
    IBattleAvatar* avatar = _stage->GetBattleAvatar(shown.Receiver());
    const HeroState* hero = _battleViewHeroState->GetHeroState(shown.Receiver());
    int value = shown.Value();
    if (!avatar || !hero || value == 0) return;
    auto buff = [&] { return CheckSourceBuffEffectType(shown.Link.Source); };
    switch (shown.Link.Type) {
        case BattleIncidentType::Damage: return avatar->AvatarTakesDamage(value);
        case BattleIncidentType::Kill: return avatar->AvatarTakesDamage(hero->CurrentTempHealthPoint);
        case BattleIncidentType::Heal: return avatar->AvatarHealed(value);
        case BattleIncidentType::AddEnergy: return avatar->EnergyPointChange(value);
        case BattleIncidentType::ReduceEnergy: return avatar->EnergyPointChange(-value);
        case BattleIncidentType::PutBuff: return _battleViewHeroState->PutBuff(shown.Receiver(), buff(), nullptr);
        case BattleIncidentType::RemoveBuff: return _battleViewHeroState->RemoveBuff(shown.Receiver(), buff(), value);
        default: return;
    }
}

Ref<IAnimating> BaseIncidentViewer::ShowNumber(const BattleNumber& number, int receiver) const {
    _timer->Reset();
    return _numberManager->ShowBattleNumber(number, _stage->GetBattleAvatarPosition(receiver));
}

void BaseIncidentViewer::ShowBuffVFX(Id buff, int receiver) const {
    const BuffFrontData* data = _buffDataLibrary->TryGetBuffFrontData(buff);
    if (!data) return;
    bool isGood = data->BuffType == BuffType::Buff || data->BuffType == BuffType::StrongBuff;
    _stage->ShowVFX(isGood ? GenericVFX::Buff : GenericVFX::Debuff, _stage->GetBattleAvatarPosition(receiver));
}

// ---- Numbers of damage and healing

Ref<IAnimating> BaseIncidentViewer::ShowValue(Playback& playback, const ShownLink& shown, const HitStyle& style,
    BattleNumber plain, std::initializer_list<BuffEffectType> inflictable) {
    int receiver = shown.Receiver();
    bool isHeal = plain.IncidentType == BattleIncidentType::Heal;
    plain.DamageOrHealIncident = true;
    if (shown.Value() != 0) plain.Value = GetProcessedValue(shown, style);

    Buffs buffs;  // that the number tells of: they land with the hit, or one of them acts
    if (style.OnHit) {
        buffs = ShowBuffsBehind(shown, inflictable);
    } else if (const BuffFrontData* acting = _buffDataLibrary->TryGetBuffFrontData(shown.Link.Source)) {
        if (acting->BuffEffectType != BuffEffectType::Empty) buffs = {acting->BuffEffectType};
    }

    Ref<IAnimating> label;
    auto show = [&](const BattleNumber& number) {
        if (isHeal && number.Value && number.Status != DamageStatus::Inflict)
            _stage->ShowVFX(BattleIncidentType::Heal, receiver);
        label = ShowNumber(number, receiver);
    };
    if (buffs.empty() && (plain.Value || isHeal)) show(plain);
    for (BuffEffectType buff : buffs) {
        BattleNumber number = plain;
        if (_numberManager->TryGetBuffEffectType(buff, true)) {
            number.BuffEffectType = buff;
            number.Status = style.OnHit ? DamageStatus::Inflict : DamageStatus::Active;
            show(number);
        } else if (plain.Value) {
            show(plain);
        }
    }
    if (style.OnHit) SetInflicted(playback, receiver, buffs);
    return label;
}

int BaseIncidentViewer::GetProcessedValue(const ShownLink& shown, const HitStyle& style) {
    int value = shown.Value();
    int& displayed = _totalDamageDisplayed[{&shown.Link, shown.ReceiverNum}];
    if (style.IsFinalHit) return std::max(value - displayed, 0);
    if (style.ValuePercent > 0 && style.ValuePercent < 1)
        value = static_cast<int>(std::floor(static_cast<float>(value) * style.ValuePercent));
    displayed += value;
    return value;
}

// Sparks for all buffs that are put behind the link.
BaseIncidentViewer::Buffs BaseIncidentViewer::ShowBuffsBehind(
    const ShownLink& shown, std::initializer_list<BuffEffectType> inflictable) const {
    Buffs found;
    for (const BattleIncidentChain* link = shown.Link.Chain; link; link = link->Chain) {
        if (link->Type != BattleIncidentType::PutBuff || shown.ValueOf(*link) == 0) continue;
        ShowBuffVFX(link->Source, shown.Receiver());
        BuffEffectType buff = CheckSourceBuffEffectType(link->Source);
        if (std::find(inflictable.begin(), inflictable.end(), buff) != inflictable.end()) found.push_back(buff);
    }
    return found;
}

void BaseIncidentViewer::SetInflicted(Playback& playback, int receiver, const Buffs& inflicted) const {
    AddOnce(playback.BuffsToIgnore, inflicted);
    if (IBattleAvatar* avatar = _stage->GetBattleAvatar(receiver)) avatar->AddBuffInflictedOnHit(inflicted);
    if (!playback.AppliesValues()) return;
    for (BuffEffectType buff : inflicted) _battleViewHeroState->PutBuff(receiver, buff, playback.CurrentSkill);
}

Ref<IAnimating> DamageIncidentViewer::Show(Playback& playback, const ShownLink& shown, const HitStyle& style) {
    BattleNumber number{
        .IncidentType = BattleIncidentType::Damage, .IsEffective = style.EffectiveOn.Contains(shown.Receiver())};
    if (style.OnHit) {
        number.IsCrit = HasFlag(shown, BattleIncidentType::Crit);
        number.IsBlock = HasFlag(shown, BattleIncidentType::Block);
        number.IsExtra = HasFlag(shown, BattleIncidentType::Extra);
    }
    Ref<IAnimating> label =
        ShowValue(playback, shown, style, number, {BuffEffectType::Burn, BuffEffectType::Venom, BuffEffectType::Bleed});
    if (!playback.AppliesValues()) return label;
    ApplyValue(shown);
    if (style.Attacker >= 0) {
        GiveEnergy(playback, style.Attacker, _battleSettings->EnergyPerAttack);
        GiveEnergy(playback, shown.Receiver(), _battleSettings->EnergyPerHit);
    }
    return label;
}

void DamageIncidentViewer::GiveEnergy(Playback& playback, int slot, int energy) const {
    if (playback.HasEnergy.Contains(slot)) return;
    playback.HasEnergy.Add(slot);
    if (IBattleAvatar* avatar = _stage->GetBattleAvatar(slot)) avatar->EnergyPointChange(energy);
}

Ref<IAnimating> HealIncidentViewer::Show(Playback& playback, const ShownLink& shown, const HitStyle& style) {
    Ref<IAnimating> label = ShowValue(playback, shown, style,
        {.IncidentType = BattleIncidentType::Heal, .BuffEffectType = BuffEffectType::Heal},
        {BuffEffectType::Regeneration});
    if (playback.AppliesValues()) ApplyValue(shown);
    return label;
}

// ---- Buffs

const BuffFrontData* PutBuffIncidentViewer::Put(Playback& playback, const ShownLink& shown) {
    int receiver = shown.Receiver();
    if (IBattleAvatar* avatar = _stage->GetBattleAvatar(receiver))
        AddOnce(playback.BuffsToIgnore, avatar->GetBuffInflictedOnHit());
    const BuffFrontData* buff = CheckSourceBuff(shown.Link.Source);
    if (shown.Value() == 0 || !buff) return nullptr;
    if (Contains(playback.BuffsToIgnore, buff->BuffEffectType)) {
        if (playback.AppliesValues()) _battleViewHeroState->PutFurtherBuff(receiver, buff->BuffEffectType);
        return nullptr;
    }
    ShowBuffVFX(shown.Link.Source, receiver);
    if (playback.AppliesValues()) _battleViewHeroState->PutBuff(receiver, buff->BuffEffectType, playback.CurrentSkill);
    return buff;
}

Ref<IAnimating> PutBuffIncidentViewer::Announce(const BuffFrontData& buff, int receiver) {
    if (_numberManager->TryGetBuffEffectType(buff.BuffEffectType, false))
        return ShowNumber({.IncidentType = BattleIncidentType::PutBuff,
                              .BuffEffectType = buff.BuffEffectType,
                              .Status = DamageStatus::Inflict},
            receiver);
    _timer->Reset();
    return _stage->DisplayBuff(buff, _stage->GetBattleAvatarPosition(receiver));
}

Ref<IAnimating> PutBuffIncidentViewer::Show(Playback& playback, const ShownLink& shown) {
    const BuffFrontData* buff = Put(playback, shown);
    return buff ? Announce(*buff, shown.Receiver()) : nullptr;
}

void RemoveBuffIncidentViewer::Show(const Playback& playback, const ShownLink& shown) {
    if (playback.AppliesValues()) ApplyValue(shown);
}

// ---- Energy

Ref<IAnimating> EnergyIncidentViewer::Show(const Playback& playback, const ShownLink& shown) {
    if (shown.Value() == 0) return nullptr;  // some skills tell of energy in waves that have none to give
    Ref<IAnimating> label = ShowNumber(
        {.IncidentType = shown.Link.Type, .Value = shown.Value(), .DamageOrHealIncident = true}, shown.Receiver());
    if (shown.Link.Type == BattleIncidentType::AddEnergy) _stage->ShowVFX(shown.Link.Type, shown.Receiver());
    if (playback.AppliesValues()) ApplyValue(shown);
    return label;
}

// ---- Passive skills

namespace {

// What set the passive off for this receiver: a buff that landed on it, too, or what happened to the passive's owner.
const BattleIncidentChain* FindCause(
    const SkillFrontData& passive, const BattleIncident& source, const ShownLink& shown) {
    const auto& buffs = passive.BuffSynergy;
    const auto& types = passive.IncidentSynergy;
    const Slots& struck = source.Receivers;
    auto place = static_cast<size_t>(std::find(struck.begin(), struck.end(), shown.Receiver()) - struck.begin());
    for (const BattleIncidentChain* link = &source; link; link = link->Chain) {
        bool isCause = buffs.empty() ? shown.Receiver() == shown.Incident.OwnerIdx &&
                                           std::find(types.begin(), types.end(), link->Type) != types.end()
                                     : link->Type == BattleIncidentType::PutBuff && link->ValueOf(place) != 0 &&
                                           std::find(buffs.begin(), buffs.end(), link->Source.Text()) != buffs.end();
        if (isCause) return link;
    }
    return nullptr;
}

}  // namespace

Ref<IAnimating> PassiveIncidentViewer::Show(
    Playback& playback, const ShownLink& shown, const BattleIncident* source, int previousReceiver) {
    const SkillFrontData* passive = _skillLibrary->TryGetSkillFrontData(shown.Link.Source);
    int receiver = shown.Receiver();
    IBattleAvatar* avatar = _stage->GetBattleAvatar(receiver);
    if (!source || !passive || !avatar || previousReceiver == receiver) return nullptr;
    const BattleIncidentChain* cause = FindCause(*passive, *source, shown);
    if (!cause) return nullptr;

    bool hasMore = false;
    Buffs buffs;
    for (const BattleIncidentChain* link = shown.Link.Chain; link; link = link->Chain) {
        if (shown.ValueOf(*link) == 0) continue;
        hasMore = true;
        BuffEffectType buff = CheckSourceBuffEffectType(link->Source);
        // The effect doesn't name those of no kind, so that they are told of by themselves.
        if (link->Type != BattleIncidentType::PutBuff || buff == BuffEffectType::Empty) continue;
        ShowBuffVFX(link->Source, receiver);
        AddOnce(buffs, {buff});
        if (playback.AppliesValues()) _battleViewHeroState->PutBuff(receiver, buff, playback.CurrentSkill);
    }
    if (!hasMore) return nullptr;
    _timer->Reset();
    AddOnce(playback.BuffsToIgnore, buffs);
    return avatar->SynergyStart(
        passive->BuffSynergy.empty() ? BuffEffectType::Empty : CheckSourceBuffEffectType(cause->Source), buffs,
        _stage->GetBattleAvatarPosition(receiver));
}

}  // namespace ZVK::Battle
