#pragma once
#include <string>
#include <vector>

#include "base/Bytes.h"

class PlayerData;
class Session;

// A player's document with the looks alone.
ByteArray PublicRecordOf(const PlayerData& player);

// Tells how players look, each once, also who is away, and nothing else of them: {fIDs, FRNs, FPDs0, FPDs1 ...}.
void SendLooks(Session& session, const char* id, const std::vector<std::string>& playerIds);
