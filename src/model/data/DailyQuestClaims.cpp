// The end of a daily quest: whether it is done, what it takes from the player, and what it gives.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "model/data/DailyQuest.h"
#include "model/data/ItemPacks.h"
#include "model/data/Prizes.h"
#include "model/data/Sales.h"
#include "model/player/PlayerData.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "model/world/ShuffleBag.h"

namespace {
std::optional<InventoryKey> ItemNamed(const std::string& name, bool isSeed) {
    const std::optional<BlockType> type = BlockTypeNamed(name);
    if (!type) return std::nullopt;
    return isSeed ? InventoryKey(*type, InventoryItemType::Seed) : InventoryKey(*type);
}

// --- What is asked for

bool AsksForItems(const DailyQuestStep& step) {
    return (step.extraArgs == ExtraArgsType::Collect || step.extraArgs == ExtraArgsType::NONE) &&
           (step.requirementItemType == PrizeType::InventoryItem ||
            step.requirementItemType == PrizeType::ItemCategory);
}

// The stack that the player could hand in; the none key if none is large enough.
InventoryKey StackToHandIn(const DailyQuestStep& step, const PlayerData& player) {
    const std::string& name = step.requirementItemName;
    const int amount = step.requirementAmount;
    if (step.requirementItemType == PrizeType::InventoryItem) {
        const auto item = ItemNamed(name, step.isRequirementSeed);
        return item && player.HasItemAmountInInventory(*item, amount) ? *item : InventoryKey();
    }
    if (const auto category = Named<InventorySubCategoryType>(name))
        return player.GetFirstSubCategoryItemWithRequiredAmount(*category, amount);
    if (const auto category = Named<InventoryMainCategoryType>(name))
        return player.GetFirstMainCategoryItemWithRequiredAmount(*category, amount);
    if (const auto group = Named<InventoryOrderType>(name))
        return player.GetFirstInventoryOrderTypeItemWithRequiredAmount(*group, amount);
    return {};
}

bool HasTakenADailyQuest(const PlayerData& player) {
    return std::ranges::any_of(player.dailyQuests, [](const auto& slot) { return slot.currentQuest != nullptr; });
}

// --- What is given

// What the reply names replaces the drawn prize.
QuestPrize PrizeOf(const DailyQuest& quest, const BSONObject* reply) {
    QuestPrize prize = quest.DrawPrize();
    if (!reply) return prize;
    if (reply->ContainsKey(NetStrings::QuestPrizeType))
        prize.kind = PrizeType((*reply)[NetStrings::QuestPrizeType].int32Value());
    if (reply->ContainsKey(NetStrings::QuestPrizeAmount))
        prize.amount = std::max(0, (*reply)[NetStrings::QuestPrizeAmount].int32Value());
    if (reply->ContainsKey(NetStrings::QuestPrizeItem))
        prize.item = InventoryKey::IntToInventoryKey((*reply)[NetStrings::QuestPrizeItem].int32Value());
    return prize;
}
}  // namespace

bool DailyQuest::IsQuestCompleted() {
    CountWhatIsHeld();
    if (Step() && isTutorialQuest && Step()->extraArgs == ExtraArgsType::Daily_Quest && targetPlayerData &&
        HasTakenADailyQuest(*targetPlayerData))
        steps[std::size_t(currentStep)].currentAmount = Step()->requirementAmount;
    return !steps.empty() && (Step() ? *Step() : steps.back()).IsCompleted();
}

std::optional<BSONObject> DailyQuest::CompleteAndClaimPrize(PlayerData& player, const BSONObject* reply) {
    const DailyQuestStep* step = Step();
    if (!step || (step->requirementItemType != PrizeType::InventoryItem && !step->IsCompleted())) return std::nullopt;
    if (AsksForItems(*step)) player.RemoveItemsFromInventory(StackToHandIn(*step, player), step->requirementAmount);

    player.GiveExperience(GetXPGiven(player));
    const QuestPrize prize = PrizeOf(*this, reply);
    if (IsAtLastStep())
        player.AddStatistics(StatisticsKey::QuestsCompleted, 1);
    else
        currentStep++;
    switch (prize.kind) {
        case PrizeType::VIP: player.IncreaseVipTime(prize.amount); break;
        case PrizeType::GEM: player.AddGems(prize.amount); break;
        case PrizeType::REDIDORE: player.AddRediDores(prize.amount); break;
        case PrizeType::InventoryItem: {
            const BSONValue* record = reply ? reply->Find(NetStrings::InventoryDataKey) : nullptr;
            const BSONObject document = record ? BSONObject(record->objectValue()) : BSONObject();
            Prizes::GiveItem(player, prize.item, prize.amount, record ? &document : nullptr);
            break;
        }
        case PrizeType::ItemPack: {  // the server opens it
            const int slots = Sales::CheckRoom(ItemPacks::GetItemPack(prize.pack), player).slots;
            if (player.HasFreeSlots(slots)) break;
            return Message("BIPack").Add("ER", "InFULL").Add("Ct", slots).Document();
        }
        default: break;
    }
    return std::nullopt;
}

std::int32_t DailyQuest::GetXPGiven(const PlayerData& player) const {
    return Step() ? Prizes::WithClanBonus(player, Step()->xpGiven) : 0;
}

QuestPrize DailyQuest::DrawPrize() const {
    const DailyQuestStep* step = Step();
    if (!step) return {};
    ShuffleBag<std::size_t> bag;  // an empty one gives the first
    if (step->prizeWeights.size() == step->prizeNames.size())
        for (std::size_t i = 0; i < step->prizeWeights.size(); i++) bag.Add(i, step->prizeWeights[i]);
    const std::size_t drawn = bag.Next();
    const std::string prizeName = drawn < step->prizeNames.size() ? step->prizeNames[drawn] : "";
    QuestPrize prize{step->prizeItemType, drawn < step->prizeAmounts.size() ? step->prizeAmounts[drawn] : 0, {}, ""};
    if (prize.kind == PrizeType::ItemPack) prize.pack = prizeName;
    if (prize.kind != PrizeType::InventoryItem) return prize;
    if (const auto item = ItemNamed(prizeName, step->isPrizeSeed))
        prize.item = *item;
    else
        LogError("The Quest {} Inventory Item Block name is not valid ", name);
    return prize;
}

PickUpResult DailyQuest::CanPlayerClaimPrize(const PlayerData& player) const {
    const DailyQuestStep* step = Step();
    if (!step || step->prizeItemType != PrizeType::InventoryItem) return PickUpResult::All;
    if (!player.HasFreeSlots(1)) return PickUpResult::NoSpace;
    if (step->prizeNames.size() != 1 || step->prizeAmounts.empty()) return PickUpResult::All;
    const auto item = ItemNamed(step->prizeNames[0], step->isPrizeSeed);
    return item ? player.CanPlayerPick(*item, step->prizeAmounts[0]) : PickUpResult::All;
}
