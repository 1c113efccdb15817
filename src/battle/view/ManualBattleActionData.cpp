/*
 * Reads a lesson's step from JSON and turns it into the signal that ManualBattleAction carries
 * out. Read fills the record and gives its UI objects the prefix for their texts, then
 * GetActivitySignal picks the signal by the step's type, with helpers for fades and for showing or
 * hiding things. The callback travels inside the signal. Where the result is null the callback is
 * dropped uncalled, so the caller has to go on by itself.
 */
#include "battle/view/ManualBattleActionData.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"

namespace ZVK {

namespace {

// A vector of pointers to T doesn't convert to one of pointers to const T, so the list is built
// anew from the range. The objects themselves stay shared with the step.
template <class T>
SharedList<T> AsConst(const std::vector<std::shared_ptr<T>>& objects) {
    return {objects.begin(), objects.end()};
}

// The callback goes into the inner fade signal and not into the wrapper, which the receiver merely
// opens to fire what is inside. Each state reads its own fields: BlackOut with IsBlockFadeIn true
// and FadeDelayTime 2 gives GlobalBlackOutSignal(true, 2, done), while FadeOut uses neither flag
// nor delay.
std::shared_ptr<const ISignal> MakeFade(const ManualBattleActionData& step, Callback<> done) {
    std::shared_ptr<const ISignal> fade;
    switch (step.GlobalFadeState) {
        case BattleActionGlobalFadeState::None: return nullptr;
        case BattleActionGlobalFadeState::FadeIn:
            fade = std::make_shared<GlobalFadeInSignal>(step.IsForceFadeIn, step.FadeDelayTime, done);
            break;
        case BattleActionGlobalFadeState::FadeOut: fade = std::make_shared<GlobalFadeOutSignal>(done); break;
        case BattleActionGlobalFadeState::BlackOut:
            fade = std::make_shared<GlobalBlackOutSignal>(step.IsBlockFadeIn, step.FadeDelayTime, done);
            break;
    }
    return std::make_shared<BattleGlobalFadeStateSignal>(fade);
}

// One flag serves all kinds, so a step either shows everything it lists or hides it. Characters
// and power tags share the same list of slots.
std::shared_ptr<const ISignal> MakeActiveState(const ManualBattleActionData& step, Callback<> done) {
    bool isActive = step.BattleElementActiveState;
    const auto& slots = step.BattleCharacterIndexActiveStateList;
    switch (step.BattleElementType) {
        case BattleElementType::None: return nullptr;
        case BattleElementType::UI:
            return std::make_shared<BattleUISetActiveStateSignal>(
                step.BattleElementUIType, isActive, step.BattleUIUseFadeTransition, done);
        case BattleElementType::BattleCharacter:
            return std::make_shared<BattleCharacterSetActiveStateSignal>(slots, isActive, done);
        case BattleElementType::BattleCharacterPowerTag:
            return std::make_shared<BattleCharacterPowerSignifierSetActiveStateSignal>(slots, isActive, done);
        case BattleElementType::ObjectID:
            return std::make_shared<BattleObjectIDSetActiveStateSignal>(step.BattleElementObjectIDList, isActive, done);
    }
    return nullptr;
}

}  // namespace

std::shared_ptr<const IContentData> ManualBattleActionUIObjectData::GetContentData() const {
    if (UIContent.ContentType == ManualActionUIContentType::None) return nullptr;
    // With the prefix "L1" and the object "Hint" the key is L1_BATTLEACTION_UIOBJECT_Hint.
    // Renaming an object therefore also changes the key under which its text is looked up.
    std::string text = Localize("TUTORIAL", RootPrefix + "_BATTLEACTION_UIOBJECT_" + ObjectID, UIContent.TextContent);
    // The flag is negated on the way: a narration that goes on automatically passes false.
    return std::make_shared<StoryNarrationUIData>(!UIContent.NarrationIsAutomaticNext, GetSplitContentText(text));
}

ManualBattleActionData ManualBattleActionData::Read(const AnyValue& json, const std::string& rootPrefix) {
    auto warn = [&rootPrefix](std::string_view problem) { Log::Error("{}: {}", rootPrefix, problem); };
    auto step = ReadJson<ManualBattleActionData>(json.Json, {.Warn = warn, .IsContent = true});
    // Unreadable JSON gives a default step. Its type is None, so GetActivitySignal returns null
    // for it.
    if (!step) return {};
    // The prefix isn't among the recorded fields, so reading can't fill it and it has to be set
    // before GetContentData builds a key. The copy returned below points to the same objects and
    // so keeps it.
    for (auto& object : step->SpawnUIObjectDataList) object->RootPrefix = rootPrefix;
    return *step;
}

// Only the fields that belong to the type are read. A Wait step with WaitTime 1.5, for instance,
// becomes BattleWaitSignal(1.5, done), whatever else the record holds.
std::shared_ptr<const ISignal> ManualBattleActionData::GetActivitySignal(Callback<> done) const {
    switch (BattleActionType) {
        case ManualBattleActionType::None: return nullptr;
        case ManualBattleActionType::SetGlobalFadeState: return MakeFade(*this, done);
        case ManualBattleActionType::SetBattleElementActiveState: return MakeActiveState(*this, done);
        case ManualBattleActionType::CameraZoomIn:
            if (CameraZoomType != BattleActionCameraZoomInType::BattleIndex) return nullptr;
            return std::make_shared<BattleCameraZoomInTargetIndexSignal>(CameraZoomTargetIndex, done);
        case ManualBattleActionType::CameraZoomOut: return std::make_shared<BattleCameraZoomOutSignal>(done);
        case ManualBattleActionType::CameraMove:
            // An empty preset list has no sequence to look up, so the signal is sent with null
            // data. Its receiver logs that and still calls back, which a null signal here would
            // prevent.
            return std::make_shared<BattleCameraMoveSignal>(
                CameraSequencePreset.CameraSequencePresetList.empty()
                    ? nullptr
                    : std::make_shared<Battle::BattleCameraMovementData>(
                          CameraSequencePreset.GetCameraMovementData(CameraSequenceIndex)),
                done);
        case ManualBattleActionType::SpawnWorldObject:
            return std::make_shared<BattleSpawnWorldObjectSignal>(
                AsConst(SpawnWorldObjectDataList), SpawnObjectsAsDataSet, DataSetID, done);
        case ManualBattleActionType::SpawnUIObject:
            return std::make_shared<BattleSpawnUIObjectSignal>(
                AsConst(SpawnUIObjectDataList), SpawnObjectsAsDataSet, DataSetID, done);
        case ManualBattleActionType::DespawnObject:
            // The ids in DespawnIDList name single objects or whole data sets, depending on this
            // type.
            if (DespawnIDType == ManualBattleActionDespawnIDType::ObjectID)
                return std::make_shared<BattleDespawnObjectIDSignal>(DespawnIDList, done);
            return std::make_shared<BattleDespawnDataSetIDSignal>(DespawnIDList, done);
        case ManualBattleActionType::Wait: return std::make_shared<BattleWaitSignal>(WaitTime, done);
        case ManualBattleActionType::SetBattleBackground:
            if (SetBattleBackgroundType == ManualBattleSetBackgroundType::AssetBundle)
                return std::make_shared<BattleSetBackgroundAssetBundleSignal>(
                    static_cast<int>(AssetBundleStageName), done);
            return std::make_shared<BattleSetBackgroundTemplateSignal>(BackgroundPrefab, done);
        case ManualBattleActionType::TriggerElement:
            // The indicator is the only element that can be triggered; other combinations give no
            // signal.
            if (BattleElementType != BattleElementType::UI || BattleElementUIType != BattleElementUIType::Indicator)
                return nullptr;
            return std::make_shared<BattleTriggerUIElementSignal>(BattleElementUIType, TextValue, done);
    }
    return nullptr;
}

}  // namespace ZVK
