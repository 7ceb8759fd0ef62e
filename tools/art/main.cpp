// Draws all pictures of the game from the recipes in assets/art:
//     art RECIPES OUTPUT
// or a contact sheet of those whose names contain a text, or of a range of block types:
//     art RECIPES SHEET.png TEXT... FROM-TO...
// or, with "on:TEXT", of avatars that wear the items with that in their names,
// or a table of which recipe draws which block:
//     art RECIPES TABLE.tsv
#include <atomic>
#include <cstdio>
#include <fstream>
#include <stb/stb_image_write.h>
#include <thread>

#include "Figure.h"
#include "Recipe.h"
#include "Sheet.h"
#include "base/Files.h"
#include "base/Text.h"
#include "model/world/BlockType.h"

namespace {
constexpr std::string_view blockNames[] = {
#define BLOCK(name) #name,
#include "model/world/BlockTypes.def"
#undef BLOCK
};

// Pictures that the interface asks for by name, but that no recipe draws.
std::vector<std::string> MissingInterface(const std::vector<FinishedPicture>& drawn) {
    constexpr std::pair<std::string_view, std::string_view> families[] = {
#define PICTURES(family, folder, ...) {folder, #__VA_ARGS__},
#include "client/ui/sprites/UIPictures.def"
#undef PICTURES
    };
    std::vector<std::string> missing;
    for (const auto& [folder, names] : families)
        for (const std::string& name : Split(names, ',')) {
            const std::string path = fmt::format("ui/{}/{}", folder, Trim(name));
            if (!path.ends_with("/None") && std::ranges::find(drawn, path, &FinishedPicture::path) == drawn.end())
                missing.push_back(path);
        }
    return missing;
}

void InParallel(std::size_t count, const std::function<void(std::size_t)>& work) {
    std::atomic<std::size_t> next = 0;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
        threads.emplace_back([&] {
            for (std::size_t index; (index = next++) < count;) work(index);
        });
}

// Unlike SavePng this doesn't wait for the disk, as an interrupted build draws everything again.
void Save(const Picture& picture, const std::filesystem::path& file) {
    std::ofstream out(file, std::ios::binary);
    const auto write = [](void* to, void* bytes, int size) {
        static_cast<std::ofstream*>(to)->write(static_cast<const char*>(bytes), size);
    };
    stbi_write_png_to_func(write, &out, picture.width, picture.height, 4, picture.rgba.data(), picture.width * 4);
    if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
}

// By a part of the name, or by the numbers of block types: "Chair", "1-200".
bool IsWanted(const std::string& wanted, std::size_t index, const std::string& path) {
    unsigned first = 0, last = 0;
    if (std::sscanf(wanted.c_str(), "%u-%u", &first, &last) == 2)
        return index >= first && index <= last && path.starts_with("blocks/");
    return path.find(wanted) != std::string::npos;
}

// Whether a picture of the block may be wanted. Which ones it has, such as "Torch@1", is only known after drawing it.
bool MayBeWanted(const std::string& wanted, std::size_t index) {
    const std::string start = wanted.substr(0, wanted.find_first_of("@."));
    return std::ranges::any_of(std::array{"blocks/", "icons/", "avatar/"}, [&](const std::string& folder) {
        return IsWanted(start, index, folder + std::string(blockNames[index]));
    });
}

std::atomic<int> failures = 0;

void Complain(const std::string& about) {
    std::fprintf(stderr, "%s\n", about.c_str());
    failures++;
}
// Reports what can't be drawn, so that everything else still is.
void Attempt(const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& error) {
        Complain(error.what());
    }
}

bool WriteTable(const RecipeBook& book, const std::filesystem::path& output) {
    std::string table;
    for (const std::string_view name : blockNames)
        table += fmt::format("{}\t{}\n", name, book.HeadingFor(BlockName(name)));
    return WriteFile(output, table);
}

std::vector<FinishedPicture> DrawWhatIsNoBlock(const RecipeBook& book) {
    std::vector<FinishedPicture> pictures = book.DrawOthers();
    for (const std::string& path : MissingInterface(pictures)) Complain(path + ": no recipe draws it");
    Canvas avatar(32, 40);  // in the usual clothes
    avatar.Blit(DrawFigure(book, {}), 16 - figureFeetX, 40 - figureFeetY);
    pictures.push_back({"avatar/still", avatar.ToPicture(), 16, 0});
    return pictures;
}
std::vector<FinishedPicture> DrawBlock(const RecipeBook& book, std::size_t index) {
    const BlockName name(blockNames[index]);
    std::vector<FinishedPicture> pictures = book.DrawBlock(name);
    std::ranges::move(book.DrawWorn(name), std::back_inserter(pictures));
    return pictures;
}

// By block type. The first one, None, has all pictures that don't belong to a block.
using AllPictures = std::vector<std::vector<FinishedPicture>>;

bool WriteSheet(const RecipeBook& book, std::span<char* const> wanted, const std::filesystem::path& output) {
    AllPictures pictures(std::size(blockNames));
    Attempt([&] { pictures[0] = DrawWhatIsNoBlock(book); });
    InParallel(pictures.size(), [&](std::size_t index) {
        const auto isWanted = [&](const char* each) { return MayBeWanted(each, index); };
        if (index > 0 && std::ranges::any_of(wanted, isWanted))
            Attempt([&] { pictures[index] = DrawBlock(book, index); });
    });
    std::vector<FinishedPicture> chosen;
    for (std::size_t index = 0; index < pictures.size(); index++)
        std::ranges::copy_if(pictures[index], std::back_inserter(chosen), [&](const FinishedPicture& picture) {
            return std::ranges::any_of(wanted, [&](const char* each) { return IsWanted(each, index, picture.path); });
        });
    for (const std::string_view each : wanted) {
        if (!each.starts_with("on:")) continue;
        for (const std::string_view name : blockNames)
            if (Contains(name, each.substr(3)) && !SlotsOf(BlockName(name)).empty())
                chosen.push_back({"/" + std::string(name), DrawFigure(book, {std::string(name)}).ToPicture()});
    }
    return SavePng(MakeSheet(chosen, chosen.size() < 90 ? 3 : 2), output);
}

bool WriteAll(const RecipeBook& book, const std::filesystem::path& output) {
    AllPictures pictures(std::size(blockNames));
    InParallel(pictures.size(), [&](std::size_t index) {
        Attempt([&] {
            pictures[index] = index == 0 ? DrawWhatIsNoBlock(book) : DrawBlock(book, index);
            for (const FinishedPicture& picture : pictures[index]) {
                const std::filesystem::path file = output / (picture.path + ".png");
                std::filesystem::create_directories(file.parent_path());
                Save(picture.picture, file);
            }
        });
    });
    std::string pivots;
    for (const auto& some : pictures)
        for (const FinishedPicture& picture : some)
            if (picture.pivotX || picture.pivotY)
                pivots += fmt::format("{} {} {}\n", picture.path, picture.pivotX, picture.pivotY);
    return WriteFile(output / "pivots.txt", pivots);
}
}  // namespace

int main(int count, char** arguments) {
    if (count < 3) return std::fprintf(stderr, "usage: art RECIPES OUTPUT, or art RECIPES SHEET.png TEXT...\n"), 2;
    const std::filesystem::path output = arguments[2];
    RecipeBook book;
    Attempt([&] { book.Load(arguments[1]); });
    if (failures) return 1;
    const bool isDone = output.extension() == ".tsv"   ? WriteTable(book, output)
                        : output.extension() == ".png" ? WriteSheet(book, {arguments + 3, arguments + count}, output)
                                                       : WriteAll(book, output);
    return isDone && !failures ? 0 : 1;
}
