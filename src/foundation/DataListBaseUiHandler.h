#pragma once

#include "engine/Layouts.h"
#include "foundation/BaseUiHandler.h"

namespace ZVK {

// Item views that take their item directly.
template <class TData>
struct IHasData {
    virtual ~IHasData() = default;
    virtual void SetData(const TData* data) = 0;  // null when the view is left over
};

// Mirrors a list of data into a list of item views. Views are made from the template as they are needed, reused by
// position, and never destroyed.
template <class TData, class TView>
class DataListBaseUiHandler : public ReactiveBaseUiHandler {
protected:
    virtual int DataCount() const = 0;
    virtual const TData& Item(int index) const = 0;
    virtual TView& Template() = 0;
    virtual SceneObject& Container() = 0;
    virtual void OnInitializeView(int /*index*/, TView& /*view*/) {}
    virtual void OnDataExists(bool /*exists*/) {}
    virtual void OnInitializeViewData(TView& view, const TData* data) {
        if constexpr (std::is_base_of_v<IHasData<TData>, TView>) view.SetData(data);
    }

    void UpdateUI(int) override {
        int count = DataCount();
        for (int i = 0; i < std::max(count, static_cast<int>(_viewList.size())); ++i) {
            if (i == static_cast<int>(_viewList.size())) _viewList.push_back(_layouts->Copy(Template(), Container()));
            Ref<TView> view = _viewList[static_cast<size_t>(i)];
            if (!view) continue;
            OnInitializeView(i, *view);
            OnInitializeViewData(*view, i < count ? &Item(i) : nullptr);
            view->Object().SetActive(i < count);
        }
        OnDataExists(count > 0);
    }

private:
    Inject<Layouts> _layouts;
    std::vector<Ref<TView>> _viewList;  // in index order
};

}  // namespace ZVK
