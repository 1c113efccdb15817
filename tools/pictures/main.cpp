// pictures OUT FOLDER...: draws every picture of the content folders with its id into sheets OUT-1.png, OUT-2.png, for
// whoever writes a layout and wonders what there is.

#include "engine/Application.h"
#include "engine/Pictures.h"
#include "engine/Pilot.h"
#include "engine/SdlGraphics.h"

#include <iostream>

using namespace Engine;

int main(int count, char** arguments) try {
    if (count < 3) return std::cerr << "pictures OUT FOLDER...\n", 1;
    constexpr float cell = 150, label = 18;
    constexpr int across = 10, down = 9;
    auto graphics = std::make_shared<SdlGraphics>(static_cast<int>(across * cell), static_cast<int>(down * cell));
    Application app{{.Device = graphics, .ContentFolders = {arguments + 2, arguments + count}}};
    auto& pictures = app.Get<Pictures>();
    pictures.SetSharpness(1);

    Canvas& canvas = graphics->Screen();
    TextStyle style{.Font = "Cabin-SemiBold", .Size = 14};
    std::vector<std::string> ids = pictures.Ids();
    for (size_t i = 0, sheet = 1; i < ids.size(); ++sheet) {
        canvas.Clear(Color::FromHex("#3C6070"));
        for (int place = 0; place < across * down && i < ids.size(); ++place, ++i) {
            Vector2 corner{static_cast<float>(place % across) * cell, static_cast<float>(place / across) * cell};
            TextBlock text = graphics->SetText(ids[i], style, cell, TextAlign::Left, false, 1);
            canvas.Draw(
                text.Drawn, Affine::Move(corner + Vector2{4, cell - label}), text.Drawn.Size, {}, Blend::Normal);
            Sprite picture = pictures.Get(ids[i]);
            if (!picture) continue;
            Rect whole = picture->Around(picture->Size);
            float scale = std::min({1.f, (cell - 8) / whole.Width, (cell - label - 8) / whole.Height});
            Affine stand = Affine::Move(corner + Vector2{4, 4} - Vector2{whole.X, whole.Y} * scale);
            canvas.Draw(*picture, stand * Affine::Scale({scale, scale}), picture->Size, {}, Blend::Normal);
        }
        Pilot(app).SavePicture(std::string(arguments[1]) + "-" + std::to_string(sheet) + ".png");
    }
} catch (const std::exception& failure) {
    std::cerr << failure.what() << '\n';
    return 1;
}
