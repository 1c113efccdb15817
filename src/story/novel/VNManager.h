#pragma once

#include "engine/Container.h"
#include "engine/Record.h"
#include "engine/SceneObject.h"

#include <memory>
#include <string>
#include <vector>

namespace Engine {
class Layouts;
class Scenes;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class CameraHandler;
class AnalyticDataManager;
class IAudioManager;
struct IUiLayerSaverService;
class LocalizationManager;
class PlayerDataManager;
class SignalManager;
namespace Shared {
struct PlayerCampaign;
}

// The sets of scenes: one for each chapter of the campaign ("Chapter3"), and one for each chronicle.
struct VNSettings {
    struct VNReference {
        std::string chapterName, chapterObject;  // the set's name and its layout
        RECORD(VNReference, chapterName, chapterObject)
    };
    std::vector<VNReference> _vnObjects, _chronicleObjects;
    RECORD(VNSettings, _vnObjects, _chronicleObjects)

    // Empty when there is none.
    std::string GetChapter(std::string_view id) const { return Find(_vnObjects, id); }
    std::string GetChronicle(std::string_view name) const { return Find(_chronicleObjects, name); }

private:
    static std::string Find(const std::vector<VNReference>& sets, std::string_view name);
};

// Puts a set of scenes over whatever is on the screen and plays one scene of it. The set stays, with its last picture,
// until somebody removes it or the next one comes.
class VNManager : public Service {
public:
    // `finish` runs once, in any case. `saveBgm`: the menus go on with the story's music.
    void Play(const std::string& setId, const std::string& segmentName, const std::string& sceneId, bool saveBgm,
        Callback<> finish, bool extraAnalytics);
    void PlayChronicle(const std::string& setName, const std::string& segmentName, const std::string& sceneId,
        bool saveBgm, Callback<> finish, bool extraAnalytics);
    bool HasChronicle(std::string_view setName) const { return !_settings->GetChronicle(setName).empty(); }
    // A story counts as playing until `EndVN`. A scene that was left in the midst of it has taken it along.
    bool IsPlaying() const { return _isPlaying && _playChapter; }
    void EndVN();  // removes the set and shows the world, unless that is left to the next scene
    void LeaveToNextScene() { _isPlaying = false; }
    void DestroyVN();
    void EnableCamera();  // of the world, which the set has covered
    void TrackSkip();

private:
    void Start(const std::string& setId, const std::string& layout, const std::string& segmentName,
        const std::string& sceneId, bool isCampaign, bool saveBgm, Callback<> finish);
    void TellOfStart(const Shared::PlayerCampaign& campaign);

    Inject<const VNSettings> _settings;
    Inject<IAudioManager> _audioManager;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<AnalyticDataManager> _analyticDataManager;
    Inject<SignalManager> _signalManager;
    Inject<LocalizationManager> _localizationManager;
    Inject<IUiLayerSaverService> _layers;
    Inject<Layouts> _layouts;
    Inject<Scenes> _scenes;
    Ref<CameraHandler> _mainCamera;
    Ref<SceneObject> _playChapter;
    bool _isPlaying = false;
};

}  // namespace ZVK
