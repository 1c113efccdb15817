#pragma once

#include "engine/Pictures.h"

#include <string>

namespace ZVK {

using namespace Engine;

// Pictures that come with the downloaded bundles.
struct ISpriteLoader {
    virtual ~ISpriteLoader() = default;
    // Answers once, perhaps at once: null when there is no such picture, or no such bundle among those that the version
    // file or the client itself names.
    virtual void LoadSprite(const std::string& bundle, const std::string& asset, Callback<Sprite> done) = 0;
    // The same for one that lies in an atlas of its bundle.
    virtual void LoadSpriteFromAtlas(
        const std::string& bundle, const std::string& /*atlas*/, const std::string& asset, Callback<Sprite> done) {
        LoadSprite(bundle, asset, std::move(done));
    }
};

// Gives the pictures that were baked here instead, which lie in no atlases.
class BakedSpriteLoader : public Service, public ISpriteLoader {
public:
    void LoadSprite(const std::string& bundle, const std::string& asset, Callback<Sprite> done) override;

private:
    Inject<Pictures> _pictures;
};

}  // namespace ZVK
