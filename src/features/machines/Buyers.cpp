// The characters that buy fish and gemstones for gems: some of a kind, or everything at once. Client and server
// calculate the price with the same function.
#include <numeric>

#include "client/audio/AudioManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Selecting.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/ItemStrip.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "client/view/GenericStorage.h"
#include "features/characters/Characters.h"
#include "features/fishing/Fishing.h"
#include "features/machines/StationUI.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Minigames.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/NetStrings.h"

using namespace MessageReading;
using TextManager::SeparateThousandsWithSpaces;

namespace {
// Players without a rod are told where to get one.
std::string WhyThereIsNoFish() {
    return Fishing::HasRod() ? Text("FISHMONGER_NO_FISH")
                             : Text("FISHMONGER_NO_ROD", {TextManager::GetItemPackCategoryTitle("Fishing")});
}

struct Buyer {
    Screen screen;
    InfoNPCVisualType look;
    bool (*buys)(BlockType);
    BlockType all;  // its picture represents everything that the player can sell
    // The keys of their texts.
    const char *name, *nothing, *nothingLong, *wrongAmount, *question, *selling;
    std::string (*nothingSaid)();
    void (*sell)(InventoryKey, std::int16_t);
    void (*sellAll)(const std::vector<InventoryKey>&, const std::vector<std::int32_t>&);
    void (*track)(BlockType, int gems);
};
const Buyer buyers[] = {
    {Screen::FishingRecyclerUI, InfoNPCVisualType::FishMonger, ConfigData::IsFish, BlockType::FishingRecycler,
     "FISHMONGER", "DONT_HAVE_FISH", "SELL_FISH_HERE", "SELECT_FISH_AMOUNT", "SELL_FISH_FOR_GEMS", "SELLING_FISH",
     WhyThereIsNoFish, OutgoingMessages::RecycleFish, OutgoingMessages::RecycleAllFish,
     NimbusAnalyticsHelper::TrackFishingRecycler},
    {Screen::MiningGemstoneRecyclerUI, InfoNPCVisualType::MiningGemStone, ConfigData::IsBlockMiningGemstone,
     BlockType::ConsumableGemPouchBronze, "NPC_HEADER_GemstoneBuyer", "DONT_HAVE_MINING_GEMSTONE",
     "SELL_MINING_GEMSTONE_HERE", "SELECT_MINING_GEMSTONE_AMOUNT", "ARE_YOU_SURE", "SELLING_MINING_GEMSTONE",
     [] { return Text("MINING_RECYCLER_NO_GEMSTONE"); }, OutgoingMessages::RecycleMiningGemstone,
     OutgoingMessages::RecycleAllMiningGemstone, NimbusAnalyticsHelper::TrackMiningRecycler},
};

struct Lot {
    std::vector<InventoryKey> items;
    std::vector<std::int32_t> amounts;

    int Amount() const { return std::accumulate(amounts.begin(), amounts.end(), 0); }
    int Gems() const {
        int gems = 0;
        for (std::size_t i = 0; i < items.size(); i++)
            gems += ConfigData::GetGemsForCatch(items[i].blockType, amounts[i], Me().GetClanMemberLevel());
        return gems;
    }
};

class BuyerUI : public StationUI<TalkingUI> {
public:
    void ShowGoods() {
        auto items = Me().GetInventoryAsOrderedByInventoryItemType();
        std::erase_if(items, [this](InventoryKey key) { return !Own().buys(key.blockType); });
        FindGameObject("Sale")->SetActive(!items.empty());
        FindGameObject("Nothing")->SetActive(items.empty());
        strip->Show(std::move(items));
    }
    void Celebrate() {
        ScreenParticles::Play(FindGameObject("Sale/Slot"), "GemsPaid");
        AudioManager::Play(SoundType::ClaimPrizeShow);
    }

private:
    const Buyer& Own() const { return *std::ranges::find(buyers, screen, &Buyer::screen); }

    void FindOwnComponents() override {
        TalkingUI::FindOwnComponents();
        OnPress("NegativeButton", &BuyerUI::Leave);
        OnClick("Sale/All", [this] {
            strip->AreAllChosen() ? Select(*this, [this] { ShowGoods(); }) : Press([this] { strip->ChooseAll(); });
        });
        OnPress("Sale/Sell", &BuyerUI::Sell);
        FindComponent<GenericUIItemSlot>("Sale/Slot")->tapped.Add(this, [this] { Press([this] { PickAmount(); }); });
        strip = FindComponent<ItemStrip>("Items");
        strip->chosen.Add(this, [this] { Choose(); });
        FollowBag(*this, [this] { FollowGoods(); });
    }
    void SetLocalizedTexts() override {
        SetLabel("HeaderText", Text(Own().name));
        SetLabel("Nothing/Title", Text(Own().nothing));
        SetLabel("Nothing/Info", Text(Own().nothingLong));
    }
    void DoVisualRefresh() override {
        TalkingUI::DoVisualRefresh();
        if (GenericStorage* pictures = ControllerHelper::genericStorage) Wear(pictures->GetSpriteForCard(Own().look));
        ShowGoods();
    }

    // --- What is for sale: all of the chosen kind, unless the player wants to keep some

    void FollowGoods() {
        const Lot before = lot;
        const bool wereAll = strip->AreAllChosen();
        ShowGoods();
        if (wereAll && !strip->Items().empty()) strip->ChooseAll();
        if (wereAll || lot.items != before.items || lot.items.empty()) return;
        lot.amounts.front() = std::min(lot.amounts.front(), before.amounts.front());
        ShowLot();
    }

    void Choose() {
        ShowOverUI::Hide();
        lot = {};
        if (strip->AreAllChosen())  // items without a price here are useful elsewhere
            std::ranges::copy_if(strip->Items(), std::back_inserter(lot.items), [](InventoryKey item) {
                return Lot{{item}, {1}}.Gems() > 0;
            });
        else if (!strip->Chosen().IsNone())
            lot.items = {strip->Chosen()};
        for (const InventoryKey item : lot.items) lot.amounts.push_back(Me().GetCount(item));
        ShowLot();
        if (lot.items.empty()) return Say({Own().nothingSaid()});
        const std::string gems = SeparateThousandsWithSpaces(strip->AreAllChosen() ? lot.Gems() : GemsFor(1));
        Say({strip->AreAllChosen() ? Text("ILL_GIVE_YOU_X_GEMS_FOR_EVERYTHING", {gems})
                                   : Text("ILL_GIVE_YOU_X_GEMS_PER_Y", {gems, NameOfLot()})});
    }
    void ShowLot() {
        auto* slot = FindComponent<GenericUIItemSlot>("Sale/Slot");
        slot->ShowPicture(strip->AreAllChosen() ? InventoryKey(Own().all) : strip->Chosen());
        FindGameObject("Sale/More")->SetActive(CanPickAmount());
        SetLabel("Sale/Name", Text("SELL") + ": " + NameOfLot());
        SetLabel("Sale/Amount", SeparateThousandsWithSpaces(lot.Amount()));
        SetLabel("Sale/Gems", SeparateThousandsWithSpaces(lot.Gems()));
        SetLabel("Sale/All/Text", Text(strip->AreAllChosen() ? "CANCEL" : "SELECT_ALL"));
    }
    std::string NameOfLot() const {
        return strip->AreAllChosen() ? Text("ALL") : TextManager::GetBlockTypeName(strip->Chosen().blockType);
    }
    int GemsFor(int amount) const { return Lot{{strip->Chosen()}, {amount}}.Gems(); }

    bool CanPickAmount() const { return !strip->AreAllChosen() && Me().GetCount(strip->Chosen()) > 1; }
    void PickAmount() {
        if (!CanPickAmount()) return;
        const std::string name = Text(Own().name);
        AskAmount({.item = strip->Chosen(),
                   .least = 0,
                   .most = Me().GetCount(strip->Chosen()),
                   .initial = lot.Amount(),
                   .topic = Text("SELECT_AMOUNT_TO_SELL"),
                   .body = Text("ITEMS_MOVED_FROM_INVENTORY", {name}),
                   .onYes =
                       [this](int amount) {
                           if (!lot.items.empty())  // some may be gone by now
                               lot.amounts.front() = std::min(amount, Me().GetCount(lot.items.front()));
                           ShowLot();
                       },
                   .source = Text("INVENTORY"),
                   .destination = name,
                   .bodyFor =
                       [this](int amount) {
                           return Text("REWARD_X_GEMS",
                                       {"<#67BFEE>" + SeparateThousandsWithSpaces(GemsFor(amount)) + "</color>"});
                       }});
    }

    // --- The sale. The inventory changes when the server agrees

    void Sell() {
        ShowOverUI::Hide();
        if (lot.Amount() < 1)
            return Ask({.topic = Text(Own().wrongAmount),
                        .body = Text("INVALID_AMOUNT"),
                        .yes = Text("OKAY"),
                        .mode = PopupMode::JustAction,
                        .analyticsKey = Own().wrongAmount});
        const std::string gems = "<#67BFEE>" + SeparateThousandsWithSpaces(lot.Gems()) + "</color>";
        Ask({.topic = Text(Own().question),
             .body = Text("ARE_YOU_SURE_YOU_WANT_TO_SELL_X", {NameOfLot()}) + "\n" + Text("REWARD_X_GEMS", {gems}),
             .yes = Text("CONFIRM"),
             .no = Text("CANCEL"),
             .pays = true,
             .onYes = [buyer = &Own(), sold = lot, isAll = strip->AreAllChosen()] {
                 LoadingScreenController::ShowLoading(Text(buyer->selling), {.fullScreen = false});
                 isAll ? buyer->sellAll(sold.items, sold.amounts)
                       : buyer->sell(sold.items.front(), std::int16_t(sold.amounts.front()));
             }});
    }

    Lot lot;
};
const ScreenMaker<BuyerUI> fishmonger{Screen::FishingRecyclerUI}, gemstoneBuyer{Screen::MiningGemstoneRecyclerUI};
const BlockButton ENTRY{{BlockType::FishingRecycler}, {.picture = "Machine", .screen = Screen::FishingRecyclerUI}};

// The answer also counts if the screen has been closed.
void HandleSale(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    const bool isSold = Get(message, NetStrings::Success, false);
    if (isSold) {
        Lot sold;
        if (message.ContainsKey(NetStrings::ItemIdList)) {
            for (const int item : message[NetStrings::ItemIdList].int32ListValue())
                sold.items.push_back(InventoryKey::IntToInventoryKey(item));
            sold.amounts = message[NetStrings::Amount].int32ListValue();
        } else {
            sold = {{InventoryKey(Block(message, NetStrings::BlockType))}, {message[NetStrings::Amount].int32Value()}};
        }
        if (sold.items.size() != sold.amounts.size()) throw BSONError("items and amounts differ in number");
        for (std::size_t i = 0; i < sold.items.size(); i++) {
            const InventoryKey item = sold.items[i];
            Me().RemoveItemsFromInventory(item, sold.amounts[i]);
            const auto buyer =
                std::ranges::find_if(buyers, [&](const Buyer& each) { return each.buys(item.blockType); });
            if (buyer != std::end(buyers)) buyer->track(item.blockType, Lot{{item}, {sold.amounts[i]}}.Gems());
        }
        Me().AddGems(sold.Gems());
    }
    if (!isSold) return;  // the selection stays
    const RootUI* screens = ControllerHelper::rootUI;
    for (const Buyer& buyer : buyers) {
        auto* screen = dynamic_cast<BuyerUI*>(screens ? screens->GetMenufromCache(buyer.screen) : nullptr);
        if (!screen || screen->tweenState == MenuTweenState::Hidden) continue;
        screen->Celebrate();
        screen->ShowGoods();
    }
}
const MessageTable ENTRY{{"RecycleFish", Needs::Nothing, HandleSale},
                         {"RecycleAllFish", Needs::Nothing, HandleSale},
                         {"RecycleMiningGem", Needs::Nothing, HandleSale},
                         {"RecycleAllMiningGem", Needs::Nothing, HandleSale}};
}  // namespace
