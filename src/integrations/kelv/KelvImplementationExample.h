#pragma once

#include "engine/Component.h"

namespace Engine {
class Content;
class InputField;
class LongList;
class Toggle;
}  // namespace Engine
namespace ZVK {
struct ServerUrlPreset;
}

namespace Kelv {

using namespace Engine;

class KelvSDK;
struct GetRemoteConfigResponse;

// A page of the gallery for whoever works with the analytics client: a button for each of its operations, in the order
// in which they are meant to be called.
class KelvImplementationExample : public Component {
    COMPONENT(KelvImplementationExample, Component)
public:
    void InitExample();
    void SetPlayerIdExample();
    void SetGameVerExample();
    void SetServerSessionIdExample();
    void SetPlayerLevelExample();
    void SetPlayerXpExample();
    void SetCustomHeaderExample();
    void LaunchExample();
    void EventExample1();
    void EventExample2();
    void EventExample3();
    void ScreenViewedExample();
    void RecordErrorExample();
    void StartCheckpointExample();
    void EndCheckpointExample();
    void GetRemoteConfigExample();
    void CodeFlowExample();  // all of it at once

protected:
    void Start() override;

private:
    void SetOptOut(bool isOptedOut);
    void ShowValue(SceneObject& row, size_t index);
    void ReadRemoteConfig(const GetRemoteConfigResponse& response);

    Ref<SceneObject> _buttons;      // named like the operations above
    Ref<SceneObject> _optOutPanel;  // there while the player has opted out
    Ref<Toggle> _optOut, _hasIdentityConsent;
    Ref<InputField> _appToken, _hashKey, _analyticsUrl, _apiUrl;
    Ref<LongList> _remoteConfig;

    Inject<KelvSDK> _sdk;
    Inject<Content> _content;
    Inject<const ZVK::ServerUrlPreset> _urls;
    std::vector<std::pair<std::string, std::string>> _values;
};

}  // namespace Kelv
