// The counter in the hangar: what the next race costs, and how many are left today.
#include <cmath>

#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/view/GenericStorage.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "features/characters/Characters.h"
#include "features/runs/Runs.h"
#include "features/shop/Shop.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/EventDates.h"
#include "model/items/NPCs.h"
#include "model/player/JetRaceFee.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;

namespace {
constexpr int racesForAll = ConfigData::jetRacesADay, racesForVIP = ConfigData::jetRacesADayForVIPs;
InfoNPCVisualType clerk = InfoNPCVisualType::JetRace;

// The most that a race can bring of each prize. There has to be room for it.
struct Gain {
    BlockType gate;
    int most;
    WorldRandomEventType event = WorldRandomEventType::None;
};
constexpr Gain gains[] = {{BlockType::JetRaceAwardGate3, 200},
                          {BlockType::JetRaceAwardGateCard160, 1},
                          {BlockType::JetRaceAwardGateCard160Gold, 1},
                          {BlockType::JetRaceAwardGateEaster, 4, WorldRandomEventType::EasterEggHunt},
                          {BlockType::JetRaceAwardGateHalloween, 4, WorldRandomEventType::HalloweenSpirits},
                          {BlockType::JetRaceAwardGateXmas, 4, WorldRandomEventType::XmasSnowflakes}};

bool HasRoomForGains() {
    std::vector<std::pair<InventoryKey, int>> wanted;
    for (const Gain& gain : gains)
        if (gain.event == WorldRandomEventType::None || EventDates::IsEventActive(gain.event))
            wanted.emplace_back(ConfigData::GetJetRaceRewardBlockTypeByAwardGateBlockType(gain.gate), gain.most);
    wanted.emplace_back(BlockType::JetRaceCrestGold, 1);
    int newKinds = 0;
    for (const auto& [key, most] : wanted) {
        const int held = Me().GetCount(key);
        newKinds += held == 0;
        if (held == 0 || held + most <= ConfigData::GetMaxItemsPerSlot(key)) continue;
        TellWhyNot("INVENTORY_FULL", HowToMakeRoom(Me(), key, most));
        return false;
    }
    if (Me().HasFreeSlots(newKinds)) return true;
    TellWhyNot("INVENTORY_FULL", Text("INVENTORY_FULL_LONG_SLOTS", {std::to_string(newKinds)}));
    return false;
}

// The server resets its count each day, without saying so.
void LookAtTheDate() {
    static std::pair<std::string, DateTime> last;
    if (!StaticPlayer::playerData) return;
    const std::pair today(Me().playerId, BrindleTime::Get().Date());
    const bool isNextDay = last.first == today.first && last.second != today.second;
    last = today;
    if (isNextDay) Me().jetRaceDailyRunsCount = 0;
}
const WorldScreensListener listener{LookAtTheDate, nullptr};

DateTime NextMidnight() {
    const std::int64_t day = TimeSpan::FromDays(1).ticks;
    return DateTime::FromTicks((BrindleTime::Get().ticks / day + 1) * day);
}

class EntryFeeNPC : public TalkingUI {
public:
    void FindOwnComponents() override {
        TalkingUI::FindOwnComponents();
        OnPress("NegativeButton", &EntryFeeNPC::HardwareBackButtonPressed);
        OnPress("PositiveButton", &EntryFeeNPC::Pay);
    }
    void DoVisualRefresh() override {
        TalkingUI::DoVisualRefresh();
        if (GenericStorage* pictures = ControllerHelper::genericStorage) Wear(pictures->GetSpriteForCard(clerk));
        Say({Text("JETRACE_JOIN_DESC")});
        LookAtTheDate();
        nextReset = NextMidnight();
        ShowFee();
        ShowSlots();
    }
    void Update() override {
        TalkingUI::Update();
        if (BrindleTime::Get() >= nextReset) {
            LookAtTheDate();
            nextReset = NextMidnight();
            ShowFee();
            ShowSlots();
        }
        SetLabel("Reset", Text("DAILY_SLOT_RESET", {TextManager::ParseTimespan(nextReset - BrindleTime::Get())}));
        constexpr float height = 20, speed = 3;
        if (const Node* slot = RowsOf("Slots/Slot")[Me().jetRaceDailyRunsCount])
            if (Node* arrow = slot->Find("Arrow"))
                arrow->rectangle->SetAnchoredPosition({0, height * float(std::abs(std::sin(Clock::time * speed)))});
    }

private:
    void ShowFee() {
        const bool mayRace = Me().CanStartJetRaceToday(), isVIP = Me().IsPlayerCurrentlyVIP();
        const bool isOnSale = EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType::JetRaceDiscount);
        const int fee = FeeOfNextJetRace(Me());
        const std::string sale = "<#C23AB8>" +
                                 Text("PAYMENT_EVENT_SALE", {std::to_string(ConfigData::jetRaceDiscountAtEvent)}) +
                                 ":</color>";
        SetLabel("Payment", mayRace && isOnSale ? sale
                            : mayRace           ? Text("PAYMENT") + ":"
                            : isVIP || Me().jetRaceDailyRunsCount >= racesForVIP
                                ? Text("JETRACE_MAX_RACES_JOINED")
                                : Text("JETRACE_VIP_REQUIRED", {std::to_string(racesForVIP)}));
        FindGameObject("Payment")->SetActive(!mayRace || fee > 0);
        OfferButtons(mayRace || (!isVIP && Me().jetRaceDailyRunsCount < racesForVIP));
        FindComponent<Image>("PositiveButton")
            ->SetSprite(!mayRace   ? "ui/buttons/PurpleButton"  // the crown on it is golden
                        : isOnSale ? "ui/buttons/PinkButton"
                                   : "ui/buttons/BlueButton");
        SetLabel("PositiveButton/PositiveText", !mayRace   ? Text("GET_VIP")
                                                : fee == 0 ? Text("FREE")
                                                           : TextManager::SeparateThousandsWithSpaces(fee));
        auto* icon = FindComponent<Image>("PositiveButton/Icon");
        icon->node->SetActive(!mayRace || fee > 0);
        icon->sprite = mayRace ? Sprites::Find("ui/hud/Gem")
                               : UISpriteStorage::GetAchievementSprite(AchievementSprite::RewardIconVIP);
    }

    void ShowSlots() {
        const int next = Me().jetRaceDailyRunsCount;
        const bool isVIP = Me().IsPlayerCurrentlyVIP();
        RowsOf("Slots/Slot").Show(racesForVIP, [&](Node& slot, int i) {
            const bool isLocked = i >= racesForAll && !isVIP;
            FindGameObject(&slot, "Used")->SetActive(!isLocked && i < next);
            FindGameObject(&slot, "Lock")->SetActive(isLocked);
            FindGameObject(&slot, "Arrow")->SetActive(!isLocked && i == next);
            Rows::OnPress(slot, "", [&slot, i, isLocked] {
                const std::string fee = TextManager::SeparateThousandsWithSpaces(ConfigData::GetJetRaceGemPrice(i + 1));
                ShowOverUI::Show(slot.rectangle->OnScreen().Center(), {}, "",
                                 isLocked ? Text("VIP_ONLY") : Text("X_GEMS", {fee}));
            });
        });
    }

    void Pay() {
        if (!Me().CanStartJetRaceToday()) {
            Close();
            return Shop::Open("VIP");
        }
        if (Me().currentWorldType != WorldType::Hangar) return Notify(NotificationType::CannotWarp);
        if (Me().playerCostumeType != PlayerCostumeType::None)
            return TellWhyNot("CANT_CHANGE_FLYINGMOUNTS", Text("CLOTHING_PREVENTS_RACING"));
        if (!HasRoomForGains()) return;
        if (!CanPayNextJetRace(Me())) return Shop::OfferMoreGems();
        Close();
        Runs::Join(WorldType::JetRace);
    }

    DateTime nextReset;
};
const ScreenMaker<EntryFeeNPC> ENTRY{Screen::EntryFeeNPCUI};
}  // namespace

void EntryFeeNPCUI::SetEntryFeeUIValues(WorldItem informant) {
    if (const auto* character = As<IInfoNPC>(informant)) clerk = InfoNPCVisualType(character->infoNPCVisualLookType);
}
