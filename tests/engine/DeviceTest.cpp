#include "../ErrorLines.h"
#include "engine/Device.h"
#include "engine/Lifecycle.h"
#include "engine/Settings.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <unistd.h>

using namespace Engine;

namespace {

// What `Restart` starts is this very program.
const bool hasRestarted = getenv("DEVICE_TEST_RESTARTS") && (_exit(7), true);

struct DeviceTest : testing::Test {
    std::shared_ptr<Container> Services = std::make_shared<Container>();
    DeviceTest() {
        Services->Bind<Lifecycle>();
        Services->Bind<ProtectedSettings>();
        Services->Bind<LinuxDevice>();
    }
    LinuxDevice& Linux() { return *Services->Find<LinuxDevice>(); }
};

TEST_F(DeviceTest, OpensOnlyAddressesOfTheWebAndOfMail) {
    SimulatedDevice device;
    for (std::string url : {"", "-h", "file:///etc/passwd", "javascript:alert(1)", "httpx://a"})
        EXPECT_FALSE(device.OpenUrl(url));
    EXPECT_TRUE(device.OpenUrl("HTTPS://six.example/?a=1&b=$(x)"));
    EXPECT_TRUE(device.WriteMail("help@six.example", "Lost & found", "1+1"));
    EXPECT_EQ(device.OpenedUrls.back(), "mailto:help@six.example?subject=Lost%20%26%20found&body=1%2B1");
}

TEST_F(DeviceTest, AddressesReachTheBrowserAsTheyAre) {
    std::string folder = testing::TempDir() + "device." + std::to_string(getpid()), path = getenv("PATH");
    std::filesystem::create_directories(folder);
    std::string browser = folder + "/xdg-open", opened = folder + "/opened";
    std::ofstream(browser) << "#!/bin/sh\nprintf '%s|' \"$@\" >'" + opened + ".new'\nmv '" + opened + ".new' '" +
                                  opened + "'";
    std::filesystem::permissions(browser, std::filesystem::perms::owner_all);
    setenv("PATH", (folder + ":" + path).c_str(), 1);
    std::string url = "https://six.example/?a=1&b=`touch x`;\"c\" d", text;
    EXPECT_TRUE(Linux().OpenUrl(url));
    for (int i = 0; i < 1000 && !std::filesystem::exists(opened); ++i) usleep(2000);
    std::getline(std::ifstream(opened), text);
    EXPECT_EQ(text, url + "|");
    setenv("PATH", path.c_str(), 1);
    std::filesystem::remove_all(folder);
}

TEST_F(DeviceTest, KnowsItselfAndItsPlayer) {
    std::string id = Linux().Id();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(Linux().Id(), id);
    EXPECT_EQ(Services->Find<ProtectedSettings>()->GetText("device id"), id);

    std::string language = getenv("LANG") ? getenv("LANG") : "";
    setenv("LANG", "id_ID.UTF-8", 1);
    EXPECT_EQ(Linux().Language() + Linux().Country(), "idID");
    setenv("LANG", language.c_str(), 1);
}

// Whatever else this machine is connected to.
TEST_F(DeviceTest, AlwaysFindsAWayToItself) {
    for (const char* url : {"http://127.0.0.1:8640/api/", "http://localhost:8640/api/", "127.0.0.1"})
        EXPECT_TRUE(Linux().HasWayTo(url)) << url;
    EXPECT_FALSE(Linux().HasWayTo("http://255.255.255.255/"));  // nobody is there
}

TEST_F(DeviceTest, RestartsOnceItHasEnded) {
    auto restart = [this] {
        setenv("DEVICE_TEST_RESTARTS", "1", 1);
        Linux().Restart();
        exit(Services->Find<Lifecycle>()->IsQuitting() ? 0 : 1);
    };
    EXPECT_EXIT(restart(), testing::ExitedWithCode(7), "");
}

}  // namespace
