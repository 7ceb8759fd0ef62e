// The server's messages about pets. Each answer goes to everybody in the world: all need the pet's new data, but what
// was used up or won only concerns the player who asked, even after leaving the world.
#include "client/audio/AudioManager.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/Ask.h"
#include "client/world/WorldController.h"
#include "features/pets/PetMenu.h"
#include "features/pets/PetPoses.h"
#include "features/pets/PetScreens.h"
#include "features/pets/Pets.h"
#include "features/pets/WorldPet.h"
#include "features/rewards/Rewards.h"
#include "model/config/NotificationType.h"
#include "model/config/text/TextManager.h"
#include "model/data/PetConfigData.h"
#include "model/items/DataFactory.h"
#include "model/items/Pets.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"
#include "model/world/CollectableData.h"
#include "model/world/World.h"
#include "model/world/pets/PetNeeds.h"

using namespace MessageReading;

namespace {
bool IsDone(const BSONObject& message) { return Get(message, NetStrings::Success, false); }
bool IsMine(const BSONObject& message) { return IsLocal(IdIfAny(message)); }
WorldPet* PetIn(const BSONObject& message) {  // null outside a world, too
    return SessionState::world ? WorldPet::Find(Get(message, NetStrings::AIPetID, 0)) : nullptr;
}

void HandlePacket(const BSONObject& message) {
    const BSONValue* bytes = message.Find(NetStrings::AIPetData);
    if (!bytes) return;
    if (const auto packet = ReadPacket(bytes->binaryValue(), CreatureKind::Pet)) WorldPet::Take(*packet);
    if (message.ContainsKey(NetStrings::WorldItemBase)) CurrentWorld().PetDataUpdate(message);  // if one appears
}
void HandleState(const BSONObject& message) {
    CurrentWorld().aiPetState = AIPetActionState(std::clamp(message["WAI"].int32Value(), 0, 2));
}

// --- The pet's data, and the notices about changes for its owner

struct Change {
    PetNeed need;
    NotificationType notice;
    PetMenu::Role button;  // None: a bar
    const char* bar;
};
constexpr Change changes[] = {
    {PetNeed::Health, NotificationType::PetStatsUpdateHealth, PetMenu::None, "Health"},
    {PetNeed::Hunger, NotificationType::PetStatsUpdateHunger, PetMenu::Feed, nullptr},
    {PetNeed::Happiness, NotificationType::PetStatsUpdateHappiness, PetMenu::None, "Happiness"},
    {PetNeed::Hygiene, NotificationType::PetStatsUpdateHygiene, PetMenu::Clean, nullptr},
    {PetNeed::Obedience, NotificationType::PetStatsUpdateObedience, PetMenu::Train, nullptr},
};

void TellChanges(int petId, const IPet& before, const IPet& after, AIPetBehaviorType what) {
    const PetMenu* menu = PetMenu::Current();
    const bool isOpen = menu && menu->PetId() == petId;
    const auto tell = [&](const Change& change, NotificationType notice, const std::vector<std::string>& parameters,
                          bool isGood) {
        const Node* over = !isOpen ? nullptr : change.bar ? menu->Bar(change.bar) : menu->PieceFor(change.button);
        if (over && over->IsActive() && ControllerHelper::notificationController)
            ControllerHelper::notificationController->MakeUINotification(
                notice, over, parameters, isGood ? NotificationColor::Green : NotificationColor::Red, 0.5f);
    };
    bool isBetter = what == AIPetBehaviorType::Heal;
    for (const Change& change : changes) {
        const double now = PetNeeds::ValueOf(after, change.need),
                     difference = now - PetNeeds::ValueOf(before, change.need);
        if (change.need == PetNeed::Hunger && what == AIPetBehaviorType::Feed && now >= 100) {
            tell(change, NotificationType::PetFull, {}, false);
        } else if (std::abs(difference) >= 1) {
            const long rounded = std::lround(difference);
            tell(change, change.notice, {fmt::format("{}{}", rounded >= 0 ? "+" : "", rounded)}, rounded >= 0);
            isBetter |= rounded > 0;
        }
    }
    if (isBetter) AudioManager::Play(SoundType::PetInteractSuccess);
}

// Replaces the pet's data.
void TakeRecord(const BSONObject& message, AIPetBehaviorType what, bool tellsChanges) {
    const BSONValue* document = message.Find(NetStrings::WorldItemBase);
    const WorldPet* pet = PetIn(message);
    const IPet* old = pet ? pet->Record() : nullptr;
    const WorldItem item = document ? DataFactory::SpawnFromBSON(document->objectValue()) : nullptr;
    const auto* record = As<IPet>(item);
    if (!old || !record || record->itemId != pet->id) return;
    const IPet before = *old;
    CurrentWorld().SetWorldItemData(pet->Home(), item);
    if (tellsChanges && IsLocal(record->ownerPlayerID)) TellChanges(pet->id, before, *record, what);
}

void FreeMenu(const BSONObject& message) {
    PetMenu* menu = IsMine(message) ? PetMenu::Current() : nullptr;
    if (menu && menu->PetId() == Get(message, NetStrings::AIPetID, menu->PetId())) menu->AnswerCame();
}

template <AIPetBehaviorType what>
void HandleCare(const BSONObject& message) {
    FreeMenu(message);
    if (!IsDone(message)) return;
    if (message.ContainsKey(NetStrings::InventoryKey)) {
        const InventoryKey used = Item(message);
        if (IsMine(message)) {
            Me().RemoveItemsFromInventory(used);
        } else if (const WorldPet* pet = PetIn(message)) {
            NetworkPlayers::ThrowBlock(Id(message), SelectedTool::SetBlockLayer, used.blockType,
                                       WorldController::ConvertWorldPointToMapPoint(pet->Center()));
        }
    }
    TakeRecord(message, what, true);
}
void HandleTrainingState(const BSONObject& message) {
    FreeMenu(message);
    if (IsDone(message)) TakeRecord(message, AIPetBehaviorType::Train, false);
}

// --- What screens wait for

void HandleAdventure(const BSONObject& message) {
    const bool isMine = IsMine(message), isDone = IsDone(message);
    if (isMine) LoadingScreenController::HideLoading();
    if (isDone) TakeRecord(message, AIPetBehaviorType::Adventure, false);
    const BSONValue* document = isDone && isMine ? message.Find(NetStrings::WorldItemBase) : nullptr;
    if (const WorldItem item = document ? DataFactory::SpawnFromBSON(document->objectValue()) : nullptr)
        if (const auto* pet = As<IPet>(item)) Me().SetPetsAdventureEndTime(pet->GetAdventureEndDateTimeTicks());
    if (isMine) PetScreen::AnswerCame(Screen::PetAdventureUI, isDone);
}

void TakePrizes(const BSONObject& prizes) {
    constexpr BlockSet treasure{BlockType::ConsumableGemPouchBronze,
                                BlockType::ConsumableGemPouchSilver,
                                BlockType::ConsumableGemPouchGolden,
                                BlockType::ConsumableTreasureChestBronze,
                                BlockType::ConsumableTreasureChestSilver,
                                BlockType::ConsumableTreasureChestGolden,
                                BlockType::ConsumableTreasureKeyBronze,
                                BlockType::ConsumableTreasureKeySilver,
                                BlockType::ConsumableTreasureKeyGolden,
                                BlockType::ConsumableBubblegumTokenBronze,
                                BlockType::ConsumableBubblegumTokenSilver,
                                BlockType::ConsumableBubblegumTokenGold,
                                BlockType::LureCrabBait};
    std::vector<std::pair<BlockType, int>> reported;
    int others = 0;
    const int count = prizes["Count"].int32Value();
    for (int i = 0; i < count; i++) {
        const CollectableData prize{BSONObject(prizes[fmt::format("C{}", i)])};
        Me().AddItemToInventory(prize.GetInventoryKey(), prize.amount, prize.inventoryData);
        if (treasure.Contains(prize.blockType))
            reported.emplace_back(prize.blockType, prize.amount);
        else
            others += prize.amount;
    }
    MetriskAnalytics::TrackPetAdventureClaimPrizes(reported, others);
}
void HandlePrizes(const BSONObject& message) {
    const bool isMine = IsMine(message), isDone = IsDone(message);
    if (isMine) LoadingScreenController::HideLoading();
    if (isDone && isMine && message.ContainsKey("Prizes")) TakePrizes(BSONObject(message["Prizes"]));
    if (isDone) TakeRecord(message, AIPetBehaviorType::Adventure, false);
    if (isMine) PetScreen::AnswerCame(Screen::PetAdventureUI, isDone);
}

void HandleFreeze(const BSONObject& message) {
    if (IsMine(message)) LoadingScreenController::HideLoading();
    if (!IsDone(message)) return;
    if (IsMine(message) && message.ContainsKey(NetStrings::TimeInDays)) {
        const int days = message[NetStrings::TimeInDays].int32Value(), price = PetConfigData::GetFreezePrice(days);
        Me().UseGemsIfPossible(price);
        MetriskAnalytics::TrackInAppPurchase("PetFreeze" + std::to_string(days), "petFreeze", 1, price, "Gem");
    }
    TakeRecord(message, AIPetBehaviorType::Freeze, false);
}

void HandleLevelUp(const BSONObject& message) {
    const bool isDone = IsDone(message);
    if (IsMine(message)) LoadingScreenController::HideLoading();
    if (isDone) {
        TakeRecord(message, AIPetBehaviorType::LevelUp, false);
        if (const WorldPet* pet = PetIn(message)) pet->CelebrateLevel();
    }
    if (IsMine(message)) PetScreen::AnswerCame(Screen::PetInfoUI, isDone);
}

// --- A new one

void HandleCreation(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!IsMine(message)) return;
    if (!IsDone(message)) {
        const auto why = PickUpResult(Get(message, NetStrings::PickResult, int(PickUpResult::NotAllowed)));
        if (why == PickUpResult::NotAllowed) return TellWhyNot("OOPS", Text("PET_DATA_INVALID"));
        const AIPetType wanted =
            PetConfigData::GetPetTypeByVirtualPetBlockType(BlockType(Get(message, "BlockType", 0)));
        return TellWhyNot("INVENTORY_FULL",
                          WhyItDoesNotFit(why, InventoryKey(PetConfigData::GetPetBlockTypeByPetType(wanted))));
    }
    const CollectableData made{BSONObject(message[NetStrings::CollectableData])};
    Me().RemoveItemsFromInventory(InventoryKey(Block(message)));
    Me().AddItemToInventory(made.GetInventoryKey(), made.amount, made.inventoryData);
    const AIPetType kind = PetConfigData::GetPetTypeByBlockType(made.blockType);
    const auto* pet = As<PetInventoryData>(made.inventoryData);
    if (InventoryControl* drawer = Drawer()) {  // puts it in the hand, so that the player needn't look for it
        drawer->SelectFromInventory(made.GetInventoryKey(), true);
        Controller().SelectActiveBlock(made.GetInventoryKey());
    }
    RewardOffer news{.item = made.GetInventoryKey(), .positiveText = Text("YAY"), .hasFanfare = true};
    if (pet) {
        NimbusAnalyticsHelper::TrackPetCreate(kind, pet->gender);
        news.topic = pet->name;
        news.description = Text("PET_TAP_ITS_HOME", {pet->name});
        news.figure = [kind, look = PetState(*pet)](Figure& figure) {
            Pets::Stand(figure, kind, look, PetPoses::Newborn(kind));
        };
    }
    GenericClaimPopupUI::Show(std::move(news));
}

const MessageTable ENTRY{
    {"AIp", Needs::World, HandlePacket},
    {"WAIpu", Needs::World, HandleState},
    {"aipF", Needs::Nothing, HandleCare<AIPetBehaviorType::Feed>},
    {"AiPh", Needs::Nothing, HandleCare<AIPetBehaviorType::Heal>},
    {"aIpc", Needs::Nothing, HandleCare<AIPetBehaviorType::Clean>},
    {"aiPP", Needs::Nothing, HandleCare<AIPetBehaviorType::Pet>},
    {"aIPtr", Needs::Nothing, HandleCare<AIPetBehaviorType::Train>},
    {"aIPStr", Needs::Nothing, HandleTrainingState},
    {"aIPetr", Needs::Nothing, HandleTrainingState},
    {"aIPSA", Needs::Nothing, HandleAdventure},
    {"aIPcAp", Needs::Nothing, HandlePrizes},
    {"aIPSf", Needs::Nothing, HandleFreeze},
    {"aIPetF", Needs::Nothing, HandleFreeze},
    {"aIPlU", Needs::Nothing, HandleLevelUp},
    {"CeP", Needs::Nothing, HandleCreation},
};
}  // namespace
