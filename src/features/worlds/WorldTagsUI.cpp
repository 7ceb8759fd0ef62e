// The choice of a tag that says what a world is for.
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/options/OptionsMenuUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "model/config/text/ValueNames.h"
#include "model/requests/WorldListRequests.h"

namespace {
class WorldTagsUI : public PopupMenuUI {
public:
    void FindOwnComponents() override { OnPress("NegativeButton", &WorldTagsUI::Close); }
    int GetBlackVeilLayer() const override { return 1; }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        // The tags after Fishing are given by the server.
        RowsOf("Tags/TagButton").Show(int(WorldTag::Fishing) + 1, [this](Node& row, int i) {
            const auto tag = WorldTag(i);
            FindComponent<Image>(&row, "Icon")->sprite = UISpriteStorage::GetTagSprite(tag);
            FindComponent<Label>(&row, "TagText")->SetText(TextManager::GetWorldTagName(tag));
            Rows::OnPress(row, "", [this, tag] {
                OutgoingMessages::SendNewWorldTagMessage(tag);
                Close();
            });
        });
    }
    void OnMisclick() override {}

private:
    void HideCompleted() override {  // the answer may have arrived while it was closing
        PopupMenuUI::HideCompleted();
        if (auto* options = ControllerHelper::rootUI->GetUIElementOfType<OptionsMenuUI>()) options->UpdateWorldTag();
    }
};
const ScreenMaker<WorldTagsUI> ENTRY{Screen::WorldTagsUI};
}  // namespace
