#pragma once

#include "data/campaign/ChronicleDataManager.h"
#include "engine/Pictures.h"
#include "foundation/BaseUiHandler.h"
#include "foundation/StringExtensions.h"

namespace Engine {
class Button;
class Image;
class ProgressBar;
class Text;
}  // namespace Engine

namespace ZVK {

class EpisodeSprites;
class HeroSpriteManager;
class HubFeatures;
class RewardListView;
struct ChronicleAssetTransformPreset;
struct ChronicleChapterVisualPreset;
struct ChronicleTransformData;

namespace Hero {
class HeroDataLibrary;
struct HeroFrontData;
}  // namespace Hero

// What somebody's chronicle looks like; null for one that has no entry. Letter case doesn't count.
const ChronicleTransformData* FindLook(const ChronicleAssetTransformPreset& preset, std::string_view chronicleId);

// A chronicle as a whole: its hero, how far it is read, and what its end brings. On the chronicle's page it is bought
// and its reward claimed here; as a popup elsewhere it only leads to that page.
class ChronicleBannerUIHandler : public BasePopupUiHandler {
    COMPONENT(ChronicleBannerUIHandler, BasePopupUiHandler)
public:
    void Init(ChronicleDataManager::ChronicleModel chronicle, bool isReadMode);

protected:
    void OnCreate() override;

private:
    void ShowPictures();
    void ShowButtons(bool isReadMode);
    void Read();
    void AskToUnlock();
    void Unlock(int price, const Tags& tags);
    void Claim();

    Ref<SceneObject> _highlightMarker, _completeMarker;
    Ref<Text> _nameText, _progressText, _priceText;
    Ref<Image> _bannerImage, _backgroundImage;
    Ref<ProgressBar> _progressSlider;
    Ref<Button> _readButton, _buyButton, _claimButton;
    Optional<Button> _closeButton;
    Ref<RewardListView> _rewards;

    Inject<ChronicleDataManager> _chronicles;
    Inject<const ChronicleAssetTransformPreset> _transforms;
    Inject<const ChronicleChapterVisualPreset> _visuals;
    Inject<EpisodeSprites> _sprites;
    Inject<HeroSpriteManager> _heroSprites;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<PlayerDataManager> _player;
    Inject<HubFeatures> _features;
    ChronicleDataManager::ChronicleModel _chronicle;
};

// Celebrates the key to a hero's high mudra, at the end of his chronicle. One that has no look of its own gives its
// reward as everything else does.
class ChronicleMudraClaimUIHandler : public BasePopupUiHandler {
    COMPONENT(ChronicleMudraClaimUIHandler, BasePopupUiHandler)
public:
    void Init(const Hero::HeroFrontData& hero, const Shared::ChronicleDataModel& chronicle);

protected:
    void OnCreate() override;

private:
    Ref<Image> _illustration;
    Ref<Text> _heroName;
    Ref<RewardListView> _rewards;
    Ref<Button> _closeButton;

    Inject<const ChronicleAssetTransformPreset> _transforms;
    Inject<Pictures> _pictures;
};

}  // namespace ZVK
