#include "sample/SampleScreen.h"

#include "engine/Format.h"
#include "engine/ParticleSystem.h"
#include "engine/SceneObject.h"
#include "engine/Tweens.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LongList.h"
#include "engine/widgets/Text.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(SampleScreen, FIELDS(_count, _lanterns, _hero, _sparks, _backButton, _putOutButton), EVENTS())

void SampleScreen::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _lanterns->SetFill(On(&SampleScreen::ShowRow));
    _lanterns->SetCount(_isLit.size());
    _backButton->Clicked.Add(On([this] { CloseScreen(); }));
    _putOutButton->Clicked.Add(On(&SampleScreen::AskToPutOut));
    // The hero breathes.
    _tweens->Move(*_hero, _hero->Position() + Vector3(0, -10), 1.8f).With(Ease::InOutSine).Repeat(0, true);

    _audioManager->PlayBgm("BGM_GeneralMenu", -1, 1);
}

void SampleScreen::ShowRow(SceneObject& row, size_t index) {
    row.Find("Name")->Get<Text>()->SetValue(Format("Lantern {}", index + 1));
    row.Find("Lit")->SetActive(_isLit[index]);
    row.Find("Light")->SetActive(!_isLit[index]);
    row.Find("Light")->Get<Button>()->Clicked.Set(On([this, index] { Light(index); }));
}

void SampleScreen::Light(size_t index) {
    _isLit[index] = true;
    _lanterns->Refill();
    _count->SetValue(Format("{} lit", std::count(_isLit.begin(), _isLit.end(), 1)));
    _sparks->Emit(60);
    _audioManager->PlaySfx("SFX_Reward");
}

void SampleScreen::AskToPutOut() {
    ShowChoicePopupSignal question;
    question.Title = "Put them out?";
    question.Content = "Every lantern will be dark again. You can light them anew.";
    question.YesText = "Put out";
    question.NoText = "Keep them";
    question.OkAction = On(&SampleScreen::PutAllOut);
    _signalManager->Fire(question);
}

void SampleScreen::PutAllOut() {
    std::fill(_isLit.begin(), _isLit.end(), 0);
    _lanterns->Refill();
    _count->SetValue("All dark");
}

}  // namespace ZVK
