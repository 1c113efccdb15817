#pragma once

#include "foundation/BaseUiHandler.h"
#include "foundation/GameState.h"
#include "hub/HubButton.h"
#include "hub/HubFeatures.h"

// The two tabs of the main menu that are lists of features.

namespace ZVK {

class MainMenuController;

class FeatureMenuUiHandler : public BaseUiHandler {
    COMPONENT(FeatureMenuUiHandler, BaseUiHandler)
public:
    // Sets the badges of all entries. The tab's own follows when all have answered: `footerBadge` is kept, and called
    // again whenever the tab is shown.
    void GetNotification(Callback<bool> footerBadge = {});

    bool IsLocked(HubFeature feature) const;               // by the mark on its entry
    void SetLocked(TutorialMenuLock lock, bool isLocked);  // does nothing when no entry has it

protected:
    virtual void Press(HubFeature feature, bool isLocked);

    void OnCreate() override;
    void OnEnable() override { GetNotification(); }

    void Enter(HubFeature feature, Ref<BaseUiHandler> leaving = {});

    Inject<SignalManager> _signalManager;

private:
    virtual bool HasBadge(HubFeature /*feature*/) const { return false; }  // whatever the feature says

    struct Entry {
        HubFeature Feature{};
        Ref<HubButton> Button;
        RECORD(Entry, Feature, Button)
    };
    std::vector<Entry> _entries;
    Callback<bool> _footerBadge;
    Inject<MainMenuController> _controller;
    Inject<HubFeatures> _features;
};

// Errands, the labyrinth, the fight club, the towers and the store.
class CityMenuUiHandler : public FeatureMenuUiHandler {
    COMPONENT(CityMenuUiHandler, FeatureMenuUiHandler)
protected:
    void Press(HubFeature feature, bool isLocked) override;
};

// What is done with heroes: summoning, ascension, the blacksmith, the altar and lending.
class BaseMenuUiHandler : public FeatureMenuUiHandler {
    COMPONENT(BaseMenuUiHandler, FeatureMenuUiHandler)
protected:
    void OnCreate() override;
    void Press(HubFeature feature, bool isLocked) override;

private:
    bool HasBadge(HubFeature feature) const override;
    Inject<class PlayerDataManager> _player;
};

}  // namespace ZVK
