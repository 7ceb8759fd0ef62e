// Where the services of whoever runs the game are. The start reads them from "deployment.txt" beside the game's tables.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace ConfigData {
inline std::string serverAddress;  // of the game server; empty: the one on this machine
inline std::int32_t serverPort = 10001;

inline std::string checkIPURI;                                  // answers the device's public address
inline std::string locationServiceAddress, locationServiceKey;  // knows where an address is
std::string GetLocationServiceURI(std::string_view ip);

inline std::string accountServiceAddress;  // names and passwords; only https
inline std::string identityPoolId;         // of the service that knows devices; each pool has identities of its own
inline std::string tuningAddress;          // answers with the switches of RemoteTuningVariables
// Pages for players; a link without an address is dimmed.
inline std::string lostPasswordPage, termsPage, privacyPage, dataProcessingPage, personalDataPage, helpPage;
inline std::string supportAddress;  // for e-mail
inline std::string newsAddress;     // of the news and their pictures; empty: those that came with the game

// The shop for programs that sells the game, and the game's name there.
inline std::string storeAddress, packageIdentifier;

// --- The game's pages elsewhere. Without a video platform the menu has no page for them; a link without an address
// has no button.
inline std::string videoDataAddress, videoDataKey;                  // answers what a playlist holds
inline std::string featuredVideosPlaylist, officialVideosPlaylist;  // their ids
inline std::string videoPageAddress, videoThumbnailAddress;         // the id of a video follows
inline std::string youtubeLink, liveStreamLink, instagramLink, chatterlyLink, twitterLink, forumsLink, wikiLink,
    discordLink;

// Lines like "checkIPURI = https://ip.example.net"; "#" begins a comment.
void ReadDeployment(std::string_view text);
}  // namespace ConfigData
