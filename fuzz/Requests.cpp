// Requests from clients: any of the server's tables, with any values, in front of any block that has a record, in a
// world with another player.
#include "tests/support/Requests.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "base/Random.h"
#include "fuzz/Mutator.h"
#include "localserver/Server.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/csv/Tables.h"
#include "model/transport/Packet.h"

namespace {
const std::string victim = Server::PlayerIdOf("anna");

Server* server;  // never deleted: at the program's end it couldn't save, as the writers of documents are already gone

class Client {
public:
    explicit Client(const std::string& identity) : socket(::socket(AF_INET, SOCK_STREAM, 0)) {
        const sockaddr_in address{AF_INET, htons(std::uint16_t(server->Port())), {htonl(INADDR_LOOPBACK)}, {}};
        if (connect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) < 0) std::abort();
        Ask({Message("GPd").Add("CoID", identity).Document(), Message("TTjW").Add("W", "FUZZ").Document(),
             Message("Gw").Add("W", "FUZZ").Document(), Message("rOP").Document(), Message("RtP").Document()});
    }
    ~Client() { close(socket); }

    bool Ask(const std::vector<BSONObject>& requests) {  // false when the server has closed the connection
        BSONObject batch;
        for (std::size_t i = 0; i < requests.size(); i++) batch.Add("m" + std::to_string(i), requests[i]);
        batch.Add("mt", Message("ST").Document());  // it is answered at once
        const std::optional<ByteArray> bytes = SimpleBSON::Dump(batch);
        if (!bytes) return true;
        const ByteArray packet = MakePacket(*bytes);
        if (send(socket, packet.data(), packet.size(), MSG_NOSIGNAL) < 0) return false;
        for (PacketReader reply; !reply.IsComplete();) {
            server->Step(1);
            const std::span<std::uint8_t> space = reply.Space();
            const ssize_t count = recv(socket, space.data(), space.size(), MSG_DONTWAIT);
            if (count == 0) return false;
            if (count > 0) reply.Received(std::size_t(count));
        }
        return true;
    }

private:
    const int socket;
};
std::unique_ptr<Client> anna, mallory;

World& Land() { return server->FindRoom("FUZZ")->world; }
Vector2i Place() { return Land().playerStartPosition + Vector2i{1, 1}; }
std::vector<BlockType> withRecords;
bool Put(BlockType block) {
    Land().SetBlock(BlockType::None, Place());
    return Land().SetBlock(block, Place()) && Land().GetWorldItemData(Place());
}
}  // namespace

// A few requests in a row, and the block to which they are sent.
BSONObject FirstDocument() {
    static const std::vector<Request> requests = AllRequests();
    const BlockType block = withRecords[std::size_t(Random::Range(0, int(withRecords.size())))];
    const BSONObject record = Put(block) ? Land().GetWorldItemData(Place())->GetAsBSON() : BSONObject();
    BSONObject batch;
    batch.Set("block", block);
    for (int i = 0; i < 4; i++) {
        const Request& request = requests[std::size_t(Random::Range(0, int(requests.size())))];
        batch.Set(std::to_string(i), Hostilely(request, 1, victim, Place(), record).Document());
    }
    return batch;
}

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    ConfigData::InitConfigData();
    static const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("brindle-fuzz-" + std::to_string(getpid()));
    server = new Server(Server::Options{.folder = folder, .port = 0});
    std::atexit([] { std::filesystem::remove_all(folder); });
    anna = std::make_unique<Client>("anna");
    for (int type = 1; IsBlockType(type); type++)
        if (World::GetLayerOf(BlockType(type)) == LayerType::Block && Put(BlockType(type)))
            withRecords.push_back(BlockType(type));
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    std::vector<BSONObject> requests;
    try {
        const BSONObject batch = SimpleBSON::Load({data, size});
        const int block = batch["block"].int32Value();
        if (!IsBlockType(block) || World::GetLayerOf(BlockType(block)) != LayerType::Block) return 0;
        Put(BlockType(block));
        for (int i = 0; i < batch.Count(); i++)
            if (batch.At(i).valueType() == BSONValue::ValueType::Object) requests.emplace_back(batch.At(i));
    } catch (const BSONError&) {
        return 0;
    }
    if (requests.empty()) return 0;
    if (!mallory) mallory = std::make_unique<Client>("mallory");
    if (!mallory->Ask(requests)) mallory = nullptr;
    const Session* session = server->FindSession(Server::PlayerIdOf("mallory"));
    if (!session || !session->isInside || session->room->world.worldName != "FUZZ") mallory = nullptr;
    return 0;
}
