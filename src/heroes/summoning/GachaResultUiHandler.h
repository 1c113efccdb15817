#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Image;
class Pictures;
class Text;
}  // namespace Engine

namespace ZVK {

class PlayerHeroes;
class PlayerProgress;
class ZiviListView;
enum class GachaType;
struct IHeroFrontLibrary;

namespace Hero {
struct HeroFrontData;
}  // namespace Hero
namespace Shared {
struct HeroRosterData;
}  // namespace Shared

// A hero among the results, on a card of whatever size its layout gives it.
class GachaResultZiviViewUiHandler : public Component {
    COMPONENT(GachaResultZiviViewUiHandler, Component)
public:
    // `onLoad` comes when its face is there, or can't be had. Until `Appear` there is only its place.
    void Init(GachaType gachaType, const Shared::HeroRosterData& hero, bool isNewZivi, Callback<> onLoad);
    void Appear();
    bool HasAppeared() const { return _root->IsActive(); }
    const ZiviListView& Card() const { return *_card; }

private:
    void ShowPortrait(const std::string& heroId);

    Ref<ZiviListView> _card;
    Optional<Image> _portrait;  // the face of a card so large that it shows the shoulders too
    Ref<SceneObject> _root, _newZiviMark, _topRarityLight;
    Inject<Pictures> _pictures;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
};

class GachaResultRow : public Component {
    COMPONENT(GachaResultRow, Component)
public:
    std::vector<Ref<GachaResultZiviViewUiHandler>> Cells;
};

// All heroes that have come, in the order in which they did. One alone has the screen to itself; of many, the first
// three stand in front, and the rarest in the middle of them: it changes places with whoever was to stand there.
class GachaResultUiHandler : public BasePopupUiHandler {
    COMPONENT(GachaResultUiHandler, BasePopupUiHandler)
public:
    using Heroes = std::vector<std::shared_ptr<Shared::HeroRosterData>>;
    void ShowGachaResult(GachaType gachaType, const Heroes& heroes, Callback<> onAcceptButtonAction);
    void Accept();
    void OnBackButtonPressed() override {}

protected:
    void OnCreate() override;
    std::string_view OpenSound() const override { return ""; }

private:
    void Fill(GachaResultRow& row);
    Heroes InPlaces() const;
    void OnCellLoaded();
    Routine AppearOneByOne();
    void TellOfHeroes();
    void TellOfSharing();

    Ref<Text> _title;
    Ref<Button> _acceptButton;
    Ref<ScrollView> _rowScrollRect;
    Ref<GachaResultRow> _onlyRow, _firstRow;  // for one hero, and for the first ones
    Rows<GachaResultRow> _moreRows;

    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerProgress> _playerProgress;
    Inject<IHeroFrontLibrary> _heroFrontLibrary;

    GachaType _currentGachaType{};
    Heroes _gachaResultRosterDataList;
    std::vector<Ref<GachaResultZiviViewUiHandler>> _cells;  // that are in use
    size_t _loaded = 0;
    Callback<> _onAcceptButtonAction;
    bool _hasBeenAccepted = false;
};

}  // namespace ZVK
