// Room for all that is shown over heads, on a screen of 1000 × 600 with a column of buttons at its left.
#include <gtest/gtest.h>
#include <memory>

#include "client/ui/framework/OverHeads.h"

namespace {
struct HungUp {
    std::unique_ptr<Hanging> hanging;
    Rect alone;
    float underFeet = 0;
    Rect Seen() const {
        const Vector2 by = hanging->Shift();
        return {alone.x + by.x, alone.y + by.y, alone.width, alone.height};
    }
};

struct Heads : testing::Test {
    using Kind = Hanging::Kind;
    const OverHeads::Screen screen{{0, 0, 1000, 600}, {{0, 300, 100, 300}}, {}};
    std::vector<HungUp> signs;

    HungUp& Add(Kind kind, Rect alone, float underFeet = 0) {
        return signs.emplace_back(HungUp{std::make_unique<Hanging>(kind), alone, underFeet});
    }
    void Frame(float seconds = 1) {
        for (const HungUp& sign : signs) sign.hanging->Place(sign.alone, sign.underFeet);
        OverHeads::Arrange(screen, seconds);
    }
    void ExpectAllLegible() const {
        for (std::size_t i = 0; i < signs.size(); i++) {
            const Rect box = signs[i].Seen();
            EXPECT_TRUE(box.x >= 0 && box.Right() <= 1000 && box.y >= 0 && box.Top() <= 600) << i;
            EXPECT_FALSE(box.Overlaps(screen.atSides[0])) << i;
            for (std::size_t k = 0; k < i; k++) EXPECT_FALSE(box.Overlaps(signs[k].Seen())) << i << " and " << k;
        }
    }
};
}  // namespace

TEST_F(Heads, TheNewestWordsHangLowestAndTheOthersComeBackDown) {
    signs.reserve(4);
    const HungUp& button = Add(Kind::Fixed, {400, 200, 80, 80});
    HungUp& older = Add(Kind::Words, {380, 190, 200, 40});
    const HungUp& newer = Add(Kind::Words, {450, 190, 200, 40});
    Add(Kind::Name, {420, 190, 80, 18}, 120);
    Frame();
    ExpectAllLegible();
    EXPECT_EQ(button.Seen(), button.alone);
    EXPECT_LT(newer.Seen().y, older.Seen().y);
    EXPECT_LT(signs[3].Seen().y, 190) << "the name is under the feet";

    older.hanging->Renew();  // says something new
    Frame();
    EXPECT_GT(newer.Seen().y, older.Seen().y);

    signs.erase(signs.begin(), signs.begin() + 3);
    Frame();
    EXPECT_EQ(signs[0].Seen(), signs[0].alone);
}

TEST_F(Heads, WordsStayOnTheScreenAndOffItsButtons) {
    for (const Rect alone : {Rect{-90, 400, 200, 40}, Rect{-90, 250, 200, 80}, Rect{890, 400, 200, 40},
                             Rect{400, 590, 200, 40}, Rect{-60, 590, 200, 40}, Rect{-80, 100, 200, 40}})
        Add(Kind::Words, alone);
    Frame();
    ExpectAllLegible();

    // The words of players who are off the screen aren't moved onto it.
    signs.clear();
    const HungUp& away = Add(Kind::Words, {-500, 100, 200, 40});
    Frame();
    EXPECT_FALSE(away.hanging->IsInSight());
    EXPECT_EQ(away.Seen(), away.alone);
}

TEST_F(Heads, WordsAndNamesOnOneTileCanAllBeRead) {
    for (int i = 0; i < 6; i++) {
        Add(Kind::Words, {420 + float(i), 300, 220, 60});  // more than fit above one another
        Add(Kind::Name, {480 + float(i), 300, 90, 18}, 120);
    }
    Frame();
    ExpectAllLegible();
}

TEST_F(Heads, WalkingPastMovesOtherNamesOnceAndSmoothly) {
    signs.reserve(2);
    const HungUp& still = Add(Kind::Name, {500, 300, 80, 18}, 120);
    HungUp& walker = Add(Kind::Name, {300, 300, 80, 18}, 120);  // newer: hangs lower
    int turns = 0;
    float last = 0, way = 0;
    for (int frame = 0; frame < 400; frame++) {
        walker.alone.x += 1 + (frame % 2 ? 3.0f : -3.0f);  // trembling, as with a bad connection
        Frame(1 / 60.0f);
        const float step = still.Seen().y - last;
        if (frame > 0) {
            EXPECT_LT(std::abs(step), 8);
            if (step * way < 0) turns++;
            if (step != 0) way = step;
        }
        last = still.Seen().y;
    }
    EXPECT_EQ(turns, 1) << "up and down again";
    EXPECT_EQ(still.Seen(), still.alone);
}
