// The evolverator turns a fully grown familiar into something grander. Until then the familiar waits inside, visible
// only as a shadow.
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/TimedMachineUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "client/ui/widgets/TopLevelSlotWithProgress.h"
#include "client/view/GenericStorage.h"
#include "engine/scene/Clock.h"
#include "features/familiars/Stage.h"
#include "features/shop/Shop.h"
#include "model/config/Limits.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/Familiars.h"
#include "model/items/Machines.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/NetStrings.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
class FAMEvolveratorUI : public TimedMachineUI {
public:
    void ShowMachine() override {
        ShowWork("EVOLUTION_IN_PROGRESS", "EVOLUTION_COMPLETE");
        FindFamiliars();
        ShowFamiliars();
        ShowChosen();
    }

private:
    struct Familiar {
        BlockType kind = BlockType::None;
        bool isInside = false;  // otherwise the player has it; there may be one of each
        bool operator==(const Familiar&) const = default;
    };
    std::vector<Familiar> familiars;
    Familiar chosen;

    void FindOwnComponents() override {
        OnPress("NegativeButton", &FAMEvolveratorUI::Close);
        OnPress("None/Shop", [] { Shop::Open("Familiars"); });
        OnPress("Body/Work/Finish", [this] { hasFinished ? Collect() : AskToHurry("EVOLVE_IMMEDIATE_GEMS_CONFIRM"); });
    }
    void Show() override {
        AudioManager::Play(SoundType::OpenWrenchMenu, BlockType::FAMEvolverator);
        SetLabel("HeaderText", TextManager::GetBlockTypeName(BlockType::FAMEvolverator));
        if (const MachineData* machine = Machine(); machine && machine->GetIsSomethingIn())
            chosen = {machine->itemInWork, true};
        ShowMachine();
        const auto place = std::ranges::find(familiars, chosen) - familiars.begin();
        FindComponent<ScrollView>("Familiars")->ScrollTo(RowsOf("Familiars/Familiar")[int(place)]->rectangle);
    }
    void Update() override {
        TimedMachineUI::Update();
        if (isAtWork && opening) ShowProgressOfFamiliar();
    }

    // The one inside comes first. Empty places fill the row.
    void FindFamiliars() {
        constexpr std::size_t places = 10;
        familiars.clear();
        if (const MachineData* machine = Machine(); isAtWork) familiars.push_back({machine->itemInWork, true});
        for (const InventoryKey key : Me().GetInventoryAsOrderedByInventoryItemType())
            if (key.itemType == InventoryItemType::Familiar && Me().GetFamiliarData(key.blockType))
                familiars.push_back({key.blockType, false});
        if (!std::ranges::count(familiars, chosen)) chosen = familiars.empty() ? Familiar{} : familiars.front();
        familiars.resize(std::max(places, familiars.size()));
    }
    static bool IsReady(const Familiar& familiar) {
        const FamiliarInventoryData* record = familiar.isInside ? nullptr : Me().GetFamiliarData(familiar.kind);
        const FamiliarData* kind = Familiars::GetFamiliarData(familiar.kind);
        return record && kind && kind->CanBeEvolved() && record->level >= ConfigData::familiarMaxLevel;
    }

    // --- What it shows
    void ShowFamiliars() {
        constexpr SlotScales size{64, 150};
        RowsOf("Familiars/Familiar").Show(int(familiars.size()), [this, size](Node& row, int i) {
            const Familiar familiar = familiars[std::size_t(i)];
            const bool isThere = familiar.kind != BlockType::None;
            row.GetComponent<TopLevelSlotWithProgress>()->UpdateItem(size, InventoryKey(familiar.kind),
                                                                     IsReady(familiar));
            FindComponent<Image>(&row, "Item/Sprite")->color = familiar.isInside ? Color::black : Color::white;
            FindGameObject(&row, "Item/Selected")->SetActive(isThere && familiar == chosen);
            if (!isThere) return;
            FindComponent<GenericUIItemSlot>(&row, "Item")->tapped.Add(this, [this, familiar] {
                Press([this, familiar] {
                    chosen = familiar;
                    ShowMachine();
                });
            });
        });
        ShowProgressOfFamiliar();
    }
    void ShowProgressOfFamiliar() {
        ShowProgressIn(RowsOf("Familiars/Familiar"), [this](int i) { return familiars[std::size_t(i)].isInside; });
    }

    void ShowChosen() {
        const FamiliarData* kind = Familiars::GetFamiliarData(chosen.kind);
        FindGameObject("None")->SetActive(!kind);
        FindGameObject("Body")->SetActive(kind != nullptr);
        if (!kind) return;
        FindGameObject("Body/Work")->SetActive(chosen.isInside);
        FindGameObject("Body/Forms")->SetActive(!chosen.isInside);
        const std::string name = TextManager::GetBlockTypeName(chosen.kind);
        SetLabel("Body/Stage/Name", name);
        auto* figure = FindComponent<Figure>("Body/Stage/Familiar");
        ShowFamiliarOn(*figure, chosen.kind);
        figure->color = chosen.isInside ? Color::black : Color::white;
        FindGameObject("Body/Stage/Light")->SetActive(chosen.isInside);

        const bool isReady = IsReady(chosen);
        FindGameObject("Body/Stage/Plus")->SetActive(isReady);
        SetLabel("Body/Stage/Hint",
                 !chosen.isInside && !isReady && kind->CanBeEvolved()
                     ? Exclaimed(Text("LEVEL_X_REQUIRED", {std::to_string(ConfigData::familiarMaxLevel)}))
                     : "");
        if (!chosen.isInside) ShowForms(*kind, name, isReady);
    }

    // Forms that aren't released yet aren't shown.
    void ShowForms(const FamiliarData& kind, const std::string& name, bool isReady) {
        std::vector<const FamiliarData*> forms;
        for (const InventoryKey key : kind.GetEvolvesIntoAsInventoryKeys())
            if (const FamiliarData* form = Familiars::GetFamiliarData(key.blockType)) forms.push_back(form);
        SetLabel("Body/Forms/Title", forms.empty()       ? Text("EVOLUTION_STEPS_UNAVAILABLE")
                                     : forms.size() == 2 ? Text("CHOOSE_EVOLVE_FAMILIAR", {name})
                                                         : Text("X_EVOLUTION", {name}));
        RowsOf("Body/Forms/All/Form").Show(int(forms.size()), [&, this](Node& row, int i) {
            const FamiliarData* form = forms[std::size_t(i)];
            const InventoryKey key(form->familiarBlockType);
            auto* slot = FindComponent<GenericUIItemSlot>(&row, "Item");
            slot->Show(key);
            slot->tapped.Add(this, [this, slot, key] {
                Press([=] { ShowOverUI::Show(slot->node->rectangle->OnScreen().Center(), key); });
            });
            FindComponent<Label>(&row, "Name")->SetText(TextManager::GetBlockTypeName(key.blockType));
            FindComponent<Label>(&row, "Time")
                ->SetText(TextManager::ParseTimespan(TimeSpan::FromHours(form->evolveTimeInHours)));
            FindComponent<Label>(&row, "Evolve/Price")->SetText(Gems(form->evolvePrice));
            Button* evolve = Rows::OnPress(row, "Evolve", [this, form] { Evolve(*form); });
            evolve->interactable = isReady;
            evolve->GetComponent<Image>()->sprite = UISpriteStorage::GetGenericButtonSprite(
                isReady ? ButtonSprites::GreenButton : ButtonSprites::InactiveButtonFloat);
        });
    }

    // --- What the player does
    void Evolve(const FamiliarData& form) {
        const MachineData* machine = Machine();
        if (!machine) return;
        if (isAtWork)
            return TellThatItIsBusy({"ALREADY_EVOLVING", "ONLY_ONE_EVOLUTION", "FINISH_PREVIOUS_EVOLUTION_WITH_GEMS",
                                     "EVOLUTION_COMPLETE", "ONLY_ONE_AT_A_TIME_EVOLVE", HurryRequest()});
        const BlockType before = chosen.kind, after = form.familiarBlockType;
        Make({.price = form.evolvePrice,
              .tooDear = Text("NOT_ENOUGH_GEMS_EVOLVE", {InColor(after)}),
              .topic = "CONFIRM_PRODUCTION",
              .body = Text("EVOLVE_GEMS_CONFIRM", {Gems(form.evolvePrice), InColor(after)}),
              .yes = "EVOLVE",
              .no = "CANCEL",
              .wait = "PRODUCING",
              .request = [p = opening->mapPoint, before, after] {
                  const WorldItem item = CurrentWorld().GetWorldItemData(p);
                  const InventoryKey own(before);
                  if (item)
                      OutgoingMessages::SendStartFamiliarEvolveMessage(p, *item, own, Me().GetInventoryData(own),
                                                                       InventoryKey(after));
              }});
    }
    void Collect() {
        const MachineData* machine = Machine();
        if (!machine || !FindsRoom(InventoryKey(machine->itemInWork))) return;
        Wait("COLLECTING");
        OutgoingMessages::SendCollectFamiliarFromEvolveratorMessage(opening->mapPoint, *machine,
                                                                    InventoryKey(machine->itemInWork));
    }
};
const ScreenMaker<FAMEvolveratorUI> ENTRY{Screen::FAMEvolveratorUI};

// --- The machine opens, and shows the new familiar.

BlockType newcomer = BlockType::None;

class EvolveratorClaimPopupUI : public PopupMenuUI {
    static constexpr float closedSeconds = 0.35f;
    float untilOpen = 0;
    bool isOpen = false;

    int GetBlackVeilLayer() const override { return 1; }
    void FindOwnComponents() override { OnPress("PositiveButton", &EvolveratorClaimPopupUI::Close); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        AudioManager::Play(SoundType::ClaimPrizeShow);
        SetLabel("Name", "");
        untilOpen = closedSeconds;
        ShowDoor(false);
    }
    void ShowDoor(bool isOpenNow) {
        isOpen = isOpenNow;
        GenericStorage* storage = ControllerHelper::genericStorage;
        constexpr BlockType machine = BlockType::FAMEvolverator;
        FindComponent<Image>("Machine")->sprite = !storage ? nullptr
                                                  : isOpen ? storage->GetBlockAnotherStateSprite(machine)
                                                           : storage->GetBlockSprite(machine);
        FindGameObject("Machine/Familiar")->SetActive(isOpen);
    }
    void Update() override {
        PopupMenuUI::Update();
        if (isOpen || tweenState != MenuTweenState::Visible || (untilOpen -= Clock::unscaledDeltaTime) > 0) return;
        ShowDoor(true);
        auto* figure = FindComponent<Figure>("Machine/Familiar");
        ShowFamiliarOn(*figure, newcomer);
        PlayFamiliarOn(*figure, FamiliarAnimationNames::Expression);
        SetLabel("Name", TextManager::GetBlockTypeName(newcomer));
        ScreenParticles::Play(FindGameObject("Machine"), "PrizeClaimed");
    }
};
const ScreenMaker<EvolveratorClaimPopupUI> claims{Screen::EvolveratorClaimPopupUI};

// --- The server's answers

void HandleStarted(const BSONObject& message) {
    if (!TimedMachineUI::HasSucceeded(message)) return;
    const InventoryKey familiar = Item(message);
    const int price = TimedMachineUI::TakeGems(message);
    HandOver(familiar, 1);
    MetriskAnalytics::TrackInAppPurchase(NameOf(familiar.blockType), "famEvolveStart", 1, price, "Gem");
    MetriskAnalytics::TrackFAMEvolve("start", familiar.blockType, price);
    TimedMachineUI::Refresh(Screen::FAMEvolveratorUI);
}
void HandleEvolved(const BSONObject& message) {
    if (!TimedMachineUI::HasSucceeded(message)) return;
    const InventoryKey familiar = Item(message);
    const InventoryRecord record = RecordIfAny(message);
    if (!record) return LogError("the evolved familiar's record is missing");
    Me().AddItemToInventory(familiar, 1, record);
    TimedMachineUI::Refresh(Screen::FAMEvolveratorUI);
    newcomer = familiar.blockType;
    if (RootUI* screens = ControllerHelper::rootUI) screens->Open(Screen::EvolveratorClaimPopupUI);
}
const MessageTable ENTRY{{"StartEvolveFamiliar", Needs::World, HandleStarted},
                         {"CollectFamiliarFromEvolverator", Needs::World, HandleEvolved}};
}  // namespace
