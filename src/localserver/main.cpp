#include <csignal>
#include <cstdio>

#include "base/Numbers.h"
#include "base/Random.h"
#include "localserver/Options.h"
#include "localserver/Server.h"
#include "model/config/RemoteTuningVariables.h"
#include "model/config/csv/Tables.h"
#include "model/transport/BrindleTime.h"

namespace {
Server::Options options;

// Reads a whole number that is large enough.
template <class Number>
bool Read(const std::string& value, int least, Number& number) {
    const auto found = ParseInt32(value);
    if (found && *found >= least) number = Number(*found);
    return found && *found >= least;
}

volatile std::sig_atomic_t isStopping = 0;

bool SetDate(const std::string& text) {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0;
    const int found = std::sscanf(text.c_str(), "%4d-%2d-%2dT%2d:%2d", &year, &month, &day, &hour, &minute);
    const bool isDate = (found == 3 || found == 5) && year >= 2000 && year < 3000 && month >= 1 && month <= 12 &&
                        day >= 1 && day <= 31 && hour >= 0 && hour < 24 && minute >= 0 && minute < 60;
    if (isDate) BrindleTime::SetTimeOffset(DateTime::FromDate(year, month, day, hour, minute), 0, 0);
    return isDate;
}

bool SetTutorial(const std::string& value) {
    const auto part = ParseInt32(value);
    options.newcomers.tutorialState = value == "yes"
                                          ? TutorialState::NotStarted
                                          : TutorialState(int(TutorialState::TutorialCompleted) + part.value_or(0));
    return value == "yes" || value == "no" || (part && *part >= 1 && *part <= 4);
}

const ServerOption ENTRY[] = {
    {"folder DIR", "where worlds and players are kept (\"server\")",
     [](const std::string& value) { return options.folder = value, !value.empty(); }},
    {"port PORT", "the port to listen on (10001); 0 picks a free one",
     [](const std::string& value) { return Read(value, 0, options.port) && options.port < 65536; }},
    {"address IP", "the address to listen on (127.0.0.1, which only this machine can reach)",
     [](const std::string& value) { return options.address = value, !value.empty(); }},
    {"delay MS", "imitates a slow network: each reply takes that many milliseconds",
     [](const std::string& value) { return Read(value, 0, options.delay) && (options.delay /= 1000, true); }},
    {"level NUMBER", "the level at which newcomers start",
     [](const std::string& value) { return Read(value, 1, options.newcomers.level); }},
    {"gems NUMBER", "how many gems newcomers have (4000; 250 if they start with the tutorial)",
     [](const std::string& value) { return Read(value, 0, options.newcomers.gems); }},
    {"byte-coins NUMBER", "how many byte coins newcomers have (25)",
     [](const std::string& value) { return Read(value, 0, options.newcomers.byteCoins); }},
    {"offers no", "newcomers get no cheap bundle and no free kit",
     [](const std::string& value) { return ServerOption::ReadSwitch(value, options.newcomers.hasOffers); }},
    {"named yes", "newcomers already have a name and a confirmed email address",
     [](const std::string& value) { return ServerOption::ReadSwitch(value, options.newcomers.isNamed); }},
    {"region US-CA", "the region that clients are told they are in (FI-18)",
     [](const std::string& value) { return options.region = value, !value.empty(); }},
    {"clan-xp NUMBER", "how much experience new clans start with",
     [](const std::string& value) { return Read(value, 0, options.newcomers.clanXP); }},
    {"tutorial yes", "newcomers start with the tutorial; 1 to 4: with that part of it; no: after it", SetTutorial},
    {"admin NAME", "makes that player an administrator; 1 is the first player ever, \"*\" everybody; may be repeated",
     [](const std::string& value) { return options.admins.insert(value), !value.empty(); }},
    {"moderator NAME", "makes that player a moderator",
     [](const std::string& value) { return options.moderators.insert(value), !value.empty(); }},
    {"jumps yes", "players may jump to any place, for scripts that move them",
     [](const std::string& value) { return ServerOption::ReadSwitch(value, options.allowsJumps); }},
    {"date DATE", "the server's clock starts at that time: 2026-12-05, or 2026-12-05T12:00", SetDate},
    {"auctions SECONDS", "auctions and orders end after that time, instead of three days",
     [](const std::string& value) { return Read(value, 1, options.auctionSeconds); }},
    {"seed NUMBER", "makes landscapes and loot repeatable", [](const std::string& value) {
         const auto number = ParseInt32(value);
         if (number) Random::Seed(std::uint64_t(*number));
         return bool(number);
     }}};

}  // namespace

int main(int count, char** arguments) {
    if (std::find(arguments + 1, arguments + count, std::string_view("--help")) != arguments + count) {
        fmt::print(
            "brindle-server: a game server for this machine\n\n{}\n"
            "It says \"listening on ADDRESS:PORT\" as soon as clients can connect.\n",
            ServerOption::Help());
        return 0;
    }
    if (RemoteTuningVariables::useFullTutorial) options.newcomers.tutorialState = TutorialState::NotStarted;
    for (int i = 1; i < count; i += 2) {
        const std::string value = i + 1 < count ? arguments[i + 1] : "";
        if (ServerOption::Set(arguments[i], value)) continue;
        fmt::print(stderr, "brindle-server: unknown option \"{} {}\"; --help lists them\n", arguments[i], value);
        return 2;
    }
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isStopping = 1; });
    std::signal(SIGPIPE, SIG_IGN);  // whatever reads the log may end first
    try {
        ConfigData::InitConfigData();
        Server server(options);
        fmt::print("listening on {}:{}\n", options.address, server.Port());
        std::fflush(stdout);
        while (!isStopping) server.Step(1000);
        if (!server.End()) throw std::runtime_error("the last changes are lost, as they can't be written to the disk");
    } catch (const std::exception& error) {
        fmt::print(stderr, "brindle-server: {}\n", error.what());
        return 1;
    }
    return 0;
}
