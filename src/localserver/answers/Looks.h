#pragma once
#include <string>
#include <vector>

#include "base/Bytes.h"

class PlayerData;
class Session;

// A player's document with only the looks.
ByteArray PublicRecordOf(const PlayerData& player);

// Sends how players look, and nothing else about them: each once, even if offline. {fIDs, FRNs, FPDs0, FPDs1 ...}
void SendLooks(Session& session, const char* id, const std::vector<std::string>& playerIds);
