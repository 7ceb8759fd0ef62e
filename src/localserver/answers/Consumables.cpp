// What players use up: potions, costumes, orbs, cameras; and the rewards of their levels.
#include "model/config/rules/Consumables.h"

#include "localserver/Gains.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/SessionClock.h"
#include "localserver/answers/Bans.h"
#include "model/config/rules/ItemKinds.h"
#include "model/data/EventDates.h"
#include "model/data/Recipes.h"
#include "model/player/Condition.h"
#include "model/player/Potions.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
using enum BlockType;

BlockType ConsumableIn(const BSONObject& request) { return BlockType(request["BlockType"].int32Value()); }

void AnswerLevelClaim(Session& session, const BSONObject&) {
    if (session.account->record.ClaimLevelUpReward()) session.account->isChanged = true;
}

// Backdrop, weather and light: the orb of the wanted look is used up, and everybody hears of it.
template <class Look, class Owner>
void ChangeLook(Session& session, const BSONObject& request, const char* key, Look Owner::*field,
                BlockType (*orbOf)(Look)) {
    const auto look = Look(request[key].int32Value());
    const BlockType orb = orbOf(look);
    if (!session.isInside || orb == None) return;
    World& world = session.room->world;
    const bool isNew = world.*field != look;  // somebody else may have been faster
    if (!isNew || !world.CanPlayerChangeBackgroundLockCheck(session.MapPoint(), session.account->record) ||
        !UseUp(session, orb)) {
        BSONObject asItIs = session.Signed(request);  // the client shows the wanted one already
        asItIs.Set(key, std::int32_t(world.*field));
        return session.Send(asItIs);
    }
    world.*field = look;
    session.room->isChanged = true;
    session.room->Tell(session.Signed(request));
}
void AnswerBackground(Session& session, const BSONObject& request) {
    ChangeLook(session, request, NetStrings::backgroundType, &World::worldBackground,
               ConfigData::GetBlockTypeByWorldBackgroundType);
}
void AnswerWeather(Session& session, const BSONObject& request) {
    ChangeLook(session, request, NetStrings::weatherType, &World::worldWeatherType,
               ConfigData::GetBlockTypeByWorldWeatherType);
}
void AnswerLighting(Session& session, const BSONObject& request) {
    ChangeLook(session, request, NetStrings::lightingType, &World::worldLightingType,
               ConfigData::GetBlockTypeByWorldLightingType);
}

void AnswerFireworks(Session& session, const BSONObject& request) {
    if (ConfigData::IsConsumableFireworks(ConsumableIn(request)) && UseUp(session, ConsumableIn(request)))
        session.room->Tell(session.Signed(request), &session);
}

// Ends potions and costumes when their time is up, wherever the player is, and tells everybody who sees them.
void EndWhatIsOver(Session& session) {
    PlayerData& player = session.account->record;
    const auto tell = [&](const char* id, const char* key, BlockType type) {
        if (type == None) return;
        session.account->isChanged = true;
        const BSONObject news = Message(id).Add("U", player.playerId).Add(key, type);
        session.Send(news);
        if (session.isInside) session.room->SendToAll(news, &session);
    };
    tell("RPBf", NetStrings::BlockType, EndPotionInTime(player));
    tell("RPC", "BlockType", EndCostumeInTime(player));
}
const SessionClock ENTRY{EndWhatIsOver};

// Ends the werewolf's costume early.
void CureWerewolf(Session& session) {
    session.account->record.playerCostumeEndTime = BrindleTime::Get().AddSeconds(-1);
    EndWhatIsOver(session);
}

void AnswerPotion(Session& session, const BSONObject& request) {
    const BlockType type = ConsumableIn(request);
    const PotionData* potion = PotionDatas::GetPotionData(type);
    if (!session.isInside) return;
    PlayerData& player = session.account->record;
    const World& world = session.room->world;
    Message answer("uP");
    answer.Add("U", player.playerId).Add("BlockType", type);
    const bool isAllowed = potion && !session.isBeaten && !PotionLogic::ReasonAgainst(*potion, player, world);
    const std::optional<Vector2i> target = PotionLogic::TargetOf(type, world, session.MapPoint());
    if (!isAllowed || !UseUp(session, type)) return session.Send(answer.Add(NetStrings::Success, false));
    answer.Add(NetStrings::Success, true);
    if (const float share = PotionLogic::GetHealingOf(type); share > 0)
        answer.Add(NetStrings::HealthBarValue, player.HealPlayer(int(share * float(player.GetMaxHitPoints()))));
    if (potion->buffDurationInSeconds > 0) {
        const bool isLonger = EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType::PotionBoost);
        const std::int64_t end =
            BrindleTime::Get().AddSeconds(potion->buffDurationInSeconds * (isLonger ? 1.5 : 1.0)).ticks;
        answer.Add("DT", end);
        player.SetPlayerBuffType(potion, end);
    }
    session.room->SendToAll(answer);
    if (type == PotionCureLycanthropy) CureWerewolf(session);
    if (target) Warp(session, *target, player.playerId);
}

void AnswerCostume(Session& session, const BSONObject& request) {
    const BlockType type = ConsumableIn(request),
                    costume = ConfigData::GetPlayerCostumeBlockTypeByConsumableBlockType(type);
    const PlayerCostumeType kind = ConfigData::GetPlayerCostumeTypeByBlockType(costume);
    if (!session.isInside || kind == PlayerCostumeType::None) return;
    PlayerData& player = session.account->record;
    if (IsUnderASpell(player) || !PotionLogic::AreAllowed(session.room->world) || !UseUp(session, type)) return;
    const DateTime end = BrindleTime::Get().AddSeconds(ConfigData::GetPlayerCostumeOnTime(kind));
    player.SetPlayerCostume(kind, end);
    session.room->SendToAll(Message("CPC").Add("U", player.playerId).Add("BlockType", type).Add("DT", end.ticks));
}

void AnswerPhoto(Session& session, const BSONObject& request) {
    if (ConfigData::IsScreenshotCameraWorld(ConsumableIn(request))) UseUp(session, ConsumableIn(request));
}

const Gifts ENTRY{{ConsumableCameraWorld, 3}, {PotionHealing, 3},       {PotionWerewolf, 1},
                  {PotionDamageBlocks, 2},    {OrbNightBackground, 1},  {OrbDesertBackground, 1},
                  {OrbWeatherHeavyRain, 1},   {OrbWeatherLightSnow, 1}, {OrbWeatherNone, 1},
                  {FireworksSmall3, 3},       {FireworksHuge1, 2}};
const RequestTable ENTRY{{"XPCl", AnswerLevelClaim}, {"ChangeBackground", AnswerBackground},
                         {"CWWoq", AnswerWeather},   {"CWLoq", AnswerLighting},
                         {"Fwk", AnswerFireworks},   {"uP", AnswerPotion},
                         {"CPC", AnswerCostume},     {"Pho", AnswerPhoto}};
}  // namespace
