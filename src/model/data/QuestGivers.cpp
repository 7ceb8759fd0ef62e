#include "model/data/QuestGivers.h"

#include "model/config/rules/PlayerRules.h"
#include "model/config/text/TextManager.h"
#include "model/data/Prizes.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"

void QuestGiver::AddToQuestLine(QuestGiverPhase phase) {
    if (phase.isWaveStep) {
        // Waves are numbered in the order of their first steps, whatever number the table has.
        if (phase.wave < 0 || std::size_t(phase.wave) >= waveCounts.size()) {
            waveCounts.push_back(0);
            phase.myQuestStep = ++waveCounts.back();
        } else {
            phase.myQuestStep = ++waveCounts[std::size_t(phase.wave)];
        }
    }
    questLine.push_back(std::move(phase));
}

bool QuestItem::IsMet(const PlayerData& player) const {
    switch (itemType) {
        case QuestItemType::NONE: return true;
        case QuestItemType::GEM: return player.gems >= amount;
        case QuestItemType::VIP: return player.IsPlayerCurrentlyVIP();
        case QuestItemType::XP: return ConfigData::HasReachedLevel(player, amount);
        default: break;
    }
    return player.HasItemAmountInInventory(Key(), amount);
}
InventoryKey QuestItem::Key() const {
    return blockType == BlockType::None ? InventoryKey()
                                        : InventoryKey(blockType, QuestGivers::QuestItemTypeToInventoryType(itemType));
}
std::string QuestItem::PaymentId() const {
    return blockType == BlockType::None ? "NONE" : std::string(NameOf(blockType));
}

bool QuestGiverPhase::IsReadyToGoOn(const PlayerData& player) const {
    const auto& wanted = completeRequirements;
    const auto isMet = [&](const QuestItem& item) { return item.IsMet(player); };
    const bool isActive = eventRequirement == WorldRandomEventType::None ||
                          PlayerPresenter::Current().IsEventActiveInWorld(eventRequirement);
    const bool isOneEnough = requirementsAreAlternative && !wanted.empty();
    return isActive && (isOneEnough ? std::ranges::any_of(wanted, isMet) : std::ranges::all_of(wanted, isMet));
}

bool QuestGiverPhase::HasRoomForPrize(const PlayerData& player) const {
    return prize.Key().IsNone() || player.CanPlayerPick(prize.Key(), prize.amount) == PickUpResult::All;
}
void QuestGiverPhase::GivePrize(PlayerData& player) const {
    player.GiveExperience(xpGiven);
    if (prize.itemType == QuestItemType::GEM)
        player.AddGems(prize.amount);
    else
        Prizes::GiveItem(player, prize.Key(), prize.amount);
}

const QuestGiverPhase* QuestGiver::GetPhaseInfo(std::int32_t phase) const {
    return phase >= 0 && phase < GetQuestlineLength() ? &questLine[std::size_t(phase)] : nullptr;
}

std::string QuestGiver::GetUnavailableText() const { return Text("QUEST_GIVER_UNAVAILABLE_" + ID); }

std::vector<std::string> QuestGivers::GetIDs() {
    std::vector<std::string> ids;
    for (const auto& [id, giver] : questGiverList) ids.push_back(id);
    return ids;
}

InventoryItemType QuestGivers::QuestItemTypeToInventoryType(QuestItemType type) {
    switch (type) {
        case QuestItemType::SEED: return InventoryItemType::Seed;
        case QuestItemType::CONSUMABLE: return InventoryItemType::Consumable;
        case QuestItemType::BLOCKWATER: return InventoryItemType::BlockWater;
        case QuestItemType::WEAPON: return InventoryItemType::Weapon;
        case QuestItemType::THROWABLE: return InventoryItemType::Throwable;
        case QuestItemType::BLOCKBACKGROUND: return InventoryItemType::BlockBackground;
        case QuestItemType::WEARABLEITEM: return InventoryItemType::WearableItem;
        case QuestItemType::FAMILIAR: return InventoryItemType::Familiar;
        case QuestItemType::FAMFOOD: return InventoryItemType::FAMFood;
        case QuestItemType::BLOCKWIRING: return InventoryItemType::BlockWiring;
        default: return InventoryItemType::Block;
    }
}
