// Puts folders of PNG files into one file for the game: pack OUTPUT FOLDER...
// The file "pivots.txt" in a folder holds lines of "name x y": the pivot in pixels from the lower left corner.
#include <cstdio>

#include "base/Files.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "engine/draw/PicturePack.h"

namespace {
// Without the empty border that a creature's other poses need.
Picture Trimmed(const Picture& picture) {
    int left = picture.width, top = picture.height, right = 0, bottom = 0;
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++) {
            if (!picture.Pixel(x, y)[3]) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    if (right <= left) return picture;
    Picture trimmed(right - left, bottom - top);
    for (int y = top; y < bottom; y++)
        std::copy_n(picture.Pixel(left, y), trimmed.width * 4, trimmed.Pixel(0, y - top));
    return trimmed;
}
}  // namespace

int main(int count, char** arguments) {
    if (count < 3) return std::fprintf(stderr, "usage: pack OUTPUT FOLDER...\n"), 2;
    std::map<std::string, Vector2> pivots;
    std::vector<std::pair<std::string, Picture>> pictures;
    for (int i = 2; i < count; i++) {
        const std::filesystem::path folder = arguments[i];
        for (const std::string& line : Split(ReadTextFile(folder / "pivots.txt").value_or(""), '\n')) {
            const auto cells = Split(Trim(line), ' ');
            if (cells.size() == 3)
                pivots[cells[0]] = {ParseFloat(cells[1]).value_or(0), ParseFloat(cells[2]).value_or(0)};
        }
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (entry.path().extension() != ".png") continue;
            auto picture = LoadPng(entry.path());
            if (!picture) return 1;
            const std::string path = std::filesystem::relative(entry.path(), folder).generic_string();
            const std::string name = path.substr(0, path.size() - 4);
            if (name.starts_with("enemies/") && !Contains(name, "@"))  // for menus, which show an enemy's first picture
                pictures.emplace_back("trimmed/" + name, Trimmed(*picture));
            pictures.emplace_back(name, std::move(*picture));
        }
    }
    // Pictures that are seen together go next to each other, so that few pages are needed at a time. Pictures of the
    // same height leave the smallest gaps.
    std::ranges::sort(pictures, {}, [](const auto& each) {
        const std::string_view name = each.first;
        return std::tuple(name.substr(0, name.find('/')), -each.second.height, name);
    });

    PicturePack pack;
    for (const auto& [name, picture] : pictures) pack.Add(name, picture, pivots[name]);
    return pack.Save(arguments[1]) ? 0 : 1;
}
