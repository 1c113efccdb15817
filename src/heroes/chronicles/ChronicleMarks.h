#pragma once

#include "foundation/SignalManager.h"

#include <string_view>

namespace Engine {
class Settings;
}

namespace ZVK {

class ChronicleDataManager;
class LocalSettingsUtility;

// Which heroes have a chronicle that the player hasn't looked at yet. It counts as seen once its page was open, or a
// segment was played. One that is read to its end is marked until its prize is claimed.
class ChronicleMarks : public Service, public IInitializable {
public:
    void Initialize() override;
    bool IsNewChronicleHero(std::string_view heroId);
    void AddChronicleChecked(const std::string& chronicleId);

private:
    void Migrate();

    Inject<ChronicleDataManager> _chronicles;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Settings> _settings;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
