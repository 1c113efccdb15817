#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Device;
class DoubleTap;
class Toggle;
}  // namespace Engine

namespace ZVK {

class RatingManager;
struct ExternalUrlPreset;

// Five stars: those up to the one that was tapped are lit.
class RatingStarUiHandler : public Component {
    COMPONENT(RatingStarUiHandler, Component)
public:
    int Rating() const;  // how many; 0 for none
    void PutOut();       // all of them, before anybody sees them

protected:
    void OnCreate() override;

private:
    void Light(size_t count);

    std::vector<Ref<Toggle>> _stars;
    double _tappedAt = -1;
    Inject<SignalManager> _signalManager;
    Inject<DoubleTap> _doubleTap;
};

struct StarRatingUpdateSignal : ISignal {
    explicit StarRatingUpdateSignal(ZVK::RatingStarUiHandler* row) : RatingStarUiHandler(row) {}
    std::string_view SoundName() const override { return "SFX_ButtonAccept"; }
    Ref<ZVK::RatingStarUiHandler> RatingStarUiHandler;
};

// Asks how the player likes the game. Who loves it is led to the store's page, all others to a survey.
class PopUpRatingUiHandler : public BasePopupUiHandler, public IInitializable {
    COMPONENT(PopUpRatingUiHandler, BasePopupUiHandler)
public:
    void Initialize() override;
    void Submit();
    using BasePopupUiHandler::Cancel;
    void Cancel() override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OpenPage(int rating);

    Ref<RatingStarUiHandler> _starHandler;
    Ref<Button> _submitButton, _cancelButton;
    Inject<RatingManager> _ratingManager;
    Inject<const ExternalUrlPreset> _extUrlConfig;
    Inject<Device> _device;
    Callback<> _goOn;  // tells the queue that greets the player
};

}  // namespace ZVK
