#include "foundation/Module.h"

#include "story/CampaignPlayer.h"
#include "story/StoryPages.h"
#include "story/novel/CharacterHandler.h"
#include "story/novel/Effects.h"
#include "story/novel/FlowchartManager.h"
#include "story/novel/SkipWindow.h"
#include "story/novel/VNManager.h"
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
    &BackgroundEffect::Info,
    &CallFirefly::Info,
    &CharacterHandler::Info,
    &ChatLog::Info,
    &ConversationDialoguePopupUIHandler::Info,
    &DialogInput::Info,
    &DialoguePopupUIHandler::Info,
    &DialogueUIHandler::Info,
    &EffectManager::Info,
    &Flowchart::Info,
    &FlowchartManager::Info,
    &InteractiveTutorialBlocker::Info,
    &InteractiveTutorialDebugUI::Info,
    &InteractiveTutorialPopupUIHandler::Info,
    &InteractiveTutorialScrollRectHandler::Info,
    &InterativeTutorialVFX::Info,
    &Localization::Info,
    &ParticleHandler::Info,
    &PersistencePopupTutorialUI::Info,
    &PopupTutorialFreeplay::Info,
    &PortraitStage::Info,
    &SayDialog::Info,
    &SkipButton::Info,
    &SkipHandler::Info,
    &SkipWindow::Info,
    &SpriteHandler::Info,
    &StoryCharacter::Info,
    &StoryTitle::Info,
    &VNAnimatedParticleHandler::Info,
    &VNParticle::Info,
    &VNPlayer::Info,
    &VNSceneInfo::Info,
    &VNVignetteParticleHandler::Info,
    &VnEventManager::Info,
    &Writer::Info,
};

void InstallServices(Container& container) {
    BindPreset<FeatureInformationCollectionPreset>(container, "presets/feature-information");
    container.Bind<FeatureInformationCollectionService, IFeatureInformationCollectionService>();
    BindPreset<VNSettings>(container, "presets/stories");
    container.Bind<VNManager>().Eager();
    container.Bind<CampaignPlayer, ICampaignState>();
}

void InstallBattle(Container& container) { container.Bind<Battle::TutorialBattleController>(); }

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
