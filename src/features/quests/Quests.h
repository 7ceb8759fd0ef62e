#pragma once
#include <memory>

#include "base/Vectors.h"
#include "config/NpcTypes.h"
#include "data/DailyQuest.h"
#include "engine/scene/Component.h"
#include "player/record/InventoryKey.h"

class DailyQuest;
struct QuestGiver;

// The journal and the screens of those who give quests, as others see them.
struct AchievementsUI {
    static void MarkAchievementsUnclaimed() { areClaimed = false; }
    static bool HaveAchievementsBeenClaimed() { return areClaimed; }
    inline static bool areClaimed = true;
};

// Slides out beside the options button.
class AchievementUnlockedNotification : public Component {
public:
    void Setup();
    void Hide(bool instant);
    void ShowBattleHour(bool started);
};

namespace AchievementUtility {
void InventorySlotsRefreshed();
void InventoryItemAddedOrRemoved(InventoryKey key);
void ShowNewRecipe(BlockType bred, int experience);  // a notice beside the options button
}  // namespace AchievementUtility

struct QuestGiverUI {
    inline static const QuestGiver* questGiver = nullptr;
    inline static Vector2i currentMapPoint;
    inline static QuestNPCVisualType questNPCVisualType{};
};

enum class RepeatingQuestsType : std::uint8_t { DailyQuest, ClanQuestPersonal };

struct DailyGuestGiverUI {
    static void SetupForDailyQuests() { questsType = RepeatingQuestsType::DailyQuest; }
    static void SetupForClanQuestsPersonal() { questsType = RepeatingQuestsType::ClanQuestPersonal; }
    inline static RepeatingQuestsType questsType{};
};

struct DailyQuestNPCUI {
    static void SetTargetQuest(std::shared_ptr<DailyQuest> quest, RepeatingQuestsType type);
    inline static RepeatingQuestsType questType{};
    inline static bool specialFirstTimeInfo = false;
    inline static int blackVeilLayer = 0;
};
