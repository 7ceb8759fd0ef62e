// What familiars and enemies show, frame by frame. Both answer alike (CreatureStorage.h); an unknown one has nothing.
#include "client/view/GenericStorage.h"
#include "model/config/EnemyTypes.h"

namespace {
template <class Kind>
const Kind& OrNobody(const Kind* creature) {
    static const Kind nobody;
    return creature ? *creature : nobody;
}

// Without the room that its other poses need.
const Sprite* Trimmed(const Sprite& sprite) {
    static std::map<const Sprite*, const Sprite*> known;
    const Sprite*& trimmed = known.try_emplace(&sprite, nullptr).first->second;
    if (trimmed) return trimmed;
    const Picture picture = Sprites::PictureOf(sprite);
    int left = picture.width, top = picture.height, right = 0, bottom = 0;
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++) {
            if (!picture.Pixel(x, y)[3]) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    if (right <= left) return trimmed = &sprite;
    return trimmed = Sprites::Cut(
               sprite, {float(left), float(picture.height - bottom), float(right - left), float(bottom - top)});
}
}  // namespace

const FamiliarLooks& GenericStorage::GetFamiliar(FamiliarType type) { return OrNobody(FindCreature(type)); }
const AIEnemyLooks& GenericStorage::GetAIEnemy(AIEnemyType type) { return OrNobody(FindCreature(type)); }

const Sprite* GenericStorage::GetAIEnemyUISprite(AIEnemyType type) {
    const Sprite* sprite = GetAIEnemy(type).uiSprite;
    return sprite ? Trimmed(*sprite) : nullptr;
}
