#include "../ErrorLines.h"
#include "engine/Settings.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;

namespace {

struct SettingsTest : testing::Test {
    std::string Folder = testing::TempDir() + "settings." + std::to_string(getpid());
    SettingsTest() { std::filesystem::remove_all(Folder); }
    ~SettingsTest() override { std::filesystem::remove_all(Folder); }

    std::string Read(const std::string& file) {
        std::ostringstream text;
        text << std::ifstream(Folder + "/" + file, std::ios::binary).rdbuf();
        return std::move(text).str();
    }
};

TEST_F(SettingsTest, KeepsEveryKindOfValueAndForgetsWhatIsDeleted) {
    std::string large(5'000'000, 'x');
    large[7] = '\0';
    {
        Settings settings(Folder);
        settings.SetInt("steps", -8);
        settings.SetFloat("volume", 1);
        settings.SetText("table", large);
        settings.SetText("gone", "soon");
        EXPECT_TRUE(settings.Flush());
        settings.Delete("gone");
        EXPECT_FALSE(settings.Has("gone"));
    }
    Settings settings(Folder);
    EXPECT_EQ(settings.GetInt("steps"), -8);
    EXPECT_EQ(settings.GetFloat("volume"), 1);
    EXPECT_EQ(settings.GetText("table"), large);
    EXPECT_FALSE(settings.Has("gone"));
    EXPECT_EQ(settings.GetInt("volume", 5), 5) << "a value of another kind";
    settings.DeleteAll();
    settings.SetInt("new", 1);
    settings.Flush();
    EXPECT_FALSE(Settings(Folder).Has("steps"));
    EXPECT_TRUE(Settings(Folder).Has("new"));
}

TEST_F(SettingsTest, AFlushIsAllOrNothingAlsoWhenTheProcessIsKilledInIt) {
    int flushed = 0;
    for (int run = 0; run < 5; ++run) {
        int progress[2];
        ASSERT_EQ(pipe(progress), 0);
        pid_t child = fork();
        if (child == 0) {
            Settings settings(Folder);
            for (int i = flushed + 1;; ++i) {
                settings.SetInt("first", i);
                settings.SetText("second", std::string(1'000'000, static_cast<char>('a' + i % 26)));
                settings.SetInt("third", i);
                if (!settings.Flush() || write(progress[1], &i, sizeof i) != sizeof i) _exit(1);
            }
        }
        close(progress[1]);
        EXPECT_EQ(read(progress[0], &flushed, sizeof flushed), ssize_t{sizeof flushed});
        usleep(static_cast<useconds_t>(3000 + run * 1700));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(progress[0], &flushed, sizeof flushed) > 0) {}
        close(progress[0]);

        Settings settings(Folder);
        int first = settings.GetInt("first");
        EXPECT_GE(first, flushed);
        EXPECT_EQ(settings.GetInt("third"), first);
        EXPECT_EQ(settings.GetText("second"), std::string(1'000'000, static_cast<char>('a' + first % 26)));
        flushed = first;
    }
}

TEST_F(SettingsTest, ADamagedFileIsPutAside) {
    std::filesystem::create_directories(Folder);
    std::ofstream(Folder + "/settings.db") << std::string(5000, '?');
    ExpectErrorLine("is damaged");
    {
        Settings settings(Folder);
        settings.SetInt("steps", 3);
        settings.Flush();
        settings.SetText("table", std::string(50'000, 'x'));
        settings.Flush();
        settings.SetInt("last", 4);
    }
    std::fstream(Folder + "/settings.db", std::ios::in | std::ios::out).seekp(20'000) << std::string(20'000, '?');
    auto expectTheRest = [this] {
        ExpectErrorLine("is damaged");
        Settings settings(Folder);
        EXPECT_EQ(settings.GetInt("steps"), 3) << "what can still be read is kept";
        EXPECT_EQ(settings.GetInt("last"), 4) << "also behind the damage";
        EXPECT_EQ(Settings(Folder).GetInt("steps"), 3) << "also when the process is killed at once";
    };
    expectTheRest();
    std::filesystem::resize_file(Folder + "/settings.db", 10'000);
    {  // as on a full disk
        rlimit room;
        getrlimit(RLIMIT_FSIZE, &room);
        rlimit none{0, room.rlim_max};
        signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &none);
        ExpectErrorLine("is damaged");
        ExpectErrorLine("Can't store the settings");
        Settings settings(Folder);
        setrlimit(RLIMIT_FSIZE, &room);
        EXPECT_EQ(settings.GetInt("steps"), 3);
    }
    expectTheRest();
    std::fstream(Folder + "/settings.db", std::ios::in | std::ios::out).seekp(47) << '?';  // the form of its tables
    ExpectErrorLine("is damaged");
    Settings(Folder).SetInt("steps", 5);
    EXPECT_EQ(Settings(Folder).GetInt("steps"), 5) << "nothing can be read, but it takes changes again";
}

TEST_F(SettingsTest, ProtectedTextsAreNeverInTheClearAndBelongToThisDevice) {
    {
        ProtectedSettings tokens(Folder);
        tokens.SetText("access", "open sesame");
        tokens.SetText("other", "");
        tokens.SetText("gone", "soon");
        EXPECT_EQ(tokens.GetText("access"), "open sesame");
        EXPECT_EQ(ProtectedSettings(Folder).GetText("gone"), "soon") << "also when the process is killed at once";
        tokens.Delete("gone");
        EXPECT_FALSE(ProtectedSettings(Folder).Has("gone"));
    }
    EXPECT_EQ(ProtectedSettings(Folder).GetText("access"), "open sesame");
    EXPECT_TRUE(ProtectedSettings(Folder).Has("other"));
    EXPECT_EQ(Read("protected.db").find("sesame"), std::string::npos);
    EXPECT_EQ(std::filesystem::status(Folder + "/protected.key").permissions(), std::filesystem::perms(0600));

    std::string stolen = Settings(Folder, "protected.db").GetText("access");
    Settings(Folder, "protected.db").SetText("other", stolen);
    EXPECT_FALSE(ProtectedSettings(Folder).Has("other")) << "passed off as another value";
    std::filesystem::remove(Folder + "/protected.key");
    EXPECT_FALSE(ProtectedSettings(Folder).Has("access")) << "on another device";
}

}  // namespace
