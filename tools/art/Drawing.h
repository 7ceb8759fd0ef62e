// One picture that is being drawn from a recipe. The verbs of recipes are in Drawing.cpp.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Canvas.h"
#include "Outfit.h"

struct TextSprite {
    std::vector<std::string> rows;  // per pixel: '.' nothing, 0 to 5 a shade of the given ink, a letter a ramp
};

class RecipeBook;
struct BlockName;

class Drawing {
public:
    using Arguments = std::vector<std::string>;

    Canvas canvas{32, 32};
    std::map<std::string, const Ramp*> inks;  // a, b, c: the colours of the name, or the recipe's own
    int left = 0, top = 0;                    // added to all coordinates
    bool isBare = false;                      // without an outline
    bool isDim = false;                       // a background: darker and flatter
    int badgeScale = 1;
    int badgeX = 16, badgeY = 16;        // the middle of the place for a badge; below 0: none
    int cellsAcross = 1, cellsDown = 1;  // a picture over several tiles
    int firstCell = 1;                   // the number that the series begins with
    int pivotX = 0, pivotY = 0;          // from the lower left corner
    const BlockName* name = nullptr;     // of the block that is drawn
    std::string slot;                    // of the avatar, if it is drawn as worn
    int pose = 0;                        // of the avatar's legs, lids, mouth
    Wearer wearer = Wearer::Nobody;
    int depth = 0;           // of recipes that use others
    bool isWaiting = false;  // while steps for another pose are skipped
    int zoom = 100;          // percent, of all coordinates around the point below
    int middleX = 16, middleY = 31;
    std::uint32_t seed = 0;       // of textures
    std::uint64_t variation = 0;  // a hash of the rest of the name; 0 if there is none

    std::string number, letter;  // from the name: the 3 of BonusNumber3, the A of a note
    Dice own{1};                 // for details that are only this block's

    std::map<std::string, std::string, std::less<>> lets;  // "let arm 0,4,7,4": a number for each frame

    // A moving picture is drawn again for each frame; the first drawing finds out how many there are.
    int frame = 0, frames = 1;
    std::string dyed;  // the letters of inks that the game paints: each becomes a grey picture of its own
    bool isLit = true, hasLitParts = false;               // flames and bulbs: seen while the block is switched on
    std::vector<std::function<void(Canvas&)>> movements;  // of the whole drawing, applied after everything else
    int glowSize = 0;
    Ink glow;

    explicit Drawing(const RecipeBook& book) : book(book) {}
    void Do(const std::string& verb, const Arguments& arguments);
    void Vary(Area area, Ink ink);  // trims chosen by the variation
    void Stamp(const TextSprite& sprite, int x, int y, Ink ink);
    void StampBadge(const TextSprite& sprite, Ink ink);
    float Phase(int ownFrames);  // of a movement with so many frames, from 0 up to 1
    void Settle();               // applies the movements to the drawing so far, as this frame shows them
    Canvas FinishCanvas();
    Picture Finish();

    int LetOf(const std::string& word);          // the value of a "let" in this frame; 0 if there is none
    Ink ReadInk(const std::string& text) const;  // "a", "wood", "wood4", "blue~120"
    Area ReadArea(const Arguments& arguments) const;
    int AcrossAt(int x) const;  // the place of a recipe's coordinate on the canvas
    int DownAt(int y) const;
    const RecipeBook& Book() const { return book; }

private:
    std::string OfThisFrame(const std::string& argument);
    const RecipeBook& book;
};
