// What one client may ask for, so that it can't hold up the others. Real clients stay far below all of this. Some are
// variables, as tests can't wait that long or connect that often.
#pragma once
#include <cstddef>
#include <cstdint>

namespace Limits {
// Before the login
inline constexpr std::int32_t largestFirstPacket = 16 * 1024;
inline constexpr double longestSilenceAtFirst = 15;  // seconds
inline int mostConnections = 800;                    // the usual limit of open files is 1024
inline double timeForGuesses = 60;                   // seconds; five guesses at a password are allowed in that time

// After the login
inline constexpr std::int32_t largestPacket = 256 * 1024;  // it is kept in memory as a whole
inline constexpr int mostRequestsInAPacket = 2000;
inline constexpr std::size_t mostBytesOfAnswers = 4 * 1024 * 1024;  // waiting for a client that is slow to read them
// Seconds in each round of the server's loop: shared by all clients that ask for much, and for the first requests of
// each packet, which are answered at once.
inline constexpr double timeForMuch = 0.005, timeForLittle = 0.0003;
inline constexpr double timeForSaving = 0.003;        // seconds of a round, to serialise what has changed
inline constexpr std::size_t shortPacket = 8 * 1024;  // longer ones count as asking for much
inline constexpr std::size_t longestList = 10'000;    // in a request, such as all items whose names contain an "a"
// From each address
inline constexpr int mostNewWorldsAMinute = 20, mostNewPlayersAMinute = 300;
// In memory: a world takes a megabyte
inline std::size_t mostIdleWorlds = 200, mostAccountsInMemory = 2000, mostDocumentsInMemory = 10'000;
inline double timeInUse = 60;              // seconds; a document that nobody has asked for since is idle
inline constexpr int mostComplaints = 50;  // in the log about one client
// Per player, however many connections they use. A busy real client sends some sixty a second
inline double requestsASecond = 250, longestDelayOfRequests = 8;  // together one full packet
inline constexpr std::size_t bytesOfARequest = 1000;  // longer ones count as several, and so do slow answers
inline constexpr double secondsOfAnAnswer = 0.0004;
// What others hear of it counts, too, as their connections may be slow; so does an entrance, which fills their chat.
inline constexpr std::size_t bytesOfNews = 100;
inline constexpr double requestsOfAnEntrance = 250;
// Seconds without a blow for which a player may make up at once, because the network held the blows up or they dug on
// without it. Fights allow less
inline double longestDelayOfBlows = 1, longestDelayOfDigging = 10;
// What a player sends reaches everybody around
inline constexpr std::size_t longestNews = 500;  // bytes
inline constexpr double gesturesASecond = 20;

// A running player's client sends their position with each packet, once a second on a bad connection. After longer
// silence others see them stand still.
inline double longestSilenceOfRunner = 3;
// Clients ping every five seconds. One that stays silent longer has lost its connection, or the phone was put away.
inline double longestSilenceOfDevice = 6;     // then the player may go on from another device
inline double longestSilenceInUse = 12;       // then others may open the chest
inline constexpr double longestSilence = 60;  // then the connection is closed
}  // namespace Limits
