// Quests and their rewards: daily ones, those of characters and clans, achievements.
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

// The journal and the screens of quest givers, as other features see them.
struct AchievementsUI {
    // To be called before it opens: the tab, and the achievement or quest to scroll to.
    static void SetupAchievementsUI(bool openToQuestsTab, Achievement scrollTo = {},
                                    const DailyQuest* scrollToQuest = nullptr);
    static void MarkAchievementsUnclaimed() { areClaimed = false; }
    static bool HaveAchievementsBeenClaimed() { return areClaimed; }
    inline static bool areClaimed = true;
};

// A notice that slides out next to the options button for a while. A tap on it opens what it is about.
class AchievementUnlockedNotification : public Component {
public:
    void Setup();
    void Hide(bool instant);
    void ShowLevelUp();
    void ShowBattleHour(bool started);
    // One after the other, as soon as the player can see the HUD.
    void ShowWhenPossible(BlockType recipe, int experience);
    void ShowWhenPossible(Achievement achievement);
    void ShowWhenPossible(std::shared_ptr<DailyQuest> done);
    void ShowWhenPossible(const std::string& text, const char* icon, std::function<void()> open);

    void Update() override;
    void OnDestroy() override;

private:
    struct News {
        std::string text;
        std::string icon;  // if empty, `recipe` is shown
        BlockType recipe{};
        std::function<void()> open;
        std::function<bool()> isOld;  // whether it is outdated by the time it can be shown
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
void ShowNewRecipe(BlockType bred, int experience);  // a notice next to the options button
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
    // Only for the next time that it opens.
    inline static bool forceShowInfo = false;  // shows the task, even if it is already done
    inline static bool specialFirstTimeInfo = false;
    inline static int blackVeilLayer = 0;
};
