// The local game server: game-server --data DIR --content DIR --bundles DIR --port N --from 4-8
// With the last, new players begin at that segment, with heroes who are strong enough for it.
// With a token in the environment variable UPLOAD_TOKEN it takes skills and buffs from build/bin/upload.

#include "engine/Log.h"
#include "server/GameServer.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>

int main(int count, char** arguments) {
    Server::GameServer::Setup setup;
    for (int i = 1; i + 1 < count; i += 2) {
        if (!std::strcmp(arguments[i], "--data")) setup.DataFolder = arguments[i + 1];
        if (!std::strcmp(arguments[i], "--content")) setup.Content = arguments[i + 1];
        if (!std::strcmp(arguments[i], "--bundles")) setup.Bundles = arguments[i + 1];
        if (!std::strcmp(arguments[i], "--from")) setup.From = arguments[i + 1];
        if (!std::strcmp(arguments[i], "--port")) setup.Port = std::atoi(arguments[i + 1]);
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
