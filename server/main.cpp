// The local game server: game-server [--data DIR] [--content DIR] [--bundles DIR] [--port N] [--from 4-8]
// Without a folder for their data players are forgotten in the end, and without a port it takes a free one. Content and
// bundles are the build's own when left out. With the last, new players begin at that segment, with heroes who are
// strong enough for it. With a token in the environment variable UPLOAD_TOKEN it takes skills and buffs from
// build/bin/upload.

#include "engine/Log.h"
#include "server/GameServer.h"

#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <filesystem>

int main(int count, char** arguments) {
    // The program stands in build/bin.
    auto build = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path();
    Server::GameServer::Setup setup{.Content = build.parent_path() / "assets/server",
        .Bundles = std::filesystem::exists(build / "bundles") ? build / "bundles" : ""};
    for (int i = 1; i < count; i += 2) {
        std::string_view name = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
        uint16_t port = 0;
        auto [end, problem] = std::from_chars(value.data(), value.data() + value.size(), port);
        bool isPort = problem == std::errc() && end == value.data() + value.size();
        if (name == "--data" && i + 1 < count)
            setup.DataFolder = value;
        else if (name == "--content" && i + 1 < count)
            setup.Content = value;
        else if (name == "--bundles" && i + 1 < count)
            setup.Bundles = value;
        else if (name == "--from" && i + 1 < count)
            setup.From = value;
        else if (name == "--port" && isPort)
            setup.Port = port;
        else {
            std::fputs("game-server [--data DIR] [--content DIR] [--bundles DIR] [--port N] [--from 4-8]\n", stderr);
            return 2;
        }
    }
    if (const char* token = std::getenv("UPLOAD_TOKEN")) setup.UploadToken = token;
    try {
        Server::GameServer server(std::move(setup));
        std::printf("Listening on 127.0.0.1:%d\n", server.Port());
        std::fflush(stdout);
        server.Wait();
        return 0;
    } catch (const std::exception& failure) {
        Engine::Log::Error("{}", failure.what());
        return 1;
    }
}
