#pragma once

#include "views/popups/GenericPopup.h"

#include <vector>

namespace ZVK {

// A title and a text that somebody has ready.
class NoticePopupUiHandler : public GenericPopup {
    COMPONENT(NoticePopupUiHandler, GenericPopup)
public:
    void ShowNoticePopup(const std::string& title, const std::string& desc);
    void UpdateTitle(const std::string& text);
    void UpdateDescription(const std::string& text);

protected:
    PopupTexts _said;  // as it is now
};

// A question whose Yes does several things.
class ConfirmationPopupUiHandler : public NoticePopupUiHandler {
    COMPONENT(ConfirmationPopupUiHandler, NoticePopupUiHandler)
public:
    using NoticePopupUiHandler::Show;
    void Show(const std::string& stringGroupPath);
    void UpdateYesButtonLabel(const std::string& text);
    void UpdateNoButtonLabel(const std::string& text);
    // In place of those before; they run in their order, before the popup closes.
    void AddYesListener(std::vector<Callback<>> listeners) { _listeners = std::move(listeners); }

protected:
    void SayYes() override;

private:
    std::vector<Callback<>> _listeners;
    Inject<IStringCollectionService> _strings;
};

}  // namespace ZVK
