#pragma once

#include "engine/Canvas.h"

#include <memory>
#include <string>

struct SDL_Renderer;
struct SDL_Window;

namespace Engine {

class DrawList;
class SdlCanvas;
class TextSetter;

// Draws with SDL's renderer: in a window, or into memory where there is no display. Off-screen, a frame is only painted
// when somebody captures it, so that a test may run through minutes of the game.
class SdlGraphics : public Graphics {
public:
    explicit SdlGraphics(SDL_Window* window);
    SdlGraphics(int width, int height);  // off-screen
    ~SdlGraphics() override;

    std::shared_ptr<Texture> MakeTexture(int width, int height, const void* rgba) override;
    TextureMaker ReadPicture(std::string_view bytes, Vector2 size, PictureLook look) const override;
    std::shared_ptr<Texture> MakeTarget(int width, int height) override;
    std::shared_ptr<Canvas> CanvasOf(const std::shared_ptr<Texture>& target) override;
    TextBlock SetText(
        std::string_view text, const TextStyle& style, float width, TextAlign align, bool tags, float scale) override;
    Vector2 MeasureText(std::string_view text, const TextStyle& style, float width, bool tags) override;
    Canvas& Screen() override;  // another one after `SetSharpness`
    void Present() override;
    std::string Capture(const std::shared_ptr<Texture>& target = nullptr) override;

    // For windows: draws this share of the pixels that there are now along each side, and stretches them.
    void SetSharpness(float share);
    void SetWaitsForScreen(bool waits);

private:
    void Begin();

    std::shared_ptr<SDL_Renderer> _renderer;
    std::shared_ptr<Texture> _stretched;  // what `_screen` draws on, if not on the window itself
    std::shared_ptr<SdlCanvas> _screen;
    std::unique_ptr<DrawList> _unseen;  // what was drawn off-screen since the last capture
    std::unique_ptr<TextSetter> _text;
};

}  // namespace Engine
