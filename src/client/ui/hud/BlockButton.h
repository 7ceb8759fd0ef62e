// What the bubble over a block looks like, and what a tap on it does. Each feature registers its blocks where it
// defines its screen:
//     static const BlockButton totem{{BlockType::ClanTotem}, {.picture = "Flag", .screen = Screen::ClanTotemUI}};
#pragma once
#include <initializer_list>
#include <string>

#include "base/Vectors.h"
#include "client/ui/framework/Screen.h"
#include "model/world/BlockType.h"

class WorldItemBase;

struct BlockButtonKind {
    const char* picture = "Use";                                  // of ui/actions
    const char* (*pictureOf)(Vector2i mapPoint) = nullptr;        // if it depends on the block's state
    std::string (*caption)(const WorldItemBase& item) = nullptr;  // only for blocks with a record
    const char* text = nullptr;                                   // the caption's key if it is always the same
    bool (*isShown)(Vector2i mapPoint) = nullptr;                 // in addition to the rules for all bubbles
    // True hides the bubble. False leaves it there; a notification has then said why nothing happens.
    bool (*tap)(Vector2i mapPoint) = nullptr;
    // The screen that a tap opens. Without a `tap`, it opens automatically.
    Screen screen = Screen::None;
    Screen (*screenOf)(Vector2i mapPoint) = nullptr;  // if it depends on the block's state
    void (*prepare)(Vector2i mapPoint) = nullptr;     // tells that screen what to show
    // For characters that can be spoken to: whether a tap on the block itself counts, too, whatever tool is selected.
    bool (*hears)(Vector2i mapPoint) = nullptr;
    bool isOnlyForOwners = false;
    bool isAlwaysUsable = false;  // even while the avatar walks through a portal
    bool isDark = false;          // the look of the nether

    Screen ScreenAt(Vector2i mapPoint) const { return screenOf ? screenOf(mapPoint) : screen; }
};

struct BlockButton {
    BlockButton(std::initializer_list<BlockType> blocks, const BlockButtonKind& kind);
    static const BlockButtonKind& Of(BlockType block);  // for a block that has none, a plain one that does nothing
};
