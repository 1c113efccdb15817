#include "../ErrorLines.h"
#include "engine/Device.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "integrations/DeviceManager.h"
#include "integrations/share/ShareManager.h"

#include <fstream>
#include <gtest/gtest.h>
#include <sstream>

using namespace QXT;

namespace {

TEST(ShareTest, WithoutAShareSheetThePictureLiesInTheClientsFolder) {
    auto services = std::make_shared<Container>();
    services->BindInstance(std::make_shared<Content>(std::vector<std::string>{SOURCE_DIR "/assets"}));
    services->Bind<Settings>();
    services->Bind<ZVK::SignalManager>();
    services->Bind<ZVK::LocalizationManager>().Eager();
    services->Bind<SimulatedDevice, Device>();
    services->Bind<DeviceManager>();
    services->Bind<DesktopShare>([] { return std::make_unique<DesktopShare>(testing::TempDir()); });
    services->CreateServices();
    int told = 0;
    auto& signals = *services->Find<ZVK::SignalManager>();
    signals.Subscribe<ZVK::ShowTimedPopupSignal>(&signals, [&] { ++told; });

    auto& share = *services->Find<DesktopShare>();
    share.ShareImage("first", "", "", "");
    share.ShareImage("PNG", "Look!", "", "");
    EXPECT_EQ(services->Find<SimulatedDevice>()->Clipboard, "Look!");
    std::ostringstream picture;
    picture << std::ifstream(testing::TempDir() + "/shareImage.png").rdbuf();
    EXPECT_EQ(picture.str(), "PNG");
    share.ShareText("Hello", "", "");
    EXPECT_EQ(services->Find<SimulatedDevice>()->Clipboard, "Hello");
    EXPECT_EQ(told, 3);
}

}  // namespace
