// What the bubble over a block looks like, and what a tap on it does. Each feature enters its blocks beside its screen:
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
    const char* (*pictureOf)(Vector2i mapPoint) = nullptr;        // when it changes with the block's state
    std::string (*caption)(const WorldItemBase& item) = nullptr;  // only for blocks with a record
    const char* text = nullptr;                                   // the caption's key when it is always the same
    bool (*isShown)(Vector2i mapPoint) = nullptr;                 // besides what holds for all
    // True hides the bubble; false leaves it there, and a notification has said why nothing happens.
    bool (*tap)(Vector2i mapPoint) = nullptr;
    // Where a tap leads. It opens by itself when there is no `tap`.
    Screen screen = Screen::None;
    Screen (*screenOf)(Vector2i mapPoint) = nullptr;  // when it changes with the block's state
    void (*prepare)(Vector2i mapPoint) = nullptr;     // tells that screen what to show
    // Somebody who can be spoken to: he hears a tap on himself, too, whatever is in the hand.
    bool (*hears)(Vector2i mapPoint) = nullptr;
    bool isOnlyForOwners = false;
    bool isAlwaysUsable = false;  // also while the avatar walks through a portal
    bool isDark = false;          // the look of the nether

    Screen ScreenAt(Vector2i mapPoint) const { return screenOf ? screenOf(mapPoint) : screen; }
};

struct BlockButton {
    BlockButton(std::initializer_list<BlockType> blocks, const BlockButtonKind& kind);
    static const BlockButtonKind& Of(BlockType block);  // a plain one that does nothing, for a block that has none
};
