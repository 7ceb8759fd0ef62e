#pragma once
#include "base/Vectors.h"
#include "engine/scene/Node.h"
#include "world/items/WorldItemBase.h"
#include "world/view/TileFigure.h"

enum class InfoType : std::int32_t;

// The characters that stand on tiles. Over their heads is room for one thing: their words, a sign that they have
// something new, or the bubble that the player taps.
class TileCharacter : public TileActor {
public:
    bool isMessageActive = false;
    Ref<Node> newIcon;

    bool IsNewIconActive() const { return newIcon && newIcon->IsActiveSelf(); }
    void HideNewIcon() { newIcon->SetActive(false); }
};

struct InfoGiverUI {
    static void SetItemInfoNPCUIValues(WorldItem character, Vector2i mapPoint);
};

struct EntryFeeNPCUI {
    static void SetEntryFeeUIValues(WorldItem character, Vector2i mapPoint);
};

namespace Characters {
void NPCMessageHidden(Vector2i mapPoint);
void UpdateDailyQuestNPCShowNewIconFlag(bool showNewIcon);
void UpdateInfoNPCShowNewIconFlag(InfoType topic, bool showNewIcon);
}  // namespace Characters
