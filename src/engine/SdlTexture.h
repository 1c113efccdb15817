#pragma once

#include "engine/Canvas.h"

#include <memory>
#include <vector>

struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Texture;

namespace Engine {

// Textures outlive their graphics at times, and need the renderer to end.
using Renderer = std::shared_ptr<SDL_Renderer>;

class SdlTexture : public Texture {
public:
    // A picture, and smaller copies for where it is drawn at less than half its size: the renderer would skip pixels
    // there. Each is half as large as the one before.
    using Copies = std::vector<std::shared_ptr<SDL_Surface>>;
    static Copies Copy(SDL_Surface* picture, PictureLook look);

    SdlTexture(Renderer renderer, SDL_Texture* texture);
    SdlTexture(Renderer renderer, const Copies& copies);
    ~SdlTexture() override;

    // Null when the renderer couldn't make it.
    SDL_Texture* Whole() const { return _copies.empty() ? nullptr : _copies.front(); }
    // The copy to draw from where one pixel of the texture covers `scale` pixels of the canvas.
    SDL_Texture* For(float scale) const;

private:
    void Add(SDL_Texture* copy);

    Renderer _renderer;
    std::vector<SDL_Texture*> _copies;
};

}  // namespace Engine
