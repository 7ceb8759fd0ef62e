// The options of the command line.
#pragma once
#include <filesystem>
#include <optional>
#include <string>

struct Options {
    std::string serverHost;  // empty: the built-in address
    int serverPort = 0;
    std::filesystem::path data = "play-data/client";
    int width = 1280, height = 720;
    int dotsPerInch = 0;  // 0: those of the screen
    int notch = 0;        // pixels at the left edge
    bool headless = false;
    bool showsBlocks = false;  // instead of the game
    std::optional<int> language;
    std::string world;
    std::filesystem::path script;
    std::string skeleton;  // of this screen; see Skeleton.h

    static std::string Help();
    static std::optional<int> LanguageNamed(std::string_view name);  // "pl"
    static std::string_view NameOfLanguage(int language);
    // If they are invalid, prints the reason and returns nothing.
    static std::optional<Options> Read(int count, char** arguments);
};
