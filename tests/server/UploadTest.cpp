#include "Fixture.h"
#include "records/SystemMessages.h"
#include "server/PlayerStore.h"
#include "tools/upload/Uploader.h"

#include <filesystem>

TEST(Upload, NeedsTheServersToken) {
    std::string folder = testing::TempDir() + "upload";
    std::filesystem::remove_all(folder);
    for (std::string token : {"", "secret"}) {
        Server::GameServer game{{.DataFolder = folder, .Content = SOURCE_DIR "/assets/server", .UploadToken = token}};
        std::string url = game.Address();
        std::string refused = "InsertBuff: Nothing may be uploaded with this token";
        for (const char* wrong : {"", "Secret"}) EXPECT_EQ(Upload({url, wrong}, SOURCE_DIR "/assets"), refused);
        EXPECT_EQ(Upload({url, "secret"}, SOURCE_DIR "/assets"), token.empty() ? refused : "");
        EXPECT_EQ(game.Requests("InsertSkill"), token.empty() ? 0 : 1);
        game.SetMood(Server::Mood::Refusing, 1);  // without a word
        EXPECT_EQ(Upload({url, "secret"}, SOURCE_DIR "/assets"), "InsertBuff: refused with status 503");
    }
    for (const char* kind : {"buffs", "skills"}) EXPECT_NE(Server::PlayerStore(folder).Definitions(kind), "") << kind;
    std::filesystem::remove_all(folder);
}
