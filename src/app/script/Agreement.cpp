// Compares the data of client and server: the player's record, the looks of other players, and the world. Each side
// keeps its own copy, and changes it by the same rules and by messages. Anything that one of them forgets to pay, to
// reset or to send shows up here. The server's data is read like that of a client that has just logged in.
#include "app/script/Differences.h"
#include "app/script/Script.h"
#include "app/script/Shown.h"
#include "base/Text.h"
#include "base/Time.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/looks/PlayerLooks.h"
#include "client/world/InfoTopics.h"
#include "engine/device/Web.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/player/SessionRecord.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/transport/AsynchronousClient.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"
#include "model/world/WorldLoader.h"

namespace {
constexpr MeantDifference meant[] = {
    {"questVisitedWorldsListKey", "only the server counts visits"},
    {"Tutorial11trackQuestStepProgress",
     "only the client counts this step, when it checks whether a daily quest was accepted"},
    {"player/tutorialState", "the client reports the last lesson before it ends, in case the player leaves during it"},
    {"world/InventoryId", "only the server numbers the items lying in a world"},
    {"offsetLastMapPointXFromHome", "only the server needs to know how far a pet has walked"},
    {"GiftBox/anotherSprite", "looks empty to players who have taken their gift"},
    {"GiftBox/animOn", "the same"},
    {"HelloBot/animOn", "greets each player separately"},
    {"FantasyWell/activatedStartTimeInTicks",
     "pauses for two seconds, which only the client of the player who threw the coin counts"},
    {"GuestBook/animOn", "signals to players who may approve entries"},
    {"GuestBookAnniversary/animOn", "the same"},
    {"LabEnterPortal/animOn", "glows only for the player who comes out of it"},
    {"JetRaceAwardGate", "gives each player their own reward"},
    {"WeatherMachine/animOn", "runs only for players who see the weather"},
    {"CheckPoint/animOn", "waves only for the player who revives there"},
    {"CheckpointBonfire/animOn", "burns only for the player who revives there"},
    {"CheckPointFactionDark/animOn", "the same"},
    {"CheckPointFactionLight/animOn", "the same"},
    {"LayerHit", "each side restores damaged blocks at its own time"},
};

Ref<World> stagedWorld;
Ref<PlayerData> stagedRecord;

const World* CurrentWorld() {
    return SessionState::connectionStatus == PlayerConnectionStatus::InRoom ? SessionState::world.Get() : nullptr;
}
// Reading drops whatever has expired by now, such as a ticket.
BSONObject ReadAnew(const BSONObject& player) { return PlayerData(SimpleBSON::Dump(player).value()).GetAsBSON(); }

std::vector<std::int32_t> WornBy(const Player& avatar) {
    std::vector<std::int32_t> worn;
    for (const BlockType type : avatar.looks->WithoutLentMount(avatar.myPlayerData->hotSpotsBlockTypes))
        worn.push_back(std::int32_t(type));
    return worn;
}

// The client's data, except for what a script has staged.
BSONObject HeldHere() {
    BSONObject all;
    if (StaticPlayer::playerData && !stagedRecord) {
        BSONObject player = StaticPlayer::playerData->GetAsBSON();
        if (const Player* avatar = LocalAvatar()) player.Set("spots", WornBy(*avatar));
        all.Set("player", ReadAnew(player));
        all.Set("session", SessionRecordOf(*StaticPlayer::playerData));
    }
    if (CurrentWorld() && !stagedWorld) all.Set("world", CurrentWorld()->GetEverythingAsBSON());
    return all;
}

BSONObject ReadAnew(const BSONObject& document, const std::string& name) {
    World world;  // without a view
    world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, name, BasicWorldBiome::Forest);
    WorldLoader(world, document).Finish();
    InfoTopics::Update(world);
    return world.GetEverythingAsBSON();
}

// What players see of each other, with the same names as in the message about a new arrival.
BSONObject OthersHere() {
    BSONObject all;
    for (const NetworkPlayer& each : NetworkPlayers::otherPlayers) {
        const PlayerData& record = *each.playerScript->myPlayerData;
        BSONObject seen;
        seen.Set(NetStrings::Username, each.name);
        seen.Set("spots", WornBy(*each.playerScript));
        seen.Set("D", record.GetItemDurability(InventoryKey(record.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem])));
        seen.Set("familiar", record.familiarBlockType);
        seen.Set("familiarName", record.familiarName);
        seen.Set(NetStrings::playerInfoGenderKey, record.gender);
        seen.Set("skin", record.skinColorIndex);
        seen.Set("skinBO", record.skinColorIndexBeforeOverride);
        seen.Set("faceAnim", record.defaultFaceAnimationIndex);
        seen.Set(NetStrings::XPLevelIDKey, record.xpLevel);
        seen.Set("playerCostumeType", record.playerCostumeType);
        seen.Set("pBf", record.playerBuffType);
        std::vector<std::int32_t> perks;
        for (const PerksType perk : record.activePerks) perks.push_back(std::int32_t(perk));
        seen.Set("pAPewf", perks);
        seen.Set("pCI", record.clanId);
        seen.Set("pCmR", record.clanMemberRank);
        seen.Set("F", record.clanFaction);
        seen.Set("pCn", record.clanName);
        seen.Set("pCt", record.clanTag);
        all.Set(each.clientId, seen);
    }
    return all;
}
BSONObject OthersThere(const BSONObject& portraits, const BSONObject& here) {
    BSONObject all;
    for (const std::string& id : portraits.Keys()) {
        BSONObject seen;
        if (const BSONValue* known = here.Find(id))
            for (const std::string& key : BSONObject(*known).Keys()) seen.Set(key, portraits[id][key]);
        all.Set(id, seen);
    }
    return all;
}

// Doors are open while a client sees somebody in them. The server leaves that to the clients.
std::vector<std::string> DoorsInUse() {
    std::vector<std::string> paths;
    if (const World* world = CurrentWorld())
        world->ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
            if (ConfigData::IsAnyDoor(item->blockType) && NetworkPlayers::IsAnyOtherPlayerInMapPoint(p, ""))
                paths.push_back(fmt::format("W {} {} {}/animOn", p.x, p.y, NameOf(item->blockType)));
        });
    return paths;
}

std::vector<std::string> DifferencesTo(const BSONObject& server) {
    BSONObject there;
    if (!stagedRecord) {
        there.Set("player", ReadAnew(BSONObject(server["player"])));
        there.Set("session", server["session"]);
    }
    if (const BSONValue* kept = server.Find("world"); kept && !stagedWorld)
        there.Set("world", CurrentWorld() ? ReadAnew(BSONObject(*kept), CurrentWorld()->worldName) : *kept);
    BSONObject here = HeldHere();
    if (here.ContainsKey("world") && there.ContainsKey("world")) {
        here.Set("others", OthersHere());
        there.Set("others", OthersThere(BSONObject(server["others"]), OthersHere()));
    }
    std::vector<MeantDifference> mayDiffer(std::begin(meant), std::end(meant));
    const std::vector<std::string> doors = DoorsInUse();
    for (const std::string& door : doors) mayDiffer.push_back({door.c_str(), "a player stands in it"});
    return Differences(here, there, mayDiffer);
}

struct Enquiry : Object {
    bool isWaiting = false;
    double lastAsked = 0;
    ScriptSight answer;

    void Ask() {
        isWaiting = true;
        lastAsked = MonotonicSeconds();
        Web::Get(fmt::format("http://{}:{}/insight/{}", AsynchronousClient::serverAddress, AsynchronousClient::port,
                             StaticPlayer::playerData->playerId),
                 {this, [this](const WebAnswer& reply) {
                      isWaiting = false;
                      Compare(reply);
                  }});
    }

    void Compare(const WebAnswer& reply) {
        if (reply.status == 404)
            return void(answer = {false, "the player isn't there, or the server runs without --insight yes"});
        if (!reply.isOk) return void(answer = {false, fmt::format("the server answered with status {}", reply.status)});
        if (!StaticPlayer::playerData) return void(answer = {false, "the player has logged out"});
        std::vector<std::string> all = DifferencesTo(SimpleBSON::Load(ByteArray(reply.body.begin(), reply.body.end())));
        constexpr std::size_t most = 40;
        const std::size_t count = all.size();
        all.resize(std::min(count, most));
        answer = {count == 0, fmt::format("{} differences\n    {}", count, Join(all, "\n    "))};
    }
};

ScriptSight SeeAgreement(const ScriptStep& step, const std::vector<std::string>&) {
    static Enquiry enquiry;
    if (step.frame == 0) enquiry.answer = {};
    constexpr double pause = 0.1;  // seconds, in which messages on their way can arrive
    if (!StaticPlayer::playerData || StaticPlayer::playerData->playerId.empty()) return {true, "nobody has logged in"};
    if (!enquiry.answer.holds && !enquiry.isWaiting && MonotonicSeconds() - enquiry.lastAsked > pause) enquiry.Ask();
    return enquiry.answer;
}

const ScriptCondition ENTRY{"agreement",
                            "agreement | client and server have the same data about the player and the world around",
                            SeeAgreement};
}  // namespace

void NoteStagedWorld() { stagedWorld = SessionState::world; }
void Staging(const std::function<void()>& act) {
    const BSONObject before = HeldHere();
    act();
    for (const std::string& line : Differences(before, HeldHere(), {}))
        !line.starts_with("world") ? void(stagedRecord = StaticPlayer::playerData) : NoteStagedWorld();
}
