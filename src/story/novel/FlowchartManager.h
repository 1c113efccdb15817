#pragma once

#include "engine/Tweens.h"
#include "foundation/LocalizationManager.h"
#include "story/novel/VNConnector.h"
#include "story/script/Flowchart.h"

#include <memory>
#include <string>
#include <vector>

namespace ZVK {
class SignalManager;
struct ISpriteLoader;
}  // namespace ZVK

namespace ZVK::Story {

class CharacterHandler;
class SpriteHandler;

// On each scene of a set, beside its flowchart.
class VNSceneInfo : public Component {
    COMPONENT(VNSceneInfo, Component)
public:
    const std::string& SavedBgm() const { return _savedBgm; }

private:
    std::string _savedBgm;  // the music to go on with when the scene is skipped
};

// Stands on the root of a set, such as all scenes of a chapter, and plays one of them at a time. A scene has the number
// of its place in the set; characters and pictures say in which they are used, and are loaded for those.
class FlowchartManager : public Component {
    COMPONENT(FlowchartManager, Component)
public:
    void SetupContentShare(std::string vnId, std::string chapterTitle, bool isCampaign);

    // `finish` runs once: when the scene's script calls `Finish`, or has come to its end, or when there is no such
    // scene.
    void PlayScene(std::string_view name, Callback<> finish, std::shared_ptr<VNConnector> connector, Language language);
    void PlayScene(int number, Callback<> finish, std::shared_ptr<VNConnector> connector, Language language);

    void Finish();  // called by scripts
    void PlayNextScene();
    void EndPlay();
    void HideAllSprite();
    void TriggerSkip();

    Flowchart* GetActiveFlowchart() const;
    std::string GetCurrentFlowchartSummary() const;
    Story::VNConnector* VNConnector() const { return _vnConnector.get(); }
    const std::string& VnId() const { return _vnId; }
    const std::string& SegmentTitle() const { return _segmentTitle; }
    const std::string& SceneName() const;
    std::string_view ShareId() const { return _isCampaign ? "VN_CAMPAIGN_SHARE" : "VN_CHRONICLE_SHARE"; }
    const std::vector<Ref<SpriteHandler>>& Sprites() const { return _sprites; }
    Event<> SceneStarted;

protected:
    void OnCreate() override;
    void OnDisable() override { ShowLoading(false); }

private:
    void ShowLoading(bool isLoading);
    void LoadAssets();
    bool HasAllImages(int scene) const;
    Routine StartScene();
    Routine ShowLastLandscape();

    Ref<SceneObject> _sceneRoot;  // its children are the scenes
    Ref<Localization> _localization;
    std::vector<std::string> _preloadBgmNames;
    bool _playAll = false;  // also the scenes that follow
    Ref<SceneObject> _view;
    std::vector<Ref<SceneObject>> _goneAtEnd;  // all but the landscape

    Inject<SignalManager> _signalManager;
    Inject<ISpriteLoader> _loader;
    Inject<Pictures> _pictures;
    Inject<Time> _time;
    Inject<Tweens> _tweens;
    std::vector<Ref<SceneObject>> _scenes;
    std::vector<Ref<SpriteHandler>> _sprites;
    std::vector<Ref<CharacterHandler>> _newCharacters;
    int _ind = -1;  // the number of the scene that plays
    bool _hasFinished = false, _isLoading = false;
    Callback<> _finishState;
    std::shared_ptr<Story::VNConnector> _vnConnector;
    std::string _vnId, _segmentTitle;
    bool _isCampaign = true;
};

// For trying a set on its own: plays a scene of it as soon as it is there.
class VNPlayer : public Component {
    COMPONENT(VNPlayer, Component)
protected:
    void Start() override;

private:
    Ref<FlowchartManager> VNObject;
    int32_t scene = 0;
    Language language = Language::EN;
    Inject<IAudioManager> _audioManager;
};

}  // namespace ZVK::Story
