// The colour mixer makes blocks of one colour, for gems and time. It goes on while the screen is closed: its state is
// in the machine's data, which is updated by each of the server's answers.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/TimedMachineUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/IngredientFlight.h"
#include "client/view/GenericStorage.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "features/rewards/Rewards.h"
#include "model/config/Economy.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/TextManager.h"
#include "model/items/Machines.h"
#include "model/player/PlayerData.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/NetStrings.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
class ColorOMatUI : public TimedMachineUI {
public:
    void ShowMachine() override {
        ShowWork("PRODUCTION_IN_PROGRESS", "PRODUCTION_COMPLETE");
        if (const IColorOMat* machine = Mixer(); isAtWork) {
            chosen = machine->itemInWork;
            amount = machine->itemCount;
        }
        FindGameObject("Body/Choice")->SetActive(!isAtWork);
        FindGameObject("Body/Work")->SetActive(isAtWork);
        if (!std::ranges::count(offers, chosen)) GoToTabOf(chosen);
        ShowOffers();
        ShowChosen();
        ShowPaints();
    }

private:
    void FindOwnComponents() override {
        OnPress("NegativeButton", &ColorOMatUI::Close);
        OnPress("Body/Product/Amount", &ColorOMatUI::ChooseAmount);
        OnPress("Body/Product/Buy", &ColorOMatUI::Buy);
        OnPress("Body/Work/Finish", [this] { hasFinished ? Collect() : Hurry(); });
        flight = FindGameObject("Flight")->AddComponent<IngredientFlight>();
        flight->arrived.Add(this, [this] {
            if (!pump.IsRunning())
                pump = Tweens::Scale(FindGameObject("Body/Product/Item"), {1.05f, 1.05f}, 0.12f).PingPong();
        });
    }
    // Red, green and blue fly into what is being mixed.
    void ShowPaints() {
        using enum BlockType;
        static constexpr std::pair<const char*, BlockType> kinds[] = {
            {"Red", PixelBlockRed}, {"Green", PixelBlockForestGreen}, {"Blue", PixelBlockScienceBlue}};
        const bool isMixing = isAtWork && !hasFinished;
        FindGameObject("Body/Product/Paints")->SetActive(isMixing);
        if (!isMixing) return flight->End();
        GenericStorage* storage = ControllerHelper::genericStorage;
        std::array<Image*, 3> paints{};
        for (std::size_t i = 0; i < paints.size(); i++) {
            paints[i] = FindComponent<Image>(std::string("Body/Product/Paints/") + kinds[i].first);
            paints[i]->sprite = storage ? storage->GetSpriteForUI(InventoryKey(kinds[i].second)) : nullptr;
        }
        flight->BeginPaints(paints, FindGameObject("Body/Product/Item"), ConfigData::GetBlockParticleColor(chosen));
    }
    const IColorOMat* Mixer() const { return dynamic_cast<const IColorOMat*>(Machine()); }

    void Show() override {
        AudioManager::Play(SoundType::OpenWrenchMenu, BlockType::ColorOMat);
        SetLabel("HeaderText", TextManager::GetBlockTypeName(BlockType::ColorOMat));
        chosen = BlockType::None;
        OnTab({std::begin(tabs), std::end(tabs)}, [this](int tab) {
            if (chosen != BlockType::None && OffersOf(tab) == offers) return;  // already open
            offers = OffersOf(tab);
            amount = 1;  // or thirty bricks become thirty platforms, at five times the price
            Choose(offers.empty() ? BlockType::None : offers.front());
            FindComponent<ScrollView>("Body/Choice/Colors")->ShowTop();
            PulseFrame();
        });
        ShowMachine();
    }

    static std::vector<BlockType> OffersOf(int tab) {
        return tab == 0   ? ConfigData::GetColorOMatBlocks()
               : tab == 1 ? ConfigData::GetColorOMatBlockBackgrounds()
                          : ConfigData::GetColorOMatBlockPlatforms();
    }
    // What was mixed may be on another tab than the one that the player was looking at.
    void GoToTabOf(BlockType type) {
        for (int tab = 0; tab < int(std::size(tabs)); tab++) {
            const std::vector<BlockType> here = OffersOf(tab);
            const bool isIt = std::ranges::count(here, type) > 0;
            FindComponent<Image>(tabs[tab])->SetSprite(isIt ? "ui/tab-chosen" : "ui/tab");
            if (isIt) offers = here;
        }
    }
    void Choose(BlockType type) {
        chosen = type;
        amount = std::clamp(amount, 1, std::max(1, int(ConfigData::GetMaxItemsPerSlot(InventoryKey(type)))));
        ShowOffers();
        ShowChosen();
    }
    void ShowOffers() {
        RowsOf("Body/Choice/Colors/Color").Show(int(offers.size()), [this](Node& row, int i) {
            const BlockType offer = offers[std::size_t(i)];
            auto* slot = row.GetComponent<GenericUIItemSlot>();
            slot->Show(InventoryKey(offer));
            slot->tapped.Add(this, [this, offer] { Press([this, offer] { Choose(offer); }); });
            FindGameObject(&row, "Selected")->SetActive(offer == chosen);
        });
    }
    // Draws attention to the first one, which is selected.
    void PulseFrame() {
        highlight.FinishNow();
        if (Node* first = RowsOf("Body/Choice/Colors/Color")[0])
            highlight =
                Tweens::Scale(FindGameObject(first, "Selected"), {0.8f, 0.8f}, 0.15f).With(Ease::ExpoOut).PingPong();
    }
    void ShowChosen() {
        FindComponent<GenericUIItemSlot>("Body/Product/Item")->Show(InventoryKey(chosen));
        SetLabel("Body/Product/Name", TextManager::GetBlockTypeName(chosen));
        SetLabel("Body/Product/Amount/Text", Text("AMOUNT") + ": " + Gems(amount));
        FindComponent<Button>("Body/Product/Amount")->interactable = !isAtWork;
        FindGameObject("Body/Product/Buy")->SetActive(!isAtWork);
        SetLabel("Body/Product/Buy/Price", Gems(ConfigData::GetItemBuyPriceInColorOMat(chosen, amount)));
    }

    void ChooseAmount() {
        const InventoryKey item(chosen);
        AskAmount({.item = item,
                   .most = ConfigData::GetMaxItemsPerSlot(item),
                   .initial = 1,
                   .topic = Text("AMOUNT_TO_CRAFT"),
                   .onYes =
                       [this](int wanted) {
                           amount = wanted;
                           ShowChosen();
                       },
                   .isSplit = false,
                   .bodyFor =
                       [type = chosen](int wanted) {
                           return Text("CRAFTING_PRICE_GEMS",
                                       {Gems(ConfigData::GetItemBuyPriceInColorOMat(type, wanted))});
                       }});
    }
    void Buy() {
        const std::string name = TextManager::GetBlockTypeName(chosen);
        const int price = ConfigData::GetItemBuyPriceInColorOMat(chosen, amount);
        Make({.price = price,
              .tooDear = Text("NOT_ENOUGH_GEMS_TO_CRAFT", {name}),
              .body = Text("PRODUCE_GEMS_CONFIRM", {name, Gems(price)}),
              .yes = "PRODUCE",
              .wait = "PRODUCING",
              .request = [p = opening->mapPoint, type = chosen, count = amount] {
                  OutgoingMessages::SendCraftColorOMatBlocksMessage(p, type, count);
              }});
    }
    void Hurry() {
        const MachineData* machine = Machine();
        if (!machine) return;
        const std::string name = TextManager::GetBlockTypeName(chosen);
        const int price = machine->GetHurryPrice();
        Make({.price = price,
              .tooDear = Text("NOT_ENOUGH_GEMS_TO_CRAFT", {name}),
              .body = Text("PRODUCE_IMMEDIATE_GEMS_CONFIRM", {name, Gems(price)}),
              .request = [p = opening->mapPoint] { OutgoingMessages::SendSkipColorOMatWaitingTimeMessage(p); }});
    }
    void Collect() {
        if (!FindsRoom(InventoryKey(chosen), amount)) return;
        Wait("PRODUCING");
        OutgoingMessages::SendCollectColorOMatBlocks(opening->mapPoint);
    }

    static constexpr const char* tabs[] = {"Body/Choice/Tabs/Blocks", "Body/Choice/Tabs/Backgrounds",
                                           "Body/Choice/Tabs/Platforms"};
    std::vector<BlockType> offers;
    BlockType chosen = BlockType::None;
    int amount = 1;
    Ref<IngredientFlight> flight;
    Tween pump, highlight;
};
const ScreenMaker<ColorOMatUI> ENTRY{Screen::ColorOMatUI};

// --- The server's answers, which also count if the screen has been closed

template <void (*book)(const BSONObject&)>
void HandleMixer(const BSONObject& message) {
    if (!TimedMachineUI::HasSucceeded(message)) return;
    book(message);
    TimedMachineUI::Refresh(Screen::ColorOMatUI);
}
void HaveBegun(const BSONObject& message) {
    const auto* machine = As<IColorOMat>(CurrentWorld().GetWorldItemData(MapPoint(message)));
    const int price = TimedMachineUI::TakeGems(message);
    if (machine)
        NimbusAnalyticsHelper::TrackColorOMatCraft(machine->itemInWork, Get(message, NetStrings::Amount, 0), price);
}
void HaveHurried(const BSONObject& message) {
    const BlockType mixed = Item(message).blockType;
    NimbusAnalyticsHelper::TrackColorOMatSkip(mixed, Get(message, NetStrings::Amount, 0),
                                              TimedMachineUI::TakeGems(message));
}
void GiveBlocks(const BSONObject& message) {
    const InventoryKey item = Item(message);
    Me().AddItemToInventory(item, message[NetStrings::Amount].int32Value());
    GenericClaimPopupUI::Show({.item = item,
                               .topic = Exclaimed(Text("X_PRODUCED", {TextManager::GetBlockTypeName(item.blockType)})),
                               .positiveText = Text("COLLECT"),
                               .hasFanfare = true});
}
const MessageTable ENTRY{{"ColorOCraft", Needs::World, HandleMixer<HaveBegun>},
                         {"ColorOSkip", Needs::World, HandleMixer<HaveHurried>},
                         {"ColorOCollect", Needs::World, HandleMixer<GiveBlocks>}};
}  // namespace
