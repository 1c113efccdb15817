#include "foundation/Module.h"

#include "quests/EventBannerView.h"
#include "quests/board/BeginnerQuestUiHandler.h"
#include "quests/board/MilestoneList.h"
#include "quests/board/OutgameQuestButtonView.h"
#include "quests/board/OutgameQuestMenuUiHandler.h"
#include "quests/board/QuestChests.h"
#include "quests/board/QuestMenuUiHandler.h"
#include "quests/board/QuestPages.h"
#include "quests/board/QuestViews.h"
#include "quests/community/CommunityQuestView.h"
#include "quests/community/CommunityQuestViews.h"
#include "quests/errands/ErrandCardHandler.h"
#include "quests/errands/ErrandDetailPopupUiHandler.h"
#include "quests/errands/ErrandLevelPopupUiHandler.h"
#include "quests/errands/ErrandMenuUiHandler.h"
#include "quests/errands/ErrandPages.h"
#include "quests/errands/ErrandSpendingPopupUiHandler.h"
#include "quests/events/EventEntrances.h"
#include "quests/events/EventHomeButtonView.h"
#include "quests/events/EventOfferManager.h"
#include "quests/events/EventOfferView.h"
#include "quests/events/EventPages.h"
#include "quests/events/MultipleEventView.h"
#include "quests/mail/MailClaims.h"
#include "quests/mail/MailDescriptionText.h"
#include "quests/mail/MailMenuUiHandler.h"
#include "quests/mail/MailPages.h"
#include "quests/mail/MailView.h"
#include "quests/mail/OpenMailPopupUiHandler.h"

namespace ZVK {

namespace {

using namespace Engine;

constexpr const Engine::ComponentInfo& (*components[])() = {
    &BeginnerQuestUiHandler::Info,
    &ChestContainerView::Info,
    &ChestPopupContainterView::Info,
    &CommunityQuestItemView::Info,
    &CommunityQuestRewardItemView::Info,
    &CommunityQuestView::Info,
    &ErrandCardHandler::Info,
    &ErrandDetailPopupUiHandler::Info,
    &ErrandLevelPopupUiHandler::Info,
    &ErrandMenuUiHandler::Info,
    &ErrandRequirementInfo::Info,
    &ErrandSpendingPopupUiHandler::Info,
    &EventBannerView::Info,
    &EventHomeButtonView::Info,
    &EventOfferBannerView::Info,
    &EventOfferManager::Info,
    &EventOfferView::Info,
    &MailDescriptionText::Info,
    &MailMenuUiHandler::Info,
    &MailView::Info,
    &MilestoneList::Info,
    &MilestoneView::Info,
    &MultipleEventView::Info,
    &OpenMailPopupUiHandler::Info,
    &OutgameQuestButtonView::Info,
    &OutgameQuestMenuUiHandler::Info,
    &OutgameQuestRewardView::Info,
    &QuestListView::Info,
    &QuestMenuUiHandler::Info,
    &QuestPanelView::Info,
    &QuestView::Info,
};

void InstallServices(Container& container) { container.Bind<MailClaims>(); }

void InstallMain(Container& container) { container.Bind<EventEntrances>(); }

}  // namespace

Module QuestsModule() {
    return {
        .Game = InstallServices,
        .Main = InstallMain,
        .Components = components,
        .Pages = {QuestPages(), MailPages(), ErrandPages(), EventPages()},
    };
}

}  // namespace ZVK
