// Draws all pictures of the game from the recipes in assets/art:
//     art RECIPES OUTPUT
// or a contact sheet of those whose names contain a text, or of a range of block types:
//     art RECIPES SHEET.png TEXT... FROM-TO...
// or, with "on:TEXT", of avatars that wear such things,
// or a table of which recipe draws which block:
//     art RECIPES TABLE.tsv
#include <atomic>
#include <cstdio>
#include <fstream>
#include <mutex>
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

// What the interface asks for by name, and no recipe draws.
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

// Without waiting for the disk, as SavePng does: who cuts a build short draws all again.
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

// Whether any picture of a block may be; which one, "Torch@1", shows only when it is drawn.
bool MayBeWanted(const std::string& wanted, std::size_t index) {
    const std::string start = wanted.substr(0, wanted.find_first_of("@."));
    return std::ranges::any_of(std::array{"blocks/", "icons/", "avatar/"}, [&](const std::string& folder) {
        return IsWanted(start, index, folder + std::string(blockNames[index]));
    });
}
}  // namespace

int main(int count, char** arguments) {
    if (count < 3) return std::fprintf(stderr, "usage: art RECIPES OUTPUT, or art RECIPES SHEET.png TEXT...\n"), 2;
    const std::filesystem::path output = arguments[2];
    const bool isSheet = output.extension() == ".png";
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

    if (output.extension() == ".tsv") {
        std::string table;
        for (const std::string_view name : blockNames)
            table += fmt::format("{}\t{}\n", name, book.HeadingFor(BlockName(name)));
        return WriteFile(output, table) ? 0 : 1;
    }
    std::vector<std::vector<FinishedPicture>> pictures(std::size(blockNames));
    attempt([&] {  // in the place of None
        pictures[0] = book.DrawOthers();
        for (const std::string& path : MissingInterface(pictures[0])) {
            std::fprintf(stderr, "%s: no recipe draws it\n", path.c_str());
            failures++;
        }
        Canvas avatar(32, 40);  // in the usual clothes
        avatar.Blit(DrawFigure(book, {}), 16 - figureFeetX, 40 - figureFeetY);
        pictures[0].push_back({"avatar/still", avatar.ToPicture(), 16, 0});
    });
    InParallel(pictures.size(), [&](std::size_t index) {
        if (isSheet && index > 0 && std::none_of(arguments + 3, arguments + count, [&](const char* wanted) {
                return MayBeWanted(wanted, index);
            }))
            return;
        attempt([&] {
            if (index > 0) {
                const BlockName name(blockNames[index]);
                pictures[index] = book.DrawBlock(name);
                for (FinishedPicture& worn : book.DrawWorn(name)) pictures[index].push_back(std::move(worn));
            }
            if (isSheet) return;
            for (const FinishedPicture& picture : pictures[index]) {
                const std::filesystem::path file = output / (picture.path + ".png");
                std::filesystem::create_directories(file.parent_path());
                Save(picture.picture, file);
            }
        });
    });
    if (isSheet) {
        std::vector<FinishedPicture> chosen;
        for (std::size_t index = 0; index < pictures.size(); index++)
            for (const FinishedPicture& picture : pictures[index])
                if (std::any_of(arguments + 3, arguments + count,
                                [&](const char* wanted) { return IsWanted(wanted, index, picture.path); }))
                    chosen.push_back(picture);
        for (int i = 3; i < count; i++) {
            const std::string_view wanted = arguments[i];
            if (!wanted.starts_with("on:")) continue;
            for (const std::string_view name : blockNames)
                if (name.find(wanted.substr(3)) != std::string_view::npos && !SlotsOf(BlockName(name)).empty())
                    chosen.push_back({"/" + std::string(name), DrawFigure(book, {std::string(name)}).ToPicture()});
        }
        return SavePng(MakeSheet(chosen, chosen.size() < 90 ? 3 : 2), output) && !failures ? 0 : 1;
    }
    std::string pivots;
    for (const auto& some : pictures)
        for (const FinishedPicture& picture : some)
            if (picture.pivotX || picture.pivotY)
                pivots += fmt::format("{} {} {}\n", picture.path, picture.pivotX, picture.pivotY);
    WriteFile(output / "pivots.txt", pivots);
    return failures ? 1 : 0;
}
