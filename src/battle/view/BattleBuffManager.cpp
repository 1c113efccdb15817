#include "battle/view/BattleBuffManager.h"

#include "battle/view/BattleNumberAnimHandler.h"
#include "battle/view/BattleNumberManager.h"
#include "battle/view/WorldPin.h"
#include "engine/Animator.h"
#include "engine/Layouts.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/RecordTexts.h"
#include "simulation/SkillDataLibrary.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(BattleBuffHandler, FIELDS(_animationStyle, _buffText, _buffIcon), EVENTS())

BattleNumberAnimHandler* BattleBuffHandler::AnimHandler() const { return Object().Get<BattleNumberAnimHandler>(); }

void BattleBuffHandler::Set(const BuffFrontData& buff, Sprite icon, Vector3 position) {
    _buffText->SetValue(GetBuffInfoText(buff));
    _buffIcon->Shown = std::move(icon);
    _presetPosition = position;
    _hasPresetState = true;
}

void BattleBuffHandler::Show() {
    if (!std::exchange(_hasPresetState, false)) return;
    Object().SetActive(true);
    auto* pin = Object().Get<WorldPin>();
    pin->PinTo(_presetPosition);
    _numbers->PutAboveOthers(*pin);
    AnimHandler()->StartAnimating();
    Object().Get<Animator>()->SetTrigger(NameOf(_animationStyle));
}

DEFINE_COMPONENT(BattleBuffManager, FIELDS(_preset, _battleBuffParent), EVENTS())

bool BattleBuffManager::IsBuffEffectExist(BuffEffectType buff) const {
    return _buffLibrary->GetBuffFrontDataByType(buff) != nullptr;
}

Sprite BattleBuffManager::GetBuffIcon(BuffEffectType buff) const {
    const BuffFrontData* data = _buffLibrary->GetBuffFrontDataByType(buff);
    return data ? GetIcon(*data) : nullptr;
}

Sprite BattleBuffManager::GetIcon(const BuffFrontData& buff) const {
    if (buff.Icon.empty()) return nullptr;
    bool isGood = buff.BuffType == Skill::BuffType::Buff || buff.BuffType == Skill::BuffType::StrongBuff;
    return _pictures->Get(_pictures->Has(buff.Icon) ? buff.Icon : isGood ? "buff-care" : "buff-harm");
}

Sprite BattleBuffManager::GetBuffGround(BuffEffectType buff) const {
    const BuffFrontData* data = _buffLibrary->GetBuffFrontDataByType(buff);
    return data ? GetGround(*data) : nullptr;
}

Sprite BattleBuffManager::GetGround(const BuffFrontData& buff) const {
    constexpr const char* Grounds[] = {"buff-care", "buff-harm", "buff-guard", "buff-curse"};  // by `BuffType`
    return _pictures->Get(Grounds[static_cast<size_t>(buff.BuffType)]);
}

BattleBuffHandler* BattleBuffManager::PresetBuff(BuffEffectType buff, Vector3 position) {
    if (buff == BuffEffectType::Empty) return nullptr;  // which several buffs share, so that nothing tells them apart
    const BuffFrontData* data = _buffLibrary->GetBuffFrontDataByType(buff);
    return data ? Preset(*data, position) : nullptr;
}

BattleBuffHandler* BattleBuffManager::Preset(const BuffFrontData& buff, Vector3 position) {
    Sprite icon = GetIcon(buff);
    if (!buff.ShowInHandler || GetBuffInfoText(buff).empty() || !icon) return nullptr;
    BattleBuffHandler* sign = nullptr;
    for (const auto& pooled : _battleBuffList)
        if (!pooled->Object().IsActive() && !pooled->HasPresetState()) sign = pooled.get();
    if (!sign) {
        sign = _layouts->Copy(*_preset, *_battleBuffParent);
        sign->Object().SetActive(false);
        _battleBuffList.push_back(sign);
    }
    sign->Set(buff, std::move(icon), position);
    return sign;
}

BattleNumberAnimHandler* BattleBuffManager::DisplayBuff(const BuffFrontData& buff, Vector3 position) {
    BattleBuffHandler* sign = Preset(buff, position);
    if (!sign) return nullptr;
    sign->Show();
    return sign->AnimHandler();
}

void BattleBuffManager::ShowPresetBuffInfo(BattleBuffHandler* sign) {
    if (sign) sign->Show();
}

}  // namespace ZVK::Battle
