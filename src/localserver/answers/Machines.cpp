// Stations, mixers and recyclers: players pay before anything comes out. The client makes the same changes to its
// inventory when it reads that a request succeeded. Also the machines that set a world's gravity and music.
#include "localserver/answers/Machines.h"

#include "base/Random.h"
#include "localserver/Newcomers.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Sources.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Lumps.h"
#include "model/config/Economy.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Prices.h"
#include "model/config/rules/Puzzles.h"
#include "model/config/rules/Recycling.h"
#include "model/data/Blueprints.h"
#include "model/items/Machines.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"

bool Pay(Session& session, int gems) {
    if (gems > 0 && session.account->record.UseGemsIfPossible(gems) != UseResult::Success) return false;
    session.account->isChanged = true;
    return true;
}
InventoryKey ItemIn(const BSONObject& request) {
    return InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
}
Message Done(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    session.room->TellItem(p, session.account->id);
    Message answer(request["ID"].stringValue());
    answer.Add(NetStrings::Success, true).Add(p).Add(*session.room->world.GetWorldItemData(p));
    return answer;
}

// --- Stations

void AnswerCraft(Session& session, const BSONObject& request) {
    const std::string id = request["ID"].stringValue();
    const auto& stations = Entered<Station>::All();
    const Station& station = **std::ranges::find(stations, id, [](const Station* each) { return each->request; });
    PlayerData& player = session.account->record;
    const auto recipe = station.find(ItemIn(request).blockType);
    const auto refuse = [&] { session.Send(Message(id).Add(NetStrings::Success, false)); };
    if (!recipe) return refuse();
    const InventoryKey result(recipe->resultBlockType);
    const auto usedUp = recipe->UsedUp();
    const bool hasAll = std::ranges::all_of(
        usedUp, [&](const RequiredItem& item) { return player.GetCount(item.itemType) >= item.requiredAmount; });
    if (!hasAll || !HasRoomFor(player, result, usedUp) || !Pay(session, recipe->GetGemsAmount(&player)))
        return refuse();

    if (player.CanPlayerBuyFTUESoldItemID(recipe->ftueSoldItemID))
        player.PlayerBoughtFTUESoldItemID(recipe->ftueSoldItemID);
    for (const RequiredItem& item : usedUp) session.account->Remove(item.itemType, item.requiredAmount);
    const InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(result.blockType);
    if (auto* trophy = As<FishTrophyInventoryData>(record)) {
        trophy->playerName = Portrait::NameInLists(*session.account);
        trophy->playerID = player.playerId;
    }
    session.account->Add(result, 1, record);
    if (station.achievement) CountAchievement(session, *station.achievement);
    session.Send(Message(id)
                     .Add(NetStrings::Success, true)
                     .Add(station.made, InventoryKey::InventoryKeyToInt(ItemIn(request)))
                     .Add(record));
}

namespace {
using enum BlockType;

template <const RecipeTable& recipes>
std::optional<Recipe> FindIn(BlockType result) {
    const Recipe* recipe = recipes.Find(result);
    return recipe ? std::optional(*recipe) : std::nullopt;
}
std::optional<Recipe> FindBlueprint(BlockType result) {
    const Blueprint* blueprint = Blueprints::GetBlueprint(result);
    return blueprint ? std::optional(blueprint->AsRecipe()) : std::nullopt;
}
const Station ENTRY[] = {{"CraftBlueprint", "Blueprint", FindBlueprint, Achievement::CraftItems},
                         {"CraftFishingGear", "FishingGear", FindIn<FishingGears::fishingGears>},
                         {"CraftMiningGear", "MiningGear", FindIn<MiningGears::miningGears>},
                         {"CraftFlyingMount", "FlyingMount", FindIn<FlyingMounts::flyingMounts>},
                         {"CraftFishingRodUpgrade", "FishingRodUpgrade", FindIn<FishingRodUpgrades::fishingRodUpgrades>,
                          Achievement::Rodder}};

// --- Many of a thing become one

std::vector<BlockType> Graffiti() {
    std::vector<BlockType> all;
    for (int type = 0; type < blockTypeCount; type++)
        if (ConfigData::IsBlockGraffitiPuzzlePiece(BlockType(type))) all.push_back(BlockType(type));
    return all;
}

InventoryKey Draw(InventoryKey source) {
    if (!ConfigData::IsItemUsedForRandomConversion(source.blockType))
        return ConfigData::GetConversionResultBySourceType(source.blockType);
    std::vector<BlockType> all;
    if (source.itemType == InventoryItemType::Shard)
        all = Blueprints::shardRarityClasses[ShardRarity(int(ConfigData::GetShardRarity(source.blockType)) + 1)];
    else
        all = Graffiti();
    return all.empty() ? InventoryKey() : InventoryKey(all[std::size_t(Random::Range(0, int(all.size())))]);
}

const Source ENTRY{[] { return Yields{{{Spraycan}, Graffiti()}}; }};

void AnswerConversion(Session& session, const BSONObject& request) {
    const InventoryKey source = ItemIn(request);
    const int rate = ConfigData::GetConversionRate(source.blockType);
    const PlayerData& player = session.account->record;
    const InventoryKey made = rate > 0 ? Draw(source) : InventoryKey();
    if (made.IsNone() || player.GetCount(source) < rate || !HasRoomFor(player, made, {{source, rate}}))
        return session.Send(Message("CI"));
    session.account->Remove(source, rate);
    session.account->Add(made, 1);
    if (ConfigData::IsItemConvertibleShard(source.blockType)) CountAchievement(session, Achievement::ConvertShards);
    session.Send(Message("CI").Add(made));
}

// --- Machines that stand in the world

bool IsMixed(BlockType type) {
    const auto isIn = [type](const std::vector<BlockType>& offers) { return std::ranges::count(offers, type) > 0; };
    return isIn(ConfigData::GetColorOMatBlocks()) || isIn(ConfigData::GetColorOMatBlockBackgrounds()) ||
           isIn(ConfigData::GetColorOMatBlockPlatforms());
}
void AnswerMixing(Session& session, const BSONObject& request) {
    auto* mixer = Opened<IColorOMat>(session, request);
    const auto type = BlockType(request[NetStrings::BlockType].int32Value());
    const int amount = request[NetStrings::Amount].int32Value();
    const bool canMix = mixer && !mixer->GetIsSomethingIn() && IsMixed(type) && amount > 0 &&
                        amount <= ConfigData::GetMaxItemsPerSlot(InventoryKey(type));
    const int price = canMix ? ConfigData::GetItemBuyPriceInColorOMat(type, amount) : 0;
    if (!canMix || !Pay(session, price)) return session.Refuse(request);
    mixer->SetToWork(type, amount);
    session.Send(Done(session, request).Add(NetStrings::Amount, amount).Add(NetStrings::ActualGemsCharged, price));
}
void AnswerMixed(Session& session, const BSONObject& request) {
    auto* mixer = Opened<IColorOMat>(session, request);
    if (!mixer || !mixer->GetIsSomethingIn() || !mixer->HasFinished()) return session.Refuse(request);
    const InventoryKey made(mixer->itemInWork);
    const int amount = mixer->itemCount;
    if (session.account->record.CanPlayerPick(made, amount) != PickUpResult::All) return session.Refuse(request);
    session.account->Add(made, amount);
    mixer->Clear();
    session.Send(Done(session, request).Add(made).Add(NetStrings::Amount, amount));
}
void AnswerHurry(Session& session, const BSONObject& request) {
    auto* mixer = Opened<IColorOMat>(session, request);
    if (!mixer || !mixer->GetIsSomethingIn()) return session.Refuse(request);
    const int price = ConfigData::GetPriceForTimeReductionInColorOMat(mixer->GetTimeLeftInTicks());
    if (!Pay(session, price)) return session.Refuse(request);
    mixer->SkipTime();
    session.Send(Done(session, request)
                     .Add(InventoryKey(mixer->itemInWork))
                     .Add(NetStrings::Amount, mixer->itemCount)
                     .Add(NetStrings::ActualGemsCharged, price));
}

void AnswerRecycling(Session& session, const BSONObject& request) {
    auto* recycler = Opened<IRecycler>(session, request);
    const InventoryKey item = ItemIn(request);
    const int amount = request[NetStrings::Amount].int32Value();
    const int points = ConfigData::GetRecycleValueForRecycler(item.blockType, std::int16_t(amount));
    if (!recycler || recycler->recycledPoints >= ConfigData::GetRecyclerFullPoints(recycler->blockType) || points < 1 ||
        !ConfigData::IsBlockTrashable(item.blockType) || !MayPartWith(session, item, amount))
        return session.Refuse(request);
    session.account->Remove(item, amount);
    CountDeed(session, {ExtraArgsType::Recycle, amount, item});
    recycler->recycledPoints += points;
    session.Send(Done(session, request).Add(item).Add(NetStrings::Amount, amount));
}
void AnswerPrize(Session& session, const BSONObject& request) {
    auto* recycler = Opened<IRecycler>(session, request);
    const int full = ConfigData::GetRecyclerFullPoints(RecyclerBasic);
    constexpr BlockType prizes[] = {LavaLamp, DiscoBall, Fountain, GardenGnome, StainedGlassWindow, ShardGreen};
    const BlockType prize = prizes[Random::Range(0, int(std::size(prizes)))];
    const InventoryKey item(prize);
    if (!recycler || recycler->recycledPoints < full ||
        session.account->record.CanPlayerPick(item, 1) != PickUpResult::All)
        return session.Refuse(request);
    recycler->recycledPoints -= full;
    session.account->Add(item, 1);
    session.Send(
        Done(session, request).Add(NetStrings::CollectableData, CollectableData(prize, 1, item.itemType).GetAsBSON()));
}

// --- The whole world

bool MaySet(const Session& session, Vector2i p) {
    return session.Reaches(p, ConfigData::worldItemUpdateMaxRange) &&
           session.room->world.DoesPlayerHaveRightToModifyItemData(p, &session.account->record);
}
void AnswerGravity(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    World& world = session.room->world;
    const int mode = request["GMode"].int32Value();
    if (world.GetBlockType(p) != GravityModifier || mode < 0 || mode >= int(GravityMode::END_OF_THE_ENUM) ||
        !MaySet(session, p))
        return;
    world.SetGravityMode(GravityMode(mode));
    session.room->Tell(session.Signed(request), &session);
}
void AnswerMusic(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    World& world = session.room->world;
    if (!ConfigData::IsBlockMusicPlayer(world.GetBlockType(p)) || !MaySet(session, p)) return;
    world.musicIndex = request["mI"].int32Value();
    session.room->Tell(session.Signed(request), &session);
}

const Gifts ENTRY{{Replicator, 1},      {RecyclerBasic, 1}, {ColorOMat, 1},
                  {GravityModifier, 1}, {Gramophone, 1},    {ShardGreen, 40},
                  {ShardYellow, 20},    {ShardSilicon, 5},  {BlueprintHatHelmetVisorPWR, 1}};
const RequestTable ENTRY{
    {"CraftBlueprint", AnswerCraft},   {"CraftFishingGear", AnswerCraft},       {"CraftMiningGear", AnswerCraft},
    {"CraftFlyingMount", AnswerCraft}, {"CraftFishingRodUpgrade", AnswerCraft}, {"CI", AnswerConversion},
    {"ColorOCraft", AnswerMixing},     {"ColorOCollect", AnswerMixed},          {"ColorOSkip", AnswerHurry},
    {"RecycleBlock", AnswerRecycling}, {"ClaimRecyclePrize", AnswerPrize},      {"GModifier", AnswerGravity},
    {"ChangeWorldMusic", AnswerMusic}};
}  // namespace
