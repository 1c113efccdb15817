#pragma once

#include "data/player/PlayerHeroes.h"
#include "foundation/BaseUiHandler.h"
#include "heroes/AltarDataManager.h"

namespace Engine {
class Button;
class Layouts;
class Text;
}  // namespace Engine

namespace ZVK {

class TutorialManager;
class ZiviListView;

// Where the player picks the heroes for one place of a recipe. What he picks holds only once he accepts.
class AscensionMaterialSelectUiHandler : public BasePopupUiHandler {
    COMPONENT(AscensionMaterialSelectUiHandler, BasePopupUiHandler)
public:
    void ShowMaterialSelection(const AltarDataManager::Material& material, Callback<> onAccept);
    void TakeChangedHeroes();  // somebody may have come or gone
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;

private:
    struct Candidate {
        std::shared_ptr<Shared::HeroRosterData> Hero;
        Ref<ZiviListView> Card;
    };
    AltarDataManager::Heroes Candidates() const;
    void ShowCandidates();
    void Pick(const Candidate& candidate);
    void Refresh();
    void Accept();

    Ref<ZiviListView> _card;
    Ref<SceneObject> _ziviViewParent;
    Ref<ScrollView> _ziviViewScrollRect;
    Ref<SceneObject> _headerBase, _headerMaterial;  // for the hero whose level goes on, and for the others
    Ref<SceneObject> _nobody, _panel;
    Ref<Text> _ziviCountText;
    Ref<Button> _backButton, _acceptButton;

    Inject<AltarDataManager> _altar;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<TutorialManager> _tutorialManager;
    Inject<Layouts> _layouts;

    const AltarDataManager::Material* _material = nullptr;
    Callback<> _onAccept;
    std::vector<Candidate> _candidates;
    AltarDataManager::Heroes _picked;
    bool _isAllowingInput = false;
};

}  // namespace ZVK
