#include "battle/view/SkillDisplayManager.h"

#include "battle/view/BattleViewSettings.h"
#include "battle/view/TurnDisplayHandler.h"
#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Animator.h"
#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/Pictures.h"
#include "engine/SceneObject.h"
#include "engine/Tweens.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroups.h"
#include "engine/widgets/Text.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationManager.h"
#include "foundation/RecordTexts.h"

namespace ZVK::Battle {

namespace {

// The notices of a side make room for one more, or close up, without a jump.
void Rearrange(Tweens& tweens, SceneObject& side, const std::function<void()>& change) {
    std::vector<std::pair<SceneObject*, Vector3>> shown;
    for (const auto& notice : side.Children())
        if (notice->IsActive()) shown.emplace_back(notice.get(), notice->Position());
    change();
    if (auto* column = side.Get<Column>()) column->Rebuild();
    for (auto [notice, from] : shown) {
        Vector3 to = notice->Position();
        if (!notice->IsActive() || to == from) continue;
        notice->SetPosition(from);
        tweens.Kill(*notice);
        tweens.Move(*notice, to, 0.12f).Steady();
    }
}

}  // namespace

// ---- One notice

DEFINE_COMPONENT(BattleSkillNotificationHandler,
    FIELDS(_skillText, _turnHandler, _tooltipHeader, _tooltipLine, _headers, _lines), EVENTS(Hide))

void BattleSkillNotificationHandler::Init(bool usePauseBehaviour) {
    auto* animator = Object().Get<Animator>();
    if (!animator) return Log::Error("Animator Component not found!");
    animator->SetBool("IsTutorial", usePauseBehaviour);
    if (!_signalManager || std::exchange(_isListening, true)) return;
    _signalManager->Subscribe<ClearSkillPassive>(this, [this] { Hide(); });
}

void BattleSkillNotificationHandler::ShowSkillNotification(
    const std::string& skillName, int ownerSlot, Sprite heroIcon, Color sideColor, bool colorsRim, bool hidesItself) {
    Object().SetActive(true);
    bool isLeft = IsPlayerSide(ownerSlot);
    // The whole notice is mirrored on the right side, and its text back again.
    Vector3 scale{isLeft ? 1.f : -1.f, 1, 1};
    Object().SetScale(scale);
    _skillText->Object().SetScale(scale);
    _skillText->SetAlign(isLeft ? TextAlign::Left : TextAlign::Right);
    _skillText->SetValue(skillName);

    size_t side = isLeft ? 0 : 1;
    if (side < _headers.size() && _tooltipHeader) _tooltipHeader->Shown = _headers[side];
    if (side < _lines.size() && colorsRim)
        for (const auto& line : _tooltipLine) line->Shown = _lines[side];
    _turnHandler->Setup(ownerSlot, std::move(heroIcon), sideColor, colorsRim);
    if (auto* animator = Object().Get<Animator>()) animator->SetBool("Hide", hidesItself);
}

void BattleSkillNotificationHandler::HideSkillNotification() {
    if (auto* animator = Object().Get<Animator>(); animator && Object().IsActiveInHierarchy())
        animator->SetBool("Hide", true);
    else
        Hide();
}

void BattleSkillNotificationHandler::Hide() {
    Rearrange(*_tweens, *Object().Parent(), [this] { Object().SetActive(false); });
}

// ---- Behind the great name

DEFINE_COMPONENT(SkillBackEffectHandler, FIELDS(_isBackgroundEffectActive), EVENTS(Hide))

void SkillBackEffectHandler::DisplayBackgroundEffect() {
    Object().SetActive(_isBackgroundEffectActive);
    auto* animator = Object().Get<Animator>();
    if (_isBackgroundEffectActive && animator) animator->SetTrigger("Show");
}

void SkillBackEffectHandler::Hide() { Object().SetActive(false); }

// ---- All of them

DEFINE_COMPONENT(SkillDisplayManager,
    FIELDS(_animatorDynamicUi, _shoutBig, _shoutText, _activeSkillIconImage, _activeNotice, _passiveNotice,
        _allyPassiveNotificationParent, _enemyPassiveNotificationParent, _skillBgFxHandler),
    EVENTS())

void SkillDisplayManager::OnCreate() {
    _signalManager->Subscribe<ClearSkillPassive>(this, [this] { _isLessonGiven = true; });
}

void SkillDisplayManager::ShowZoomInSkillName(const SkillFrontData& skill) {
    _shoutBig->SetActive(true);
    _shoutText->SetValue(GetName(skill));
    _activeSkillIconImage->Shown = skill.SkillIcon.empty() ? nullptr : _pictures->Get(skill.SkillIcon);
    _animatorDynamicUi->SetTrigger("Shout_Start");
    _skillBgFxHandler->DisplayBackgroundEffect();
    _isPlayingAnimation = true;
}

void SkillDisplayManager::EndZoomInSkillName() {
    _animatorDynamicUi->SetTrigger("Shout_End");
    _skillBgFxHandler->Hide();
    _isPlayingAnimation = false;
}

void SkillDisplayManager::DisplayActiveSkillNotification(const std::string& skillName, int ownerSlot) {
    auto& notice = GetSkillNotificationHandler(_activeSkillNotificationPool, *_activeNotice);
    DisplaySkillNotification(skillName, ownerSlot, notice, false, false);
}

void SkillDisplayManager::DisplayPassiveSkillNotification(const std::string& skillName, int ownerSlot) {
    auto& notice = GetSkillNotificationHandler(_passiveSkillNotificationPool, *_passiveNotice);
    DisplaySkillNotification(skillName, ownerSlot, notice, true, true);
}

void SkillDisplayManager::HideActiveSkillNotification(int ownerSlot) {
    auto found = _staying.find(ownerSlot);
    if (found == _staying.end()) return;
    if (found->second) found->second->HideSkillNotification();
    _staying.erase(found);
}

// The tutorial tells of the first one, and clears it once.
bool SkillDisplayManager::WaitsForLesson(const std::string& skillName) const {
    return skillName == Localize("SKILL", "0692_NAME", "Swift Crit") && !_isLessonGiven && _tutorial &&
           _tutorial->IsTutorialInProgress() && _playerProgress->Place() == CampaignPlaces::ComboLesson;
}

BattleSkillNotificationHandler& SkillDisplayManager::GetSkillNotificationHandler(
    Pool& pool, BattleSkillNotificationHandler& original) {
    for (const auto& notice : pool)
        if (notice && !notice->Object().IsActive()) return *notice;
    auto* notice = _layouts->Copy(original, Object());
    pool.push_back(notice);
    return *notice;
}

void SkillDisplayManager::DisplaySkillNotification(const std::string& skillName, int ownerSlot,
    BattleSkillNotificationHandler& notice, bool colorsRim, bool hidesItself) {
    bool isLeft = IsPlayerSide(ownerSlot);
    auto staying = static_cast<size_t>(std::count_if(
        _staying.begin(), _staying.end(), [&](const auto& entry) { return IsPlayerSide(entry.first) == isLeft; }));
    SceneObject& side = isLeft ? *_allyPassiveNotificationParent : *_enemyPassiveNotificationParent;
    const auto& icons = _turnDisplay->HeroTurnIconDictionary();
    auto icon = icons.find(ownerSlot);
    _tweens->Kill(notice.Object());
    Rearrange(*_tweens, side, [&] {
        notice.Object().SetParent(side, false);
        notice.Object().SetSiblingIndex(staying);
        notice.ShowSkillNotification(skillName, ownerSlot, icon == icons.end() ? nullptr : icon->second,
            isLeft ? _viewSettings->PlayerColor : _viewSettings->EnemyColor, colorsRim, hidesItself);
    });
    notice.Init(WaitsForLesson(skillName));
    if (!hidesItself) _staying.try_emplace(ownerSlot, &notice);
}

}  // namespace ZVK::Battle
