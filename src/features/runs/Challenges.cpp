#include "features/runs/Challenges.h"

#include "client/ui/framework/Rows.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/ui/widgets/ResultsUI.h"
#include "engine/ui/Image.h"
#include "features/runs/Runs.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"

namespace {
class ChallengeResultsScreen : public ResultsUI {
public:
    void DoVisualRefresh() override {
        ResultsUI::DoVisualRefresh();
        const ChallengeResults& shown = shownChallenge;
        const bool failure = Runs::LastEnd().failure;
        const int percentage = std::min(shown.percentage, 100);
        const auto thousands = [](int amount) { return TextManager::SeparateThousandsWithSpaces(amount); };
        ShowTitle(shown.title, failure ? Outcome::Failure : Outcome::Success);
        FindComponent<Progressbar>("Middle/Progress")->SetProgress(float(percentage) / 100);
        SetLabel("Middle/Progress/Text", std::to_string(percentage) + "%");
        SetLabel("Middle/Title", Text("COMPLETED_PROGRESS") + ":");
        FindGameObject("Middle/Fail")->SetActive(failure);
        FindGameObject("Middle/Prizes")->SetActive(!failure);
        if (failure) {
            SetLabel("Middle/Fail/Left/Text", shown.leftText);
            SetLabel("Middle/Fail/Right/Text", shown.rightText);
            FindComponent<Image>("Middle/Fail/Host")->SetSprite(shown.host);
        } else {
            ShowPrizes("Middle/Prizes/Prize", shown.prizes);
        }
        const bool hasBonus = !failure && percentage == 100;
        SetLabel("Middle/Bonus", Text("EXIT_BONUS_X", {thousands(shown.exitExperience) + " XP"}))
            ->node->SetActive(hasBonus);
        FindGameObject("Middle/Info")->SetActive(!shown.extraInfo.empty());
        SetLabel("Middle/Info/Left", shown.extraInfo);
        SetLabel("Middle/Info/Right", Text("XP_GAINED") + ": <#72D3EB>" + thousands(shown.experience) + "</color>");
    }
};
const ScreenMaker<ChallengeResultsScreen> ENTRY{Screen::ChallengeResultsUI};
}  // namespace
