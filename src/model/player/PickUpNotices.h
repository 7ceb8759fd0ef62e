// Texts for players when something doesn't fit into their inventory, according to `PlayerData::CanPlayerPick`.
#pragma once
#include <optional>
#include <string>

#include "model/player/InventoryKey.h"

enum class NotificationType : std::int32_t;
enum class PickUpResult : std::uint8_t;
class PlayerData;

std::optional<NotificationType> NoticeOf(PickUpResult result);        // over the item; none if all of it fits
std::string WhyItDoesNotFit(PickUpResult result, InventoryKey item);  // a sentence; empty if it fits
// For a stack that would be too large: how many of the item the player has to get rid of first.
std::string HowToMakeRoom(const PlayerData& player, InventoryKey item, int amount);
