#pragma once
#include <string>
#include <vector>

class Session;

// Tells how players look, also who is away, and nothing else of them: {fIDs, FRNs, FPDs0, FPDs1 ...}.
void SendLooks(Session& session, const char* id, const std::vector<std::string>& playerIds);
