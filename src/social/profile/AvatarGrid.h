#pragma once

#include "engine/Component.h"

#include <deque>
#include <map>
#include <string>

namespace Engine {
class Button;
class Layouts;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class IAudioManager;
class LocalSettingsUtility;
class PlayerAvatarView;

// A face, or a frame around the player's own.
class AvatarCell : public Component {
    COMPONENT(AvatarCell, Component)
public:
    Ref<PlayerAvatarView> View;
    Ref<SceneObject> Chosen;
    Ref<Button> Press;
};

// Faces or frames to choose from. They come one after the other; those that the player hasn't looked at yet have a
// badge.
class AvatarGrid : public Component {
    COMPONENT(AvatarGrid, Component)
public:
    Event<> Changed;  // another one was chosen

    // Begins anew with the one that the player wears.
    void Show(const std::string& worn, const std::vector<std::string>& ids);
    void Add(const std::vector<std::string>& ids);  // the rest, behind those that are still to come
    const std::string& Chosen() const { return _chosen; }
    int CountNew(const std::vector<std::string>& ids) const;

protected:
    void OnEnable() override;

private:
    void Expect(const std::vector<std::string>& ids);
    Routine FillCells();
    void Fill(const std::string& id);
    void Choose(const std::string& id);
    // What the device remembers the player has seen.
    const char* SeenKey() const { return _areFrames ? "PROGRESSIVE_NOTIF_FRAME" : "PROGRESSIVE_NOTIF_AVATAR"; }

    Ref<AvatarCell> _cell;
    bool _areFrames = false;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Layouts> _layouts;
    Inject<IAudioManager, Maybe> _audioManager;
    std::map<std::string, Ref<AvatarCell>> _cells;
    std::deque<std::string> _coming;
    std::string _chosen;
    bool _hasAll = false;     // the rest has come, too
    bool _wasListed = false;  // what comes new from now on stands in front
};

}  // namespace ZVK
