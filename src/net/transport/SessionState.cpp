/*
 * Gives the name of a world join result by using its number as a table index.
 */
#include "net/transport/SessionState.h"

#include <iterator>

// The names must follow the enum's numbering: 0 gives Ok, 14 gives NotAllowed. They are string
// literals, so the returned view outlives the local table.
std::string_view NameOf(WorldJoinResult result) {
    constexpr std::string_view names[] = {"Ok",
                                          "TooManyPlayersInServer",
                                          "TooManyPlayersInWorld",
                                          "MaintenanceStarting",
                                          "NotValidWorldName",
                                          "UserIsBanned",
                                          "AdminLockedWorld",
                                          "UserHasWarning",
                                          "WorldUnavailable",
                                          "ServerTimeOut",
                                          "IncorrectServerAddress",
                                          "ServerException",
                                          "CustomJoinFail",
                                          "AlreadyHere",
                                          "NotAllowed"};
    // A number past the table gives an empty view; so does a negative one, which becomes huge as
    // size_t.
    return std::size_t(result) < std::size(names) ? names[std::size_t(result)] : std::string_view();
}
