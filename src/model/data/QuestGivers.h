// The story quests of characters in worlds: the phases of each quest line, what they ask for and what they give. Titles
// and texts are keys.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "model/data/OrderedMap.h"
#include "model/player/InventoryKey.h"
#include "model/world/WorldEnums.h"

class PlayerData;

// clang-format off
enum class QuestItemType : std::int32_t {
    NONE, GEM, VIP, XP, BLOCK, SEED, CONSUMABLE, BLOCKWATER, WEAPON, THROWABLE, BLOCKBACKGROUND, WEARABLEITEM, FAMILIAR,
    FAMFOOD, BLOCKWIRING
};
// clang-format on

struct QuestItem {
    QuestItemType itemType = QuestItemType::BLOCK;
    BlockType blockType = BlockType::None;
    std::int32_t amount = 0;

    bool IsMet(const PlayerData& player) const;  // the player has it
    InventoryKey Key() const;                    // none for gems and the like
    std::string PaymentId() const;               // identifies the player's choice in requests; "NONE" for gems
};

struct QuestGiverPhase {
    std::string questGiverID;
    std::string startTitle, startDescription, shortDescription, endDescription;
    WorldRandomEventType eventRequirement = WorldRandomEventType::None;
    std::int32_t wave = 0;
    bool isWaveStep = false;
    std::int32_t myQuestStep = 0;  // from 1, among the steps of its wave; 0 for other phases
    std::vector<QuestItem> completeRequirements;
    bool requirementsAreAlternative = false;  // one of them is enough
    QuestItem prize;
    std::int32_t xpGiven = 0;

    bool IsReadyToGoOn(const PlayerData& player) const;  // the player has what it asks for, and its event is running
    bool HasRoomForPrize(const PlayerData& player) const;
    void GivePrize(PlayerData& player) const;

    // --- Texts. The steps of the long quest lines share theirs, and fill in what they ask for.
    std::string GetStartTitle() const;
    std::string GetStartDescription() const;  // pages are separated by [NEXT PAGE]
    std::string GetShortDescription() const;
    std::string GetEndDescription() const;
};

struct QuestGiver {
    std::string ID;
    bool isSimpleQuest = false;
    std::vector<QuestGiverPhase> questLine;
    std::vector<std::int32_t> waveCounts;  // steps of each wave

    void AddToQuestLine(QuestGiverPhase phase);
    const QuestGiverPhase* GetPhaseInfo(std::int32_t phase) const;  // null beyond the end
    std::int32_t GetQuestlineLength() const { return std::int32_t(questLine.size()); }
    std::string GetUnavailableText() const;
    bool IsRepeatableQuest() const { return ID == "SuperHero"; }
    bool IsPermanentQuest() const { return ID == "SuperHero" || ID == "Butterfly"; }
};

namespace QuestGivers {
inline OrderedMap<std::string, QuestGiver> questGiverList;
inline const QuestGiver* GetQuestGiver(const std::string& id) { return questGiverList.Find(id); }
std::vector<std::string> GetIDs();
InventoryItemType QuestItemTypeToInventoryType(QuestItemType type);
}  // namespace QuestGivers
