#pragma once

#include "engine/Record.h"

#include <string>

// Where definitions go, and by what right. The token is a secret: its file belongs in nobody else's hands.
struct UploadSettings {
    std::string Url;  // of the server's endpoints, such as "http://127.0.0.1:8640/api/"
    std::string Token;
    RECORD(UploadSettings, Url, Token)
};

// Sends the game's buffs and skills to the server, which fights reported battles again by them. `assets` is the folder
// with the client's content. Empty when all went well, else what didn't.
std::string Upload(const UploadSettings& settings, const std::string& assets);
