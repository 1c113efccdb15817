#include "quests/mail/MailPages.h"

#include "engine/Clock.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "quests/mail/MailMenuUiHandler.h"
#include "quests/mail/OpenMailPopupUiHandler.h"

namespace ZVK {

using namespace Engine;

namespace {

void ShowInbox(Pilot& pilot, SceneObject&) {
    EnterMain(pilot, MainTabScreen::Campaign);
    InScene<MailMenuUiHandler>(pilot).Open({});
    pilot.Wait(1);
}

void ShowLetter(Pilot& pilot, SceneObject& stage) {
    ShowInbox(pilot, stage);
    pilot.Tap("Mail/Scroll/Content/Row");
    pilot.Wait(0.5);
}

void ShowNews(Pilot& pilot, SceneObject& stage) {
    ShowInbox(pilot, stage);
    auto mail = std::make_shared<Shared::MailDataModel>();
    mail->Sender = "The Lantern House";
    mail->Title = "A quieter night";
    mail->Content =
        "The bell has been mended. It no longer rings twice at midnight, and heroes on errands find their way home "
        "again.\n\nAll that has changed stands on <link=https://example.com/news>our notice board</link>.";
    mail->IsAnouncement = true;
    mail->ReceivedTime = pilot.Client().Get<Clock>().UtcNow() - TimeSpan::FromHours(3);
    auto& letter = InScene<OpenMailPopupUiHandler>(pilot);
    letter.Show();
    letter.DisplayMail(mail);
    pilot.Wait(0.5);
}

constexpr GalleryPage mailPages[] = {
    {"mail", &ShowInbox},
    {"mail letter", &ShowLetter},
    {"mail news", &ShowNews},
};

}  // namespace

GalleryPages MailPages() { return mailPages; }

}  // namespace ZVK
