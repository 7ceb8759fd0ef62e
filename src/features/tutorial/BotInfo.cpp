#include "features/tutorial/BotInfo.h"

#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/widgets/TypeOut.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "features/tutorial/Guides.h"
#include "features/tutorial/Tutorial.h"

namespace {
constexpr int markCount = 14;
const Color litMark = Color::FromBytes(98, 200, 90);

// The bot speaks at the top of the screen or, where that would cover a title and the first goods, at the bottom.
void PlaceBeside(Screen screen, Rectangle& box) {
    constexpr float fromAbove = 80, fromBelow = 24;
    const bool isBelow = screen == Screen::OptionsMenuUI || screen == Screen::MainMenuShop;
    const Vector2 edge{0.5f, isBelow ? 0.0f : 1.0f};
    if (box.AnchorMin() == edge) return;
    box.SetAnchor(edge);
    box.SetPivot(edge);
    box.SetAnchoredPosition({0, ScreenScale::globalScaleFactorForMenus() * (isBelow ? fromBelow : -fromAbove)});
}

Label* TextOf(const TutorialBotInfoUI* bot) { return BaseMenuUI::FindComponent<Label>(bot->node, "Strip/Text"); }
}  // namespace

TutorialBotInfoUI* TutorialBotInfoUI::Init() {
    Node* box = Layouts::Load("TutorialBotInfoUI", Guides::Pane());
    if (!box) return nullptr;
    const float scale = ScreenScale::globalScaleFactorForMenus();
    box->SetLocalScale({scale, scale});
    box->rectangle->SetAnchoredPosition(box->rectangle->AnchoredPosition() * Vector2{1, scale});
    Node* marks = BaseMenuUI::FindGameObject(box, "Strip/Marks");
    while (marks->ChildCount() < markCount) marks->Child(0)->Copy(marks);
    box->SetActive(false);
    return box->AddComponent<TutorialBotInfoUI>();
}

void TutorialBotInfoUI::Activate(const std::string& text, int progress, bool useNormalHighlightTextColor) {
    const std::string plain = "<color=#4A2A2A>", end = "</color>";
    const std::string marked = useNormalHighlightTextColor ? "<color=#1E8A2E>" : "<color=#C82020>";
    const std::string whileItOpens(node->IsActiveSelf() ? 0 : 8, '|');
    node->SetActive(true);
    Node* marks = BaseMenuUI::FindGameObject(node, "Strip/Marks");
    for (int i = 0; i < std::min(progress, marks->ChildCount()); i++)
        marks->Child(i)->GetComponent<Image>()->color = litMark;
    TypeOut(TextOf(this),
            whileItOpens + plain + ReplaceAll(ReplaceAll(text, "{", end + marked), "}", end + plain) + end, true);
    TextOf(this)->isTouchTarget = false;  // what is behind it can still be touched
    strip.Drop();
    strip = Tweens::Scale(BaseMenuUI::FindGameObject(node, "Strip"), {1, 1}, 0.2f).With(Ease::QuadOut);
}

void TutorialBotInfoUI::Deactivate() {
    if (!node->IsActiveSelf()) return;
    strip.Drop();
    strip = Tweens::Scale(BaseMenuUI::FindGameObject(node, "Strip"), {BaseMenuUI::globalHiddenScale, 1}, 0.2f)
                .WhenDone(this, [this] { node->SetActive(false); });
}

bool TutorialBotInfoUI::IsTypeWriterOn() const { return node->IsActive() && IsTypingOut(TextOf(this)); }
void TutorialBotInfoUI::FullRevealText() {
    if (IsTypeWriterOn()) ShowRest(TextOf(this));
}

void TutorialBotInfoUI::Update() {
    if (const RootUI* root = ControllerHelper::rootUI) PlaceBeside(root->GetTopMostMenuItem(), *node->rectangle);
    constexpr float changesASecond = 12;
    mouth = IsTypeWriterOn() ? mouth + changesASecond * Clock::deltaTime : 0;
    const char* heads[] = {"ui/tutorial/Bot0", "ui/tutorial/Bot1", "ui/tutorial/Bot2"};
    BaseMenuUI::FindComponent<Image>(node, "Bot")->SetSprite(heads[mouth > 0 ? 1 + int(mouth) % 2 : 0]);
}

void Tutorial::SayInMenu(const std::string& text, int progress, bool useNormalHighlightTextColor) {
    static Ref<TutorialBotInfoUI> bot;
    if (!bot) bot = TutorialBotInfoUI::Init();
    if (bot) bot->Activate(text, progress, useNormalHighlightTextColor);
}
