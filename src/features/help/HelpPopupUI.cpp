#include "client/ui/popups/QueuedPopupUI.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "features/help/Help.h"
#include "model/config/text/HelpTopics.h"

namespace {
struct Explanation {
    std::string topic, body, picture;
};

class HelpPopup : public QueuedPopupUI<Explanation> {
public:
    void FindOwnComponents() override { OnPress("NegativeButton", &HelpPopup::Close); }
    void DoVisualRefresh() override {
        QueuedPopupUI::DoVisualRefresh();
        SetLabel("HeaderText", request->topic);
        SetLabel("Description/Text", request->body);
        auto* picture = FindComponent<Image>("Picture");
        picture->node->SetActive(!request->picture.empty());
        if (!request->picture.empty()) picture->SetSprite(request->picture);
        FindComponent<ScrollView>("Description")->ShowTop();
    }
};
const ScreenMaker<HelpPopup> ENTRY{Screen::HelpPopupUI};
}  // namespace

void HelpPopupUI::Show(std::string topic, std::string body, std::string picture) {
    HelpPopup::Queue(Screen::HelpPopupUI, {std::move(topic), std::move(body), std::move(picture)});
}
void HelpPopupUI::Show(std::string_view topic) {
    for (const HelpTopics::HelpTopic& each : HelpTopics::All())
        if (each.topic == topic) return Show(each);
}
void HelpPopupUI::Show(const HelpTopics::HelpTopic& topic) {
    Show(HelpTopics::GetTopic(topic), HelpTopics::GetDescriptionText(topic), topic.picture);
}
