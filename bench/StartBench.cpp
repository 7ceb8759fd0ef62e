// The game's start as players wait for it: the program itself, without a window.
#include <cstdio>
#include <memory>

#include "base/Files.h"
#include "base/Text.h"
#include "bench/Bench.h"

namespace {
// What "costs" prints in the end.
std::string CostsAfter(const std::string& steps) {
    const auto script = std::filesystem::temp_directory_path() / "bench-start.txt";
    WriteFile(script, steps + "\ncosts\n");
    const std::string command =
        fmt::format("{} --headless --data - --script {} 2>/dev/null",
                    (AssetPath("").parent_path().parent_path() / "brindle").string(), script.string());
    const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), pclose);
    char line[300] = "";
    if (!output || !std::fgets(line, sizeof line, output.get())) return "no result: is brindle built?";
    return std::string(Trim(line));
}

const Benchmark title{"start to the title's first frame", [](Stopwatch& watch) {
                          std::string best = "~";
                          watch.Start();
                          for (int i = 0; i < 10; i++) {
                              best = std::min(best, CostsAfter("wait 0.001"));
                              watch.Lap();
                          }
                          watch.Note("at best " + best);
                      }};
const Benchmark menu{"main menu", [](Stopwatch& watch) {
                         watch.Start();
                         watch.Note(CostsAfter("server\nwait for scene MainMenu\nwait 2"));
                         watch.Lap();
                     }};
}  // namespace
