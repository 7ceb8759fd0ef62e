// The help robot: it greets, and lists all that the game explains.
#include "config/text/HelpTopics.h"
#include "config/text/ItemTexts.h"
#include "config/text/TextManager.h"
#include "engine/ui/Image.h"
#include "features/characters/Characters.h"
#include "features/help/Help.h"
#include "net/client/ControllerHelper.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/Rows.h"
#include "ui/hud/WorldButtonsUI.h"
#include "world/view/GenericStorage.h"

namespace {
class HelpBotUI : public TalkingUI {
public:
    void FindOwnComponents() override {
        TalkingUI::FindOwnComponents();
        OnPress("NegativeButton", &HelpBotUI::Close);
    }
    void DoVisualRefresh() override;

private:
    void ShowTopics();
    void HideCompleted() override {
        TalkingUI::HideCompleted();
        if (WorldButtonsUI* bubbles = ControllerHelper::worldButtonsUI) bubbles->ForceUpdate();
    }
};
const ScreenMaker<HelpBotUI> ENTRY{Screen::HelpBotUI};

void HelpBotUI::DoVisualRefresh() {
    constexpr int helpVersion = 1;
    TalkingUI::DoVisualRefresh();
    SetLabel("HeaderText", Text("MENU_TITLE_HELP"));
    if (GenericStorage* pictures = ControllerHelper::genericStorage)
        Wear(pictures->GetSpriteForCard(InfoNPCVisualType::HelpBot));
    Say({TextManager::GetDefaultSpeechTextForHelpBot()});
    ShowTopics();
    if (!StaticPlayer::IsHelpNotificationRequired()) return;
    StaticPlayer::playerData->UpdateGenericVersion(GenericVersionType::Help, helpVersion);
    Characters::RefreshNews();
}

void HelpBotUI::ShowTopics() {
    const auto topics = HelpTopics::All();
    RowsOf("Topics/Topic").Show(int(topics.size()), [&](Node& row, int i) {
        const HelpTopics::HelpTopic& topic = topics[std::size_t(i)];
        FindComponent<Image>(&row, "Image")->SetSprite(topic.picture);
        FindComponent<Label>(&row, "Title")->SetText(HelpTopics::GetTopic(topic));
        FindComponent<Label>(&row, "Description")->SetText(HelpTopics::GetBriefText(topic));
        Rows::OnPress(row, "", [&topic] { HelpPopupUI::Show(topic); });
    });
}
}  // namespace
