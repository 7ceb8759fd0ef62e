#include "model/requests/BlockRequests.h"

#include "model/requests/Message.h"

// ---------------------------------------------------------------------------------------------------------- tiles

void OutgoingMessages::SendSetBlockMessage(Vector2i mapPoint, BlockType blockType, LayerType layer) {
    constexpr const char* ids[] = {"SB", "SBB", "SBW", "SBWi"};
    Message(ids[int(layer)]).Add(mapPoint).Add("BlockType", blockType).Queue();
}
void OutgoingMessages::SendSetSeedMessage(Vector2i mapPoint, BlockType blockType) {
    Message("SS").Add(mapPoint).Add("BlockType", blockType).Queue();
}
void OutgoingMessages::SendRecallMessage(Vector2i mapPoint, BlockType selected, BlockType recallBlockType) {
    Message("Recall")
        .Add(mapPoint)
        .Add("BlockType", selected)
        .Add(NetStrings::RecallBlockType, recallBlockType)
        .Queue();
}

// ----------------------------------------------------------------------------------------------------------- hits

void OutgoingMessages::SendHitBlockMessage(Vector2i mapPoint, LayerType layer, bool doNotDestroy) {
    constexpr const char* ids[] = {"HB", "HBB", "HBW", "HBWi"};
    Message(ids[int(layer)]).Add(mapPoint).AddIf(doNotDestroy, "DnDe", true).Queue();
}
void OutgoingMessages::SendHitAirMessage(Vector2i mapPoint) { Message("HA").Add(mapPoint).Queue(); }
void OutgoingMessages::SendHitSpiritMessage(Vector2i mapPoint) { Message("HSpi").Add(mapPoint).Queue(); }
void OutgoingMessages::SendHitXmasSnowflakeMessage(Vector2i mapPoint) { Message("HitXSf").Add(mapPoint).Queue(); }
void OutgoingMessages::SendHitValentinesFloatingHeartMessage(Vector2i mapPoint) {
    Message("HitVHrt").Add(mapPoint).Queue();
}
void OutgoingMessages::SendHitChineseNewYearLanternMessage(Vector2i mapPoint) {
    Message("HitCnYL").Add(mapPoint).Queue();
}
void OutgoingMessages::SendHitEventEasterEggMessage(Vector2i mapPoint) { Message("HitEEgg").Add(mapPoint).Queue(); }
void OutgoingMessages::SendHitSuperHeroBlueParticleMessage(Vector2i mapPoint) {
    Message("HitBP").Add(mapPoint).Queue();
}
void OutgoingMessages::SendHitAIEnemyMessage(Vector2i mapPoint, int aiID, int randomHitTextIndex) {
    Message("HAI")
        .Add(mapPoint)
        .Add(NetStrings::AIEnemyID, aiID)
        .AddIf(randomHitTextIndex >= 0, "RHTI", randomHitTextIndex)
        .Queue();
}
void OutgoingMessages::SendHitAIEnemyByPlayerDyingExplosionMessage(Vector2i mapPoint, int aiID) {
    Message("HAIEdB").Add(mapPoint).Add(NetStrings::AIEnemyID, aiID).Queue();
}
void OutgoingMessages::SendHitOtherPlayerMessage(Vector2i mapPoint, const std::string& targetPlayerId,
                                                 int randomHitTextIndex) {
    Message("HOP")
        .Add(mapPoint)
        .Add("TuID", targetPlayerId)
        .AddIf(randomHitTextIndex >= 0, "RHTI", randomHitTextIndex)
        .Queue();
}

// ---------------------------------------------------------------------------------- the world's settings and effects

void OutgoingMessages::SendChangeBackgroundMessage(LayerBackgroundType backgroundType) {
    Message("ChangeBackground").Add(NetStrings::backgroundType, backgroundType).Queue();
}
void OutgoingMessages::SendChangeWeatherMessage(WeatherType weatherType) {
    Message("CWWoq").Add(NetStrings::weatherType, weatherType).Queue();
}
void OutgoingMessages::SendChangeLightingMessage(LightingType lightingType) {
    Message("CWLoq").Add(NetStrings::lightingType, lightingType).Queue();
}
void OutgoingMessages::SendChangeWorldMusicMessage(Vector2i mapPoint, int musicIndex, PlayerTool tool) {
    Message("ChangeWorldMusic").Add(mapPoint).Add("mI", musicIndex).Add(NetStrings::playerToolType, tool).Queue();
}
void OutgoingMessages::SendPlayerPoisonStart(BlockType cause) { Message("PpS").Add("BlockType", cause).Queue(); }
void OutgoingMessages::SendPlayerPoisonEnd() { Message("PpE").Queue(); }
void OutgoingMessages::SendThrownMessage(Vector2i targetMapPoint, const std::string& topic, const std::string& text,
                                         bool sendUser, bool sendWorld) {
    Message("ThwnMsg")
        .Add(targetMapPoint)
        .Add(NetStrings::topicKey, topic)
        .Add(NetStrings::messageKey, text)
        .AddIf(sendUser, "U", true)
        .AddIf(sendWorld, NetStrings::WorldNameKey, true)
        .Queue();
}
void OutgoingMessages::SendWalkByAnimationToPlayer(Vector2i mapPoint) { Message("WBAToP").Add(mapPoint).Queue(); }
void OutgoingMessages::SendActivateBackParticleSystemMessage() { Message("ActivateBackPS").Queue(); }
