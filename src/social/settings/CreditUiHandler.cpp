#include "social/settings/CreditUiHandler.h"

#include "engine/Content.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationManager.h"

namespace ZVK {

namespace {

struct CreditedWork {
    LocalizedText For, AndOthers, Changes;
    std::string Work, Licence;
    std::vector<std::string> By;
    RECORD(CreditedWork, For, AndOthers, Changes, Work, Licence, By)
};
struct Credits {
    std::vector<CreditedWork> Works;
    RECORD(Credits, Works)
};

}  // namespace

DEFINE_COMPONENT(CreditUiHandler, FIELDS(_shadowButton, _close, _tray, _scrollRect), EVENTS())

void CreditUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    for (const auto& button : {_shadowButton, _close}) button->Clicked.Set(On([this] { FadeOut(); }));
}

void CreditUiHandler::OnEnable() {
    Language language = _localization->CurrentLanguage();
    std::string text;
    auto credits = _content->Load<Credits>("credits");
    for (const CreditedWork& work : credits->Works) {
        text += work.For.Get(language) + "\n<size=36><b>" + work.Work + "</b></size>\n";
        for (const std::string& name : work.By) text += name + "\n";
        if (const std::string& others = work.AndOthers.Get(language); !others.empty()) text += others + "\n";
        text += "<size=22>" + work.Licence;
        if (const std::string& changes = work.Changes.Get(language); !changes.empty()) text += "\n" + changes;
        text += "</size>\n\n";
    }
    _tray->SetValue(text);
    StartRoutine(YieldScrollRect(_scrollRect, 1, true));
}

}  // namespace ZVK
