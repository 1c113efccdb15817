#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "heroes/AltarDataManager.h"
#include "hub/HubFeatures.h"
#include "views/ZiviListView.h"

namespace Engine {
class Text;
class Toggle;
}  // namespace Engine

namespace ZVK {

class AscensionConfirmationUiHandler;
class AscensionMaterialSelectUiHandler;
class AscensionSlotHandler;
class AscensionWorldSpaceHandler;
class CompendiumUiHandler;
class TutorialManager;

// Where several heroes become a greater one. The player chooses whom he wants, fills the places of the recipe with
// heroes of his own, and confirms. The recipe in hand lives in `AltarDataManager`.
class AscensionMenuUiHandler : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(AscensionMenuUiHandler, BaseScreenUiHandler)
public:
    void Initialize() override;

    void Open(const std::string& heroId) override;
    void ShowRecipe(const std::string& heroId);  // chooses it, if there is one
    void GetNotification(Callback<int> answer) override;
    void OnBackButtonPressed() override;

    void StartFuseAnimation();
    void AnimEventShowFuseResult();  // called by its clip
    void OnFuseZiviComplete();       // the result was seen

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    Routine ShowResult();
    struct ToggleFilter {
        Hero::FactionType Faction = Hero::FactionType::None;
        int32_t MinRarity = 0, MaxRarity = 10;
        Ref<Engine::Toggle> Toggle;
        RECORD(ToggleFilter, Faction, MinRarity, MaxRarity, Toggle)
    };
    struct RecipeCard {
        AltarDataManager::Recipe Recipe;
        const Hero::HeroFrontData* Hero;
        Ref<ZiviListView> Card;
        bool IsReady;  // the player has the heroes for it
    };

    void DisplayAvailableRecipes();
    void MarkCards();  // who is chosen, and who else can be made
    void ShowFilter(const ToggleFilter& filter);
    void Choose(const AltarDataManager::Recipe& recipe);
    void SetGoal(AltarDataManager::Recipe recipe);
    void ShowRowOf(const AltarDataManager::Recipe& recipe);
    void OpenMaterials(AscensionSlotHandler& slot);
    void TakeChangedHeroes();
    void UpdateProgress();
    void Close();

    std::vector<ToggleFilter> _filters;  // the first one is for all
    Ref<SceneObject> _ziviViewParent;
    Rows<ZiviListView> _cards;
    Ref<ScrollView> _ziviViewScrollRect;
    Ref<SceneObject> _nobody;  // of the kind that was chosen
    Ref<SceneObject> _header;
    Ref<Text> _ziviNameText;
    Ref<Image> _ziviElementImage, _ziviTypeImage;
    std::vector<Ref<AscensionSlotHandler>> _ascensionMaterialSlots;
    Ref<ProgressBar> _ascensionMaterialSlider;
    Ref<Button> _ascensionFuseButton, _backButton, _ascensionInformationButton, _viewButton;

    Inject<AltarDataManager> _altar;
    Inject<AscensionWorldSpaceHandler> _stage;
    Inject<AscensionMaterialSelectUiHandler> _materials;
    Inject<AscensionConfirmationUiHandler> _confirmation;
    Inject<CompendiumUiHandler> _compendium;
    Inject<HubFeatures> _features;
    Inject<TutorialManager> _tutorialManager;
    Inject<IHeroFrontLibrary> _heroes;
    Inject<IconManager> _iconManager;

    std::vector<RecipeCard> _recipes;  // in the order of the list
    float _listBefore = 1;             // where it stood when one was chosen
    bool _isAllowingInput = true;      // not while heroes are being joined
};

}  // namespace ZVK
