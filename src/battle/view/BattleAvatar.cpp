#include "battle/view/BattleAvatar.h"

#include "battle/BattleVisuals.h"
#include "battle/IBattleManager.h"
#include "battle/view/ActorLight.h"
#include "battle/view/AvatarEffects.h"
#include "battle/view/BattleBarManager.h"
#include "battle/view/BattleUiHandler.h"
#include "battle/view/BattleVfxManager.h"
#include "battle/view/BattleViewSettings.h"
#include "battle/view/CharacterDisplayView.h"
#include "battle/view/EnemyDetailPopupInfoHandler.h"
#include "battle/view/FormationDragHandler.h"
#include "battle/view/PositionMarker.h"
#include "battle/view/SkillTriggerHandler.h"
#include "battle/view/VFXAnimationHandler.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/TriggerBox.h"
#include "engine/World.h"
#include "foundation/StringExtensions.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(BattleAvatar, FIELDS(_miniBossScale, _bossScale), EVENTS())

const Hero::HeroFrontData* BattleAvatar::HeroData() const { return _heroLibrary->TryGetHeroFrontData(HeroId); }

std::string BattleAvatar::HeroName() const {
    const Hero::HeroFrontData* hero = HeroData();
    return hero ? hero->HeroData.Name : "";
}

void BattleAvatar::OnSpawned(
    int index, const std::string& assetId, const std::string& heroId, OnAvatarCreated onCreated) {
    Idx = index;
    HeroId = heroId;
    if (_tapHandler) _tapHandler->HeroId = heroId;
    _onCreated = std::move(onCreated);
    SceneObject* place = _positionMarker ? _positionMarker->GetCharacterParent(index) : nullptr;
    if (place) Object().SetParent(*place, false);
    Object().SetPosition({});

    HeroLook look = assetId;
    if (assetId.empty()) look = HeroData();
    if (assetId.empty() && !HeroData()) return LoadFallback();
    _heroSprites->LoadBattleCharacter(
        &Object(), look, On(&BattleAvatar::OnLoaded), On([this](BundleError) { LoadFallback(); }));
}

void BattleAvatar::LoadFallback() {
    _heroSprites->LoadBattleCharacter(&Object(), std::string(), On(&BattleAvatar::OnLoaded),
        On([this](BundleError) { OnLoaded(_layouts->Build("battle/character", Object())); }));
}

void BattleAvatar::OnLoaded(SceneObject* model) {
    if (!model) return;
    model->SetScale({IsPlayerSide(Idx) ? 1.f : -1.f, 1, 1});
    model->Name = "Avatar " + HeroId + "-" + HeroName();
    _handler = model->Get<AvatarAnimHandler>();
    if (!_handler) return Log::Error("The figure of hero {} has no AvatarAnimHandler", HeroId);
    if (const Hero::HeroFrontData* hero = HeroData()) {
        _handler->SetupAvatarAnimHandler(hero->AuraVFX, hero->AttackVFX, hero->AttackHitVFX, hero->ProjectileVFX);
        _handler->FallEffect = hero->DeathVFX;
        if (!_handler->IdleSprite) Dress(*model, *hero);
    }
    if (IsShadow()) _handler->SpriteRenderer->Tint = _settings->ShadowTint;
    if (!model->Children().empty()) HealthBarOffset = model->Children().front()->Position();
    if (_isInBattle) _handler->Init(Idx);
    HangBossEffect();
    _onCreated(Idx, HeroId, this);
}

// The plain figure in the hero's picture and the light of its faction.
void BattleAvatar::Dress(SceneObject& model, const Hero::HeroFrontData& hero) {
    std::string picture = "hero/" + ToLower(hero.DefaultSkinAssetId) + "/stage";
    std::string faction = ToLower(NameOf(hero.HeroData.Faction));
    _handler->IdleSprite = _handler->AttackSprite = _pictures->Has(picture) ? _pictures->Get(picture) : nullptr;
    _handler->ChangeSpriteIdle();
    for (const char* half : {"back", "front"}) {
        SceneObject* ring = model.Find(half[0] == 'b' ? "RingBack" : "RingFront");
        std::string id = std::string("ring-") + half + "-" + faction;
        if (ring && _pictures->Has(id)) ring->Get<SpriteRenderer>()->Shown = _pictures->Get(id);
    }
}

bool BattleAvatar::IsShadow() const {
    return _battle && _settings && _battle->ZiviVisualInfo() && _battle->ZiviVisualInfo()->IsShadow(Idx);
}

void BattleAvatar::AddBox() {
    auto& box = Object().Add<TriggerBox>();
    box.Center = {0, 3, 0};
    box.Size = {4, 8, 4};
}

void BattleAvatar::InitBattle() {
    _isInBattle = true;
    AddBox();
    _skillTrigger = &Object().Add<SkillTriggerHandler>();
    if (_handler) _handler->Init(Idx);
}

void BattleAvatar::InitFormation(const std::string& selectionId, int partyIndex) {
    SelectionId = selectionId;
    Object().Name = selectionId + "_" + std::to_string(partyIndex);
    AddBox();
    Object().Add<FormationDragHandler>().Parent = Object().Parent();
}

void BattleAvatar::InitFormationEnemy(int positionIndex) {
    AddBox();
    _tapHandler = &Object().Add<FormationTapHandler>();
    _tapHandler->PositionIndex = positionIndex;
}

void BattleAvatar::InitParticipantType(Shared::NPCType participantType) {
    if (participantType == Shared::NPCType::Normal) return;
    Vector3 scale = participantType == Shared::NPCType::MiniBoss ? _miniBossScale : _bossScale;
    Object().SetScale(scale);
    Size = scale.Y;
    SceneObject* aura =
        _effects ? _effects->SpawnVFX(GenericVFX::BossAura, true, std::nullopt, BattleVfxManager::NoLifetime) : nullptr;
    _bossEffect = aura;
    HangBossEffect();
}

// On the figure itself, so that it fades together with it.
void BattleAvatar::HangBossEffect() {
    if (!_bossEffect || !_handler) return;
    _bossEffect->SetParent(_handler->Object(), false);
    _bossEffect->SetPosition({});
    _bossEffect->SetScale({1, 1, 1});
}

CharacterDisplayView* BattleAvatar::Portrait() const {
    return IsPlayerSide(Idx) && _battleUi ? _battleUi->GetCharacterDisplayView(Idx) : nullptr;
}

void BattleAvatar::DoAttack(Command command) {
    if (_light) _light->Follow(Idx);
    if (_handler)
        _handler->PlayAnimAttack(std::move(command));
    else
        command->ExecuteOnDone();
    if (CharacterDisplayView* portrait = Portrait()) portrait->PlayAnimAttack();
}

void BattleAvatar::DoAttackEnd() {
    if (_light) _light->Follow(-1);
    if (CharacterDisplayView* portrait = Portrait()) portrait->PlayAnimAttackEnd();
}

void BattleAvatar::Hit() {
    if (_handler) _handler->PlayAnimHit();
}

void BattleAvatar::Die() {
    if (std::exchange(IsDeath, true)) return;
    if (CharacterDisplayView* portrait = Portrait()) portrait->PlayAnimDead();
    if (_bossEffect) _bossEffect->SetActive(false);
    if (_handler) _handler->PlayAnimDeath();
    CheckSynergies();
}

void BattleAvatar::StandUp() {
    if (!std::exchange(IsDeath, false)) return;
    if (CharacterDisplayView* portrait = Portrait()) portrait->StandUp();
    if (_bossEffect) _bossEffect->SetActive(true);
    Object().SetActive(true);
    if (_handler) _handler->StandUp();
}

// ---- Buffs and effects

void BattleAvatar::OnPutBuff(BuffEffectType buff, const SkillFrontData* source) {
    if (_handler) _handler->Effects->AddBuffToAvatar(buff, source);
    if (_bars) _bars->AddBuffStatus(Idx, buff);
}

void BattleAvatar::OnRemoveBuff(BuffEffectType buff, int amount) {
    for (int i = 0; i < amount && _handler; ++i) _handler->Effects->RemoveBuffFromAvatar(buff);
    CheckSynergies();
}

std::vector<BuffEffectType> BattleAvatar::GetAllBuffsApplied() const {
    return _handler ? _handler->Effects->GetAllBuffsApplied() : std::vector<BuffEffectType>();
}

std::vector<BuffEffectType> BattleAvatar::GetCrowdControlBuffApplied() const {
    return _handler ? _handler->Effects->GetCrowdControlBuff() : std::vector<BuffEffectType>();
}

void BattleAvatar::ShowVFXOnAvatar(GenericVFX kind) {
    if (_handler) _handler->Effects->ShowGenericVFXOnAvatar(kind);
}

void BattleAvatar::RemoveVFXOnAvatar(GenericVFX kind) {
    if (_handler) _handler->Effects->RemoveGenericVFXOnAvatar(kind);
}

void BattleAvatar::AddSkillVFXOnAvatar(const SkillFrontData& skill, SceneObject* effect) {
    if (_handler) _handler->Effects->AddSkillVFXOnAvatar(skill, effect);
}

Ref<IAnimating> BattleAvatar::SynergyStart(
    BuffEffectType source, const std::vector<BuffEffectType>& synergyBuffs, Vector3 position) {
    _sourceSynergyBuffs.push_back(source);
    VFXAnimationHandler* effect = _handler ? _handler->Effects->SynergyStart() : nullptr;
    if (effect) effect->PresetBuff(synergyBuffs, position);
    CheckSynergies();  // one that no buff has set off, or whose buff is gone already, ends with this effect
    return effect;
}

void BattleAvatar::SynergyEnd() {
    if (_handler) _handler->Effects->SynergyStop();
}

void BattleAvatar::CheckSynergies() {
    size_t ended = std::erase_if(_sourceSynergyBuffs,
        [this](BuffEffectType buff) { return !_handler || !_handler->Effects->IsBuffActiveOnAvatar(buff); });
    if (ended > 0 && _sourceSynergyBuffs.empty()) SynergyEnd();
}

void BattleAvatar::OnAvatarEnabled() {
    if (!_handler) return;
    _handler->ResetHitState();
    _handler->Effects->OnAvatarEnabled();
}

void BattleAvatar::OnAvatarDisabled() {
    if (_handler) _handler->Effects->OnAvatarDisabled();
}

// ---- The staging of skills

void BattleAvatar::PlayOnAllySkillTransitionAnimation(
    OnAllySkillAnimationType animation, OnAllySkillTransitionType transition, Callback<> onDone, Callback<> onFailed) {
    if (!_handler) return onFailed();
    _handler->PlayOnAllySkillTransitionAnimation(animation, transition, std::move(onDone), std::move(onFailed));
}

void BattleAvatar::Test_MoveToPosition(bool isMovingForward, Vector3 finalPosition, Callback<> onDone) {
    if (!_handler) return onDone();
    _handler->MoveToPosition(isMovingForward, finalPosition, std::move(onDone));
}

void BattleAvatar::Test_MoveToPositionDefault(Callback<> onDone) {
    if (!_handler) return onDone();
    _handler->MoveToPositionDefault(std::move(onDone));
}

void BattleAvatar::Test_CastSkillStartAnimation() {
    if (_handler) _handler->PlayAnimSkillCastStart();
}

void BattleAvatar::SkillCastEnd() {
    if (_handler) _handler->PlayAnimSkillCastEnd();
}

void BattleAvatar::Test_PlaySkill(const BattleActionLog& actionLog, Command command, Callback<> onSkillAnimationDone) {
    _skillTrigger->Test_StartSkillAnimation(actionLog, std::move(command), std::move(onSkillAnimationDone));
}

void BattleAvatar::Test_CheckActionIncident(const BattleActionLog& actionLog, Command command, Callback<> onDone) {
    _skillTrigger->Test_CheckActionIncidents(actionLog, std::move(command), std::move(onDone));
}

void BattleAvatar::ResetBuffInflictedOnHit() { _skillTrigger->ResetBuffInflictedOnHitList(); }

void BattleAvatar::AddBuffInflictedOnHit(const std::vector<BuffEffectType>& buffs) {
    _skillTrigger->AddBuffInflictedOnHit(buffs);
}

const std::vector<BuffEffectType>& BattleAvatar::GetBuffInflictedOnHit() const {
    return _skillTrigger->GetBuffInflictedOnHit();
}

}  // namespace ZVK::Battle
