#include "model/config/Deployment.h"

#include <cctype>
#include <fmt/format.h>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"

void ConfigData::ReadDeployment(std::string_view text) {
    const std::pair<std::string_view, std::string*> settings[] = {{"serverAddress", &serverAddress},
                                                                  {"checkIPURI", &checkIPURI},
                                                                  {"locationServiceAddress", &locationServiceAddress},
                                                                  {"locationServiceKey", &locationServiceKey},
                                                                  {"accountServiceAddress", &accountServiceAddress},
                                                                  {"identityPoolId", &identityPoolId},
                                                                  {"tuningAddress", &tuningAddress},
                                                                  {"storeAddress", &storeAddress},
                                                                  {"packageIdentifier", &packageIdentifier},
                                                                  {"lostPasswordPage", &lostPasswordPage},
                                                                  {"termsPage", &termsPage},
                                                                  {"privacyPage", &privacyPage},
                                                                  {"dataProcessingPage", &dataProcessingPage},
                                                                  {"personalDataPage", &personalDataPage},
                                                                  {"helpPage", &helpPage},
                                                                  {"supportAddress", &supportAddress},
                                                                  {"newsAddress", &newsAddress},
                                                                  {"videoDataAddress", &videoDataAddress},
                                                                  {"videoDataKey", &videoDataKey},
                                                                  {"featuredVideosPlaylist", &featuredVideosPlaylist},
                                                                  {"officialVideosPlaylist", &officialVideosPlaylist},
                                                                  {"videoPageAddress", &videoPageAddress},
                                                                  {"videoThumbnailAddress", &videoThumbnailAddress},
                                                                  {"youtubeLink", &youtubeLink},
                                                                  {"liveStreamLink", &liveStreamLink},
                                                                  {"instagramLink", &instagramLink},
                                                                  {"chatterlyLink", &chatterlyLink},
                                                                  {"twitterLink", &twitterLink},
                                                                  {"forumsLink", &forumsLink},
                                                                  {"wikiLink", &wikiLink},
                                                                  {"discordLink", &discordLink}};
    for (const std::string& whole : Split(text, '\n')) {
        const std::string_view line = Trim(whole);
        if (line.empty() || line[0] == '#') continue;
        const std::size_t middle = std::min(line.find('='), line.size());
        const std::string_view key = Trim(line.substr(0, middle)),
                               value = Trim(line.substr(std::min(middle + 1, line.size())));
        const auto setting = std::ranges::find(settings, key, [](const auto& each) { return each.first; });
        const auto port = key == "serverPort" ? ParseInt32(value) : std::nullopt;
        if (setting != std::end(settings))
            *setting->second = value;
        else if (port && *port > 0 && *port <= 65535)
            serverPort = *port;
        else
            LogError("deployment.txt: the setting \"{}\" is unknown or invalid", key);
    }
}

std::string ConfigData::GetLocationServiceURI(std::string_view ip) {
    // Encoded, so that any text stays one path segment.
    std::string segment;
    for (const char c : ip) {
        const bool isPlain =
            std::isalnum(static_cast<unsigned char>(c)) || std::string_view("-._~").find(c) != std::string_view::npos;
        segment += isPlain ? std::string(1, c) : fmt::format("%{:02X}", static_cast<unsigned char>(c));
    }
    return locationServiceAddress + segment + "?api-key=" + locationServiceKey;
}
