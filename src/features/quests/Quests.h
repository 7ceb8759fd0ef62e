// What the game asks for and rewards: daily quests, those of characters and clans, achievements.
#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <string>

#include "base/Vectors.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "model/config/NpcTypes.h"
#include "model/data/DailyQuest.h"
#include "model/player/InventoryKey.h"

struct QuestGiver;
enum class Achievement : std::int32_t;

// The journal and the screens of those who give quests, as others see them.
struct AchievementsUI {
    // Before it opens: at the achievements, at one of them.
    static void SetupAchievementsUI(bool openToQuestsTab, Achievement scrollTo = {});
    static void MarkAchievementsUnclaimed() { areClaimed = false; }
    static bool HaveAchievementsBeenClaimed() { return areClaimed; }
    inline static bool areClaimed = true;
};

// News that slides out beside the options button for a while. A tap on it leads to what it tells about.
class AchievementUnlockedNotification : public Component {
public:
    void Setup();
    void Hide(bool instant);
    void ShowLevelUp();
    void ShowBattleHour(bool started);
    // As soon as the player looks at the display, one after the other.
    void ShowWhenPossible(BlockType recipe, int experience);
    void ShowWhenPossible(Achievement achievement);
    void ShowWhenPossible(std::shared_ptr<DailyQuest> done);
    void ShowWhenPossible(const std::string& text, const char* icon, std::function<void()> open);

    void Update() override;
    void OnDestroy() override;

private:
    struct News {
        std::string text;
        std::string icon;  // or the thing that was bred
        BlockType recipe{};
        std::function<void()> open;
        std::function<bool()> isOld;  // it was true when it began to wait
        bool isHeard = false;
    };
    void NoteItem(InventoryKey item, int before);
    float WayDown() const;
    void Show(const News& shown);
    void Widen(float width, MenuTweenState atTheEnd);
    News news;
    std::deque<News> waiting;
    MenuTweenState tweenState = MenuTweenState::Hidden;
    Tween revealTween;
    float maxWidth = 0, timer = 0;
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

// What the robot says about one quest, or about itself.
struct DailyQuestNPCUI {
    static void SetTargetQuest(std::shared_ptr<DailyQuest> quest, RepeatingQuestsType type);
    static void OpenAboveOthers(std::shared_ptr<DailyQuest> quest, RepeatingQuestsType type);
    inline static std::shared_ptr<DailyQuest> targetQuest;
    inline static RepeatingQuestsType questType{};
    // Of the next showing only.
    inline static bool forceShowInfo = false;  // what there is to do, though it may be done already
    inline static bool specialFirstTimeInfo = false;
    inline static int blackVeilLayer = 0;
};
