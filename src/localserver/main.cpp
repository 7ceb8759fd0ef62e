#include <csignal>
#include <cstdio>

#include "base/Numbers.h"
#include "base/Random.h"
#include "localserver/Server.h"
#include "model/config/RemoteTuningVariables.h"
#include "model/config/csv/Tables.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr const char* help =
    "brindle-server: a game server for this machine\n"
    "\n"
    "  --folder DIR      where worlds and players are kept (\"server\")\n"
    "  --port PORT       10001 unless said; 0 picks a free one\n"
    "  --address IP      who may connect: 127.0.0.1, this machine only, unless said\n"
    "  --delay MS        a slow network: so many milliseconds from a request to its reply\n"
    "  --level NUMBER    newcomers begin at that level,\n"
    "  --gems NUMBER     with so many gems (4000)\n"
    "  --byte-coins NUMBER  and byte coins (25)\n"
    "  --offers no       without the bundle and the free kit of which the shop reminds them\n"
    "  --named yes       as if they had chosen a name and an address\n"
    "  --region US-CA    where all clients are, for whoever looks that up (FI-18)\n"
    "  --clan-xp NUMBER  their clans begin with so much experience\n"
    "  --tutorial yes    and learn to play first; 1 to 4: from that part on; no: they know it all\n"
    "  --admin NAME      that player is an administrator; \"*\" for everybody; may be said again\n"
    "  --jumps yes       players may be anywhere at once, for scripts that put them there\n"
    "  --date DATE       the calendar begins there: 2026-12-05, or 2026-12-05T12:00\n"
    "  --auctions SECONDS  sales and orders end so soon, instead of after three days\n"
    "  --seed NUMBER     the same number, the same landscapes and loot\n"
    "  --help            this text\n"
    "\n"
    "It says \"listening on ADDRESS:PORT\" as soon as clients can connect.\n";

volatile std::sig_atomic_t isStopping = 0;

bool SetDate(const std::string& text) {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0;
    const int found = std::sscanf(text.c_str(), "%4d-%2d-%2dT%2d:%2d", &year, &month, &day, &hour, &minute);
    const bool isDate = (found == 3 || found == 5) && year >= 2000 && year < 3000 && month >= 1 && month <= 12 &&
                        day >= 1 && day <= 31 && hour >= 0 && hour < 24 && minute >= 0 && minute < 60;
    if (isDate) BrindleTime::SetTimeOffset(DateTime::FromDate(year, month, day, hour, minute), 0, 0);
    return isDate;
}

// False when the options make no sense; the reason has been printed then.
bool ReadOptions(int count, char** arguments, Server::Options& options) {
    for (int i = 1; i < count; i++) {
        const std::string option = arguments[i];
        const std::string value = i + 1 < count ? arguments[i + 1] : "";
        const auto number = ParseInt32(value);
        if (option == "--folder" && !value.empty())
            options.folder = value;
        else if (option == "--address" && !value.empty())
            options.address = value;
        else if (option == "--port" && number && *number >= 0 && *number < 65536)
            options.port = *number;
        else if (option == "--delay" && number && *number >= 0)
            options.delay = *number / 1000.0;
        else if (option == "--level" && number && *number >= 1)
            options.newcomers.level = *number;
        else if (option == "--gems" && number && *number >= 0)
            options.newcomers.gems = *number;
        else if (option == "--byte-coins" && number && *number >= 0)
            options.newcomers.byteCoins = *number;
        else if (option == "--offers" && (value == "yes" || value == "no"))
            options.newcomers.hasOffers = value == "yes";
        else if (option == "--named")
            options.newcomers.isNamed = value == "yes";
        else if (option == "--region" && !value.empty())
            options.region = value;
        else if (option == "--clan-xp" && number && *number >= 0)
            options.newcomers.clanXP = *number;
        else if (option == "--tutorial" && (value == "yes" || value == "no"))
            options.newcomers.tutorialState =
                value == "yes" ? TutorialState::NotStarted : TutorialState::TutorialCompleted;
        else if (option == "--tutorial" && number && *number >= 1 && *number <= 4)
            options.newcomers.tutorialState = TutorialState(int(TutorialState::TutorialCompleted) + *number);
        else if (option == "--admin" && !value.empty())
            options.admins.insert(value);
        else if (option == "--jumps" && value == "yes")
            options.allowsJumps = true;
        else if (option == "--date" && SetDate(value))
            ;
        else if (option == "--auctions" && number && *number >= 1)
            options.auctionSeconds = *number;
        else if (option == "--seed" && number)
            Random::Seed(std::uint64_t(*number));
        else {
            fmt::print(stderr, "brindle-server: \"{} {}\" is no option; --help lists them\n", option, value);
            return false;
        }
        i++;
    }
    return true;
}
}  // namespace

int main(int count, char** arguments) {
    if (count == 2 && std::string_view(arguments[1]) == "--help") {
        std::fputs(help, stdout);
        return 0;
    }
    Server::Options options;
    if (RemoteTuningVariables::useFullTutorial) options.newcomers.tutorialState = TutorialState::NotStarted;
    if (!ReadOptions(count, arguments, options)) return 2;
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isStopping = 1; });
    try {
        ConfigData::InitConfigData();
        Server server(options);
        fmt::print("listening on {}:{}\n", options.address, server.Port());
        std::fflush(stdout);
        while (!isStopping) server.Step(1000);
        if (!server.End()) throw std::runtime_error("the last changes are lost: the disk refuses them");
    } catch (const std::exception& error) {
        fmt::print(stderr, "brindle-server: {}\n", error.what());
        return 1;
    }
    return 0;
}
