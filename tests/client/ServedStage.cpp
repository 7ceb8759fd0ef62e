#include "tests/client/ServedStage.h"

#include <set>
#include <unistd.h>

#include "base/Text.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/session/startup/LoadingScreen.h"
#include "localserver/Server.h"
#include "model/player/PlayerPresenter.h"
#include "model/requests/Message.h"
#include "model/world/WorldLoader.h"
#include "tests/support/ClientLine.h"

namespace {
// While it lives, the client neither shows nor sends what the server does.
class ServersTurn {
public:
    ServersTurn() {
        OutgoingMessages::Open(false);
        PlayerPresenter::SetCurrent(nullptr);
    }
    ~ServersTurn() {
        PlayerPresenter::SetCurrent(&clients);
        OutgoingMessages::Open();
    }
    ServersTurn(const ServersTurn&) = delete;

private:
    PlayerPresenter& clients = PlayerPresenter::Current();
};

const char* const identity = "me";
}  // namespace

ServedStage::ServedStage()
    : folder(std::filesystem::temp_directory_path() / fmt::format("brindle-served-{}", getpid())) {}
ServedStage::~ServedStage() {
    line.reset();
    const ServersTurn turn;
    server.reset();
    std::filesystem::remove_all(folder);
}

BSONObject ServedStage::Reply() {
    while (!line->HasReply()) {
        const ServersTurn turn;
        server->Step(5);
    }
    return SimpleBSON::Load(line->TakeReply());
}

void ServedStage::Ask(const Message& request, const std::string& answer) {
    line->Send({request});
    for (int tries = 0; tries < 50; tries++) {
        const BSONObject reply = Reply();
        for (int i = 0; i < reply["mc"].int32Value(); i++)
            if (reply["m" + std::to_string(i)]["ID"].stringValue() == answer) return;
        line->Send({});
    }
    throw std::runtime_error("no \"" + answer + "\" came");
}

void ServedStage::Connect() {
    if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    if (!LoadingScreenController::GetInstance()) LoadingScreen::Create();
    {
        const ServersTurn turn;
        server = std::make_unique<Server>(Server::Options{.folder = folder, .port = 0, .allowsJumps = true});
    }
    line = std::make_unique<ClientLine>(server->Port());
    Ask(Message("VChk"), "VChk");
    Ask(Message("GPd").Add("CoID", identity).Add("Tk", "0").Add("cgy", 883), "GPd");
    Ask(Message("TTjW").Add("W", world->worldName).Add("WB", 0).Add("Amt", 0), "TTjW");
    Ask(Message("Gw").Add("eID", "").Add("W", world->worldName).Add("WB", 0), "GWC");
    Ask(Message("rOP"), "rOP");
    Ask(Message("rAI"), "rAI");
    me->playerId = Server::PlayerIdOf(identity);
    session = server->FindSession(me->playerId);
    session->isReady = true;
    StaticPlayer::theRealPlayername = session->account->name;
    me->InitFromBBSONBinary(SimpleBSON::Dump(AtServer().GetAsBSON()).value(), false);
    TellServer();
}

void ServedStage::TellServer() {
    const ByteArray record = SimpleBSON::Dump(me->GetAsBSON()).value();
    const BSONObject shown = world->GetEverythingAsBSON();
    const Vector3 place = controller->player->node->Position();
    const ServersTurn turn;
    session->account->record.InitFromBBSONBinary(record, false);
    World& theirs = session->room->world;
    theirs.InitWorld(world->worldName, WorldLayoutType::EmptyWhenIniting, world->worldName, BasicWorldBiome::Forest);
    WorldLoader(theirs, shown).Finish();
    session->position = {place.x, place.y};
    session->securedItem = here + Vector2i{1, 0};
}

std::string ServedStage::Exchange() {
    static const std::set<std::string> ways{"TTjW", "TTJWC", "TTJWR", "Gw", "LW"};
    const BSONObject all = SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem());
    std::vector<BSONValue> requests;
    std::string names;
    bool leaves = false;
    for (int i = 0; i < all["mc"].int32Value(); i++) {
        const BSONValue request = all["m" + std::to_string(i)];
        const std::string id = request["ID"].stringValue();
        leaves |= ways.contains(id);
        if (ways.contains(id) || id == "ST") continue;
        requests.push_back(request);
        if (id != "GFLi") names += " " + id;  // the client asks for that now and then
    }
    if (requests.empty()) return {};
    requests.emplace_back(Message("ST").Document());  // that is always answered at once
    BSONObject batch;
    for (std::size_t i = 0; i < requests.size(); i++) batch.Set("m" + std::to_string(i), requests[i]);
    batch.Set("mc", std::int32_t(requests.size()));
    line->SendBytes(MakePacket(SimpleBSON::Dump(batch).value()));
    NetworkClient::HandleMessages(Reply());
    EXPECT_TRUE(leaves || !LoadingScreenController::IsLoading()) << "still waiting after the answer to" << names;
    LoadingScreenController::HideLoading();
    return names;
}

const PlayerData& ServedStage::AtServer() const { return session->account->record; }
const World& ServedStage::WorldAtServer() const { return session->room->world; }

std::string ServedStage::RecordOf(const PlayerData& player) {
    // What was looked at, what depends on each side's own clock, and the progress of quests, which the server reports
    // when it changes.
    static const std::set<std::string> leftOut{"gV", "normalClaimTime", "vipClaimTime", "inv"};
    std::set<std::string> lines;
    for (const auto& [item, amount] : player.inventory.Slots())
        lines.insert(fmt::format("{} {} = {}", NameOf(item.blockType), int(item.itemType), amount));
    const BSONObject record = player.GetAsBSON();
    for (const std::string& key : record.Keys()) {
        const BSONValue& value = record[key];
        if (leftOut.contains(key) || key.ends_with("trackQuestStepProgress")) continue;
        if (value.valueType() != BSONValue::ValueType::Object)
            lines.insert(key + " = " + Describe(value));
        else
            for (const std::string& part : value.objectValue().Keys())
                lines.insert(key + "/" + part + " = " + Describe(value[part]));
    }
    return Join(std::vector(lines.begin(), lines.end()), "\n");
}
