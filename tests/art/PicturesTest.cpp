// The finished pictures, as players see them: no two block types look alike.
#include <gmock/gmock.h>
#include <thread>

#include "Folders.h"
#include "base/Files.h"
#include "base/Text.h"
#include "model/world/BlockType.h"
#include "tools/art/Recipe.h"

namespace {
constexpr std::string_view blockNames[] = {
#define BLOCK(name) #name,
#include "model/world/BlockTypes.def"
#undef BLOCK
};

const RecipeBook& Book() {
    static const RecipeBook book = [] {
        RecipeBook made;
        made.Load(std::filesystem::path(SOURCE_DIR) / "assets/art");
        return made;
    }();
    return book;
}

Picture InMenus(std::string_view name) {
    std::vector<FinishedPicture> all = Book().DrawBlock(BlockName(name));
    const auto own = std::ranges::find(all, fmt::format("icons/{}", name), &FinishedPicture::path);
    return std::move((own == all.end() ? all.front() : *own).picture);
}

std::vector<Picture> AllBlocks() {
    std::vector<Picture> pictures(std::size(blockNames));
    std::vector<std::jthread> threads;
    for (std::size_t first = 0; first < 4; first++)
        threads.emplace_back([&, first] {
            for (std::size_t i = first ? first : 4; i < pictures.size(); i += 4) pictures[i] = InMenus(blockNames[i]);
        });
    threads.clear();
    return pictures;
}

bool Differ(const Picture& one, const Picture& other, int enough) {
    if (one.width != other.width || one.height != other.height) return true;
    const auto colorAt = [](const Picture& picture, std::size_t i) {
        return picture.rgba[i + 3] ? picture.rgba[i] << 16 | picture.rgba[i + 1] << 8 | picture.rgba[i + 2] : -1;
    };
    int different = 0;
    for (std::size_t i = 0; i < one.rgba.size() && different < enough; i += 4)
        different += colorAt(one, i) != colorAt(other, i);
    return different >= enough;
}
}  // namespace

TEST(Pictures, BlocksDifferInMoreThanColor) {
    constexpr int enough = 24;  // pixels that differ in colour: a small badge has more
    const std::vector<Picture> pictures = AllBlocks();
    std::vector<std::string> alike;
    for (std::size_t i = 1; i < pictures.size(); i++)
        for (std::size_t j = i + 1; j < pictures.size(); j++)
            if (!Differ(pictures[i], pictures[j], enough))
                alike.push_back(fmt::format("{} and {}", blockNames[i], blockNames[j]));
    EXPECT_THAT(alike, testing::IsEmpty());
}

// The buttons of the wrench show a block in each direction it offers: every picture must differ.
TEST(Pictures, DirectionsDiffer) {
    constexpr std::pair<std::string_view, std::string_view> turned[] = {
#define DIRECTIONS(buttons, ...) {buttons, #__VA_ARGS__},
#include "model/config/rules/Directions.def"
#undef DIRECTIONS
        {"None Left Right", "HugeMetalFan, HugeMetalFanRed"},
        {"None Up Down", "GravityModifier"},
        {"None Center Up Right Down Left", "WiringTriggerPuzzleLoreLight, WiringTriggerPuzzleLoreDark"}};
    std::vector<std::string> alike;
    for (const auto& [buttons, kinds] : turned)
        for (const std::string& kind : Split(kinds, ',')) {
            const std::string name(Trim(kind));
            std::map<std::string, Picture> looks;
            for (FinishedPicture& each : Book().DrawBlock(BlockName(name))) looks[each.path] = std::move(each.picture);
            std::map<std::vector<std::uint8_t>, std::string> seen;
            for (const std::string& direction : Split(buttons, ' ')) {
                if (direction == "-") continue;
                const auto own = looks.find("blocks/" + name + "." + ToLower(direction));
                const Picture& shown = own == looks.end() ? looks.at("blocks/" + name) : own->second;
                const auto [first, isNew] = seen.emplace(shown.rgba, direction);
                if (!isNew) alike.push_back(fmt::format("{}: {} and {}", name, first->second, direction));
            }
        }
    EXPECT_THAT(alike, testing::IsEmpty());
}

// The evolverator shows only a shadow of what is inside: no form may have the outline of the previous one.
TEST(Pictures, CompanionsGrow) {
    constexpr int enough = 40;  // pixels
    const auto table = ReadTextFile(std::filesystem::path(SOURCE_DIR) / "assets/tables/familiars.csv").value_or("");
    std::vector<std::string> alike;
    int forms = 0;
    for (const std::string& line : Split(table, '\n')) {
        const auto cells = Split(line, ',');
        if (!line.starts_with('@') || cells.size() < 3) continue;
        const auto draw = [](const std::string& cell) {
            return Book().DrawBlock(BlockName(cell.substr(1)))[0].picture;
        };
        const Picture before = draw(cells[0]);
        for (const std::string& next : {cells[1], cells[2]}) {
            if (!next.starts_with('@')) continue;
            const Picture after = draw(next);
            int changed = 0;
            for (std::size_t i = 3; i < after.rgba.size(); i += 4)
                changed += (before.rgba[i] > 0) != (after.rgba[i] > 0);
            forms++;
            if (changed < enough) alike.push_back(fmt::format("{} and {}", cells[0], next));
        }
    }
    EXPECT_GT(forms, 40);
    EXPECT_THAT(alike, testing::IsEmpty());
}
