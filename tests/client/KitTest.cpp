// The building blocks of screens, used with a finger: layouts within layouts, rows, switches, choices, tabs, slots,
// forms.
#include <gmock/gmock.h>

#include "client/ui/framework/Rows.h"
#include "client/ui/widgets/DropDown.h"
#include "client/ui/widgets/Form.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/TypeOut.h"
#include "engine/Engine.h"
#include "engine/device/Input.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "model/config/text/TextManager.h"
#include "tests/support/Items.h"

namespace {
class Kit : public testing::Test {
protected:
    ~Kit() override {
        Scenes::EndAll();
        Input::Clear();
    }
    BaseMenuUI& Show(const std::string& layout) {
        auto* menu = Layouts::Parse(layout, "Trial", canvas)->AddComponent<BaseMenuUI>();
        menu->tweenState = MenuTweenState::Visible;
        Run(0.05f);
        return *menu;
    }
    static void Run(float seconds) {
        for (float time = 0; time < seconds; time += 0.02f) Engine::RunFrame(0.02f);
    }
    static void Tap(const Node* piece, float seconds = 0.04f) {
        const Vector2 place = piece->rectangle->OnScreen().Center();
        Input::PutTouch(0, Input::Phase::Began, place);
        Run(seconds);
        Input::PutTouch(0, Input::Phase::Ended, place);
        Run(0.06f);
    }
    static std::string TextOf(const Node* piece, const char* path) {
        return piece->Find(path)->GetComponent<Label>()->Text();
    }

    Node* canvas = Canvas::Create("Canvas")->node;
};
}  // namespace

TEST_F(Kit, ALayoutCanChangeTheLayoutThatItUses) {
    const BaseMenuUI& popup = Show(
        "Trial | use PopupFrame\n"
        "  HeaderText | text 64 | key SHOP\n"
        "  PositiveButton\n"
        "    PositiveText | says Go\n"
        "  NegativeButton | off\n"
        "  Body | box 0 0 100 200\n");
    const Node* frame = popup.node;
    EXPECT_EQ(std::count_if(frame->Children().begin(), frame->Children().end(),
                            [](const auto& child) { return child->name == "HeaderText"; }),
              1);
    const auto* header = frame->Find("HeaderText")->GetComponent<Label>();
    EXPECT_EQ(header->Text(), Text("SHOP"));
    EXPECT_EQ(header->FontSize(), 64);
    EXPECT_GT(header->Style().outline.a, 0) << "unchanged, as it isn't mentioned";
    EXPECT_EQ(TextOf(frame, "PositiveButton/PositiveText"), "Go");
    EXPECT_FALSE(frame->Find("NegativeButton")->IsActive());
    EXPECT_EQ(frame->rectangle->Height(), 110 + 200 + 220);
}

TEST_F(Kit, RowsAreReusedWithoutTheirOldListeners) {
    BaseMenuUI& screen = Show(
        "Trial | fill\n"
        "  List | box 0 0 400 200 | scroll | column 10 | scrollbar\n"
        "    Row | box 0 0 100 80 | image plain\n"
        "      Name | box 0 0 100 30 | text 20\n"
        "      Go | box 120 0 60 60 | image plain | button\n");
    Rows& rows = screen.RowsOf("List/Row");
    const Node* ring = screen.FindGameObject("List/Ring");
    EXPECT_TRUE(ring->IsActive());

    std::string pressed;
    const auto fill = [&](const char* names) {
        rows.Show(int(std::strlen(names)), [&, names](Node& row, int i) {
            row.Find("Name")->GetComponent<Label>()->SetText(std::string(1, names[i]));
            Rows::OnPress(row, "Go", [&, names, i] { pressed += names[i]; });
        });
        Run(0.05f);
    };
    fill("abcdefgh");
    EXPECT_FALSE(ring->IsActive());
    auto* view = screen.FindComponent<ScrollView>("List");
    EXPECT_EQ(view->content->Height(), 8 * 80 + 7 * 10);
    view->SetNormalizedPosition({0, 0});
    fill("ABCDEFGH");
    EXPECT_NEAR(view->NormalizedPosition().y, 0, 0.001f) << "it stays where it was scrolled to";
    Tap(rows[7]->Find("Go"));
    EXPECT_EQ(pressed, "H");

    fill("x");
    EXPECT_EQ(rows.Count(), 1);
    EXPECT_EQ(rows[1], nullptr);
    EXPECT_EQ(TextOf(rows[0], "Name"), "x");
    EXPECT_EQ(&screen.RowsOf("List/Row"), &rows);
}

TEST_F(Kit, RowsOutsideTheirListAreNotDrawn) {
    BaseMenuUI& screen = Show(
        "Trial | fill\n"
        "  List | box 0 0 400 300 | scroll | column\n"
        "    Row | box 0 0 100 100 | image plain\n");
    screen.RowsOf("List/Row").Show(500, [](Node&, int) {});
    Run(0.05f);
    Renderer::TakeCounters();
    Engine::RunFrame(0.02f);
    const int quads = Renderer::TakeCounters().quads;
    EXPECT_GE(quads, 3);
    EXPECT_LE(quads, 6);
}

TEST_F(Kit, SwitchesChoicesAndTabsShowAndChangeTheirValues) {
    BaseMenuUI& screen = Show(
        "Trial | fill\n"
        "  Open | use Switch | box -400 0 132 72\n"
        "  Look | use DropDown | box 0 0 400 90\n"
        "  A | use Tab | box 400 200 200 90\n"
        "  B | use Tab | box 400 0 200 90\n");
    bool isOpen = false;
    int look = 1, changes = 0, shownTab = -1;
    for (int showing = 0; showing < 2; showing++) {  // each binds them again
        screen.OnSwitch("Open", isOpen, [&] { changes++; });
        screen.OnChoice("Look", {"Wood", "Stone", "Gold"}, look);
        screen.OnTab({"A", "B"}, [&](int tab) { shownTab = tab; });
    }
    EXPECT_EQ(shownTab, 0);
    EXPECT_EQ(TextOf(screen.node, "Look/Text"), "Stone");
    Tap(screen.node->Find("Open"));
    EXPECT_TRUE(isOpen);
    EXPECT_EQ(changes, 1);
    Tap(screen.node->Find("B"));
    EXPECT_EQ(shownTab, 1);

    const auto* choice = screen.FindComponent<DropDown>("Look");
    Tap(choice->node);
    ASSERT_TRUE(choice->IsOpen());
    Tap(screen.node->Find("B"));  // next to the list: it closes, and nothing else happens
    EXPECT_FALSE(choice->IsOpen());
    Tap(choice->node);
    Tap(Layouts::Find(canvas, "DropDownList/Panel/List/Row 3"));
    EXPECT_EQ(look, 2);
    EXPECT_EQ(TextOf(screen.node, "Look/Text"), "Gold");
}

TEST_F(Kit, EnterMovesThroughAFormAndThenConfirmsIt) {
    BaseMenuUI& screen = Show("Trial | fill\n  Form | use Form | box 0 0 1000 800\n");
    std::string name, password, again;
    bool isRight = false;
    int confirmed = 0;
    auto* form = screen.FindComponent<Form>("Form");
    form->Clear().Line("NAME", name, 20).Secret("PASSWORD", password, 20).Secret("AGAIN", again, 20).Confirmed([&] {
        confirmed++, isRight ? void() : form->BeginTyping("AGAIN");
    });
    form->BeginTyping();
    const auto type = [](const char* text, Key key) {
        Run(0.05f);
        Input::PutStroke({Key::None, text});
        Run(0.05f);
        Input::PutStroke({key, ""});
        Run(0.05f);
    };
    type("Ann", Key::Enter);
    type("secret", Key::Enter);
    EXPECT_EQ(confirmed, 0);
    type("secreg", Key::Enter);
    EXPECT_EQ(confirmed, 1);
    isRight = true;
    type("secret", Key::Enter);
    EXPECT_EQ(name + " " + password + " " + again, "Ann secret secret") << "the wrong entry was typed again";
    EXPECT_EQ(confirmed, 2);
    EXPECT_FALSE(InputField::Current());

    form->BeginTyping();
    Run(0.05f);
    for (const char* text : {"Bea", "whale", "whale"}) {
        Input::PutStroke({Key::None, text});
        Input::PutStroke({Key::Tab, ""});
    }
    Run(0.05f);
    EXPECT_EQ(name + " " + password + " " + again, "Bea whale whale") << "even within one slow frame";
}

TEST_F(Kit, ASlotTakesTapsOnlyIfSomethingListens) {
    BaseMenuUI& screen = Show(
        "Trial | fill\n"
        "  Row | box 0 0 400 200 | image plain | button\n"
        "    Slot | use GenericUIItemSlot | box 0 0 128 128\n");
    int rowTaps = 0, slotTaps = 0;
    Rows::OnPress(*screen.node, "Row", [&] { rowTaps++; });
    auto* slot = screen.FindComponent<GenericUIItemSlot>("Row/Slot");
    slot->Show(soil, 3);
    EXPECT_EQ(TextOf(slot->node, "AmountText"), "3");
    EXPECT_EQ(slot->node->Find("AmountText")->GetComponent<Label>()->FontSize(), 32) << "its parts grow with it";
    Tap(slot->node);
    slot->tapped.Add(slot, [&] { slotTaps++; });
    Run(0.05f);
    Tap(slot->node);
    EXPECT_EQ(rowTaps, 1);
    EXPECT_EQ(slotTaps, 1);
    slot->Show(soil);
    EXPECT_EQ(TextOf(slot->node, "AmountText"), "") << "a single item shows no number";
    slot->ShowEmpty();
    EXPECT_FALSE(slot->node->Find("Sprite")->IsActive());
    EXPECT_EQ(TextOf(slot->node, "AmountText"), "");
}

TEST_F(Kit, FormRowsChangeTheirValues) {
    BaseMenuUI& screen = Show("Trial | fill\n  Form | use Form | box 0 0 1200 700\n");
    auto* form = screen.FindComponent<Form>("Form");
    bool isVip = true;
    int level = 348, changes = 0;
    enum class Way { Left, Right } way = Way::Left;
    std::string name = "Ann";
    const Sprite* picture = Sprites::White();
    form->Clear()
        .Switch("VIP_ONLY", isVip)
        .Number("LEVEL", level, 1, 350)
        .When([&] { return isVip; })
        .Line("NAME", name, 8)
        .Pick<Way>("ITEM", way, {{Way::Left, picture}, {Way::Right, picture}})
        .Changed([&] { changes++; });
    Run(0.05f);
    const auto part = [&](const std::string& path) { return Layouts::Find(form->node, path); };

    Tap(part("LEVEL/Value/More"));
    EXPECT_EQ(level, 349);
    Tap(part("LEVEL/Value/More"), 1);
    EXPECT_EQ(level, 350) << "when held, it goes on to the limit";
    auto* number = part("LEVEL/Value/Field")->GetComponent<InputField>();
    Tap(number->node);
    number->SetText("999");
    number->ReleaseKeyboard();
    EXPECT_EQ(level, 350);
    EXPECT_EQ(number->Text(), "350");

    Tap(part("VIP_ONLY/Value"));
    EXPECT_FALSE(isVip);
    Tap(part("LEVEL/Value/Less"));
    EXPECT_EQ(level, 350) << "dimmed rows don't react";
    part("NAME/Value")->GetComponent<InputField>()->SetText("Ben");
    EXPECT_EQ(name, "Ben");
    Tap(part("ITEM/Value")->Child(2));
    EXPECT_EQ(way, Way::Right);
    EXPECT_EQ(changes, 4);  // two steps, the switch, the picture
}

TEST_F(Kit, SpeechAppearsLetterByLetterUntilTapped) {
    BaseMenuUI& screen = Show("Trial | fill\n  Words | box 0 0 400 100 | text 30\n");
    auto* words = screen.FindComponent<Label>("Words");
    const std::string speech(100, 'o');
    TypeOut(words, speech);
    Run(0.5f);
    EXPECT_TRUE(IsTypingOut(words));
    Tap(words->node);
    EXPECT_FALSE(IsTypingOut(words));
    TypeOut(words, "Hi");
    Run(0.5f);
    EXPECT_FALSE(IsTypingOut(words));
}
