// What players read when something doesn't fit into their bag, as `PlayerData::CanPlayerPick` says.
#pragma once
#include <optional>
#include <string>

#include "model/player/InventoryKey.h"

enum class NotificationType : std::int32_t;
enum class PickUpResult : std::uint8_t;
class PlayerData;

std::optional<NotificationType> NoticeOf(PickUpResult result);        // over a thing; none when all of it fits
std::string WhyItDoesNotFit(PickUpResult result, InventoryKey item);  // a sentence; empty when it does
// Of a stack that would be too high: what to part with first, and how many of them.
std::string HowToMakeRoom(const PlayerData& player, InventoryKey item, int amount);
