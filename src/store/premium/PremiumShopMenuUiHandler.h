#pragma once

#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"
#include "records/Store.h"
#include "store/DealView.h"

namespace Engine {
class Animator;
class LongList;
class ProgressBar;
class Toggle;
}  // namespace Engine

namespace ZVK {

class GameClock;
class IconManager;
class PlayerDataManager;
class PlayerOffers;
class PlayerProgress;
class PremiumStoreManager;
class SideUiHandler;
class SkinDetailPopupUiHandler;
struct DisplayDealsPopup;
struct StoreRequestManager;

namespace Item {
class ItemDataLibrary;
}

// What the premium shop sells, each on a shelf of its own.
enum class ShopShelf { Diamond, Daily, Weekly, Monthly, Skins };
ENUM_NAMES(ShopShelf, Diamond, Daily, Weekly, Monthly, Skins)

// The shop for real money: gems, deals of the day, the week and the month, and skins. The main menu knows it by two
// names, which open different shelves.
class PremiumShopMenuUiHandler : public BaseScreenUiHandler, public IInitializable {
    COMPONENT(PremiumShopMenuUiHandler, BaseScreenUiHandler)
public:
    void Initialize() override;
    void OpenShop(ShopShelf shelf);
    int CountFree() const;  // deals that cost nothing, and wait
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    struct Entrance : Service, IHubFeature {
        Ref<PremiumShopMenuUiHandler> Shop;
        ShopShelf Shelf = ShopShelf::Diamond;
        BaseUiHandler* Screen() override { return Shop.get(); }
        void Open(const std::string& shelf) override { Shop->OpenShop(shelf == SkinShelf ? ShopShelf::Skins : Shelf); }
        void GetNotification(Callback<int> answer) override { answer(Shop->CountFree()); }
    };
    struct Tab {
        ShopShelf Shelf = ShopShelf::Diamond;
        Ref<Engine::Toggle> Toggle;
        Optional<SceneObject> Badge;
        Optional<Text> Count;
        RECORD(Tab, Shelf, Toggle, Badge, Count)
    };
    struct Offer {
        std::string StoreId;
        std::shared_ptr<const Shared::PremiumStoreItem> Item;
        bool operator==(const Offer&) const = default;
    };
    using SkinPtr = std::shared_ptr<const Shared::SkinStoreDataModel>;

    std::vector<Offer> OffersOn(ShopShelf shelf) const;
    std::vector<Offer> OffersToList() const;
    bool IsVisible(const Shared::PremiumStoreItem& item) const;
    // How often it can still be bought; -1 without a limit, which only gems may lack.
    int GetRemaining(const Shared::PremiumStoreItem& item, ShopShelf shelf) const;
    int CountFree(ShopShelf shelf) const;

    void ShowPopup(const DisplayDealsPopup& wish);
    void ChooseTab(ShopShelf shelf);
    void TellOpened(ShopShelf shelf);
    void Refresh();
    Routine FollowTheTime();
    void ShowBadges();
    void ShowOffer(DealView& view, size_t place);
    void ShowSkin(DealView& view, size_t place);
    void MoveTopOfPage(float down);
    void ShowRefreshTime();
    void ShowVip();

    void PurchaseItem(const Offer& offer);
    void ProcessPurchaseSkin(const SkinPtr& skin);
    void PurchaseSkin(const SkinPtr& skin);
    // Unseen, it only holds off taps, also between an advert and what it brings.
    void DisplayBlockInput(bool isShown, bool isSeen = true);

    std::vector<Tab> _shelves;
    Ref<Engine::Toggle> _togglePremiumShop, _toggleSkinShop;
    Ref<SceneObject> _lockIconSkinShop, _shelfTabs;
    Ref<Animator> _page;
    Ref<LongList> _deals;
    Ref<LocalizationObject> _refreshText;
    float _timeHeight = 0, _shelvesHeight = 0;  // by which the goods stand higher where no time runs, or no shelves are
    Ref<SceneObject> _refreshTime, _loadingBlockInput, _processing;
    Ref<LocalizationObject> _closedText;  // why there are no goods
    Ref<LocalizationObject> _vipLevelText, _vipTitleText;
    Ref<Text> _vipPointText;
    Ref<ProgressBar> _vipPointProgressBar;  // from 0 to the next level
    std::vector<int> _vipLevelThreshold;    // the points that each level takes, from the first on
    Ref<Button> _backButton;

    Inject<PremiumStoreManager> _premiumStoreManager;
    Inject<StoreRequestManager> _requests;
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _playerProgress;
    Inject<PlayerOffers> _playerOffers;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<IconManager> _iconManager;
    Inject<SkinDetailPopupUiHandler> _skinPreview;
    Inject<SideUiHandler> _sideBar;
    Inject<HubFeatures> _features;
    Inject<GameClock> _clock;

    Entrance _gems, _dealsEntrance;
    ShopShelf _shelf = ShopShelf::Daily;
    ShopShelf _marketShelf = ShopShelf::Daily;  // to which the wardrobe leads back
    std::vector<Offer> _offers;                 // those that are listed
};

}  // namespace ZVK
