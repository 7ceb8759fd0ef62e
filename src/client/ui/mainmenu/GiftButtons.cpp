#include "client/ui/mainmenu/GiftButtons.h"

#include <algorithm>

#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/Here.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuWorlds.h"
#include "client/ui/popups/Ask.h"
#include "engine/ui/LayoutFile.h"
#include "features/rewards/Rewards.h"
#include "model/config/Functions.h"
#include "model/config/Limits.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/EventDates.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/QuestRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"

using MessageReading::Get, Here::Me;

namespace {
constexpr auto calendarEvent = WorldFakeRandomEventType::XmasCalendar;

std::string Left(DateTime until) { return TextManager::ParseTimespan(until - BrindleTime::Get()); }

void TellThatItIsTaken(const char* topic, const char* text, MiscSprites wrapping) {
    FreePrizeClaimPopupUI::Show(
        {.topic = Text(topic), .description = Text(text), .wrapping = wrapping, .isTaken = true});
}
void Refuse(const char* topic, const std::string& body) {
    Ask({.topic = Text(topic), .body = body, .mode = PopupMode::JustAction, .analyticsKey = topic});
}

bool HasFreeSlot() {
    const int free = Me().GetCurrentFreeSlotsCount();
    if (free > 0) return true;
    Refuse("NOT_ENOUGH_ROOM", Text("INVENTORY_FULL_LONG", {"1", std::to_string(free)}));
    return false;
}
}  // namespace

// --- The hub

bool MainMenuDailyBonusButton::NeedsNotification() {
    const PlayerData* player = StaticPlayer::playerData;
    return player && (player->IsDailyBonusClaimable() || player->IsVantoraStationQuestHighlightNeeded() ||
                      StaticPlayer::IsWotwNotificationRequired() || StaticPlayer::IsHelpNotificationRequired() ||
                      player->IsAnyInfoNPCVersionNotificationRequired() ||
                      player->IsAnyVendorCatalogVersionNotificationRequired());
}

void MainMenuDailyBonusButton::OnEnable() { StartRoutine(Watch()); }

Routine MainMenuDailyBonusButton::Watch() {
    const Ref<Label> timer = node->Find("Timer")->GetComponent<Label>();
    const Ref<MainMenuWorlds> page = node->GetComponentInParent<MainMenuWorlds>();
    while (true) {
        const PlayerData* player = StaticPlayer::playerData;
        page->SetDailyBonusAsHighlighted(NeedsNotification());
        const bool waits = player && !player->IsDailyBonusClaimable();
        timer->node->SetActive(waits);
        if (waits)
            timer->SetText(
                Functions::GetStringFromTimeSpan(player->nextNormalDailyBonusClaimTime - BrindleTime::Get(), 2));
        co_await Wait::RealSeconds(1);
    }
}

// --- What both gifts do

void GiftButton::Start() {
    glow = node->Find("Glow");
    enabledGift = node->Find("EnabledGift");
    disabledGift = node->Find("DisabledGift");
    timerLabel = node->Find("TimeLeftLabel")->GetComponent<Label>();
    GetComponent<Button>()->clicked.Add(this, [this] {
        const MainMenuLogic* menu = MainMenuLogic::GetInstance();
        if (!menu || menu->menuAnimating || IsAsked()) return;
        BaseMenuUI::PlayButtonClick();
        if (StaticPlayer::playerData) PresentPressed();
    });
}

void GiftButton::NoteAsked() { askedAt = BrindleTime::Get(); }
bool GiftButton::IsAsked() const {
    constexpr double patience = 20;
    return (BrindleTime::Get() - askedAt).TotalSeconds() < patience;
}

void GiftButton::Update() {
    const bool isThere = StaticPlayer::playerData && IsThere(), isAvailable = isThere && IsAvailable();
    glow->SetActive(isAvailable);
    enabledGift->SetActive(isAvailable);
    disabledGift->SetActive(isThere && !isAvailable);
    timerLabel->node->SetActive(isThere && !isAvailable);
    GetComponent<Button>()->interactable = isThere && !IsAsked();
    const std::int64_t second = BrindleTime::Get().ticks / TimeSpan::ticksPerSecond;
    if (isThere && !isAvailable && std::exchange(shownSecond, second) != second) timerLabel->SetText(TimerText());
}

// --- The welcome gift

bool WelcomeGiftButton::IsThere() const { return Me().nextWelcomeGiftClaimTime != DateTime::MinValue(); }
bool WelcomeGiftButton::IsAvailable() const { return Me().CanClaimWelcomeGift(); }
std::string WelcomeGiftButton::TimerText() const {
    return "<size=28>" + Text("NEXT_PRIZE_IN") + "</size>\n" + Left(Me().nextWelcomeGiftClaimTime);
}

void WelcomeGiftButton::PresentPressed() {
    if (!IsAvailable())
        return TellThatItIsTaken("GIFT_ALREADY_CLAIMED", "COME_BACK_LATER_GIFT", MiscSprites::HalfGiftChestInactive);
    if (!HasFreeSlot()) return;
    NoteAsked();
    OutgoingMessages::SendWelcomeGiftRequest();
}

// --- The calendar

CalendarDay XmasCalendarButton::DayAt(DateTime now, DateTime start, DateTime end) {
    if (now < start) return {0, start, start, false};
    const int index = (now - start).Days();
    const DateTime opens = start.AddDays(index);
    return {index + 1, opens, std::min(opens.AddDays(1), end), index >= maxPresents || now >= end};
}

static CalendarDay Today() {
    return XmasCalendarButton::DayAt(BrindleTime::Get(), EventDates::GetEventStartDateTime(calendarEvent),
                                     EventDates::GetNextEventEndDateTime(calendarEvent));
}
int XmasCalendarButton::GetCurrentDay() { return Today().day; }

// The calendar disappears after the last present.
bool XmasCalendarButton::IsThere() const {
    const CalendarDay today = Today();
    return !today.isOver && (today.day < maxPresents || IsAvailable());
}
bool XmasCalendarButton::IsAvailable() const {
    const CalendarDay today = Today();
    return today.day > 0 && !today.isOver && Me().lastFreePrizeClaimTime < today.opens;
}
std::string XmasCalendarButton::TimerText() const {
    const CalendarDay today = Today();
    return today.day > 0 ? Left(today.next) : Text("STARTS_IN", {Left(today.next)});
}

void XmasCalendarButton::PresentPressed() {
    constexpr int level = ConfigData::xmasCalendarExperienceLevelLimit;
    if (Today().day == 0) return;
    if (!IsAvailable())
        return TellThatItIsTaken("XMAS_PRESENT_ALREADY_CLAIMED", "COME_BACK_FOR_PRIZE",
                                 MiscSprites::HalfPresentInactive);
    if (!ConfigData::HasReachedLevel(Me(), level))
        return Refuse("LEVEL_TOO_LOW", Text("CALENDAR_LEVEL_PROMPT",
                                            {fmt::format("<#bcf910>{}</color>", level), std::to_string(Me().xpLevel)}));
    if (!HasFreeSlot()) return;
    NoteAsked();
    OutgoingMessages::SendXmasCalendarPresentRequest();
}

// --- The server's answers. Their gifts count even if the menu has closed.

namespace {
template <class T>
T* ButtonOnPage() {
    const MainMenuLogic* menu = MainMenuLogic::GetInstance();
    const auto* page = menu ? menu->GetUIElementOfType<MainMenuWorlds>() : nullptr;
    T* button = page ? page->node->template GetComponentInChildren<T>(true) : nullptr;
    if (button) button->AnswerCame();
    return button;
}

// False if there is no room for it; the player is told so.
bool TakeItem(const BSONObject& message, const CollectableData& item, bool isSeen) {
    const bool isStackFull = Get(message, NetStrings::InventoryStackFULL, false);
    const bool isFull = Get(message, NetStrings::InventoryFULL, false);
    if (!isStackFull && !isFull) {
        Me().AddItemToInventory(item.GetInventoryKey(), item.amount, item.inventoryData);
        return true;
    }
    const std::string name = TextManager::GetBlockTypeOrSeedName(item.GetInventoryKey());
    if (isSeen) Refuse("NOT_ENOUGH_ROOM", isFull ? Text("INVENTORY_FULL") : Text("STACK_OF_ITEM_FULL_SHORT", {name}));
    return false;
}

void HandleWelcomeGift(const BSONObject& message) {
    const bool isSeen = ButtonOnPage<WelcomeGiftButton>();
    if (message.ContainsKey(NetStrings::Timestamp))
        Me().nextWelcomeGiftClaimTime = DateTime::FromTicks(message[NetStrings::Timestamp].int64Value());
    if (!message.ContainsKey(NetStrings::CollectableData) || !message.ContainsKey(NetStrings::IndexKey)) {
        if (isSeen) Refuse("ERROR", Text("OOPS_ERROR"));
        return;
    }
    const CollectableData item(message[NetStrings::CollectableData].objectValue());
    if (!TakeItem(message, item, isSeen) || !isSeen) return;
    const std::vector<std::int32_t> place = message[NetStrings::IndexKey].int32ListValue();  // the gift's, and the last
    std::string topic = Text("WELCOME_PRIZE");
    if (place.size() >= 2 && place[0] >= 0 && place[1] >= 0)
        topic += fmt::format(" {}/{}", std::int64_t(place[0]) + 1, std::int64_t(place[1]) + 1);
    FreePrizeClaimPopupUI::Show({.item = item.GetInventoryKey(),
                                 .amount = item.amount,
                                 .topic = topic,
                                 .description = Text("HERE_IS_YOUR_PRIZE"),
                                 .wrapping = MiscSprites::HalfGiftChestActive});
    constexpr auto first = InstructionEventsCompleted::ClaimedFirstWelcomeGift;
    if (Me().instructionState.CompleteEvent(first)) OutgoingMessages::SendInstructionStateCompleted(first);
}

void HandleCalendarPresent(const BSONObject& message) {
    const bool isSeen = ButtonOnPage<XmasCalendarButton>();
    FreePrize present{.topic = Text("XMAS_PRESENT_CLAIM"), .wrapping = MiscSprites::HalfPresentActive};
    if (message.ContainsKey(NetStrings::CollectableData)) {
        const CollectableData item(message[NetStrings::CollectableData].objectValue());
        if (!TakeItem(message, item, isSeen)) return;
        present.item = item.GetInventoryKey(), present.amount = item.amount;
    } else if (message.ContainsKey(NetStrings::RediDoreAmount)) {
        present.reward = RewardClaimType::RediDores;
        Me().AddRediDores(present.amount = message[NetStrings::RediDoreAmount].int32Value());
    } else if (message.ContainsKey(NetStrings::GemAmount)) {
        present.reward = RewardClaimType::Gems;
        Me().AddGems(present.amount = message[NetStrings::GemAmount].int32Value());
    } else {
        if (isSeen) Refuse("ERROR", Text("OOPS_ERROR"));
        return;
    }
    Me().lastFreePrizeClaimTime = BrindleTime::Get();
    if (!isSeen) return;
    MetriskAnalytics::TrackXmasCalendarClaimed(present.reward == RewardClaimType::Gems ? present.amount : 0);
    const int day = XmasCalendarButton::GetCurrentDay(), last = XmasCalendarButton::maxPresents;
    present.description = Text(day == last ? "XMAS_HAPPY_HOLIDAYS" : "COME_BACK_FOR_PRIZE") + "\n- " +
                          Text("DAY_X_OF_Y", {std::to_string(day), std::to_string(last)}) + " -";
    FreePrizeClaimPopupUI::Show(present);
}
const MessageTable ENTRY{{"RqWG", Needs::Nothing, HandleWelcomeGift},
                         {"RqXMasC", Needs::Nothing, HandleCalendarPresent}};

// Each place on the page has at most one.
template <class T>
void PutUp(const MainMenuWorlds& page, const char* place, const char* layout) {
    Node* home = page.FindGameObject(place);
    if (home->ChildCount() == 0)
        if (Node* button = Layouts::Load(layout, home)) button->AddComponent<T>();
}
}  // namespace

void MainMenuWorlds::SetupWelcomeGift() { PutUp<WelcomeGiftButton>(*this, "Contents/MiddleLeft", "WelcomeGiftButton"); }
void MainMenuWorlds::SetupXmasCalendar() {
    PutUp<XmasCalendarButton>(*this, "Contents/MiddleRight", "XmasCalendarButton");
}
