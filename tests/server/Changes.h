// Shows what changes in the server's data, as one line that a test can expect:
//     EXPECT_EQ(ann.Changes(request), "ann: gems 100 > 70, SoilBlock 0 > 3; ben: gems 0 > 30; MEADOW: (1,2) None >
//     Sign")
// If nothing changes, the text is empty. Players come first, then worlds, then other documents ("friends/ann: ...").
// Positions in a world are relative to its entrance. Missing values count as 0 or "-".
#pragma once
#include <functional>

#include "localserver/Server.h"
#include "tests/support/Differences.h"

class KeptState {
public:
    explicit KeptState(const Server& server);
    // Players are shown by name, as tests don't know their ids.
    std::string ChangesTo(const KeptState& later, const std::map<std::string, std::string>& namesById,
                          ChangesShown shown = {}) const;

private:
    std::map<std::pair<std::string, std::string>, BSONObject> documents;  // by kind and id
};

// The server's private list of everything it saves.
std::vector<Kept*> AllKeptOf(const Server& server);
