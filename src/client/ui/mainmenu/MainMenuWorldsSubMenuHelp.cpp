// The menu's help: topics to read, the rules of the game before all.
#include "client/ui/framework/Rows.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "engine/ui/Image.h"
#include "features/help/Help.h"
#include "model/config/text/HelpTopics.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
constexpr Color rulesColor{0.45f, 1, 0.45f};

class HelpPage : public MainMenuSubPage {
public:
    void SetLocalizedTexts() override { SetLabel("Title", Text("MENU_TITLE_HELP")); }
    void DoVisualRefresh() override {
        constexpr int helpVersion = 1;
        MainMenuPage::DoVisualRefresh();
        ShowTopics();
        if (StaticPlayer::IsHelpNotificationRequired())
            StaticPlayer::playerData->UpdateGenericVersion(GenericVersionType::Help, helpVersion);
    }

private:
    void ShowTopics() {
        const auto topics = HelpTopics::All();
        RowsOf("Topics/Topic").Show(int(topics.size()), [&](Node& row, int i) {
            const HelpTopics::HelpTopic& topic = topics[std::size_t(i)];
            FindComponent<Image>(&row, "Image")->SetSprite(topic.picture);
            FindComponent<Label>(&row, "Title")->SetText(HelpTopics::GetTopic(topic));
            Label* description = FindComponent<Label>(&row, "Description");
            description->SetText(HelpTopics::GetBriefText(topic));
            if (HelpTopics::IsGameRules(topic)) {
                row.GetComponent<Image>()->color = rulesColor;
                description->color = Color{0, 0, 0};
            }
            Rows::OnPress(row, "", [topic] { HelpPopupUI::Show(topic); });
        });
    }
};
const ScreenMaker<HelpPage> ENTRY{Screen::MainMenuWorldsSubMenuHelp};
}  // namespace
