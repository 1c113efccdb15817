#include "../ErrorLines.h"
#include "engine/SdlGraphics.h"

#include <SDL_image.h>

using namespace Engine;

namespace {

constexpr uint32_t red = 0xff0000ff, blue = 0xffff0000, white = 0xffffffff, black = 0xff000000, none = 0;

struct DrawingTest : testing::Test {
    SdlGraphics Graphics{40, 40};
    Canvas& Screen = Graphics.Screen();

    Picture Make(int width, int height, std::vector<uint32_t> pixels) {
        Vector2 size{static_cast<float>(width), static_cast<float>(height)};
        return {.Pixels = Graphics.MakeTexture(width, height, pixels.data()),
            .Source = {0, 0, size.X, size.Y},
            .Size = size};
    }
    // The colours of some pixels, as "RGB RGB".
    std::string At(std::vector<std::pair<int, int>> places) {
        std::string png = Graphics.Capture(), colors;
        SDL_Surface* picture = IMG_Load_RW(SDL_RWFromConstMem(png.data(), static_cast<int>(png.size())), 1);
        for (auto [x, y] : places) {
            auto pixel =
                static_cast<uint8_t*>(picture->pixels) + y * picture->pitch + x * picture->format->BytesPerPixel;
            if (!colors.empty()) colors += ' ';
            for (int part = 0; part < 3; ++part) colors += Format("{:X}", (pixel[part] + 8) / 17);
        }
        SDL_FreeSurface(picture);
        return colors;
    }
};

TEST_F(DrawingTest, BordersKeepTheirSizeWhereverThePictureStands) {
    Picture frame = Make(3, 3, {red, red, red, red, blue, red, red, red, red});
    frame.Slice = {1, 1, 1, 1};
    Screen.Clear({0, 0, 0, 1});
    Screen.Draw(frame, Affine::Move({4, 4}), {20, 10}, {}, Blend::Normal);
    EXPECT_EQ(
        At({{3, 8}, {4, 8}, {5, 8}, {22, 8}, {23, 8}, {24, 8}, {14, 4}, {14, 5}}), "000 F00 00F 00F F00 000 F00 00F");
    Screen.Draw(frame, Affine::Move({30, 4}) * Affine::Rotate(90), {20, 10}, {}, Blend::Normal);
    EXPECT_EQ(At({{25, 5}, {25, 22}, {28, 14}}), "00F 00F 00F");
}

TEST_F(DrawingTest, PicturesAreTurnedMirroredTintedAndAdded) {
    Picture flag = Make(2, 1, {red, blue});
    Screen.Clear({0, 0, 0, 1});
    auto draw = [&](const Affine& place, Color tint = {}, Blend blend = Blend::Normal) {
        Screen.Draw(flag, place, {10, 10}, tint, blend);
    };
    draw(Affine::Move({0, 0}));
    draw(Affine::Move({30, 0}) * Affine::Scale({-1, 1}));
    draw(Affine::Move({10, 20}) * Affine::Rotate(90));
    EXPECT_EQ(At({{1, 5}, {8, 5}, {21, 5}, {28, 5}, {5, 21}, {5, 28}}), "F00 00F 00F F00 F00 00F");

    Screen.Clear({0, 1, 0, 1});
    draw(Affine::Move({0, 0}), {0.4f, 1, 1, 1});
    draw(Affine::Move({10, 0}), {1, 1, 1, 0.4f});
    draw(Affine::Move({20, 0}), {}, Blend::Add);
    EXPECT_EQ(At({{1, 5}, {11, 5}, {21, 5}}), "600 690 FF0");
}

TEST_F(DrawingTest, NothingLeavesAClip) {
    Screen.Clear({0, 0, 0, 1});
    Screen.PushClip({10, 10, 20, 20});
    Screen.PushClip({0, 0, 20, 40});
    Screen.Fill({}, {40, 40}, {1, 0, 0, 1}, Blend::Normal);
    Screen.PushClip({30, 30, 5, 5});
    Screen.Fill({}, {40, 40}, {0, 0, 1, 1}, Blend::Normal);
    Screen.PopClip();
    Screen.PopClip();
    Screen.PopClip();
    EXPECT_EQ(At({{9, 15}, {10, 15}, {19, 15}, {20, 15}, {15, 9}, {15, 30}, {32, 32}}), "000 F00 F00 000 000 000 000");
    Screen.Fill({}, {40, 40}, {0, 1, 0, 1}, Blend::Normal);
    EXPECT_EQ(At({{2, 2}, {32, 32}}), "0F0 0F0");
}

TEST_F(DrawingTest, ATextIsDrawnAsLargeAsItIsSet) {
    TextBlock text = Graphics.SetText("one", {.Font = "Cabin-Regular", .Size = 20}, 0, TextAlign::Left, false, 2);
    EXPECT_NEAR(text.Drawn.Size.X, text.Size.X, 5);
}

TEST_F(DrawingTest, AFanIsAPartOfThePicture) {
    Picture flag = Make(4, 1, {red, red, blue, blue});
    constexpr Vector2 lowerLeft[] = {{0, 0}, {1, 1}, {0, 1}};
    Screen.Clear({0, 0, 0, 1});
    Screen.DrawFan(flag, {}, {40, 40}, lowerLeft, {}, Blend::Normal);
    EXPECT_EQ(At({{2, 38}, {35, 38}, {35, 2}}), "F00 00F 000");
}

TEST_F(DrawingTest, ATextureCanBeDrawnOnAndShown) {
    auto target = Graphics.MakeTarget(20, 20);
    auto canvas = Graphics.CanvasOf(target);
    canvas->Clear({0, 0, 1, 1});
    canvas->Fill(Affine::Move({10, 0}), {10, 20}, {1, 0, 0, 1}, Blend::Normal);
    Screen.Clear({0, 0, 0, 1});
    Screen.Draw({.Pixels = target, .Source = {0, 0, 20, 20}, .Size = {20, 20}}, {}, {40, 40}, {}, Blend::Normal);
    EXPECT_EQ(At({{5, 20}, {35, 20}}), "00F F00");
}

// A fine pattern must come out grey when it is drawn small, and what can't be seen mustn't darken what can.
TEST_F(DrawingTest, APictureDrawnSmallKeepsAllOfItsPixels) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 64, 64, 32, SDL_PIXELFORMAT_RGBA32);
    auto* pixels = static_cast<uint32_t*>(surface->pixels);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x) {
            uint32_t above = x % 4 == 0 ? white : black, below = x % 8 < 4 ? white : none;
            pixels[y * surface->pitch / 4 + x] = y < 32 ? above : below;
        }
    std::string png(40000, 0);
    SDL_RWops* file = SDL_RWFromMem(png.data(), static_cast<int>(png.size()));
    IMG_SavePNG_RW(surface, file, 1);
    SDL_FreeSurface(surface);

    Picture pattern{.Pixels = Graphics.LoadTexture(png), .Source = {0, 0, 64, 64}, .Size = {64, 64}};
    ASSERT_TRUE(pattern.Pixels);
    Screen.Clear({1, 1, 1, 1});
    Screen.Draw(pattern, {}, {16, 16}, {}, Blend::Normal);
    EXPECT_EQ(At({{5, 3}, {8, 3}, {5, 12}, {8, 12}}), "444 444 FFF FFF");
}

TEST_F(DrawingTest, PicturesKeepTheirColorsUnlessTheyAreToBeGray) {
    for (auto [look, color] : {std::pair(PictureLook::Plain, "F00"), {PictureLook::Gray, "444"}}) {
        auto pixels =
            Graphics.LoadTexture("<svg width='9' height='9'><path fill='red' d='M0 0H9V9H0Z'/></svg>", {}, look);
        Screen.Draw({.Pixels = pixels, .Source = {0, 0, 9, 9}, .Size = {9, 9}}, {}, {40, 40}, {}, Blend::Normal);
        EXPECT_EQ(At({{20, 20}}), color);
    }
}

TEST_F(DrawingTest, WhatIsEmptyOrMonstrousIsNoPicture) {
    EXPECT_FALSE(Graphics.LoadTexture(""));
    for (auto [width, isPicture] : {std::pair("8192", true), {"8193", false}}) {
        std::string svg = std::string("<svg width='") + width + "' height='1'><path d='M0 0H9V1Z'/></svg>";
        EXPECT_EQ(Graphics.LoadTexture(svg) != nullptr, isPicture) << width;
    }
}

}  // namespace
