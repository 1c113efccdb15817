#pragma once

#include "foundation/SignalManager.h"

#include <functional>

namespace ZVK {

class CampaignPlayer;
class DailyBonusDataManager;
class LocalSettingsUtility;
class PlayerDataManager;
class PlayerHeroes;
class PlayerProgress;
class TutorialManager;
struct TutorialData;

// Base of the controllers that put the catalogue of lessons to work in a scene. They walk on through it from the first
// entry that isn't done, pass over what can't be met any more, and begin the lesson that is due here.
class TutorialController : public Service {
public:
    void CheckTutorialPopup();
    // Whether the lesson with this id makes sense now. Ids without a rule always do.
    bool CheckInteractiveTutorialRequirement(std::string_view tutorialId) const;
    // Moves the count past the features that a player in free play has already left behind.
    void QuickSyncPopupTutorialData();

protected:
    using Step = std::function<void()>;
    // Opens a button whose entry is done, or that is forced open, and locks it otherwise.
    void CheckButton(size_t index, const Step& enable, const Step& disable, bool forceOpen) const;
    // Opens a button once the campaign has come to the entry's place.
    void CheckButton(const Step& enable, const Step& disable, const TutorialData& entry) const;

    virtual void OnRead() {}  // the quick sync has moved the count
    // A lesson is due. Whoever says no walks on through the catalogue when it may begin.
    virtual bool MayBegin() { return true; }

    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerProgress> _playerProgress;
    Inject<TutorialManager> _tutorialManager;
    Inject<SignalManager> _signalManager;
    Inject<LocalSettingsUtility> _localSettings;

    bool _isNextAwaited = false;  // the lesson that follows the last one, until the server knows of that

private:
    void Begin(size_t index, std::shared_ptr<const TutorialData> entry);
    void AutoSave();
    void ConfirmRead(size_t index, bool chain);

    Inject<CampaignPlayer> _campaign;
    Inject<DailyBonusDataManager> _dailyBonus;
};

}  // namespace ZVK
