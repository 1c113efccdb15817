#pragma once

#include "engine/widgets/Text.h"
#include "tools/hand/Hand.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

// A player at 4-8, while the server refuses, keeps silent or breaks off, once at every request. He hears of it each
// time and gets on when he tries again; in the end all numbers are as if nothing had been.
struct TroubleTest : testing::TestWithParam<const char*> {
    struct Folder {
        std::string Path;
        ~Folder() { std::filesystem::remove_all(Path); }  // when the player has left
    } Data{testing::TempDir() + "trouble-" + GetParam() + std::to_string(getpid())};
    std::string Said;
    Hand Player{{.Assets = SOURCE_DIR "/assets",
        .Data = Data.Path,
        .Width = 360,
        .Height = 640,
        .Now = Engine::DateTime::Parse("2026-05-05T08:00:00Z"),  // far from where a day begins
        .From = "4-8",
        .HasAll = true,
        .Say = [this](const std::string& line) { Said += line + "\n"; }}};

    void Do(const std::vector<std::string>& lines) {
        for (const std::string& line : lines) ASSERT_TRUE(Player.Do(line)) << line << "\n" << Said;
    }
    // Does something while the server is in trouble. Whether it has to be done again: what got no answer is sent again.
    bool IsRefused(const std::vector<std::string>& lines, const std::string& answer = "OK") {
        bool isRefusing = GetParam() == std::string("refusing");
        std::string button = isRefusing ? answer : "Try again";
        Do({std::string("server ") + GetParam()});
        Do(lines);
        if (GetParam() == std::string("silent") && answer == "OK") {
            Do({"wait 0.5"});
            Player.Pilot().Client().Frame(10);  // all that it has to answer
        }
        Do({"wait " + button, "server fine", "tap " + button, "wait 0.5"});
        return isRefusing;
    }
    void Insist(const std::vector<std::string>& lines) {
        if (IsRefused(lines)) Do(lines);
    }
    std::string Shown(std::string_view path) {
        Engine::SceneObject* text = Player.Pilot().Find(path);
        return text ? text->Get<Engine::Text>()->Value() : "(not there)";
    }
};
