#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "records/Errands.h"

namespace Engine {
class Button;
class Image;
class Text;
class Toggle;
}  // namespace Engine

namespace ZVK {

class ErrandMenuUiHandler;
class IconManager;
class InventoryItemView;
class PlayerHeroes;
class PlayerTasks;
class ScrollPage_ZiviListView;
class ZiviListView;

namespace Hero {
class HeroFrontDetail;
}  // namespace Hero
namespace Shared {
struct HeroRosterData;
}  // namespace Shared

// Whom an errand asks for, and how many of them are among those picked.
class ErrandRequirementInfo : public Component {
    COMPONENT(ErrandRequirementInfo, Component)
public:
    void Setup(std::shared_ptr<const Shared::ErrandRequirement> requirement);
    void OnErrandRosterUpdated(const std::vector<const Hero::HeroFrontDetail*>& picked);
    bool RequirementDone() const { return _requirementDone; }

private:
    Ref<Image> _requirementIcon;
    Ref<Text> _rarityRequirementText, _requirementCountText;
    Ref<SceneObject> _doneMark;
    Inject<IconManager> _iconManager;
    std::shared_ptr<const Shared::ErrandRequirement> _errandRequirement;
    bool _requirementDone = false;
};

// An errand, opened: what it is about, and who goes. Only heroes at home whom it asks for can be picked. Once all
// places are taken by the right ones, they can be sent.
class ErrandDetailPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(ErrandDetailPopupUiHandler, BasePopupUiHandler)
public:
    void Setup(std::shared_ptr<const Shared::ErrandDataModel> errand);
    void OnBackButtonPressed() override;  // first gives up those picked
    void Cancel() override;

protected:
    void OnCreate() override;

private:
    using HeroRoster = std::shared_ptr<Shared::HeroRosterData>;

    void ShowHeroes();
    void TakeChangedHeroes();
    bool IsAskedFor(const HeroRoster& hero) const;
    const Hero::HeroFrontDetail* DetailOf(const HeroRoster& hero) const;
    void Pick(const HeroRoster& hero);
    void Put(size_t slot, HeroRoster hero);
    void CheckRequirements();
    void Go();

    Ref<Text> _errandNameText, _errandDescText;
    Ref<InventoryItemView> _errandReward;
    Rows<ErrandRequirementInfo> _requirements;
    std::vector<Ref<ZiviListView>> _errandSlots;  // each in a place of its own
    Ref<ScrollPage_ZiviListView> _ziviList;
    Ref<SceneObject> _nobody;                  // of that faction
    std::vector<Ref<Toggle>> _factionToggles;  // by `FactionType`; the first is for all
    Ref<Button> _goButton, _backButton;

    Inject<ErrandMenuUiHandler> _errandMenu;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerTasks> _playerTasks;

    std::shared_ptr<const Shared::ErrandDataModel> _errand;
    std::vector<HeroRoster> _heroes;  // as they are listed
    std::vector<HeroRoster> _picked;  // one for each slot; null while it is empty
    bool _isAllowingInput = false;
};

}  // namespace ZVK
