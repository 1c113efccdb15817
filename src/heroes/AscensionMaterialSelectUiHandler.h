#pragma once

#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "heroes/AltarDataManager.h"

namespace Engine {
class Button;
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
    AltarDataManager::Heroes Candidates() const;
    void ShowCandidates();
    void Pick(const std::shared_ptr<Shared::HeroRosterData>& hero);
    void Refresh();
    void Accept();

    Rows<ZiviListView> _cards;  // of the candidates
    Ref<ScrollView> _ziviViewScrollRect;
    Ref<SceneObject> _headerBase, _headerMaterial;  // for the hero whose level goes on, and for the others
    Ref<SceneObject> _nobody, _panel;
    Ref<Text> _ziviCountText;
    Ref<Button> _backButton, _acceptButton;

    Inject<AltarDataManager> _altar;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<TutorialManager> _tutorialManager;

    const AltarDataManager::Material* _material = nullptr;
    Callback<> _onAccept;
    AltarDataManager::Heroes _candidates, _picked;
    bool _isAllowingInput = false;
};

}  // namespace ZVK
