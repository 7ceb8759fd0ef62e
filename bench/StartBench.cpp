// The game's start, for which players wait, and its menu: runs the program itself, with a script.
#include <cstdio>
#include <memory>

#include "base/Files.h"
#include "base/Text.h"
#include "bench/Bench.h"

namespace {
// Returns what the step "costs" prints. If the game is to be drawn, it gets a window on a virtual display, where the
// processor draws.
std::vector<std::string> Play(const std::string& steps, bool isDrawn = false) {
    const auto script = std::filesystem::temp_directory_path() / "bench-start.txt";
    WriteFile(script, steps);
    const std::string program = (AssetPath("").parent_path().parent_path() / "brindle").string();
    const std::string command = fmt::format("{} {} --data - --script {} 2>/dev/null", isDrawn ? "xvfb-run -a" : "",
                                            program + (isDrawn ? "" : " --headless"), script.string());
    const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), pclose);
    std::vector<std::string> lines;
    for (char line[300] = ""; output && std::fgets(line, sizeof line, output.get());)
        if (const std::string text(Trim(line)); text.ends_with("taken back") || text.ends_with("held"))
            lines.push_back(text);
    if (lines.empty()) lines.push_back("no result: is brindle built?");
    return lines;
}

const Benchmark title{"start to the title's first frame", [](Stopwatch& watch) {
                          std::string best = "~";
                          watch.Start();
                          for (int i = 0; i < 10; i++) {
                              best = std::min(best, Play("wait 0.001\ncosts").back());
                              watch.Lap();
                          }
                          watch.Note("at best " + best);
                      }};
const Benchmark menu{"main menu", [](Stopwatch& watch) {
                         watch.Start();
                         watch.Note(Play("server\nwait for scene MainMenu\nwait 2\ncosts").back());
                         watch.Lap();
                     }};
// A busy machine skips frames, so they are counted.
const Benchmark drawnMenu{
    "main menu, drawn by the processor", [](Stopwatch& watch) {
        const auto lines = Play("server\nwait for scene MainMenu\nwait 3\ncosts\nstats\nwait 10\ncosts\nstats", true);
        watch.Lap();
        double before = 0, after = 0, frames = 0;
        constexpr const char* costs = "%*f s since the start, %lf";
        if (lines.size() < 4 || std::sscanf(lines[0].c_str(), costs, &before) < 1 ||
            std::sscanf(lines[2].c_str(), costs, &after) < 1 || std::sscanf(lines[3].c_str(), "%lf", &frames) < 1)
            return watch.Note(lines.back());
        watch.Note(fmt::format("{:.0f} ms of CPU for 60 frames", (after - before) / frames * 60 * 1000));
    }};
}  // namespace
