#include "quests/mail/MailDescriptionText.h"

#include "engine/Device.h"
#include "engine/Format.h"
#include "engine/widgets/TextLinks.h"
#include "quests/mail/MailRules.h"
#include "records/UrlPresets.h"

#include <cmath>

namespace ZVK {

DEFINE_COMPONENT(MailDescriptionText, FIELDS(_linkColor), EVENTS())

void MailDescriptionText::OnCreate() {
    Object().Get<TextLinks>()->Tapped.Add(On([this](const std::string& address) {
        bool isSafe = address.starts_with("https://");
        if (isSafe || address == _links->GetUrl("PlayStore")) _device->OpenUrl(address);
    }));
}

void MailDescriptionText::SetText(const std::string& text) {
    auto part = [](float value) { return static_cast<int>(std::lround(value * 255)); };
    std::string color = Format("{:02X}{:02X}{:02X}", part(_linkColor.R), part(_linkColor.G), part(_linkColor.B));
    Object().Get<Text>()->SetValue(ColorLinks(text, color));
}

}  // namespace ZVK
