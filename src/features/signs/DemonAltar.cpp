// Only tells that the altar has a secret.
#include "client/ui/framework/PopupMenuUI.h"
#include "model/config/text/TextManager.h"

namespace {
class ItemDemonAltarUI : public PopupMenuUI {
    void FindOwnComponents() override { OnPress("PositiveButton", &ItemDemonAltarUI::Close); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        const std::string name = TextManager::GetBlockTypeName(BlockType::DemonAltar);
        SetLabel("HeaderText", name);
        SetLabel("BodyText", "Mystical " + name + ". One day it will do something...");
    }
};
const ScreenMaker<ItemDemonAltarUI> ENTRY{Screen::ItemDemonAltarUI};
}  // namespace
