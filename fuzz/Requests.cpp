// What clients ask for: any request of the server's tables, with any values, in a world with another player.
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

std::unique_ptr<Server> server;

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
}  // namespace

BSONObject FirstDocument() {
    BSONObject all;
    for (const Request& request : AllRequests())
        all.Set(request.id, Hostilely(request, 1, victim, {40, 30}, BSONObject()).Document());
    return all;
}

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    ConfigData::InitConfigData();
    static const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("brindle-fuzz-" + std::to_string(getpid()));
    server = std::make_unique<Server>(Server::Options{.folder = folder, .port = 0});
    std::atexit([] {
        anna = nullptr;
        mallory = nullptr;
        server = nullptr;
        std::filesystem::remove_all(folder);
    });
    anna = std::make_unique<Client>("anna");
    return 0;
}

// Of the document a few requests in a row, wherever its bytes say.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    BSONObject all;
    try {
        all = SimpleBSON::Load({data, size});
    } catch (const BSONError&) {
        return 0;
    }
    if (all.Count() == 0) return 0;
    std::size_t first = 0;
    for (const std::uint8_t byte : std::span(data, size)) first = first * 31 + byte;
    std::vector<BSONObject> requests;
    for (int i = 0; i < 8; i++) {
        const BSONValue& each = all.At(int((first + std::size_t(i)) % std::size_t(all.Count())));
        if (each.valueType() == BSONValue::ValueType::Object) requests.emplace_back(each);
    }
    if (!mallory) mallory = std::make_unique<Client>("mallory");
    if (!mallory->Ask(requests)) mallory = nullptr;
    if (const Session* session = server->FindSession(Server::PlayerIdOf("mallory")); session && !session->isInside)
        mallory = nullptr;
    return 0;
}
