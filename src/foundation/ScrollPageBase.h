#pragma once

#include "engine/Layouts.h"
#include "engine/Time.h"
#include "engine/widgets/ScrollView.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

namespace ZVK {

using namespace Engine;

// One entry of a paged list. The key finds its view again; when the version differs from the one last shown, the view
// has to rebuild itself, or else a light update is enough.
struct GeneralItemModel {
    std::string UniqueKey, MajorChangeIdentifier;
    int OrderIndex = 0;  // from the top
};

template <class TModel>
struct IFiltererBase {
    virtual ~IFiltererBase() = default;
    virtual bool IsPassedFilter(const TModel& model) const = 0;
};

// A scroll view with hundreds of entries that are costly to show: the first page of views is made when the list is
// shown, and one more each time the player reaches the end. Views stay, so that a change of the filter is cheap.
// (Equal, simple rows are better off in a `LongList`.)
//
//     class RosterList : public ScrollPageBase<RosterCell, RosterModel> { COMPONENT(RosterList, Component) };
//     DEFINE_COMPONENT(RosterList, FIELDS(_scrollRect, _trayContainerParent, _viewTemplate), EVENTS())
//
// `TView` is a component with `InitializeView(const TModel&, bool requireMajorChanges)`, `TModel` a `GeneralItemModel`.
template <class TView, class TModel>
class ScrollPageBase : public Component {
public:
    using Filter = std::shared_ptr<const IFiltererBase<TModel>>;

    // Changes of the models are shown by the next `ShowList` or `RefreshView`; removed ones go at once.
    void InitModels(std::vector<TModel> models) {
        _modelList = std::move(models);
        RemoveLeftViews();
        SortModel();
    }
    void AddOrUpdateModel(TModel model) {
        auto known = FindModel(model.UniqueKey);
        if (known == _modelList.end())
            _modelList.push_back(std::move(model));
        else
            *known = std::move(model);
        SortModel();
    }
    void RemoveModel(std::string_view key) {
        auto model = FindModel(key);
        if (model == _modelList.end()) return;
        if (static_cast<size_t>(model - _modelList.begin()) < _next) --_next;
        _modelList.erase(model);
        RemoveLeftViews();
    }
    const std::vector<TModel>& ModelList() const { return _modelList; }

    // Shows what passes the filter, from the top; null lets everything pass. With the filter that is in use already,
    // the list stays where it is and is only refreshed: whoever opens it anew asks for its top. False when there is
    // nothing to show.
    bool ShowList(Filter filter = nullptr) {
        if (_isShown && filter == _currentFilter) {
            // As many as before, so that new ones find their place among them.
            auto shown = std::ranges::count_if(_views, [](const auto& entry) { return IsShown(entry.second); });
            _next = 0;
            LoadPage(std::max(_instantLoadCount, static_cast<int32_t>(shown)));
            for (size_t i = _next; i < _modelList.size(); ++i)
                if (TView* view = Find(_modelList[i].UniqueKey)) view->Object().SetActive(false);
        } else {
            _isShown = true;
            _currentFilter = std::move(filter);
            SetActiveList(false);
            _next = 0;
            ScrollToTop();
            LoadPage(_instantLoadCount);
        }
        return std::ranges::any_of(_views, [](const auto& entry) { return IsShown(entry.second); });
    }
    void ScrollToTop() { _scrollRect->SetVerticalPosition(1); }
    // Brings the views that there are up to date.
    void RefreshView() {
        for (const TModel& model : _modelList)
            if (Item* item = _views.Find(model.UniqueKey)) Initialize(*item, model);
    }
    void ClearView() {
        for (auto& [key, item] : _views) item.View->Object().Destroy();
        _views.clear();
    }
    void SetActiveList(bool isActive) {
        for (auto& [key, item] : _views) item.View->Object().SetActive(isActive);
    }

    // Null for an entry that has no view yet; `Load` makes one.
    TView* Find(std::string_view key) const {
        const Item* item = _views.Find(key);
        return item ? item->View.get() : nullptr;
    }
    TView* Load(std::string_view key) {
        auto model = FindModel(key);
        return model == _modelList.end() ? nullptr : &Show(*model);
    }
    bool IsAllDataLoaded() const { return _next == _modelList.size(); }

protected:
    void OnCreate() override { _scrollRect->Scrolled.Add(On(&ScrollPageBase::OnScrolled)); }
    // On a tall screen the first page may leave room below it, and nobody would look for more there.
    void Update() override {
        if (_isShown && _scrollRect->IsVertical) OnScrolled(_scrollRect->Position());
    }
    virtual void OnViewInstantiated(TView&) {}

    Ref<ScrollView> _scrollRect;
    Ref<SceneObject> _trayContainerParent;
    Ref<TView> _viewTemplate;
    float _scrollLoadingCooldown = 0.25f;  // seconds between two pages
    int32_t _instantLoadCount = 20, _pageLoadCount = 20;

private:
    struct Item {
        Ref<TView> View;
        std::string Version;
    };
    static bool IsShown(const Item& item) { return item.View->Object().IsActive(); }

    auto FindModel(std::string_view key) {
        return std::find_if(
            _modelList.begin(), _modelList.end(), [key](const TModel& model) { return model.UniqueKey == key; });
    }
    void SortModel() {
        std::stable_sort(_modelList.begin(), _modelList.end(),
            [](const TModel& a, const TModel& b) { return a.OrderIndex < b.OrderIndex; });
        OrderViews();
    }
    void OrderViews() {
        for (const TModel& model : _modelList)
            if (TView* view = Find(model.UniqueKey)) view->Object().MoveToFront();
    }
    void RemoveLeftViews() {
        Dictionary<std::string, Item> all = std::exchange(_views, {});
        for (const TModel& model : _modelList)
            if (Item* item = all.Find(model.UniqueKey); item && item->View)  // once, also for a key that comes twice
                std::swap(_views[model.UniqueKey], *item);
        for (auto& [key, item] : all)
            if (item.View) {
                item.View->Object().SetActive(false);
                item.View->Object().Destroy();
            }
        _next = std::min(_next, _modelList.size());
    }

    void OnScrolled(Vector2 position) {
        if (position.Y > 0 || IsAllDataLoaded() || _time->UnscaledNow < _nextPageAt) return;
        LoadPage(_pageLoadCount);
    }
    void LoadPage(int count) {
        _nextPageAt = _time->UnscaledNow + static_cast<double>(_scrollLoadingCooldown);
        auto isOut = [this] { return _currentFilter && !_currentFilter->IsPassedFilter(_modelList[_next]); };
        for (; _next < _modelList.size(); ++_next) {
            if (isOut()) continue;
            if (count-- == 0) break;  // so that the end is known as soon as the last one is shown
            Show(_modelList[_next]);
        }
        OrderViews();
    }

    TView& Show(const TModel& model) {
        Item& item = _views[model.UniqueKey];
        if (item.View) {
            Initialize(item, model);
        } else {
            item = {_layouts->Copy(*_viewTemplate, *_trayContainerParent), model.MajorChangeIdentifier};
            OnViewInstantiated(*item.View);
            item.View->InitializeView(model, true);
        }
        item.View->Object().SetActive(true);
        return *item.View;
    }
    void Initialize(Item& item, const TModel& model) {
        bool isMajor = std::exchange(item.Version, model.MajorChangeIdentifier) != model.MajorChangeIdentifier;
        item.View->InitializeView(model, isMajor);
    }

    Inject<Layouts> _layouts;
    Inject<Time> _time;
    std::vector<TModel> _modelList;
    Dictionary<std::string, Item> _views;  // by the model's key
    Filter _currentFilter;
    bool _isShown = false;
    size_t _next = 0;  // the model with which the next page begins
    double _nextPageAt = 0;
};

}  // namespace ZVK
