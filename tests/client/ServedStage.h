// A client and the game's server in one process, so that both sides can be checked. Requests are answered as in the
// real game, and no test waits for a clock.
//     Enter();
//     Connect();
//     me->gems = 100;
//     TellServer();
//     Tap(...);
//     Exchange();
//     EXPECT_EQ(Difference(RecordOf(*me), RecordOf(AtServer())), "");
#pragma once
#include <filesystem>

#include "tests/client/HudStage.h"

class ClientLine;
class Message;
class Server;
class Session;

class ServedStage : public HudStage {
protected:
    ServedStage();
    ~ServedStage() override;

    void Connect();  // after Enter: as a newcomer in the same world
    // Gives the server the client's current record and world. The player uses the item next to the avatar.
    void TellServer();
    // Sends all pending requests and handles the answers; returns the names of the requests. Those that lead out of the
    // world aren't sent.
    std::string Exchange();
    const PlayerData& AtServer() const;  // the player's record as the server keeps it
    const World& WorldAtServer() const;
    static std::string RecordOf(const PlayerData& player);  // a line for each item and field

private:
    BSONObject Reply();
    void Ask(const Message& request, const std::string& answer);

    const std::filesystem::path folder;
    std::unique_ptr<Server> server;
    std::unique_ptr<ClientLine> line;
    Session* session = nullptr;
};
