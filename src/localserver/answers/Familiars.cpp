// Familiars eat, grow and get a name; machines cook for them and evolve them. Cauldrons brew in the same way. The
// client changes its inventory by these answers: what was used up, what came out and what it cost. What a request says
// about its machine or its familiar is ignored, as the server has its own records.
#include "model/data/Familiars.h"

#include "base/Text.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Machines.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/NameValidity.h"
#include "model/items/Machines.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"

using enum BlockType;

namespace {
// --- Food and potions

// What that machine can make for this player now; null for anything else.
const std::vector<RequiredItem>* IngredientsFor(const MachineData& machine, BlockType wanted,
                                                const PlayerData& player) {
    const std::vector<RequiredItem>* ingredients = nullptr;
    if (machine.blockType == FAMFoodMachine) {
        const FamiliarFoodData* food = FamiliarFoodDatas::GetFamiliarFoodData(wanted);
        if (food) ingredients = &food->itemRequirements;
    } else if (const PotionData* potion = PotionDatas::GetPotionData(wanted); potion && potion->isCraftable) {
        const int level = potion->levelRequirement;
        if (ConfigData::HasReachedLevel(player, level)) ingredients = &potion->itemRequirements;
    }
    return ConfigData::IsBlockAvailableYet(wanted) ? ingredients : nullptr;
}

void AnswerCooking(Session& session, const BSONObject& request) {
    auto* machine = Opened<IFAMFoodMachine>(session, request);
    const BlockType wanted = ItemIn(request).blockType;
    PlayerData& player = session.account->record;
    const auto* ingredients =
        machine && !machine->GetIsSomethingIn() ? IngredientsFor(*machine, wanted, player) : nullptr;
    const auto has = [&player](const RequiredItem& each) {
        return player.GetCount(each.itemType) >= each.requiredAmount;
    };
    if (!ingredients || !std::ranges::all_of(*ingredients, has)) return session.Refuse(request);
    for (const RequiredItem& each : *ingredients) session.account->Remove(each.itemType, each.requiredAmount);
    machine->SetToWork(wanted);
    session.Send(Done(session, request));
}

void AnswerCooked(Session& session, const BSONObject& request) {
    auto* machine = Opened<IFAMFoodMachine>(session, request);
    if (!machine || !machine->GetIsSomethingIn() || !machine->HasFinished()) return session.Refuse(request);
    const InventoryKey made(machine->itemInWork);
    if (session.account->record.CanPlayerPick(made, 1) != PickUpResult::All) return session.Refuse(request);
    session.account->Add(made, 1);
    CountAchievement(session, machine->blockType == MagicCauldron ? Achievement::Alchemist : Achievement::FAMCook);
    machine->Clear();
    session.Send(Done(session, request).Add(made).Add(NetStrings::Amount, 1));
}

void AnswerBoughtFood(Session& session, const BSONObject& request) {
    const auto* machine = Opened<IFAMFoodMachine>(session, request);
    const InventoryKey wanted(ItemIn(request).blockType);
    const FamiliarFoodData* food = FamiliarFoodDatas::GetFamiliarFoodData(wanted.blockType);
    const bool isOffered = machine && food && machine->blockType == FAMFoodMachine && !machine->GetIsSomethingIn() &&
                           ConfigData::IsBlockAvailableYet(wanted.blockType);
    const int price = isOffered ? food->GetInstantBuyPriceWithTimeAdded() : 0;
    if (!isOffered || session.account->record.CanPlayerPick(wanted, 1) != PickUpResult::All || !Pay(session, price))
        return session.Refuse(request);
    session.account->Add(wanted, 1);
    session.Send(Done(session, request).Add(wanted).Add(NetStrings::ActualGemsCharged, price));
}

void AnswerImpatience(Session& session, const BSONObject& request) {
    auto* machine = Opened<MachineData>(session, request);
    if (!machine || !machine->GetIsSomethingIn() || machine->blockType == ColorOMat) return session.Refuse(request);
    const int price = machine->GetHurryPrice();
    if (!Pay(session, price)) return session.Refuse(request);
    machine->SkipTime();
    session.Send(
        Done(session, request).Add(InventoryKey(machine->itemInWork)).Add(NetStrings::ActualGemsCharged, price));
}

// --- The evolverator. It holds the form that comes out, which begins at the first level; name and birthday stay.

std::vector<InventoryKey> PairIn(const BSONObject& request) {
    std::vector<std::int32_t> keys;
    BSONFields::Reading(request)(NetStrings::InventoryKeyPair, keys);
    std::vector<InventoryKey> pair;
    for (const std::int32_t key : keys) pair.push_back(InventoryKey::IntToInventoryKey(key));
    pair.resize(2);
    return pair;
}

void AnswerEvolution(Session& session, const BSONObject& request) {
    auto* machine = Opened<IFAMEvolverator>(session, request);
    const auto pair = PairIn(request);
    const BlockType before = pair[0].blockType, after = pair[1].blockType;
    const PlayerData& player = session.account->record;
    const FamiliarInventoryData* grown = player.GetFamiliarData(before);
    const FamiliarData *kind = Familiars::GetFamiliarData(before), *form = Familiars::GetFamiliarData(after);
    const bool canEvolve = machine && !machine->GetIsSomethingIn() && grown && kind && form &&
                           player.IsItemAvailable(InventoryKey(before)) &&
                           grown->level >= ConfigData::familiarMaxLevel &&
                           std::ranges::count(kind->evolvesInto, after) > 0 && ConfigData::IsBlockAvailableYet(after);
    if (!canEvolve || !Pay(session, form->evolvePrice)) return session.Refuse(request);

    const InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(after);
    if (auto* familiar = As<FamiliarInventoryData>(record)) {
        familiar->name = grown->name;
        familiar->isNameChanged = grown->isNameChanged;
        familiar->dateOfBirthTicks = grown->dateOfBirthTicks;
    }
    session.account->Remove(InventoryKey(before));
    machine->inventoryData = record;
    machine->SetToWork(after);
    session.Send(
        Done(session, request).Add(InventoryKey(before)).Add(NetStrings::ActualGemsCharged, form->evolvePrice));
}

void AnswerEvolved(Session& session, const BSONObject& request) {
    auto* machine = Opened<IFAMEvolverator>(session, request);
    if (!machine || !machine->GetIsSomethingIn() || !machine->HasFinished()) return session.Refuse(request);
    const InventoryKey familiar(machine->itemInWork);
    if (session.account->record.CanPlayerPick(familiar, 1) != PickUpResult::All) return session.Refuse(request);
    const InventoryRecord record = std::exchange(machine->inventoryData, nullptr);
    session.account->Add(familiar, 1, record);
    CountAchievement(session, Achievement::FAMEvolver);
    machine->Clear();
    session.Send(Done(session, request).Add(familiar).Add(record));
}

// --- A familiar's own life

// The owner gets the new record; the others see what changed on the familiar that floats beside its owner.
void AnswerMeal(Session& session, const BSONObject& request) {
    const auto pair = PairIn(request);
    const InventoryKey food = pair[0], familiar = pair[1];
    PlayerData& player = session.account->record;
    FamiliarInventoryData* eater = player.GetFamiliarData(familiar.blockType);
    const FamiliarData* kind = Familiars::GetFamiliarData(familiar.blockType);
    if (!eater || !kind || eater->level >= ConfigData::familiarMaxLevel || food != InventoryKey(kind->eatsType) ||
        !player.IsItemAvailable(food))
        return session.Refuse(request);
    session.account->Remove(food);
    if (++eater->foodEaten >= kind->GetEatsAmountAtLevel(eater->level)) {
        eater->foodEaten = 0;
        eater->level++;
    }
    session.Send(Message("FamiliarFeed")
                     .Add(NetStrings::Success, true)
                     .Add(NetStrings::InventoryKeyPair, InventoryKey::GetInventoryKeysAsIntList(pair))
                     .Add(player.GetInventoryData(familiar)));
    const bool isGrown = eater->level >= ConfigData::familiarMaxLevel;
    if (!isGrown || player.familiarBlockType != familiar.blockType) return;
    player.isFamiliarMaxLevel = true;
    session.Relay(
        Message("OPFC").Add(NetStrings::BlockType, familiar.blockType).Add(NetStrings::IsFamiliarMaxLevel, true));
}

void AnswerNaming(Session& session, const BSONObject& request) {
    const InventoryKey familiar = ItemIn(request);
    PlayerData& player = session.account->record;
    FamiliarInventoryData* named = player.GetFamiliarData(familiar.blockType);
    const std::string name(Trim(request[NetStrings::RenameValue].stringValue()));
    if (!named || named->isNameChanged || WorldNameChecker::Validate(name) != NameValidity::Ok)
        return session.Refuse(request);
    named->name = name;
    named->isNameChanged = true;
    session.account->isChanged = true;
    session.Send(
        Message("FamiliarRename").Add(NetStrings::Success, true).Add(familiar).Add(player.GetInventoryData(familiar)));
    if (player.familiarBlockType != familiar.blockType) return;
    player.familiarName = name;
    session.Relay(Message("OPFN")
                      .Add(NetStrings::FamiliarName, name)
                      .Add(NetStrings::IsFamiliarMaxLevel, player.isFamiliarMaxLevel));
}

const Gifts ENTRY{{FAMFoodMachine, 1}, {MagicCauldron, 1}, {FAMEvolverator, 1},
                  {Strawberry, 10},    {Wheat, 20},        {Blueberry, 20}};
const RequestTable ENTRY{{"CraftFAMFood", AnswerCooking},
                         {"CollectFAMFood", AnswerCooked},
                         {"BuyFAMFood", AnswerBoughtFood},
                         {"BuySkipCraftTime", AnswerImpatience},
                         {"StartEvolveFamiliar", AnswerEvolution},
                         {"CollectFamiliarFromEvolverator", AnswerEvolved},
                         {"FamiliarFeed", AnswerMeal},
                         {"FamiliarRename", AnswerNaming}};
}  // namespace
