// Achievements: those that the server counts, and the rewards for their levels.
#include "base/EnumNames.h"
#include "base/Time.h"
#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Trophies.h"
#include "model/config/EnemyTypes.h"
#include "model/data/PetConfigData.h"
#include "model/data/Prizes.h"
#include "model/items/Locks.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/LockAccess.h"

namespace {
void Tell(Session& session, const char* what, Achievement achievement, int number) {
    session.Send(Message("A").Add(what, std::vector<std::int32_t>{int(achievement), number}));
}

void Raise(Session& session, Achievement achievement, int amount) {
    AchievementState& state = session.account->record.achievementState;
    if (amount <= state.GetAchievementAmount(achievement) || state.HasCompletedAchievement(achievement)) return;
    while (!state.HasCompletedAchievement(achievement) && state.CouldCompleteNextLevel(achievement, amount)) {
        const int level = state.GetCurrentAchievementCompletionLevel(achievement) + 1;
        state.SetLocalAchievementLevel(achievement, level);
        Tell(session, NetStrings::AchievementLevelComplete, achievement, level);
    }
    if (amount > state.GetAchievementAmount(achievement)) {
        state.SetLocalAchievementProgress(achievement, amount);
        Tell(session, NetStrings::AchievementProgressUpdate, achievement, amount);
    }
    session.account->isChanged = true;
}

// --- What the player's record shows by itself

int ClothesOf(const PlayerData& player) {
    return int(std::ranges::count(player.inventory.Slots(), InventoryItemType::WearableItem,
                                  [](const Inventory::Slot& slot) { return slot.key.itemType; }));
}
int DifferentCardsOf(const PlayerData& player) {
    const auto isOnlyGolden = [&](const auto& card) { return !player.cardCollection.contains(card.first); };
    return int(player.cardCollection.size()) + int(std::ranges::count_if(player.goldenCardCollection, isOnlyGolden));
}
bool IsBare(const PlayerData& player) {
    for (int slot = 0; slot < HotSpots::count; slot++)
        if (PlayerData::ShouldCheckIfInventoryContainsItemForHotSpot(AnimationHotSpots(slot)) &&
            player.hotSpotsBlockTypes[slot] != PlayerData::DefaultLook()[slot])
            return false;
    return true;
}
// Whether the player has rights in the current world, which belongs to somebody else.
bool IsTrusted(const Session& session) {
    const ILockWorld* lock = session.room ? session.room->world.lockWorldDataHelper.get() : nullptr;
    const PlayerData& player = session.account->record;
    return lock && lock->playerWhoOwnsLockId != player.playerId && HasSomeAccess(session.room->world, *lock, player);
}
int AmountOf(const Session& session, Achievement achievement) {
    const PlayerData& player = session.account->record;
    switch (achievement) {
        case Achievement::Hoarder: return player.inventorySlots;
        case Achievement::Fashionista: return ClothesOf(player);
        case Achievement::Veteran: return (BrindleTime::Get() - player.accountAge).Days();
        case Achievement::GottaGetEmAll: return DifferentCardsOf(player);
        case Achievement::TrustedFriend: return IsTrusted(session);
        case Achievement::Secret1:
            return IsBare(player) ? AchievementState::GetAmountRequirementForLevel(achievement, 1) : 0;
        default: return 0;
    }
}

// --- Breaking without a pause

void NoteRampage(Session& session) {
    constexpr int most = 100;
    constexpr double longestPause = 3;  // seconds
    struct Rampage {
        int blocks = 0;
        double last = 0;
    };
    Rampage& rampage = session.Of<Rampage>();
    const double now = MonotonicSeconds();
    rampage.blocks = now - std::exchange(rampage.last, now) <= longestPause ? rampage.blocks + 1 : 1;
    if (rampage.blocks >= most) Raise(session, Achievement::Secret2, 1);
}

// --- Rewards

void Refuse(Session& session, AchievementFailureReason reason, Achievement achievement, int level) {
    session.Send(Message("A")
                     .Add(NetStrings::AchievementFailure, reason)
                     .Add(NetStrings::AchievementType, achievement)
                     .Add(NetStrings::levelKey, level));
}

// The last reward of a kind brings one more item.
struct Kind {
    BlockType prize;
    std::vector<Achievement> achievements;
};
const std::vector<Kind>& Kinds() {
    using enum Achievement;
    static const std::vector<Kind> kinds = {
        {BlockType::WingsCombo, {Nether, Slayer, Untouchable, Pacifist, WraithBoss, LabSpeedRun, LabSoloRun}},
        {BlockType::EarRingGoldspeech, {WellConnected, TrustedFriend, Critic, VAEBuy, VAESell, VAEOrders}},
        {BlockType::HatSteam3yo, {ConvertShards, CraftItems, FAMCook, FAMEvolver, Alchemist}}};
    return kinds;
}
const Source ENTRY{[] { return Yields{{.things = Types(Kinds(), &Kind::prize)}}; }};

BlockType PrizeOfKind(const AchievementState& state, Achievement last, int level) {
    const auto isClaimed = [&](Achievement each) {
        return (each == last ? level : state.GetLastRewardLevelClaimed(each)) ==
               AchievementState::GetAchievementMaxLevel(each);
    };
    for (const Kind& kind : Kinds())
        if (std::ranges::count(kind.achievements, last) > 0 && std::ranges::all_of(kind.achievements, isClaimed))
            return kind.prize;
    return BlockType::None;
}

void Claim(Session& session, Achievement achievement, int level) {
    using enum AchievementFailureReason;
    PlayerData& player = session.account->record;
    const auto reward = AchievementState::GetReward(achievement, level);
    if (!reward || !player.achievementState.CanClaimReward(achievement, level))
        return Refuse(session, InvalidClaimRequest, achievement, level);
    const PickUpResult room = reward->itemRewardType.IsNone()
                                  ? PickUpResult::All
                                  : player.CanPlayerPick(reward->itemRewardType, reward->amount);
    if (room != PickUpResult::All)
        return Refuse(session, room == PickUpResult::NoSpace ? RewardNoInventorySpace : RewardStackFull, achievement,
                      level);
    const BlockType extra = PrizeOfKind(player.achievementState, achievement, level);
    const int slots = (extra != BlockType::None) + !reward->itemRewardType.IsNone();
    if (extra != BlockType::None && !player.HasFreeSlots(slots))
        return Refuse(session, RewardNoInventorySpace, achievement, level);
    player.achievementState.SetLocalAchievementRewardLevel(achievement, level);
    const int experience = GiveReward(session, [&] { Prizes::Give(player, *reward); });
    Tell(session, NetStrings::AchievementRewardClaimed, achievement, level);
    CountDeed(session, {ExtraArgsType::CollectXP, experience});
    if (extra != BlockType::None) Award(session, {extra});
    Raise(session, Achievement::Total, player.achievementState.GetTotalAchievementsClaimed());
}

void AnswerAchievement(Session& session, const BSONObject& request) {
    const auto known = [](int number) {
        if (number < 0 || number >= AchievementState::count) throw BSONError("there is no such achievement");
        return Achievement(number);
    };
    const auto pair = [&](const char* key) {
        const auto numbers = request[key].int32ListValue();
        if (numbers.size() != 2) throw BSONError("an achievement and its level need two numbers");
        return std::pair(known(numbers[0]), numbers[1]);
    };
    if (request.ContainsKey(NetStrings::AchievementEvaluateState))
        return LookAtAchievement(session, known(request[NetStrings::AchievementEvaluateState].int32Value()));
    if (request.ContainsKey(NetStrings::AchievementRewardClaimed)) {
        const auto [achievement, level] = pair(NetStrings::AchievementRewardClaimed);
        return Claim(session, achievement, level);
    }
    const auto [achievement, level] = pair(NetStrings::AchievementClientTrigger);
    if (AchievementState::IsClientTriggered(achievement) && achievement != Achievement::SteamLogin)
        Raise(session, achievement, 1);
}
const RequestTable ENTRY{{"A", AnswerAchievement}};

// The player may have been given rights while away.
const Happenings ENTRY{.arrived = [](Session& session) { LookAtAchievement(session, Achievement::TrustedFriend); }};
}  // namespace

void LookAtAchievement(Session& session, Achievement achievement) {
    Raise(session, achievement, AmountOf(session, achievement));
}

void CountForAchievements(Session& session, const QuestDeed& deed) {
    using enum ExtraArgsType;
    constexpr std::pair<ExtraArgsType, Achievement> counted[] = {{Break, Achievement::Smasher},
                                                                 {Collect, Achievement::GemFarmer},
                                                                 {Add_Friend, Achievement::WellConnected},
                                                                 {Rate, Achievement::Critic},
                                                                 {Explore, Achievement::Conqueror},
                                                                 {Daily_Quest, Achievement::QuestsKing},
                                                                 {Harvest, Achievement::Harvester},
                                                                 {Recycle, Achievement::Trasher},
                                                                 {Buy, Achievement::ShoppingSpree},
                                                                 {AIEnemyKill, Achievement::Slayer},
                                                                 {VAEBuy, Achievement::VAEBuy},
                                                                 {VAESell, Achievement::VAESell},
                                                                 {VAEFulfillOrder, Achievement::VAEOrders},
                                                                 {FishCatchSpecies, Achievement::Fisherman}};
    for (const auto& [kind, achievement] : counted)
        if (kind == deed.kind) CountAchievement(session, achievement, deed.amount);
    if (deed.kind == LevelUp && PetConfigData::IsBlockPet(deed.item.blockType))
        Raise(session, Achievement::GoodBoy, deed.amount);
    if (deed.kind == Break) NoteRampage(session);
    if (deed.kind == Place && deed.item.blockType == BlockType::LockWorld) Raise(session, Achievement::MyWorld, 1);
    if (deed.kind == AIEnemyKill && deed.name == NameOf(AIEnemyType::NetherBossWraith))
        Raise(session, Achievement::WraithBoss, 1);
}

void CountAchievement(Session& session, Achievement achievement, int amount) {
    const AchievementState& state = session.account->record.achievementState;
    Raise(session, achievement, state.GetAchievementAmount(achievement) + std::clamp(amount, 0, 1'000'000));
}
