#include "Uploader.h"
#include "engine/Json.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

static constexpr const char* usage =
    R"(upload SETTINGS [ASSETS]: sends the game's skills and buffs to the server. SETTINGS is a file such as
    { "Url": "http://127.0.0.1:8640/api/", "Token": "…" }
The server takes them only with the token that it was started with, in the environment variable UPLOAD_TOKEN.
)";

int main(int count, char** arguments) {
    if (count < 2) return std::cerr << usage, 2;
    std::ostringstream text;
    text << std::ifstream(arguments[1], std::ios::binary).rdbuf();
    auto settings = Engine::ReadJson<UploadSettings>(text.str());
    if (!settings) return std::cerr << arguments[1] << " holds no settings\n", 1;
    // The program stands in build/bin.
    auto build = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path();
    std::string problem = Upload(*settings, count > 2 ? arguments[2] : (build.parent_path() / "assets").string());
    if (problem.empty()) return 0;
    std::cerr << problem << '\n';
    return 1;
}
