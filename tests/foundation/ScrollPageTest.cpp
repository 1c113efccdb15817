#include "../ErrorLines.h"
#include "engine/Application.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "foundation/ScrollPageBase.h"

#include <gtest/gtest.h>

using namespace ZVK;

namespace {

class NumberCell : public Component {
    COMPONENT(NumberCell, Component)
public:
    std::string Shown;
    void InitializeView(const GeneralItemModel& model, bool requireMajorChanges) {
        Shown = model.UniqueKey + (requireMajorChanges ? "!" : "");
    }
};
DEFINE_COMPONENT(NumberCell, FIELDS(), EVENTS())

class NumberList : public ScrollPageBase<NumberCell, GeneralItemModel> {
    COMPONENT(NumberList, Component)
public:
    NumberList() { _instantLoadCount = 15, _pageLoadCount = 6; }
    // What stands in the list, from the top.
    std::string Seen() const {
        std::string seen;
        for (const auto& child : _trayContainerParent->Children())
            if (child->IsActive()) seen += child->Get<NumberCell>()->Shown + " ";
        return seen;
    }
    ScrollView& View() { return *_scrollRect; }
};
DEFINE_COMPONENT(NumberList, FIELDS(_scrollRect, _trayContainerParent, _viewTemplate), EVENTS())

struct TensFilter : IFiltererBase<GeneralItemModel> {
    bool IsPassedFilter(const GeneralItemModel& model) const override { return model.OrderIndex % 10 == 0; }
};

constexpr const ComponentInfo& (*lists[])() = {&NumberCell::Info, &NumberList::Info};

TEST(ScrollPageTest, LoadsPagesAtTheEndOfTheListAndKeepsItsViews) {
    Application app({.Device = std::make_shared<SdlGraphics>(360, 640),
        .ContentFolders = {SOURCE_DIR "/tests/foundation/assets", SOURCE_DIR "/assets"},
        .AddTables = [](Layouts& layouts) { layouts.AddComponents(lists); }});
    app.Get<Scenes>().Load("Pages");
    app.Frame(0.01);
    NumberList& list = *app.Get<Scenes>().Active()->GetAll<NumberList>().at(0);
    EXPECT_FALSE(list.ShowList());

    std::vector<GeneralItemModel> models;
    for (int i = 25; i > 0; --i) models.push_back({std::to_string(i), "v1", i});
    list.InitModels(models);
    auto filter = std::make_shared<TensFilter>();
    EXPECT_TRUE(list.ShowList(filter));
    EXPECT_EQ(list.Seen(), "10! 20! ");
    EXPECT_TRUE(list.IsAllDataLoaded());

    list.ShowList();
    EXPECT_EQ(list.Seen(), "1! 2! 3! 4! 5! 6! 7! 8! 9! 10 11! 12! 13! 14! 15! ");
    list.RemoveModel("3");  // the next page still begins with 16
    app.Run(0.5);
    for (int page = 0; page < 2; ++page) {
        EXPECT_FALSE(list.IsAllDataLoaded());
        list.View().SetVerticalPosition(0);
        app.Run(0.5);
    }
    EXPECT_TRUE(list.IsAllDataLoaded());
    EXPECT_EQ(list.Seen(), "1! 2! 4! 5! 6! 7! 8! 9! 10 11! 12! 13! 14! 15! 16! 17! 18! 19! 20 21! 22! 23! 24! 25! ");

    models.resize(3);  // 25, 24, 23
    models[0] = {"25", "v2", 1};
    list.InitModels(models);
    list.ShowList();
    app.Frame(0.01);
    EXPECT_EQ(list.Seen(), "25! 23 24 ");

    // On a tall screen the list fills it, though nobody scrolls.
    for (int i = 4; i < 25; ++i) list.AddOrUpdateModel({std::to_string(100 + i), "v1", i});
    list.View().Content().Parent()->SetSize({600, 5000});
    list.ShowList(filter);
    list.ShowList();
    EXPECT_FALSE(list.IsAllDataLoaded());
    app.Run(0.7);
    EXPECT_TRUE(list.IsAllDataLoaded());
}

}  // namespace
