#include "data/tutorial/TutorialPresets.h"

#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"

namespace ZVK {

void Dialogue::Initialize(std::string_view tutorialName, size_t index) {
    RootPrefix = ToUpper(tutorialName);
    std::replace(RootPrefix.begin(), RootPrefix.end(), ' ', '_');
    RootPrefix += '_' + std::to_string(index);
}

std::string Dialogue::GetDialogue() const { return Localize(StringType, RootPrefix + "_DIALOGUE", Text); }

void TutorialDataPreset::Initialize() const {
    auto initialize = [](const TutorialData* tutorial) {
        if (!tutorial || !tutorial->TutorialSequence) return;
        auto& steps = tutorial->TutorialSequence->Dialogues;
        for (size_t i = 0; i < steps.size(); ++i) steps[i]->Initialize(tutorial->Name, i);
    };
    for (const auto& tutorial : TutorialDatas) initialize(tutorial.get());
    initialize(SpecialTriggerTutorialData.get());
}

std::shared_ptr<TutorialData> TutorialDataPreset::GetTutorialDatas(size_t index) const {
    return index < TutorialDatas.size() ? TutorialDatas[index] : nullptr;
}

size_t TutorialDataPreset::GetTutorialDatasIndex(int32_t chapter, int32_t segment) const {
    for (size_t i = 0; i < TutorialDatas.size(); ++i)
        if (TutorialDatas[i]->TutorialChapter == chapter && TutorialDatas[i]->TutorialSegment == segment) return i;
    return 0;
}

bool TutorialDataPreset::IsTriggered(size_t index, int32_t chapter, int32_t segment, std::string_view scene) const {
    auto tutorial = GetTutorialDatas(index);
    return tutorial && ToUpper(scene) == NameOf(tutorial->TutorialLocation) && tutorial->IsReached({chapter, segment});
}

bool TutorialDataPreset::IsHiddenTutorialTriggered(
    size_t index, int32_t chapter, int32_t segment, std::string_view scene) const {
    auto tutorial = GetTutorialDatas(index);
    return tutorial && ToUpper(scene) == "BATTLE" && tutorial->IsReached({chapter, segment});
}

}  // namespace ZVK
