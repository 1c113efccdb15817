#include "story/novel/VNManager.h"

#include "analytics/AnalyticDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Camera.h"
#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "foundation/IAudioManager.h"
#include "foundation/UiLayerSaverService.h"
#include "story/StorySignals.h"
#include "story/novel/FlowchartManager.h"

#include <algorithm>

namespace ZVK {

std::string VNSettings::Find(const std::vector<VNReference>& sets, std::string_view name) {
    auto found =
        std::find_if(sets.begin(), sets.end(), [&](const VNReference& set) { return set.chapterName == name; });
    return found == sets.end() ? "" : found->chapterObject;
}

void VNManager::Play(const std::string& setId, const std::string& segmentName, const std::string& sceneId, bool saveBgm,
                     Callback<> finish, bool extraAnalytics) {
    _saveBgm = saveBgm;
    Log::Info("VN: Campaign");
    const Shared::PlayerCampaign& campaign = _playerDataManager->Player().Campaign;
    std::string chapter = campaign.CurrentChapter, segment = campaign.CurrentSegment;
    Start(_settings->GetChapter(setId), setId, segmentName, sceneId, true, std::move(finish));
    if (chapter == "0" && segment == "1")
        _signalManager->Fire(TrackAnalyticSignal(
            "ftue_sub", {{"main_id", std::string("ftue01_VNScene1")}, {"sub_id", std::string("ftue01-00_VNBegin")}}));
    _analyticDataManager->TrackCampaignStart_Story(chapter, segment);
    if (extraAnalytics)
        _signalManager->Fire(NarrativeStartedSignal(EventPayload{{"episode_id", chapter}, {"chapter_id", segment}}));
}

void VNManager::PlayChronicle(const std::string& setName, const std::string& segmentName, const std::string& sceneId,
                              bool saveBgm, Callback<> finish, bool extraAnalytics) {
    _saveBgm = saveBgm;
    Log::Info("VN: Chronicle");
    const Shared::PlayerCampaign& campaign = _playerDataManager->Player().Campaign;
    std::string chapter = campaign.CurrentChapter, segment = campaign.CurrentSegment;
    Start(_settings->GetChronicle(setName), setName, segmentName, sceneId, false, std::move(finish));
    if (extraAnalytics)
        _signalManager->Fire(NarrativeStartedSignal(EventPayload{{"episode_id", chapter}, {"chapter_id", segment}}));
}

void VNManager::Start(const std::string& layout, const std::string& setId, const std::string& segmentName,
                      const std::string& sceneId, bool isCampaign, Callback<> finish) {
    _audioManager->StopBgm(1);
    CameraHandler* camera = _layers->GetMainCameraHandler();
    if (camera && camera->Camera().IsEnabled()) {
        _mainCamera = camera;
        camera->ChangeCameraState(false);
    }
    Ref<SceneObject> before = std::exchange(_playChapter, nullptr);
    if (!layout.empty() && _scenes->Active()) {
        SceneObject& root = _scenes->Active()->AddRoot("Story", true);
        if (_layouts->Build(layout, root)) _playChapter = &root;
    }
    if (before) before->Destroy();
    if (!_playChapter) {
        Log::Error("There is no set of scenes {}", setId);
        return finish();
    }
    auto set = _playChapter->Children().front()->Get<Story::FlowchartManager>();
    set->SetupContentShare(setId, segmentName, isCampaign);
    set->PlayScene(
        sceneId, std::move(finish),
        std::make_shared<Story::VNConnector>(_audioManager.get(), Callback<>(this, &VNManager::TrackSkip), _saveBgm),
        _localizationManager->CurrentLanguage());
}

void VNManager::DestroyVN() {
    if (_playChapter) _playChapter->Destroy();
    _playChapter = nullptr;
}

void VNManager::EnableCamera() {
    if (_mainCamera) _mainCamera->ChangeCameraState(true);
    _mainCamera = nullptr;
}

void VNManager::TrackSkip() {
    const Shared::PlayerCampaign& campaign = _playerDataManager->Player().Campaign;
    Log::Info("Skip VN :{} - {}", campaign.CurrentChapter, campaign.CurrentSegment);
    _signalManager->Fire(VNSkipSignal());
    _analyticDataManager->TrackCampaignSkip_Story(campaign.CurrentChapter, campaign.CurrentSegment);
    _analyticDataManager->SendUserPropertiesProgression(campaign.CurrentChapter, campaign.CurrentSegment);
}

}  // namespace ZVK
