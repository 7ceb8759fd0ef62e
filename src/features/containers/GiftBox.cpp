// A gift box: its owner fills it with one kind of item, and says how many of them each visitor gets.
#include "client/ui/popups/Ask.h"
#include "features/containers/ContainerUI.h"
#include "model/config/rules/Inventory.h"
#include "model/config/text/TextManager.h"
#include "model/requests/ContainerRequests.h"

namespace {
class GiftBoxScreen : public ContainerUI {
    IGiftBox& Box() const { return *Item<IGiftBox>(); }

    bool Exists(const Opening& wanted) const override { return As<IGiftBox>(wanted.item) != nullptr; }
    std::vector<ItemSlot> Slots() const override {
        if (!Box().GetIsSomethingIn()) return {};
        return {{Box().item, std::int16_t(Box().itemAmount), Box().inventoryData}};
    }
    bool Accepts(InventoryKey key) const override { return ConfigData::IsBlockTradeable(key.blockType); }
    void Put(int, const ItemSlot& added) override { Box().AddItemToGiftBox(added.key, added.amount, added.record); }
    void Leave(int, int amount) override {
        Box().itemAmount = amount;
        if (Box().GetTakeAmount() > amount) Box().SetTakeAmount(amount);
        if (amount == 0) Box().RemoveItemFromGiftBox();
    }
    void SendMove() const override {
        OutgoingMessages::SendAdjustGiftBoxAndInventoryMessage(opening->mapPoint, Box(), PlayerTool::WrenchTool);
    }

    void FindOwnComponents() override {
        ContainerUI::FindOwnComponents();
        OnPress("SetAmountButton", &GiftBoxScreen::AskForTakeAmount);
    }
    void Fill() override {
        ContainerUI::Fill();
        const bool isChoice = Box().itemAmount > 1;
        SetLabel("SetAmountLabel", Text("PRIZEBOX_AMOUNT", {std::to_string(isChoice ? Box().GetTakeAmount() : 1)}));
        FindComponent<Button>("SetAmountButton")->interactable = isChoice;
    }
    void AskForTakeAmount() {
        if (!opening) return;
        AskAmount({.most = Box().itemAmount,
                   .initial = Box().GetTakeAmount(),
                   .topic = Text("STACK_SIZE"),
                   .body = Text("PRIZEBOX_AMOUNT_INFO"),
                   .onYes =
                       [this](int amount) {
                           if (!opening) return;
                           Box().SetTakeAmount(amount);
                           OutgoingMessages::SendAdjustGiftBoxTakeAmountMessage(opening->mapPoint, Box(),
                                                                                PlayerTool::WrenchTool);
                           Fill();
                       },
                   .container = opening->item});
    }
};
const ScreenMaker<GiftBoxScreen> ENTRY{Screen::ItemGiftBoxUI};
}  // namespace
