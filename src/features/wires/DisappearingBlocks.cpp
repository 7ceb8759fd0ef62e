#include "client/ui/items/ItemSettingsUI.h"
#include "model/config/text/TextManager.h"
#include "model/items/Doors.h"

namespace {
class ItemDisappearingBlockUI : public ItemSettingsUI {
    std::string Header() const override { return TextManager::GetBlockTypeName(opening->item->blockType); }
    std::string Body() const override { return Text("X_STATE", {Header()}) + ":"; }
    void Fill(Form& form) override {
        auto& block = Edit<IDisappearingBlock>();
        form.Switch("OPEN_STATE", block.isOpen)
            .Says([&block] { return Text(block.isOpen ? "OPEN_STATE" : "CLOSED_STATE"); })
            .Unless([this](const Node& part) { return RefuseIfWired(part); })
            .Switch("TOGGLEABLE_HITTING", block.controlByFist)
            .Says([&block] { return Text(block.controlByFist ? "TOGGLEABLE_HITTING" : "NOT_TOGGLEABLE_HITTING"); });
    }
};
const ScreenMaker<ItemDisappearingBlockUI> ENTRY{Screen::ItemDisappearingBlockUI};
}  // namespace
