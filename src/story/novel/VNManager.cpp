#include "story/novel/VNManager.h"

#include "data/player/PlayerDataManager.h"
#include "engine/Camera.h"
#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "foundation/IAudioManager.h"
#include "foundation/UiLayerSaverService.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "story/StorySignals.h"
#include "story/novel/FlowchartManager.h"

#include <algorithm>

namespace ZVK {

std::string VNSettings::Find(const std::vector<VNReference>& sets, std::string_view name) {
    auto found = std::ranges::find(sets, name, &VNReference::chapterName);
    return found == sets.end() ? "" : found->chapterObject;
}

void VNManager::Play(const std::string& setId, const std::string& segmentName, const std::string& sceneId, bool saveBgm,
    Callback<> finish, bool extraAnalytics) {
    // A story that ends at once may have moved the player on.
    const Shared::PlayerCampaign now = _playerDataManager->Player().Campaign;
    Log::Info("VN: Campaign");
    Start(setId, _settings->GetChapter(setId), segmentName, sceneId, true, saveBgm, std::move(finish));
    if (IsFirstStory(ReadCampaignPlace(now.CurrentChapter, now.CurrentSegment)))
        _signalManager->Fire(TrackAnalyticSignal("ftue_sub",
            {{"main_id", std::string("ftue01_VNScene1")}, {"sub_id", std::string("ftue01-00_VNBegin")}}, true));
    _analyticDataManager->TrackCampaignStart_Story(now.CurrentChapter, now.CurrentSegment);
    if (extraAnalytics) TellOfStart(now);
}

void VNManager::PlayChronicle(const std::string& setName, const std::string& segmentName, const std::string& sceneId,
    bool saveBgm, Callback<> finish, bool extraAnalytics) {
    const Shared::PlayerCampaign now = _playerDataManager->Player().Campaign;
    Log::Info("VN: Chronicle");
    Start(setName, _settings->GetChronicle(setName), segmentName, sceneId, false, saveBgm, std::move(finish));
    if (extraAnalytics) TellOfStart(now);
}

void VNManager::TellOfStart(const Shared::PlayerCampaign& campaign) {
    _signalManager->Fire(NarrativeStartedSignal(
        EventPayload{{"episode_id", campaign.CurrentChapter}, {"chapter_id", campaign.CurrentSegment}}));
}

void VNManager::Start(const std::string& setId, const std::string& layout, const std::string& segmentName,
    const std::string& sceneId, bool isCampaign, bool saveBgm, Callback<> finish) {
    _isPlaying = true;
    _audioManager->StopBgm(1);
    // While one story follows another, the world stays covered.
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
    set->PlayScene(sceneId, std::move(finish),
        std::make_shared<Story::VNConnector>(_audioManager.get(), Callback<>(this, &VNManager::TrackSkip), saveBgm),
        _localizationManager->CurrentLanguage());
}

void VNManager::EndVN() {
    if (!std::exchange(_isPlaying, false)) return;
    // It ends in the dark, out of which comes what lies below.
    if (_playChapter) _layers->LeavePicture();
    DestroyVN();
    EnableCamera();
}

void VNManager::DestroyVN() {
    if (!_playChapter) return;
    _playChapter->Destroy();
    _audioManager->PreloadBgm({});  // its music isn't needed any more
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
