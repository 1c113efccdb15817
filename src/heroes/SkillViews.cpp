#include "heroes/SkillViews.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/LocalizationObject.h"
#include "foundation/RecordTexts.h"
#include "foundation/StringExtensions.h"
#include "records/SkillDefinitions.h"

namespace ZVK {

DEFINE_COMPONENT(
    SkillInfoPopupView, FIELDS(_skillName, _skillDescriptionText, _skillIcon, _skillUnlockInfoText), EVENTS())

namespace {

void ShowIcon(Image& image, Pictures& pictures, const Skill::SkillFrontData& skill) {
    image.Shown = skill.SkillIcon.empty() ? nullptr : pictures.Get(skill.SkillIcon);
    image.SetEnabled(image.Shown != nullptr);
}

// A skill's figures stand in round brackets, and nothing else does.
std::string WithQuietFigures(std::string description) {
    ReplaceAll(description, "(", "<color=#8A5A30>(");  // the theme's "ink muted"
    ReplaceAll(description, ")", ")</color>");
    return description;
}

}  // namespace

void SkillInfoPopupView::ShowSkillInfoPopup(const Skill::SkillFrontData& skill, bool isUnlocked, int unlockedRank) {
    _signalManager->Fire(ButtonClickedSignal("skill_opened"));
    Show();
    _skillName->SetValue(GetName(skill));
    _skillDescriptionText->SetValue(WithQuietFigures(GetDescription(skill)));
    ShowIcon(*_skillIcon, *_pictures, skill);
    _skillUnlockInfoText->Object().SetActive(!isUnlocked);
    _skillUnlockInfoText->SetTagValue("[unlockedRank]", std::to_string(unlockedRank));
}

void SkillInfoPopupView::OnDisable() {
    InfoPopupUiHandler::OnDisable();
    _signalManager->Fire(ButtonClickedSignal("skill_closed"));
}

DEFINE_COMPONENT(SkillSlotView, FIELDS(_icon, _unlocked, _locked, _name, _rank, _openSkill), EVENTS())

void SkillSlotView::Show(const Skill::SkillFrontData& skill, bool isUnlocked, int unlockedRank) {
    constexpr float lockedOpacity = 50 / 255.f;
    ShowIcon(*_icon, *_pictures, skill);
    _icon->Tint = {1, 1, 1, isUnlocked ? 1 : lockedOpacity};
    _unlocked->SetActive(isUnlocked);
    _locked->SetActive(!isUnlocked);
    _name->SetValue(GetName(skill));
    _rank->SetTagValue("[rank]", std::to_string(unlockedRank));
    _openSkill->Clicked.Set(
        On([this, &skill, isUnlocked, unlockedRank] { _popup->ShowSkillInfoPopup(skill, isUnlocked, unlockedRank); }));
}

}  // namespace ZVK
