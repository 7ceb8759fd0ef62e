#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/TypeOut.h"
#include "features/characters/Characters.h"

void TalkingUI::FindOwnComponents() { OnPress("Talk/Bubble", &TalkingUI::ShowNextPage); }

CharacterBody* TalkingUI::Speaker() const {
    return FindComponent<Figure>("Talk/Figure")->Stage()->GetOrAddComponent<CharacterBody>();
}
void TalkingUI::Wear(const Sprite* card) { Speaker()->Wear(card); }

void TalkingUI::Say(std::vector<std::string> newPages, CharacterBody::Pose how, CharacterBody::Pose then) {
    pages = std::move(newPages);
    page = 0;
    pose = how;
    poseAfter = then;
    ShowPage();
}
void TalkingUI::ShowPage() {
    TypeOut(FindComponent<Label>("Talk/Bubble/Text"), page < pages.size() ? pages[page] : "");
    Speaker()->Do(pose);
    PageShown();
}
void TalkingUI::ShowNextPage() {
    auto* text = FindComponent<Label>("Talk/Bubble/Text");
    if (IsTypingOut(text)) return ShowRest(text);
    if (IsLastPage()) return;
    page++;
    ShowPage();
}
void TalkingUI::Update() {
    PopupMenuUI::Update();
    if (tweenState == MenuTweenState::Visible && !IsTypingOut(FindComponent<Label>("Talk/Bubble/Text")))
        Speaker()->Do(poseAfter);
}
