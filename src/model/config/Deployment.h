// Addresses of the services behind the game. They are read at startup from "deployment.txt", next to the game's tables.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace ConfigData {
inline std::string serverAddress;  // of the game server; empty: the one on this machine
inline std::int32_t serverPort = 10001;

inline std::string checkIPURI;                                  // returns the device's public address
inline std::string locationServiceAddress, locationServiceKey;  // returns where an address is
std::string GetLocationServiceURI(std::string_view ip);

inline std::string accountServiceAddress;  // names and passwords; only https
inline std::string identityPoolId;         // of the service that recognises devices; each pool has its own identities
inline std::string tuningAddress;          // returns the switches of RemoteTuningVariables
// Pages for players; a link without an address is dimmed.
inline std::string lostPasswordPage, termsPage, privacyPage, dataProcessingPage, personalDataPage, helpPage;
inline std::string supportAddress;  // for e-mail
inline std::string newsAddress;     // of the news and their pictures; empty: those that came with the game

// The app store that sells the game, and the game's name there.
inline std::string storeAddress, packageIdentifier;

// --- The game's pages on other sites. Without a video platform the menu has no page for videos; a link without an
// address has no button.
inline std::string videoDataAddress, videoDataKey;                  // returns a playlist's videos
inline std::string featuredVideosPlaylist, officialVideosPlaylist;  // their ids
inline std::string videoPageAddress, videoThumbnailAddress;         // the id of a video follows
inline std::string youtubeLink, liveStreamLink, instagramLink, chatterlyLink, twitterLink, forumsLink, wikiLink,
    discordLink;

// Lines like "checkIPURI = https://ip.example.net"; "#" begins a comment.
void ReadDeployment(std::string_view text);
}  // namespace ConfigData
