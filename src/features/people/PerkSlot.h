// A slot with or without a perk, on the player's own sheet and where perks are chosen. Its layout is PerkSlot.
#pragma once
#include <cstdint>

class Node;
enum class PerksType : std::int32_t;

struct PerkSlot {
    static constexpr int all = 5;  // that a player can open

    PerksType perk{};       // NONE is a slot to fill
    bool isLocked = false;  // the player's level doesn't open it yet
    bool isDim = false;     // nothing to choose now
    bool isNew = false;
    bool isChosen = false;

    void ShowIn(Node& slot) const;
};
void ChoosePerks(int slot = -1);                      // from the player's own sheet, for one of its slots
void ExplainLockedSlot(const Node& slot, int index);  // which level opens it
void PulsePlus(Node& slot);                           // of an empty slot, each frame
