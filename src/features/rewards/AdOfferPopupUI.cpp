// A television asks whether the player wants to watch a video.
#include "client/ui/popups/QueuedPopupUI.h"
#include "features/rewards/Rewards.h"
#include "model/config/text/TextManager.h"

namespace {
class AdOffer : public QueuedPopupUI<RewardOffer> {
public:
    void FindOwnComponents() override {
        OnPress("PositiveButton", &AdOffer::Accept);
        OnPress("ActionButton", &AdOffer::Accept);
        OnPress("NegativeButton", &AdOffer::Refuse);
    }
    void DoVisualRefresh() override {
        QueuedPopupUI::DoVisualRefresh();
        const auto orElse = [](const std::string& text, const char* key) { return text.empty() ? Text(key) : text; };
        SetLabel("HeaderText", orElse(request->topic, "WATCH_AD"));
        ShowIfAny("DescriptionText", request->description);
        FindGameObject("Picture")->SetActive(request->reward == RewardClaimType::Gems);
        const std::string yes = orElse(request->positiveText, "OK");
        SetLabel("PositiveButton/PositiveText", yes)->node->Parent()->SetActive(HasTwoAnswers());
        SetLabel("NegativeButton/NegativeText", orElse(request->negativeText, "CANCEL"))
            ->node->Parent()
            ->SetActive(HasTwoAnswers());
        SetLabel("ActionButton/ActionText", yes)->node->Parent()->SetActive(!HasTwoAnswers());
    }
    void HardwareBackButtonPressed() override {
        Press([this] { HasTwoAnswers() ? Refuse() : Accept(); });
    }

private:
    bool HasTwoAnswers() const { return request->mode == PopupMode::OkAndCancel; }
    void Accept() { Answer(request->positiveAction); }
    void Refuse() { Answer(request->negativeAction); }
};
const ScreenMaker<AdOffer> ENTRY{Screen::AdOfferPopupUI};
}  // namespace

void AdOfferPopupUI::Show(RewardOffer offer) { AdOffer::Queue(Screen::AdOfferPopupUI, std::move(offer)); }
