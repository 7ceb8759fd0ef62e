// What happens to all that the server keeps, as one line that a test can expect:
//     EXPECT_EQ(ann.Changes(request), "ann: gems 100 > 70, SoilBlock 0 > 3; ben: gems 0 > 30; MEADOW: (1,2) None >
//     Sign")
// Nothing has changed: an empty text. Players come first, then worlds, then what features keep ("friends/ann: ..."). A
// world's places are counted from its entrance. What is missing counts as 0, or "-".
#pragma once
#include <functional>

#include "localserver/Server.h"
#include "tests/support/Differences.h"

class KeptState {
public:
    explicit KeptState(const Server& server);
    // Players by their names: no test knows their ids.
    std::string ChangesTo(const KeptState& later, const std::map<std::string, std::string>& namesById,
                          ChangesShown shown = {}) const;

private:
    std::map<std::pair<std::string, std::string>, BSONObject> documents;  // by kind and id
};

// The server's own list of it, which nobody else needs.
std::vector<Kept*> AllKeptOf(const Server& server);
