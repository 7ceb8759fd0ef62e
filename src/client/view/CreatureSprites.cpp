// Looks up familiars and enemies (see CreatureStorage.h). An unknown one has no pictures.
#include "client/view/GenericStorage.h"
#include "engine/draw/OptionalSprite.h"
#include "model/config/EnemyTypes.h"

namespace {
template <class Kind>
const Kind& OrNobody(const Kind* creature) {
    static const Kind nobody;
    return creature ? *creature : nobody;
}
}  // namespace

const FamiliarLooks& GenericStorage::GetFamiliar(FamiliarType type) { return OrNobody(FindCreature(type)); }
const AIEnemyLooks& GenericStorage::GetAIEnemy(AIEnemyType type) { return OrNobody(FindCreature(type)); }

const Sprite* GenericStorage::GetAIEnemyUISprite(AIEnemyType type) {
    const Sprite* sprite = GetAIEnemy(type).uiSprite;
    const Sprite* trimmed = sprite ? Sprites::FindOptional("trimmed/" + sprite->name) : nullptr;
    return trimmed ? trimmed : sprite;
}
