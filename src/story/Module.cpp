#include "foundation/Module.h"

#include "story/CampaignPlayer.h"
#include "story/ChroniclePlayer.h"
#include "story/SegmentStage.h"
#include "story/StoryPages.h"
#include "story/novel/CharacterHandler.h"
#include "story/novel/Effects.h"
#include "story/novel/FlowchartManager.h"
#include "story/novel/SkipWindow.h"
#include "story/novel/VNManager.h"
#include "story/novel/VnCommands.h"
#include "story/novel/VnEventManager.h"
#include "story/script/Flowchart.h"
#include "story/script/PortraitStage.h"
#include "story/script/SayDialog.h"
#include "story/tutorial/DialoguePopups.h"
#include "story/tutorial/DialogueUIHandler.h"
#include "story/tutorial/FeatureInformationCollectionService.h"
#include "story/tutorial/InteractiveTutorialBlocker.h"
#include "story/tutorial/InteractiveTutorialPopupUIHandler.h"
#include "story/tutorial/PopupTutorialFreeplay.h"
#include "story/tutorial/TutorialBattleController.h"
#include "story/tutorial/TutorialPages.h"
#include "story/tutorial/TutorialViews.h"

namespace ZVK {

namespace {

using namespace Engine;

constexpr const Engine::ComponentInfo& (*components[])() = {
    &Story::BackgroundEffect::Info,
    &Story::CallFirefly::Info,
    &Story::CharacterHandler::Info,
    &Story::ChatLog::Info,
    &ConversationDialoguePopupUIHandler::Info,
    &Story::DialogInput::Info,
    &DialoguePopupUIHandler::Info,
    &DialogueUIHandler::Info,
    &Story::EffectManager::Info,
    &Story::Flowchart::Info,
    &Story::FlowchartExplorer::Info,
    &Story::FlowchartManager::Info,
    &InteractiveTutorialBlocker::Info,
    &InteractiveTutorialDebugUI::Info,
    &InteractiveTutorialPopupUIHandler::Info,
    &InteractiveTutorialScrollRectHandler::Info,
    &InterativeTutorialVFX::Info,
    &Story::Localization::Info,
    &Story::ParticleHandler::Info,
    &PersistencePopupTutorialUI::Info,
    &PopupTutorialFreeplay::Info,
    &Story::PortraitStage::Info,
    &Story::SayDialog::Info,
    &Story::SkipButton::Info,
    &Story::SkipHandler::Info,
    &Story::SkipWindow::Info,
    &Story::SpriteHandler::Info,
    &Story::StoryCharacter::Info,
    &Story::StoryTitle::Info,
    &TutorialPopupUiHandler::Info,
    &Story::VNAnimatedParticleHandler::Info,
    &Story::VNParticle::Info,
    &Story::VNPlayer::Info,
    &Story::VNSceneInfo::Info,
    &Story::VNVignetteParticleHandler::Info,
    &Story::VnEventManager::Info,
    &Story::Writer::Info,
};

void InstallServices(Container& container) {
    BindPreset<FeatureInformationCollectionPreset>(container, "presets/feature-information");
    container.Bind<FeatureInformationCollectionService, IFeatureInformationCollectionService>();
    BindPreset<VNSettings>(container, "presets/stories");
    container.Bind<VNManager>().Eager();
    container.Bind<SegmentStage>();
    container.Bind<CampaignPlayer, ICampaignState>();
    container.Bind<ChroniclePlayer>();
}

void InstallBattle(Container& container) { container.Bind<TutorialBattleController>(); }

}  // namespace

Module StoryModule() {
    return {
        .Game = InstallServices,
        .Battle = InstallBattle,
        .Components = components,
        .Pages = {StoryPages(), TutorialPages()},
    };
}

}  // namespace ZVK
