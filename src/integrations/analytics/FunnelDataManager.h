#pragma once

#include "foundation/AnalyticSignals.h"

namespace Engine {
class Settings;
}

namespace ZVK {

class LocalSettingsUtility;

// Reports each step of a new player's way once: the start of the game, the download, the first lesson and the last. The
// device remembers which ones were told.
class FunnelDataManager : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void SaveFunnelData(const FunnelSignal& step);
    std::string FunnelSaveId() const;

    Inject<SignalManager> _signalManager;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Settings> _settings;
    std::string _playerId;  // empty until a player is loaded
};

}  // namespace ZVK
