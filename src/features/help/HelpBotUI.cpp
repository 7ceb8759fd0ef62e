// The help robot: it greets, and lists all that the game explains.
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/Rows.h"
#include "client/view/GenericStorage.h"
#include "engine/ui/Image.h"
#include "features/characters/Characters.h"
#include "features/help/Help.h"
#include "model/config/text/HelpTopics.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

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
