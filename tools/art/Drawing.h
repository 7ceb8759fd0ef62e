// One picture being drawn from a recipe. The verbs of recipes stand in Drawing.cpp.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "Canvas.h"

struct TextSprite {
    std::vector<std::string> rows;  // a character a pixel: '.' nothing, 1 to 5 shades of the ink given, a letter a ramp
};

class RecipeBook;

class Drawing {
public:
    using Arguments = std::vector<std::string>;

    Canvas canvas{32, 32};
    std::map<std::string, Ramp> inks;    // a, b, c: the colours of the name, or the recipe's own
    int left = 0, top = 0;               // added to all coordinates
    bool isBare = false;                 // without an outline
    bool isDim = false;                  // a background: darker and flatter
    int badgeX = 16, badgeY = 16;        // the middle of the place for what the name adds; below 0: none
    int cellsAcross = 1, cellsDown = 1;  // a picture over several tiles
    int pivotX = 0, pivotY = 0;          // from the lower left corner
    int zoom = 100;                      // percent, of all coordinates around the point below
    int middleX = 16, middleY = 31;
    std::uint32_t seed = 0;       // of textures
    std::uint64_t variation = 0;  // what else the name says, as a number; 0: nothing

    std::string number, letter;  // that the name ends in, or names: the 3 of BonusNumber3, the A# of a note
    Dice own{1};                 // for what no other block has alike

    explicit Drawing(const RecipeBook& book) : book(book) {}
    void Do(const std::string& verb, const Arguments& arguments);
    void Stamp(const TextSprite& sprite, int x, int y, Ink ink);
    void StampMiddle(const TextSprite& sprite, int x, int y, Ink ink);
    Picture Finish();

    Ink ReadInk(const std::string& text) const;  // "a", "wood", "wood4", "blue~120"
    Area ReadArea(const Arguments& arguments) const;
    int AcrossAt(int x) const;  // where a recipe's coordinate lies on the canvas
    int DownAt(int y) const;
    const RecipeBook& Book() const { return book; }

private:
    const RecipeBook& book;
};
