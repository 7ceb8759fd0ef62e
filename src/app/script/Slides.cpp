// Solves the sliding puzzle by taps, from what the screen shows.
#include <queue>
#include <unordered_map>

#include "app/script/Places.h"
#include "app/script/Script.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "engine/device/Input.h"
#include "engine/ui/Rectangle.h"
#include "model/data/SlidingPuzzle.h"

namespace {
Rectangle& Tile(int tile) {
    const BaseMenuUI* screen = ControllerHelper::rootUI->GetMenufromCache(Screen::ArchaeologyGameUI);
    if (!screen || screen->tweenState != MenuTweenState::Visible) throw ScriptFailure("there is no puzzle");
    return *Layouts::Find(screen->node, "Board/Tile" + std::to_string(tile))->rectangle;
}

// Nothing while tiles are moving.
std::optional<SlidingPuzzle> Board() {
    std::vector<std::int32_t> tiles(SlidingPuzzle::count);
    for (int tile = 1; tile < SlidingPuzzle::count; tile++) {
        const Rectangle& piece = Tile(tile);
        const float column = piece.AnchoredPosition().x / piece.Width() + 1,
                    row = 1 - piece.AnchoredPosition().y / piece.Height();
        const int place = int(std::lround(row)) * SlidingPuzzle::side + int(std::lround(column));
        const bool rests = std::abs(column - std::round(column)) + std::abs(row - std::round(row)) < 0.01f;
        if (!rests || place < 0 || place >= SlidingPuzzle::count) return std::nullopt;
        tiles[std::size_t(place)] = tile;
    }
    return SlidingPuzzle::Of(tiles);
}

// The tiles to slide, in reverse order.
std::vector<int> WayToPicture(const SlidingPuzzle& start) {
    const auto keyOf = [](const SlidingPuzzle& board) {
        int key = 0;
        for (const std::int32_t tile : board.Tiles()) key = key * 10 + tile;
        return key;
    };
    struct Step {
        int from, tile;
    };
    std::unordered_map<int, Step> steps{{keyOf(start), {0, 0}}};
    for (std::queue<SlidingPuzzle> next({start}); !next.empty(); next.pop()) {
        const SlidingPuzzle& board = next.front();
        if (board.IsSolved()) {
            std::vector<int> way;
            for (int key = keyOf(board); steps[key].tile > 0; key = steps[key].from) way.push_back(steps[key].tile);
            return way;
        }
        for (int tile = 1; tile < SlidingPuzzle::count; tile++) {
            SlidingPuzzle moved = board;
            if (moved.Slide(board.PlaceOf(tile)) && steps.insert({keyOf(moved), {keyOf(board), tile}}).second)
                next.push(moved);
        }
    }
    throw ScriptFailure("the puzzle has no solution");
}

bool SlideTiles(ScriptStep& step) {
    constexpr double pause = 0.25;
    static std::vector<int> way;
    static std::optional<Vector2> place;  // where the finger is down
    static double nextTap;
    if (step.frame == 0) way.clear(), place.reset(), nextTap = 0;
    if (place) {
        Input::PutTouch(finger, Input::Phase::Ended, *place);
        place.reset();
        way.pop_back();
        nextTap = step.Elapsed() + pause;
        return way.empty();
    }
    if (step.Elapsed() < nextTap) return false;
    if (way.empty()) {
        const auto board = Board();
        if (!board || board->IsSolved()) return false;
        way = WayToPicture(*board);
        const std::size_t most = step.words.size() > 1 ? std::size_t(step.Number(1)) : way.size();
        if (most < way.size()) way.erase(way.begin(), way.end() - std::ptrdiff_t(most));
    }
    place = Tile(way.back()).OnScreen().Center();
    Input::PutTouch(finger, Input::Phase::Began, *place);
    return false;
}
const ScriptVerb ENTRY{
    "slide-tiles", "slide-tiles, slide-tiles 3 | solves the sliding puzzle by taps; or makes only that many of them",
    SlideTiles};
}  // namespace
