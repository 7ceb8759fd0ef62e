// Perks are put into slots, which open with the player's level. Only the server changes them; the screen shows the
// player's record.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/world/WorldController.h"
#include "features/people/People.h"
#include "features/people/PerkSlot.h"
#include "features/shop/Shop.h"
#include "model/config/Device.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/PerkData.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/QuestRequests.h"

using namespace MessageReading;

namespace {
constexpr int slotCount = PerkSlot::all;
bool IsPerk(PerksType perk) { return perk > PerksType::NONE && perk < PerksType::END_OF_THE_ENUM; }

// Sorted by the level that unlocks them.
const std::vector<PerksType>& AllPerks() {
    static const std::vector<PerksType> perks = [] {
        std::vector<PerksType> all;
        for (int i = 1; i < int(PerksType::END_OF_THE_ENUM); i++) all.push_back(PerksType(i));
        std::ranges::stable_sort(all, {}, PerkData::GetPerkXPLevelRequirement);
        return all;
    }();
    return perks;
}

int EntryOf(PerksType perk) { return int(std::ranges::find(AllPerks(), perk) - AllPerks().begin()); }

bool IsNew(PerksType perk) { return std::ranges::find(ConfigData::newPerks, int(perk)) != ConfigData::newPerks.end(); }
void NoteSeen(PerksType perk) {
    if (std::erase(ConfigData::newPerks, int(perk)) == 0) return;
    std::vector<std::string> numbers;
    for (const int each : ConfigData::newPerks) numbers.push_back(std::to_string(each));
    Settings::Device().SetString(ConfigData::newPerksKey, Join(numbers, ","));
    Settings::Device().Save();
}

class PerksUI : public PopupMenuUI {
public:
    inline static Ref<PerksUI> instance;
    inline static int selectedBottomSlot = -1;

    // The server has changed a perk: a new one flies into its slot.
    void ShowNews() {
        if (tweenState == MenuTweenState::Hidden) return;
        for (int i = 0; i < slotCount; i++)
            if (const PerksType perk = Me().GetPerkAtIndex(i); perk != std::exchange(shown[std::size_t(i)], perk))
                if (IsPerk(perk)) Fly(perk, i);
        Refresh();
    }

private:
    static int OpenSlots() { return PerkData::GetMaxPerkSlotsForLevel(Me().xpLevel); }
    static int FirstFreeSlot() {
        for (int i = 0; i < OpenSlots(); i++)
            if (Me().GetPerkAtIndex(i) == PerksType::NONE) return i;
        return -1;
    }

    void FindOwnComponents() override {
        instance = this;
        OnPress("NegativeButton", &PerksUI::GoBack);
        OnPress("Info/Assign", &PerksUI::AskForChange);
    }
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }
    void OnMisclick() override {}

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        SetLabel("HeaderText", Text("PERKS"));
        flyingTo = -1;
        FindGameObject("Flying")->SetActive(false);
        if (selectedBottomSlot < 0) selectedBottomSlot = FirstFreeSlot();
        selectedPerk = Me().GetPerkAtIndex(selectedBottomSlot);
        for (int i = 0; i < slotCount; i++) shown[std::size_t(i)] = Me().GetPerkAtIndex(i);
        Refresh();
        FindComponent<ScrollView>("List")->ShowTop();
    }
    // Scrolls to the perk of the slot that was tapped.
    void ShowCompleted() override {
        PopupMenuUI::ShowCompleted();
        if (IsPerk(selectedPerk))
            FindComponent<ScrollView>("List")->ScrollTo(RowsOf("List/Perk")[EntryOf(selectedPerk)]->rectangle);
    }

    void Refresh() {
        RowsOf("List/Perk").Show(int(AllPerks().size()), [this](Node& row, int i) {
            const PerksType perk = AllPerks()[std::size_t(i)];
            const bool isOpen = PerkData::GetPerkXPLevelRequirement(perk) <= Me().xpLevel;
            PerkSlot{.perk = perk,
                     .isDim = !isOpen || Me().GetIsPerkActive(perk),
                     .isNew = IsNew(perk),
                     .isChosen = perk == selectedPerk}
                .ShowIn(row);
            Rows::OnPress(row, "Tap", [this, perk] { ChoosePerk(perk); });
        });
        RowsOf("Own/Slot").Show(slotCount, [this](Node& row, int i) {
            PerkSlot{.perk = i == flyingTo ? PerksType::NONE : Me().GetPerkAtIndex(i),
                     .isLocked = i >= OpenSlots(),
                     .isChosen = i == selectedBottomSlot}
                .ShowIn(row);
            Rows::OnPress(row, "Tap", [this, i, &row] { i < OpenSlots() ? ChooseSlot(i) : ExplainLockedSlot(row, i); });
        });
        ShowInfo();
    }

    void ShowInfo() {
        const bool hasPerk = IsPerk(selectedPerk);
        SetLabel("Info/Name", hasPerk ? TextManager::GetPerkName(selectedPerk) : Text("SELECT_A_PERK"));
        SetLabel("Info/Description", hasPerk ? TextManager::GetPerkDescription(selectedPerk) : "");
        const int level = PerkData::GetPerkXPLevelRequirement(selectedPerk);
        SetLabel("Info/Level", hasPerk ? Text("UNLOCKED_AT_LEVEL_X", {std::to_string(level)}) : "");
        const bool isLocked = hasPerk && level > Me().xpLevel, isActive = Me().GetIsPerkActive(selectedPerk);
        FindGameObject("Info/Lock")->SetActive(isLocked);
        const bool fits = isActive == IsPerk(Me().GetPerkAtIndex(selectedBottomSlot));
        FindGameObject("Info/Assign")->SetActive(hasPerk && !isLocked && selectedBottomSlot >= 0 && fits);
        const std::string price = Me().HasFreePerkRemoval() ? Text("FREE") : PriceText();
        SetLabel("Info/Assign/Text", isActive ? fmt::format("{}: {}", Text("REMOVE"), price) : Text("ASSIGN"));
    }
    static std::string PriceText() {
        const int price = PerkData::GetPerkUnlockRediDorePrice();
        return fmt::format("{} {}", price, TextManager::GetCurrencyText(Currency::RediDore, price));
    }

    void ChoosePerk(PerksType perk) {
        NoteSeen(perk);
        selectedPerk = perk;
        if (Me().GetIsPerkActive(perk))
            selectedBottomSlot = Me().GetIndexOfPerk(perk);
        else if (selectedBottomSlot < 0 || IsPerk(Me().GetPerkAtIndex(selectedBottomSlot)))
            selectedBottomSlot = FirstFreeSlot();
        Refresh();
    }
    void ChooseSlot(int slot) {
        selectedBottomSlot = slot;
        if (const PerksType perk = Me().GetPerkAtIndex(slot); IsPerk(perk) || Me().GetIsPerkActive(selectedPerk))
            selectedPerk = perk;
        Refresh();
    }

    void AskForChange() {
        const PerksType perk = selectedPerk;
        const int slot = selectedBottomSlot;
        if (!IsPerk(perk) || slot < 0 || slot >= OpenSlots()) return;
        const bool isActive = Me().GetIsPerkActive(perk), isFree = Me().HasFreePerkRemoval();
        if (isActive && !isFree && !Me().CanPlayerAffordRediDorePrice(PerkData::GetPerkUnlockRediDorePrice()))
            return Shop::OfferMoreGems(Currency::RediDore, Text("CANT_AFFORD_PERK_SLOT"));
        const std::string name = "<#FE4DF8>" + TextManager::GetPerkName(perk) + "</color>";
        const std::string body =
            isFree ? Text(isActive ? "PERK_FREE_CONFIRM" : "PERK_PICK_CONFIRM_FREE", {name})
                   : Text(isActive ? "PERK_FREE_CONFIRM_GEMS" : "PERK_PICK_CONFIRM", {name, PriceText()});
        const char* topic = isActive ? "REMOVE_PERK" : "ASSIGN_PERK";
        Ask({.topic = Text(topic),
             .body = body,
             .yes = Text(isActive ? "REMOVE" : "ASSIGN"),
             .pays = !isFree,
             .mode = PopupMode::OkAndCancelAndClose,
             .onYes =
                 [=, this] {
                     isActive ? Remove(perk) : OutgoingMessages::SendActivatePerk(perk, slot);
                     LoadingScreenController::ShowLoading("", {.fullScreen = false});
                 },
             .look = Question::Look::WithClose,
             .analyticsKey = topic});
    }
    void Remove(PerksType perk) {
        OutgoingMessages::SendDeactivatePerk(perk);
        selectedPerk = PerksType::NONE;
        selectedBottomSlot = -1;
        Refresh();
    }

    void Fly(PerksType perk, int slot) {
        const Node* from = RowsOf("List/Perk")[EntryOf(perk)];
        const Node* to = RowsOf("Own/Slot")[slot];
        if (!from || !to) return;
        flight.Drop();
        flyingTo = slot;
        Node* flying = FindGameObject("Flying");
        PerkSlot{.perk = perk}.ShowIn(*flying);
        flying->SetActive(true);
        flying->SetPosition(from->Position());
        flight = Tweens::Position(flying, to->Position(), 0.3f).WhenDone(this, [this, flying] {
            flying->SetActive(false);
            flyingTo = -1;
            AudioManager::Play(SoundType::BattleKill);
            Refresh();
        });
    }

    void Update() override {
        PopupMenuUI::Update();
        for (int i = 0; i < OpenSlots() && i < RowsOf("Own/Slot").Count(); i++)
            if (!IsPerk(Me().GetPerkAtIndex(i))) PulsePlus(*RowsOf("Own/Slot")[i]);
    }

    void GoBack() {
        flight.Drop();
        selectedPerk = PerksType::NONE;
        selectedBottomSlot = -1;
        ControllerHelper::rootUI->SwapToMenu(Screen::PerksUI, Screen::PlayerInfoUI);
    }

    PerksType selectedPerk = PerksType::NONE;
    std::array<PerksType, slotCount> shown{};
    Tween flight;
    int flyingTo = -1;  // the slot that seems empty until its perk has arrived
};
const ScreenMaker<PerksUI> ENTRY{Screen::PerksUI};

// --- What the server says

void HandlePerk(const BSONObject& message, bool activate) {
    const std::string id = Id(message);
    if (IsLocal(id) && !LoadingScreenController::IsFullScreen()) LoadingScreenController::HideLoading();
    const auto perk = PerksType(message["PfeT"].int32Value());
    activate = Get(message, "BewF", activate);
    if (!IsPerk(perk)) return LogError("{} tried to set perk {} to {}", id, int(perk), activate);
    if (!IsLocal(id)) return NetworkPlayers::ActivateOrDeactivatePerk(id, perk, activate);
    if (Get(message, NetStrings::Success, false)) {
        const int slot = Get(message, NetStrings::IndexKey, -1);
        Me().ActivatePerk(perk, activate, slot);
        MetriskAnalytics::TrackPlayerPerks(activate ? "add" : "remove", slot,
                                           PerkData::GetMaxPerkSlotsForLevel(Me().xpLevel), perk);
    } else {
        LogError("Server refused to activate perk {}", NameOf(perk));
    }
    if (Player* avatar = Controller().player) avatar->HandlePerks();
}
void HandlePerkActivated(const BSONObject& message) { HandlePerk(message, true); }
void HandlePerkRemoved(const BSONObject& message) {
    if (IsLocal(Id(message)) && Get(message, NetStrings::Success, false) && !Me().HasFreePerkRemoval())
        Me().UseRediDoresIfPossible(PerkData::GetPerkUnlockRediDorePrice());
    HandlePerk(message, false);
}
const MessageTable ENTRY{{"ADP", Needs::World, HandlePerkActivated}, {"DPerk", Needs::World, HandlePerkRemoved}};
}  // namespace

void ChoosePerks(int slot) {
    PerksUI::selectedBottomSlot = slot;
    ControllerHelper::rootUI->SwapToMenu(Screen::PlayerInfoUI, Screen::PerksUI);
}
void People::RefreshPerks() {
    if (PerksUI::instance) PerksUI::instance->ShowNews();
}
