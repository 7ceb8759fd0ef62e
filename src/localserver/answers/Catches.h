// What bites, and what happens to landed fish: the lists of records, and the weekly cups. Fishing.cpp lands them.
#pragma once
#include "model/world/BlockType.h"

class Message;
class Session;

BlockType DrawCatch(BlockType lure, BlockType rod);

// Adds the fish's rank to the answer. True if it counts for the player's cup: then it doesn't go into the inventory.
bool RankCatch(Session& session, BlockType fish, double weight, Message& answer);

bool IsFishing(const Session& session);  // with the line in the water
