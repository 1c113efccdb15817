#include "story/Components.h"

#include "engine/Json.h"
#include "story/novel/Effects.h"
#include "story/novel/SkipWindow.h"
#include "story/novel/VnCommands.h"
#include "story/novel/VnEventManager.h"

namespace ZVK {

Engine::ComponentTable StoryComponents() {
    using namespace Story;
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &BackgroundEffect::Info,
        &CallFirefly::Info,
        &CharacterHandler::Info,
        &ChatLog::Info,
        &DialogInput::Info,
        &EffectManager::Info,
        &Flowchart::Info,
        &FlowchartManager::Info,
        &Localization::Info,
        &ParticleHandler::Info,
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
    return all;
}

void AddStoryCommands() {
    Engine::AddRecords(Story::ScriptCommands);
    Engine::AddRecords(Story::NovelCommands);
}

}  // namespace ZVK
