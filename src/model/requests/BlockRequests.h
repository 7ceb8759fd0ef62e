// Requests that change tiles, hit things, and change the current world's settings. The server confirms or reverts them.
#pragma once
#include <string>

#include "base/Vectors.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

enum class PlayerTool : std::uint8_t;

namespace OutgoingMessages {
// --- Tiles
void SendSetBlockMessage(Vector2i mapPoint, BlockType blockType, LayerType layer = LayerType::Block);
void SendSetSeedMessage(Vector2i mapPoint, BlockType blockType);
void SendRecallMessage(Vector2i mapPoint, BlockType currentSelectedBlockType, BlockType recallBlockType);

// --- Hits. With `doNotDestroy` they only use the item in the block layer.
void SendHitBlockMessage(Vector2i mapPoint, LayerType layer = LayerType::Block, bool doNotDestroy = false);
void SendHitAirMessage(Vector2i mapPoint);
void SendHitSpiritMessage(Vector2i mapPoint);
void SendHitXmasSnowflakeMessage(Vector2i mapPoint);
void SendHitValentinesFloatingHeartMessage(Vector2i mapPoint);
void SendHitChineseNewYearLanternMessage(Vector2i mapPoint);
void SendHitEventEasterEggMessage(Vector2i mapPoint);
void SendHitSuperHeroBlueParticleMessage(Vector2i mapPoint);
// `randomHitTextIndex` is the text that a talking weapon has shown with the hit; -1 for none.
void SendHitAIEnemyMessage(Vector2i mapPoint, int aiID, int randomHitTextIndex = -1);
void SendHitAIEnemyByPlayerDyingExplosionMessage(Vector2i mapPoint, int aiID);
void SendHitOtherPlayerMessage(Vector2i mapPoint, const std::string& targetPlayerId, int randomHitTextIndex = -1);

// --- The world's settings and effects
void SendChangeBackgroundMessage(LayerBackgroundType backgroundType);
void SendChangeWeatherMessage(WeatherType weatherType);
void SendChangeLightingMessage(LightingType lightingType);
void SendChangeWorldMusicMessage(Vector2i mapPoint, int musicIndex, PlayerTool tool);
void SendPlayerPoisonStart(BlockType causeBlockType);
void SendPlayerPoisonEnd();
void SendThrownMessage(Vector2i targetMapPoint, const std::string& topic, const std::string& text, bool sendUser,
                       bool sendWorld);
void SendWalkByAnimationToPlayer(Vector2i mapPoint);
void SendActivateBackParticleSystemMessage();
}  // namespace OutgoingMessages
