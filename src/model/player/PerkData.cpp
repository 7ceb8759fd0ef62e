#include "model/player/PerkData.h"

#include "model/config/CommonValues.h"
#include "model/config/Limits.h"
#include "model/player/PlayerData.h"
#include "model/player/RecordValues.h"

namespace {
constexpr int levelsOfSlots[] = {2, 20, 50, 80, 120};
// By PerksType, from Healthy on.
constexpr int levelsOfPerks[] = {2,  65, 60,  15,  20,  80,  30,  35,  40,  45,  50,  55,  10,  5,   70,  75,  25, 85,
                                 90, 95, 100, 105, 110, 115, 120, 125, 130, 135, 140, 150, 160, 170, 180, 190, 200};
static_assert(std::size(levelsOfPerks) == std::size_t(PerksType::END_OF_THE_ENUM) - 1);

bool IsPerk(PerksType perk) { return perk > PerksType::NONE && perk < PerksType::END_OF_THE_ENUM; }
}  // namespace

int PerkData::GetLevelRequirementForSlot(int slot) {
    return slot >= 1 && slot <= int(std::size(levelsOfSlots)) ? levelsOfSlots[slot - 1] : ConfigData::xpMaxLevel;
}
int PerkData::GetMaxPerkSlotsForLevel(int xpLevel) {
    return int(std::upper_bound(std::begin(levelsOfSlots), std::end(levelsOfSlots), xpLevel) - levelsOfSlots);
}
int PerkData::GetPerkXPLevelRequirement(PerksType perk) {
    return IsPerk(perk) ? levelsOfPerks[int(perk) - 1] : ConfigData::xpMaxLevel + 1;
}

PerksType PlayerData::GetPerkAtIndex(int index) const {
    const bool isThere = index >= 0 && std::size_t(index) < activePerks.size();
    return isThere && IsPerk(activePerks[std::size_t(index)]) ? activePerks[std::size_t(index)] : PerksType::NONE;
}

int PlayerData::GetIndexOfPerk(PerksType perk) const {
    const auto found = std::find(activePerks.begin(), activePerks.end(), perk);
    return IsPerk(perk) && found != activePerks.end() ? int(found - activePerks.begin()) : -1;
}

int PlayerData::ActivatePerk(PerksType perk, bool activate, int slot) {
    if (!IsPerk(perk) || GetIsPerkActive(perk) == activate) return -1;
    if (!activate) {
        slot = GetIndexOfPerk(perk);
        activePerks[std::size_t(slot)] = PerksType::NONE;
        HandlePerkChange(perk, false);
        return slot;
    }
    const int slots = PerkData::GetMaxPerkSlotsForLevel(xpLevel);
    if (slots < 1) return -1;
    if (slot < 0) {
        const auto free = std::find(activePerks.begin(), activePerks.end(), PerksType::NONE);
        slot = int(free - activePerks.begin());
        if (free == activePerks.end() && slot >= slots) return -1;
    } else if (slot >= slots) {
        return -1;
    }
    if (std::size_t(slot) >= activePerks.size()) activePerks.resize(std::size_t(slot) + 1);
    HandlePerkChange(activePerks[std::size_t(slot)], false);
    activePerks[std::size_t(slot)] = perk;
    HandlePerkChange(perk, true);
    return slot;
}

// Health changes by the same amount as its maximum.
void PlayerData::HandlePerkChange(PerksType perk, bool activate) {
    int share = 0;
    if (perk == PerksType::Healthy) share = HealthShare(PerkData::healthy);
    if (perk == PerksType::HelpingHand && familiarBlockType != BlockType::None)
        share = HealthShare(PerkData::helpingHand);
    if (perk == PerksType::Kamikaze) share = -HealthShare(PerkData::kamikaze_Health);
    health = Plus(health, activate ? share : -share);
}

bool PlayerData::HasFreePerkRemoval() const { return IsInClan() && currentClanLevel > 9 && clanMemberLevel > 9; }

double PlayerData::GetCurrentCommissionDiscountPercentage() const {
    return GetCurrentDepositDiscountPercentage() + (IsPlayerCurrentlyVIP() ? 0.05f : 0);
}
double PlayerData::GetCurrentDepositDiscountPercentage() const {
    return GetIsPerkActive(PerksType::Stockbroker) ? PerkData::stockbroker : 0;
}
