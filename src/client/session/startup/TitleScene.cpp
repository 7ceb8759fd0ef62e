// What the title scene shows: the land, the name, the bar and a tip.
#include "base/Numbers.h"
#include "base/Random.h"
#include "client/session/startup/TitleScreenLogic.h"
#include "client/session/startup/Updater.h"
#include "client/ui/mainmenu/PassingLand.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/text/TextManager.h"

namespace {
// The name falls into its place, and then gently moves up and down.
void LetNameFall(Node* logo) {
    constexpr float height = 700, breath = 14;
    Rectangle* rectangle = logo->rectangle;
    const Vector2 place = rectangle->AnchoredPosition();
    rectangle->SetAnchoredPosition(place + Vector2{0, height});
    Tweens::AnchoredPosition(rectangle, place, 0.9f).With(Ease::BackOut).WhenDone(logo, [rectangle, place] {
        Tweens::AnchoredPosition(rectangle, place + Vector2{0, breath}, 2).With(Ease::SineInOut).PingPong(1000);
    });
}

void BuildTitleScene() {
    Node::Create("TitleUpdater")->AddComponent<Updater>();
    Node* eye = Node::Create("Title Main Camera");
    eye->tag = "MainCamera";
    PassingLand::Create(eye, PassingLand::Hour::Day)->groundAt = 0.1f;  // the bar and the tip are in front of soil
    Node* screen = Layouts::Load("TitleScreen", Canvas::Create("TitleCanvas")->node);
    LetNameFall(screen->Find("Logo"));
    Node::Create("TitleScreenLogic")->AddComponent<TitleScreenLogic>();
}
const SceneMaker ENTRY{"TitleScreen", BuildTitleScene};
}  // namespace

void TitleScreenLogic::ShowTip(bool isReturning) {
    tipsText = Scenes::FindByName("TitleCanvas/TitleScreen/Tip")->GetComponent<Label>();
    if (isReturning) return tipsText->SetText(Text("TITLE_CONNECTION_LOST"));
    const auto count = ParseInt32(Text("TITLE_LOADING_TIP_COUNT"));
    const std::string key = "TITLE_LOADING_TIP_" + std::to_string(Random::Range(0, count.value_or(0)));
    tipsText->SetText(count ? Text(key) : "");
}

// The bar jumps to each stage that is reached, and creeps towards the next one in between.
void TitleScreenLogic::ShowProgress() {
    constexpr float fractions[] = {0, 0.05f, 0.15f, 0.35f, 0.7f, 1, 1};
    constexpr float progressBarSpeed = 0.1f;
    const float reached = fractions[int(stage)], next = fractions[int(stage) + 1];
    progress = std::min(std::max(progress, reached) + (next - reached) * progressBarSpeed * Clock::deltaTime, next);
    if (!progressBar)
        progressBar = Scenes::FindByName("TitleCanvas/TitleScreen/ProgressBar/Fill")->GetComponent<Image>();
    progressBar->fillAmount = progress * waitTimeTimer / minWaitTime;
}
