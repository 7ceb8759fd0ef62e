// A client and the game's server in one program, so that both sides can be looked at. What the client asks is answered
// as in the real game, and no test waits for a clock.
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

    void Connect();  // after Enter: a newcomer, who stands in the same world there
    // The player's record and the world, as the client has them now. The player uses what stands beside the avatar.
    void TellServer();
    // Sends all that waits to be sent, and has the answers handled; the names of both. Ways out of the world aren't
    // taken.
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
