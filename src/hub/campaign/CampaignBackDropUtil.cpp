#include "hub/campaign/CampaignBackDropUtil.h"

#include "engine/Format.h"
#include "foundation/SpriteLoader.h"
#include "foundation/StringExtensions.h"

namespace ZVK {

void CampaignBackDropUtil::LoadBackdrop(int number, Callback<Sprite> done) {
    constexpr int usual = static_cast<int>(BackdropName::Tunnel);
    std::string name(NameOf(static_cast<BackdropName>(number)));
    if (number == 0 || name.empty()) return LoadBackdrop(usual, std::move(done));
    _loader->LoadSprite(Format("home/backdrop_{:02}_{}", number, ToLower(name)),
        Format("Backdrop_{:02}_{}", number, name), On([this, number, done](Sprite picture) {
            if (picture || number == usual) return done(std::move(picture));
            LoadBackdrop(usual, done);
        }));
}

}  // namespace ZVK
