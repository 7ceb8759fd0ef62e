// Draws all pictures of the game from the recipes in assets/art:  art RECIPES OUTPUT
#include <atomic>
#include <cstdio>
#include <mutex>
#include <thread>

#include "Recipe.h"
#include "world/model/BlockType.h"

namespace {
constexpr std::string_view blockNames[] = {
#define BLOCK(name) #name,
#include "world/model/BlockTypes.def"
#undef BLOCK
};

void InParallel(std::size_t count, const std::function<void(std::size_t)>& work) {
    std::atomic<std::size_t> next = 0;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
        threads.emplace_back([&] {
            for (std::size_t index; (index = next++) < count;) work(index);
        });
}
}  // namespace

int main(int count, char** arguments) {
    if (count != 3) return std::fprintf(stderr, "usage: art RECIPES OUTPUT\n"), 2;
    const std::filesystem::path output = arguments[2];
    std::atomic<int> failures = 0;
    const auto attempt = [&](const auto& work) {
        try {
            work();
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            failures++;
        }
    };
    RecipeBook book;
    attempt([&] { book.Load(arguments[1]); });
    if (failures) return 1;
    std::filesystem::create_directories(output / "blocks");
    InParallel(std::size(blockNames), [&](std::size_t index) {
        attempt([&] {
            const BlockName name(blockNames[index]);
            if (name.text != "None") SavePng(book.Draw(name), output / "blocks" / (name.text + ".png"));
        });
    });
    return failures ? 1 : 0;
}
