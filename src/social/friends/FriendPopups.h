#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class InputField;
}  // namespace Engine

namespace ZVK {

class FriendDataManager;
class FriendListUiHandler;

// Finds players by their name, or by their friend code.
class FriendSearchPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(FriendSearchPopupUiHandler, BasePopupUiHandler)
public:
    void Submit(const std::string& text);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void ShowResults();
    Routine AutoFocus();

    Ref<InputField> _searchInput;
    Ref<Button> _searchButton, _backButton;
    Ref<FriendListUiHandler> _list;
    Inject<FriendDataManager> _dataManager;
};

// The players with whom the player wants nothing to do, and the way back.
class BlockedListPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(BlockedListPopupUiHandler, BasePopupUiHandler)
protected:
    void OnCreate() override;
    void OnEnable() override { ShowList(); }

private:
    void ShowList();

    Ref<SceneObject> _panel;
    Ref<Button> _backButton;
    Ref<FriendListUiHandler> _list;
    Inject<FriendDataManager> _dataManager;
};

}  // namespace ZVK
