// The game's start as players wait for it, and its menu: the program itself, with a script.
#include <cstdio>
#include <memory>

#include "base/Files.h"
#include "base/Text.h"
#include "bench/Bench.h"

namespace {
// What "costs" prints. Whatever is drawn needs a window, and is drawn by the processor in one that stands on no
// display.
std::vector<std::string> Play(const std::string& steps, bool isDrawn = false) {
    const auto script = std::filesystem::temp_directory_path() / "bench-start.txt";
    WriteFile(script, steps);
    const std::string program = (AssetPath("").parent_path().parent_path() / "brindle").string();
    const std::string command = fmt::format("{} {} --data - --script {} 2>/dev/null", isDrawn ? "xvfb-run -a" : "",
                                            program + (isDrawn ? "" : " --headless"), script.string());
    const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), pclose);
    std::vector<std::string> costs;
    for (char line[300] = ""; output && std::fgets(line, sizeof line, output.get());)
        if (const std::string text(Trim(line)); text.ends_with("taken back")) costs.push_back(text);
    if (costs.empty()) costs.push_back("no result: is brindle built?");
    return costs;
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
const Benchmark drawnMenu{
    "main menu, drawn by the processor", [](Stopwatch& watch) {
        const auto costs = Play("server\nwait for scene MainMenu\nwait 3\ncosts\nwait 10\ncosts", true);
        watch.Lap();
        double real[2]{}, cpu[2]{};
        for (const std::size_t i : {0, 1})
            if (i >= costs.size() || std::sscanf(costs[i].c_str(), "%lf s since the start, %lf", &real[i], &cpu[i]) < 2)
                return watch.Note(costs.back());
        watch.Note(fmt::format("{:.0f} ms of CPU a second", (cpu[1] - cpu[0]) / (real[1] - real[0]) * 1000));
    }};
}  // namespace
