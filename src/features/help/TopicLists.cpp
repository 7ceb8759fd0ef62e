// All topics of the help as a list: at the help robot, which greets the player, and in the main menu.
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/mainmenu/MainMenuPage.h"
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
// After this, the player is no longer pointed to the help.
void ShowTopics(Rows& rows) {
    constexpr int helpVersion = 1;
    const auto topics = HelpTopics::All();
    rows.Show(int(topics.size()), [&](Node& row, int i) {
        const HelpTopics::HelpTopic& topic = topics[std::size_t(i)];
        BaseMenuUI::FindComponent<Image>(&row, "Image")->SetSprite(topic.picture);
        BaseMenuUI::FindComponent<Label>(&row, "Title")->SetText(HelpTopics::GetTopic(topic));
        BaseMenuUI::FindComponent<Label>(&row, "Description")->SetText(HelpTopics::GetBriefText(topic));
        Rows::OnPress(row, "", [&topic] { HelpPopupUI::Show(topic); });
    });
    if (!StaticPlayer::IsHelpNotificationRequired()) return;
    StaticPlayer::playerData->UpdateGenericVersion(GenericVersionType::Help, helpVersion);
    Characters::RefreshNews();
}

class HelpBotUI : public TalkingUI {
    void FindOwnComponents() override {
        TalkingUI::FindOwnComponents();
        OnPress("NegativeButton", &HelpBotUI::Close);
    }
    void DoVisualRefresh() override {
        TalkingUI::DoVisualRefresh();
        SetLabel("HeaderText", Text("MENU_TITLE_HELP"));
        if (GenericStorage* pictures = ControllerHelper::genericStorage)
            Wear(pictures->GetSpriteForCard(InfoNPCVisualType::HelpBot));
        Say({TextManager::GetDefaultSpeechTextForHelpBot()});
        Rows& rows = RowsOf("Topics/Topic");
        ShowTopics(rows);
        for (int i = 0; i < rows.Count(); i++) Rows::Shade(*rows[i], i / 2);  // two per line
    }
};
const ScreenMaker<HelpBotUI> ENTRY{Screen::HelpBotUI};

class HelpPage : public MainMenuSubPage {
    void SetLocalizedTexts() override { SetLabel("Title", Text("MENU_TITLE_HELP")); }
    void DoVisualRefresh() override {
        MainMenuPage::DoVisualRefresh();
        Rows& rows = RowsOf("Topics/Topic");
        ShowTopics(rows);
        const auto rules = std::ranges::find_if(HelpTopics::All(), HelpTopics::IsGameRules);
        Node* row = rows[int(rules - HelpTopics::All().begin())];
        if (!row) return;
        row->GetComponent<Image>()->color = {0.45f, 1, 0.45f};
        FindComponent<Label>(row, "Description")->color = Color::black;
    }
};
const ScreenMaker<HelpPage> ENTRY{Screen::MainMenuWorldsSubMenuHelp};
}  // namespace
