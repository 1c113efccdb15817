#include "battle/view/BattleBarManager.h"

#include "battle/view/BattleAvatar.h"
#include "battle/view/BattleBuffManager.h"
#include "battle/view/BattleViewHeroState.h"
#include "battle/view/SkillDisplayManager.h"
#include "battle/view/WorldPin.h"
#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/Time.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ProgressBar.h"

namespace ZVK::Battle {

namespace {
constexpr float WaitTime = 0.5f;  // before lost health leaves
constexpr float BarSpeedHealth = 10, BarSpeedEnergy = 35;
constexpr float Epsilon = 0.01f;
constexpr float SecondsShown = 4;  // after the last change
constexpr float FadeSeconds = 0.15f;

void MoveTowards(ProgressBar& bar, float value, float share) {
    float missing = (value - bar.Value()) * std::max(0.f, 1 - share);
    bar.SetValue(std::abs(missing) < Epsilon ? value : value - missing);
}

// Two skills in a row hide them again at once, and they would flash between them.
void Show(SceneObject& part, bool isActive) {
    if (isActive && !part.IsActive()) part.Opacity = 0;
    part.SetActive(isActive);
}
}  // namespace

DEFINE_COMPONENT(BuffStatusContainer, FIELDS(_grounds, _icons, _overflow), EVENTS())

void BuffStatusContainer::Show(const std::vector<Sprite>& icons, const Sprite& ground) {
    for (size_t i = 0; i < _icons.size(); ++i) {
        _grounds[i]->Object().SetActive(i < icons.size());
        if (i >= icons.size()) continue;
        _grounds[i]->Shown = ground;
        _icons[i]->Shown = icons[i];
    }
    _overflow->SetActive(icons.size() > _icons.size());
}

DEFINE_COMPONENT(BattleBarHandler,
    FIELDS(_barContainer, _buffContainer, _damageSlider, _healthSlider, _energySlider, _allyBackgrounds,
        _enemyBackgrounds, _bossBackgrounds, _buffStatusContainer, _timeBuffSwitchedAllowed),
    EVENTS())

void BattleBarHandler::Init(BattleAvatar& avatar) {
    _targetAvatar = &avatar;
    _avatarIndex = avatar.Idx;
    for (const auto& background : _allyBackgrounds) background->SetActive(IsPlayerSide(_avatarIndex));
    for (const auto& background : _enemyBackgrounds) background->SetActive(!IsPlayerSide(_avatarIndex));
    for (const auto& background : _bossBackgrounds) background->SetActive(false);
    ShowBuffs();
}

float BattleBarHandler::HealthRatio() const { return _healthSlider->Value(); }
float BattleBarHandler::EnergyRatio() const { return _energySlider->Value(); }
void BattleBarHandler::SetBarActive(bool isActive) { Show(*_barContainer, isActive); }
void BattleBarHandler::SetBuffActive(bool isActive) { Show(*_buffContainer, isActive); }

void BattleBarHandler::InitValue(float healthRatio, float energyRatio) {
    _damageSlider->SetValue(healthRatio);
    _healthSlider->SetValue(healthRatio);
    _energySlider->SetValue(energyRatio);
    _targetEnergy = EnergyRatio();
}

void BattleBarHandler::SetPoints(float healthRatio, float energyRatio) {
    if (healthRatio <= 0 && HealthRatio() <= 0) return;  // the fallen have nothing to show
    SetActive(true);
    if (HealthRatio() != healthRatio) _lastSetTime = _time->Now;
    _healthSlider->SetValue(healthRatio);
    _targetEnergy = std::clamp(energyRatio, 0.f, 1.f);
    bool isBehindName = _skillDisplayManager && _skillDisplayManager->IsPlayingAnimation();
    if (isBehindName) SetBarActive(false);
    _secondsLeft = isBehindName ? 0 : SecondsShown;
    ShowNextBuffs();
}

void BattleBarHandler::Update() {
    for (const auto& part : {_barContainer, _buffContainer})
        part->Opacity = std::min(1.f, part->Opacity + _time->UnscaledDelta / FadeSeconds);
    // The first ones fade in, too.
    if (std::ranges::all_of(_shownBuffs, [this](size_t at) { return _buffs[at].Icons.empty(); }))
        _buffContainer->Opacity = 0;
    if (_secondsLeft > 0 && _time->Scale > 0) {
        _secondsLeft -= _time->UnscaledDelta;
        if (_secondsLeft <= 0) SetBarActive(false);
    }
    if (_time->Now - _buffsShownSince > _timeBuffSwitchedAllowed) ShowNextBuffs();

    if (_time->Now - _lastSetTime >= WaitTime) {
        MoveTowards(*_damageSlider, HealthRatio(), _time->Delta * BarSpeedHealth);
        if (_damageSlider->Value() <= 0) SetBarActive(false);
    }
    MoveTowards(*_energySlider, _targetEnergy, _time->Delta * BarSpeedEnergy);
    if (_targetAvatar)
        Object().Get<WorldPin>()->PinTo(_targetAvatar->Object().WorldPosition() + _targetAvatar->HealthBarOffset);
}

// ---- Buffs

// The next three that there are, after the last one shown, round and round.
void BattleBarHandler::ShowNextBuffs() {
    _buffsShownSince = _time->Now;
    std::vector<size_t> next;
    size_t last = _shownBuffs.empty() ? _buffs.size() - 1 : _shownBuffs.back();
    for (size_t i = 1; i <= _buffs.size() && next.size() < 3; ++i) {
        size_t at = (last + i) % _buffs.size();
        if (!_buffs[at].Icons.empty()) next.push_back(at);
    }
    if (next.empty()) return;
    _shownBuffs = std::move(next);
    ShowBuffs();
}

void BattleBarHandler::ShowBuffs() {
    for (size_t i = 0; i < _buffStatusContainer.size(); ++i) {
        std::vector<Sprite> icons;
        Sprite ground;
        if (i < _shownBuffs.size()) {
            const ActiveBuff& buff = _buffs[_shownBuffs[i]];
            icons = buff.Icons;
            ground =
                buff.Other ? _battleBuffManager->GetGround(*buff.Other) : _battleBuffManager->GetBuffGround(buff.Type);
            if (IsCrowdControl(buff.Type) && icons.size() > 1) icons.resize(1);
        }
        _buffStatusContainer[i]->Show(icons, ground);
    }
}

void BattleBarHandler::AddBuffStatus(BuffEffectType buff) {
    Sprite icon = _battleBuffManager->GetBuffIcon(buff);
    if (!icon) return Log::Error("{} Buff Icon Not Found In Battle Buff Manager", NameOf(buff));
    auto found = std::find_if(_buffs.begin(), _buffs.end(), [&](const auto& entry) { return entry.Type == buff; });
    if (found == _buffs.end()) found = _buffs.insert(found, {buff, {}});
    found->Icons.push_back(std::move(icon));
    if (_shownBuffs.size() < 3) ShowNextBuffs();
    ShowBuffs();
}

void BattleBarHandler::RemoveBuffStatus(BuffEffectType buff, int amount) {
    for (ActiveBuff& entry : _buffs)
        if (entry.Type == buff && !entry.Other)
            entry.Icons.resize(
                entry.Icons.size() - std::min(entry.Icons.size(), static_cast<size_t>(std::max(0, amount))));
    ShowBuffs();
}

void BattleBarHandler::ShowOtherBuffs(const std::vector<const BuffFrontData*>& buffs) {
    for (ActiveBuff& entry : _buffs)
        if (entry.Other) entry.Icons.clear();
    for (const BuffFrontData* buff : buffs) {
        Sprite icon = buff->ShowInHandler ? _battleBuffManager->GetIcon(*buff) : nullptr;
        if (!icon) continue;
        auto found = std::find_if(_buffs.begin(), _buffs.end(), [&](const auto& entry) { return entry.Other == buff; });
        if (found == _buffs.end()) found = _buffs.insert(found, {buff->BuffEffectType, {}, buff});
        found->Icons.push_back(std::move(icon));
    }
    if (_shownBuffs.size() < 3) ShowNextBuffs();
    ShowBuffs();
}

void BattleBarHandler::OnDead() {
    for (ActiveBuff& buff : _buffs) buff.Icons.clear();
    ShowBuffs();
    SetActive(false);
}

// ---- All of them

DEFINE_COMPONENT(BattleBarManager, FIELDS(_template, _battleBarParent), EVENTS())

void BattleBarManager::Init(BattleViewHeroState& heroState, const PositionMarker::BattleAvatars& avatars) {
    for (const auto& avatar : avatars) {
        if (!avatar) continue;
        BattleBarHandler* bars = _layouts->Copy(*_template, *_battleBarParent);
        bars->Object().SetActive(true);
        bars->Init(*avatar);
        _battleBarHandlerList.push_back(bars);
    }
    heroState.OnAvatarPointsValueChanged.Add(On([this](int slot, int, int, float health, float energy) {
        if (auto* bars = Find(slot)) bars->SetPoints(health, energy);
    }));
    heroState.OnInitValue.Add(On([this](int slot, int, int, float health, float energy) {
        if (auto* bars = Find(slot)) bars->InitValue(health, energy);
    }));
    heroState.OnRemoveBuff.Add(On([this](int slot, BuffEffectType buff, int amount) {
        if (auto* bars = Find(slot)) bars->RemoveBuffStatus(buff, amount);
    }));
    heroState.OnOtherBuffsChanged.Add(On([this](int slot, const std::vector<const BuffFrontData*>& buffs) {
        if (auto* bars = Find(slot)) bars->ShowOtherBuffs(buffs);
    }));
    heroState.OnDead.Add(On([this](int slot) {
        if (auto* bars = Find(slot)) bars->OnDead();
    }));
}

BattleBarHandler* BattleBarManager::Find(int slot) const {
    for (const auto& bars : _battleBarHandlerList)
        if (bars && bars->AvatarIndex() == slot) return bars.get();
    return nullptr;
}

void BattleBarManager::AddBuffStatus(int slot, BuffEffectType buff) {
    if (BattleBarHandler* bars = Find(slot)) bars->AddBuffStatus(buff);
}

void BattleBarManager::HideBars() {
    for (const auto& bars : _battleBarHandlerList) bars->SetActive(false);
}

void BattleBarManager::ShowBuffs() {
    for (const auto& bars : _battleBarHandlerList) bars->SetBuffActive(true);
}

}  // namespace ZVK::Battle
