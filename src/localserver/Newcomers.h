// What new players have, and how they look.
#pragma once
#include <initializer_list>
#include <vector>

#include "base/Entry.h"
#include "model/player/InventoryKey.h"
#include "model/player/PlayerEnums.h"

class Account;
class PlayerData;

// Items that a feature gives newcomers so that they can try it:
//     const Gifts ENTRY{{Sign, 5}};
class Gifts {
public:
    struct Gift {
        BlockType type;
        int amount;
        std::optional<InventoryItemType> itemType = std::nullopt;  // if not the block's usual one

        InventoryKey Key() const { return itemType ? InventoryKey{type, *itemType} : InventoryKey(type); }
    };
    Gifts(std::initializer_list<Gift> gifts);

    static const std::vector<Gift>& All();       // for players who skip the lessons
    static const std::vector<Gift>& AskedFor();  // by the server's options, for everybody
};

// For gifts that aren't items:
//     const NewcomerGift ENTRY{GiveCards};
struct NewcomerGift {
    void (*give)(PlayerData& player);
    Entered<NewcomerGift> entered{this};
};

// Each differs from the eleven before it, so that friends can tell each other apart at a glance.
struct NewcomerLook {
    Gender gender;
    int skinColorIndex;
    std::vector<BlockType> clothes;
    BlockType familiar;
};

NewcomerLook LookOfNewcomer(int playersBefore);

void GiveCompanion(Account& account, BlockType familiar);  // and what it eats until it has grown up
