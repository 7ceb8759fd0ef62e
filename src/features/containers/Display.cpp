// One item on show, with a few words about it.
#include "client/ui/widgets/Form.h"
#include "features/containers/ContainerUI.h"
#include "model/config/Limits.h"
#include "model/config/text/CleanText.h"
#include "model/config/text/TextManager.h"
#include "model/requests/ContainerRequests.h"

namespace {
class ItemDisplayBlockUI : public ContainerUI {
    IDisplay& Display() const { return *Item<IDisplay>(); }

    bool Exists(const Opening& wanted) const override { return As<IDisplay>(wanted.item) != nullptr; }
    std::vector<ItemSlot> Slots() const override {
        if (!Display().GetIsSomethingIn()) return {};
        return {{Display().item, 1, Display().inventoryData}};
    }
    bool TakesStacks() const override { return false; }
    bool Accepts(InventoryKey key) const override { return Display().IsAllowedToStoreItem(key); }
    void Put(int, const ItemSlot& added) override { Display().AddItemToDisplay(added.key, added.record); }
    void Leave(int, int) override { Display().RemoveItemFromDisplay(); }
    void SendMove() const override { OutgoingMessages::SendAdjustDisplayStorageMessage(opening->mapPoint, Display()); }

    void Show() override {
        message = Display().text;
        FindComponent<Form>("Form")
            ->Clear()
            .Message(message, ConfigData::maxCharsPerSign, TextUse::Sign, Text("ENTER_TEXT") + "...")
            .Changed([this] { SendMessage(); });
        ContainerUI::Show();
    }
    void Fill() override {
        ContainerUI::Fill();
        SetLabel("HeaderText", TextManager::GetBlockTypeName(Display().GetIsSomethingIn() ? Display().item.blockType
                                                                                          : opening->item->blockType));
    }
    void OnMisclick() override { HardwareBackButtonPressed(); }  // the text has been sent
    void SendMessage() {
        if (!opening || message == Display().text) return;
        Display().text = message;
        OutgoingMessages::SendModifyDisplayTextMessage(opening->mapPoint, Display());
    }
    std::string message;
};
const ScreenMaker<ItemDisplayBlockUI> ENTRY{Screen::ItemDisplayBlockUI};
}  // namespace
