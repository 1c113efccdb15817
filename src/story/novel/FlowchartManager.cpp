#include "story/novel/FlowchartManager.h"

#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/widgets/Image.h"
#include "foundation/LoadingSignals.h"
#include "foundation/ShareSignals.h"
#include "foundation/SpriteLoader.h"
#include "foundation/StringExtensions.h"
#include "story/novel/CharacterHandler.h"

#include <algorithm>

namespace ZVK::Story {

DEFINE_COMPONENT(VNSceneInfo, FIELDS(_savedBgm), EVENTS())
DEFINE_COMPONENT(FlowchartManager, FIELDS(_sceneRoot, _localization, _preloadBgmNames, _playAll, _view, _goneAtEnd),
    EVENTS(Finish, HideAllSprite))
DEFINE_COMPONENT(VNPlayer, FIELDS(VNObject, scene, language), EVENTS())

void FlowchartManager::OnCreate() {
    for (const auto& scene : _sceneRoot->Children()) {
        _scenes.push_back(scene.get());
        scene->Get<Flowchart>()->Ended.Add(On(&FlowchartManager::Finish));
    }
    for (SpriteHandler* sprite : Object().GetAllBelow<SpriteHandler>()) _sprites.push_back(sprite);
    for (CharacterHandler* character : Object().GetAllBelow<CharacterHandler>()) _newCharacters.push_back(character);
}

void FlowchartManager::SetupContentShare(std::string vnId, std::string chapterTitle, bool isCampaign) {
    _vnId = std::move(vnId);
    _segmentTitle = std::move(chapterTitle);
    _isCampaign = isCampaign;
    _signalManager->Subscribe<StartScreenshotSignal>(this, [this](const StartScreenshotSignal& signal) {
        if (signal.ButtonID != "VN_CAMPAIGN_SHARE" && signal.ButtonID != "VN_CHRONICLE_SHARE") return;
        _signalManager->Fire(ShareVNSignal(_vnId, _segmentTitle, SceneName()));
        Log::Info("Share Analytics : Share_VN ( {} , {} , {} )", _vnId, _segmentTitle, SceneName());
    });
}

const std::string& FlowchartManager::SceneName() const {
    static const std::string none;
    return _ind >= 0 ? _scenes[static_cast<size_t>(_ind)]->Name : none;
}

Flowchart* FlowchartManager::GetActiveFlowchart() const {
    return _ind >= 0 ? _scenes[static_cast<size_t>(_ind)]->Get<Flowchart>() : nullptr;
}

std::string FlowchartManager::GetCurrentFlowchartSummary() const {
    return Localize("STORY", "LABEL_SKIP", "Skip this story sequence?");
}

// ---- A scene begins

void FlowchartManager::PlayScene(
    std::string_view name, Callback<> finish, std::shared_ptr<Story::VNConnector> connector, Language language) {
    auto found = std::find_if(_scenes.begin(), _scenes.end(), [&](const auto& scene) { return scene->Name == name; });
    if (found == _scenes.end()) {
        Log::Error("{} has no scene {}", Object().Name, name);
        return finish();
    }
    PlayScene(static_cast<int>(found - _scenes.begin()), std::move(finish), std::move(connector), language);
}

void FlowchartManager::PlayScene(
    int number, Callback<> finish, std::shared_ptr<Story::VNConnector> connector, Language language) {
    _ind = number;
    _hasFinished = false;
    _finishState = std::move(finish);
    _vnConnector = std::move(connector);
    LoadAssets();
    _localization->SetActiveLanguage(language == Language::ID ? "" : "EN");
    _vnConnector->PreloadBgm(_preloadBgmNames);
    StartRoutine(StartScene());
}

static bool IsIn(const std::vector<int32_t>& scenes, int scene) { return std::ranges::count(scenes, scene) > 0; }

void FlowchartManager::LoadAssets() {
    for (const Ref<SpriteHandler>& sprite : _sprites) {
        if (!IsIn(sprite->GetScenes(), _ind)) continue;
        const std::string& name = sprite->GetObjectName();
        _loader->LoadSprite("vn/" + ToLower(name), name,
            On([this, sprite](Sprite image) { sprite->SetSprite(image ? std::move(image) : StandIn(*_pictures)); }));
    }
    for (const auto& character : _newCharacters)
        if (IsIn(character->Scenes(), _ind)) character->LoadAllAsset();
}

bool FlowchartManager::HasAllImages(int scene) const {
    return std::ranges::all_of(_sprites, [scene](const auto& sprite) {
        return !IsIn(sprite->GetScenes(), scene) || sprite->Sprite()->Shown;
    }) && std::ranges::all_of(_newCharacters, [scene](const auto& character) {
        return !IsIn(character->Scenes(), scene) || character->HasImage();
    });
}

void FlowchartManager::ShowLoading(bool isLoading) {
    if (std::exchange(_isLoading, isLoading) == isLoading) return;
    if (isLoading)
        _signalManager->Fire(LoadAssetStartSignal());
    else
        _signalManager->Fire(LoadAssetEndSignal());
}

// A picture that takes too long appears when it comes.
Routine FlowchartManager::StartScene() {
    double latest = _time->UnscaledNow + 15;
    int scene = _ind;  // whoever skips it may be in the next one, whose pictures nobody loads
    if (!HasAllImages(scene)) ShowLoading(true);
    co_await Until([this, latest, scene] { return HasAllImages(scene) || _time->UnscaledNow > latest; });
    ShowLoading(false);
    if (_hasFinished) co_return;  // the player has skipped it already
    _scenes[static_cast<size_t>(_ind)]->SetActive(true);
    SceneStarted();
}

// ---- And ends

void FlowchartManager::Finish() {
    if (_ind < 0 || std::exchange(_hasFinished, true)) return;
    GetActiveFlowchart()->StopAllBlocks();
    if (_playAll) {
        HideAllSprite();
        GetActiveFlowchart()->Object().SetActive(false);
        if (static_cast<size_t>(_ind) + 1 < _scenes.size()) return PlayNextScene();
    }
    EndPlay();
}

void FlowchartManager::PlayNextScene() {
    _hasFinished = false;
    _scenes[static_cast<size_t>(++_ind)]->SetActive(true);
}

void FlowchartManager::EndPlay() {
    _vnConnector->FadeOutAmbience(1);
    StartRoutine(ShowLastLandscape());
    _finishState.RunOnce();
}

// What comes next may wait for the server, and nobody should sit in the dark until then.
Routine FlowchartManager::ShowLastLandscape() {
    co_await RealSeconds(0.5f);
    for (const auto& part : _goneAtEnd) part->SetActive(false);
    _view->Opacity = 0;
    _tweens->Fade(*_view, 0.4f, 0.8f).InRealTime();
}

void FlowchartManager::HideAllSprite() {
    for (const auto& sprite : _sprites) sprite->HideSprite();
}

void FlowchartManager::TriggerSkip() {
    auto info = GetActiveFlowchart()->Object().Get<VNSceneInfo>();
    _vnConnector->TriggerSkip(info ? info->SavedBgm() : "");
}

void VNPlayer::Start() {
    VNObject->PlayScene(scene, {}, std::make_shared<VNConnector>(_audioManager.get(), Callback<>(), false), language);
}

}  // namespace ZVK::Story
