#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"
#include "engine/widgets/Rows.h"
#include "foundation/SignalManager.h"

namespace Engine {
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class AltarDataManager;
class ChronicleDataManager;
class ChronicleMarks;
class CompendiumUiHandler;
class IconManager;
class PlayerHeroes;
class StarView;
class ZiviListView;

namespace Hero {
class HeroDataLibrary;
struct HeroFrontData;
}  // namespace Hero

// What a card says only here: the hero's number, whether there is a chronicle, and whether the player has read it.
class CompendiumZiviView : public Component {
    COMPONENT(CompendiumZiviView, Component)
public:
    void Show(const std::string& heroId);

private:
    Ref<Text> _idText;
    Ref<SceneObject> _hasChronicle, _isCompleted, _isNew;

    Inject<ChronicleDataManager> _chronicles;
    Inject<ChronicleMarks> _marks;
};

// The heroes of whom another one can be made, and how many of them the player has.
class CompendiumMaterialsView : public Component {
    COMPONENT(CompendiumMaterialsView, Component)
public:
    void Show(std::string_view heroId);

private:
    struct Place {
        Ref<ZiviListView> Card;
        Ref<Text> Count;
        RECORD(Place, Card, Count)
    };
    std::vector<Place> _places;
    Ref<SceneObject> _none;  // nobody becomes this one
    Sprite _silhouette;      // of whoever has the right faction and rarity

    Inject<AltarDataManager> _altar;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<IconManager> _iconManager;
};

// All heroes of one rarity have their cards.
struct CompendiumViewLoadedSignal : ISignal {};

// All heroes of one rarity.
class CompendiumZiviContainerView : public Component {
    COMPONENT(CompendiumZiviContainerView, Component)
public:
    void SetView(int rarity, const std::vector<const Hero::HeroFrontData*>& heroes);
    // Lights those whom the player has ever had.
    void OpenHeroes();

private:
    std::vector<Ref<StarView>> _stars;
    Rows<ZiviListView> _heroes;

    Inject<CompendiumUiHandler> _page;
    Inject<IconManager> _iconManager;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<SignalManager> _signalManager;
};

// The compendium's page of the heroes' tab: everybody who can be collected, the rarest first.
class CompendiumListView : public Component {
    COMPONENT(CompendiumListView, Component)
protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Build();
    void OpenHeroes();

    Ref<Text> _compendiumZiviCount;
    Rows<CompendiumZiviContainerView> _rarities;

    Inject<CompendiumUiHandler> _page;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
