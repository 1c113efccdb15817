#pragma once

#include "views/popups/InfoPopups.h"

namespace Engine {
class Image;
class Pictures;
}  // namespace Engine

namespace ZVK {

class LocalizationObject;

namespace Skill {
struct SkillFrontData;
}

// Explains a skill, and what a locked one waits for.
class SkillInfoPopupView : public InfoPopupUiHandler {
    COMPONENT(SkillInfoPopupView, InfoPopupUiHandler)
public:
    // `unlockedRank` is the hero's rank that unlocks it.
    void ShowSkillInfoPopup(const Skill::SkillFrontData& skill, bool isUnlocked, int unlockedRank);

protected:
    void OnDisable() override;

private:
    Ref<Text> _skillName, _skillDescriptionText;
    Ref<Image> _skillIcon;
    Ref<LocalizationObject> _skillUnlockInfoText;  // with the tag "[unlockedRank]"
    Inject<Pictures> _pictures;
};

// One skill of a hero, from "heroes/skill". A tap explains it.
class SkillSlotView : public Component {
    COMPONENT(SkillSlotView, Component)
public:
    void Show(const Skill::SkillFrontData& skill, bool isUnlocked, int unlockedRank);

private:
    Ref<Image> _icon;
    Ref<SceneObject> _unlocked, _locked;
    Ref<Text> _name;
    Ref<LocalizationObject> _rank;  // of a locked one
    Ref<Button> _openSkill;
    Inject<SkillInfoPopupView> _popup;
    Inject<Pictures> _pictures;
};

}  // namespace ZVK
