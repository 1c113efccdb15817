#include "../ErrorLines.h"
#include "engine/Application.h"
#include "engine/Device.h"
#include "engine/Display.h"
#include "engine/Input.h"
#include "engine/Lifecycle.h"
#include "engine/Pictures.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/SdlGraphics.h"
#include "engine/Time.h"
#include "engine/Window.h"
#include "engine/widgets/Button.h"

#include <SDL.h>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <fstream>

using namespace Engine;

// The driver that shows nothing can't minimise a window.
static bool isMinimized = false;
extern "C" Uint32 SDL_GetWindowFlags(SDL_Window*) { return isMinimized ? SDL_WINDOW_MINIMIZED : 0; }
// Nor does it tell what it has shown.
static int shownFrames = 0;
extern "C" void SDL_RenderPresent(SDL_Renderer* renderer) {
    SDL_RenderFlush(renderer);
    ++shownFrames;
}

namespace {

struct Quitter : Service, ITickable {
    Inject<Lifecycle> Life;
    void Tick() override {
        if (++Frames == 20) Life->Quit();
    }
    int Frames = 0;
};

TEST(Window, KnowsWhenMemoryRunsOut) {
    std::string file = testing::TempDir() + "meminfo";
    for (auto [text, isLow] : {std::pair("MemTotal:  16000 kB\nMemFree: 5 kB\nMemAvailable:  801 kB\n", false),
             {"MemTotal:  16000 kB\nMemFree: 5 kB\nMemAvailable:  799 kB\nCached: 9 kB\n", true}, {"", false}}) {
        std::ofstream(file) << text;
        EXPECT_EQ(HasLittleMemory(file), isLow) << text;
    }
}

// What others send at a pause leaves with the frames that follow.
TEST(Window, RestsOnlyAMomentAfterItWasMinimized) {
    struct Sleeper : Service, ITickable {
        int Frames = 0;
        void Tick() override {
            if (++Frames != 3) return;
            isMinimized = true;
            SDL_Event change{.type = SDL_WINDOWEVENT};
            SDL_PushEvent(&change);
        }
    };
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    Window window("Test");
    Application app{{.Device = window.GetGraphics(), .Install = [](Container& services) { services.Bind<Sleeper>(); }}};
    app.Get<Display>().FrameRate = 1000;
    auto close = [](Uint32, void*) -> Uint32 {
        SDL_Event quit{.type = SDL_QUIT};
        SDL_PushEvent(&quit);
        return 0;
    };
    SDL_AddTimer(400, close, nullptr);
    window.Run(app);
    isMinimized = false;
    EXPECT_EQ(app.Get<Sleeper>().Frames, 3 + 30);
}

TEST(Window, BringsWhatThePlayerDoesToTheServices) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    Window window("Test");
    Application app{{.Device = window.GetGraphics(),
        .ContentFolders = {SOURCE_DIR "/tests/engine/assets", SOURCE_DIR "/assets"},
        .Install = [](Container& services) { services.Bind<Quitter>(); }}};
    app.Get<Scenes>().Load("Choice");
    app.Frame(0.016);
    // A coarser picture is stretched, and fingers still find their buttons.
    app.Get<Display>().Sharpness = 0.5f;
    Sprite star = app.Get<Pictures>().Get("star");
    int sharp = star->Pixels->Width;

    std::string log;
    Service owner;
    auto& yes = *app.Get<Scenes>().Active()->Find("Screen/Choice/Panel/Yes")->Get<Button>();
    yes.Clicked.Add({&owner, [&log] { log += "yes "; }});
    app.Get<Input>().KeyPressed.Add({&owner, [&log](Key key) { log += key == Key::Back ? "back " : "key "; }});
    app.Get<Input>().TextTyped.Add({&owner, [&log](std::string_view text) { log += text; }});
    app.Get<Lifecycle>().Quitting.Add({&owner, [&log] { log += "quit"; }});

    // Also after the window has changed.
    SDL_Window* sdl = SDL_GetWindowFromID(1);
    SDL_SetWindowSize(sdl, 450, 800);
    int width = 0, height = 0;
    SDL_GetWindowSize(sdl, &width, &height);
    Vector2 place = yes.Object().ScreenArea().Center() * (static_cast<float>(height) / app.Get<Screen>().Size().Y);
    SDL_Event tap{.type = SDL_MOUSEBUTTONDOWN}, escape{.type = SDL_KEYDOWN}, text{.type = SDL_TEXTINPUT};
    tap.button.button = SDL_BUTTON_LEFT;
    tap.button.x = static_cast<int>(place.X);
    tap.button.y = static_cast<int>(place.Y);
    SDL_Event finger{.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 3, .x = 0.1f, .y = 0.1f}};
    SDL_PushEvent(&finger);  // nothing more is heard of it
    SDL_PushEvent(&tap);
    tap.type = SDL_MOUSEBUTTONUP;
    SDL_PushEvent(&tap);
    escape.key.keysym.sym = SDLK_ESCAPE;
    SDL_PushEvent(&escape);
    escape.key.repeat = 1;  // held, it goes back only once
    SDL_PushEvent(&escape);
    finger.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 1, .x = 0.5f, .y = 0.5f};
    SDL_PushEvent(&finger);
    finger.tfinger.fingerId = 2;
    SDL_PushEvent(&finger);
    finger.type = SDL_FINGERUP;
    SDL_PushEvent(&finger);
    std::strcpy(text.text.text, "ä");
    SDL_PushEvent(&text);
    app.Get<Device>().Copy(" pasted ");
    escape.key.keysym = {.sym = SDLK_v, .mod = KMOD_LCTRL};
    SDL_PushEvent(&escape);
    double before = app.Get<Time>().UnscaledNow;
    auto began = std::chrono::steady_clock::now();
    window.Run(app);
    std::chrono::duration<double> ran = std::chrono::steady_clock::now() - began;
    EXPECT_LE(app.Get<Time>().UnscaledNow - before, ran.count());
    EXPECT_GT(ran.count(), 0.2) << "20 frames at 60 a second";
    EXPECT_EQ(log, "yes back ä pasted quit");
    EXPECT_GE(shownFrames, 20);
    const SDL_Surface* seen = SDL_GetWindowSurface(sdl);
    EXPECT_NE(static_cast<const uint32_t*>(seen->pixels)[seen->w * seen->h - 1], 0u) << "its corner stays empty";
    EXPECT_EQ(app.Get<Graphics>().Screen().Size(), (Vector2{225, 400}));
    EXPECT_EQ(app.Get<Screen>().Size().X, 720);
    EXPECT_LT(star->Pixels->Width, sharp);
    ASSERT_EQ(app.Get<Pointer>().Fingers().size(), 1u);
    EXPECT_LT((app.Get<Pointer>().Fingers()[0]->Place - app.Get<Screen>().Size() * 0.5f).Length(), 1);
    EXPECT_GT(app.Get<Display>().Resolution.X, 0);
}

}  // namespace
