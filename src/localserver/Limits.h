// What one client may ask for, so that it can't hold up the others. Real clients stay far below all of this. Some are
// variables, for tests that can't wait so long or connect so often.
#pragma once
#include <cstddef>
#include <cstdint>

namespace Limits {
// Before the login
inline constexpr std::int32_t largestFirstPacket = 16 * 1024;
inline constexpr double longestSilenceAtFirst = 15;  // seconds
inline int mostConnections = 800;                    // the usual limit of open files is 1024
inline double timeForGuesses = 60;                   // seconds, in which five at a password come back

// After it
inline constexpr std::int32_t largestPacket = 256 * 1024;  // it is read at once
inline constexpr int mostRequestsInAPacket = 2000;
inline constexpr std::size_t mostBytesOfAnswers = 4 * 1024 * 1024;  // that wait for who doesn't read, or asked for them
// Seconds of each round of the server's loop, for all who ask for much, one after the other; and for the beginning of
// each packet, which is answered at once.
inline constexpr double timeForMuch = 0.005, timeForLittle = 0.0003;
inline constexpr double timeForSaving = 0.003;        // of a round, too: to write down what has changed
inline constexpr std::size_t shortPacket = 8 * 1024;  // the others are much
inline constexpr std::size_t longestList = 10'000;    // in a request: the items whose names hold an "a"
// From each address
inline constexpr int mostNewWorldsAMinute = 20, mostNewPlayersAMinute = 300;
// In memory: a world takes a megabyte
inline std::size_t mostIdleWorlds = 200, mostAccountsInMemory = 2000, mostDocumentsInMemory = 10'000;
inline double timeInUse = 60;              // seconds; whatever document nobody asks for meanwhile is idle
inline constexpr int mostComplaints = 50;  // that the log takes about one client
// Of each player, whatever number of connections he comes by; a busy real client sends some sixty a second
inline double requestsASecond = 250, longestDelayOfRequests = 8;  // which is one full packet
inline constexpr std::size_t bytesOfARequest = 1000;  // longer ones count as several, and so do slow answers
inline constexpr double secondsOfAnAnswer = 0.0004;
// The same for what others hear of it, whose lines may be bad; and who comes and goes fills their chat.
inline constexpr std::size_t bytesOfNews = 100;
inline constexpr double requestsOfAnEntrance = 250;
// Seconds for which an arm has rested, and whose blows may come at once: the network held them up, or somebody dug on
// without it. A fight can't wait for them
inline double longestDelayOfBlows = 1, longestDelayOfDigging = 10;
// What he says reaches everybody around
inline constexpr std::size_t longestNews = 500;  // bytes
inline constexpr double gesturesASecond = 20;

// Who runs tells his place with each packet, by a bad line once a second. Then others see him stand.
inline double longestSilenceOfRunner = 3;
// Clients ping every five seconds. Who is silent for longer has lost the network, or put the phone away.
inline double longestSilenceOfDevice = 6;     // then another device may go on with the player
inline double longestSilenceInUse = 12;       // then others may open the chest
inline constexpr double longestSilence = 60;  // and then take the place in the world
}  // namespace Limits
