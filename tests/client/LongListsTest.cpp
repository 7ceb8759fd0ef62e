#include <gmock/gmock.h>

#include "client/ui/framework/Rows.h"
#include "engine/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

namespace {
// A window of 400 x 500 over rows that are 50 high.
class LongList : public testing::Test {
protected:
    LongList() {
        Node* window = CreatePiece("List", Canvas::Create("CanvasUI")->node, {400, 500});
        view = window->AddComponent<ScrollView>();
        Node* pattern = CreatePiece("Row", window, {400, 50});
        pattern->AddComponent<Label>();
        rows = &Rows::Of(pattern);
    }
    ~LongList() override { Scenes::EndAll(); }

    void Show(int count, std::string text) {
        rows->ShowInTurn(count, [this, text = std::move(text)](Node& row, int i) {
            filled++;
            row.GetComponent<Label>()->SetText(fmt::format("{} {}", text, i));
        });
    }
    static void Frames(int count) {
        for (int i = 0; i < count; i++) Engine::RunFrame(0.02f);
    }
    // What the rows in the window say now, from the top.
    std::vector<std::string> Seen() const {
        std::vector<std::string> texts;
        for (const auto& row : rows->node->Children())
            if (row->IsActiveSelf() && view->node->rectangle->Contains(row->rectangle->OnScreen().Center()))
                texts.push_back(row->GetComponent<Label>()->Text());
        return texts;
    }

    ScrollView* view;
    Rows* rows;
    int filled = 0;
};
}  // namespace

TEST_F(LongList, FillsTheVisibleRowsFirstAndTheRestLater) {
    Show(500, "friend");
    EXPECT_GE(filled, 10);
    EXPECT_LE(filled, 20);
    EXPECT_EQ(rows->Count(), 500);
    EXPECT_EQ((*rows)[100]->GetComponent<Label>()->Text(), "friend 100") << "filled when it is asked for";
    Frames(60);
    EXPECT_EQ(filled, 500) << "each once";
    EXPECT_NEAR(view->content->Height(), 500 * 50, 1);
}

TEST_F(LongList, KeepsItsPlaceWhileItIsRefilled) {
    Show(500, "friend");
    Frames(60);
    view->SetNormalizedPosition({0, 0.5f});
    Frames(2);
    const std::vector<std::string> before = Seen();
    ASSERT_THAT(before, testing::Contains("friend 250"));
    Show(499, "enemy");
    EXPECT_THAT(Seen(), testing::Contains("enemy 250"));
    EXPECT_THAT(Seen(), testing::Each(testing::StartsWith("enemy")));
    Frames(60);
    EXPECT_THAT(Seen(), testing::Contains("enemy 250"));
    EXPECT_THAT(Seen(), testing::SizeIs(before.size()));
}

TEST_F(LongList, CanScrollToANewRow) {
    Show(500, "friend");
    view->ScrollTo((*rows)[300]->rectangle);
    Frames(1);
    EXPECT_THAT(Seen(), testing::Contains("friend 300"));
}

TEST_F(LongList, ForgetsTheRestWhenSomethingElseIsShown) {
    Show(500, "friend");
    Show(2, "enemy");
    Frames(10);
    EXPECT_THAT(Seen(), testing::ElementsAre("enemy 0", "enemy 1"));
    Show(500, "friend");
    rows->Show(3, [](Node& row, int) { row.GetComponent<Label>()->SetText("stranger"); });
    Frames(10);
    EXPECT_THAT(Seen(), testing::ElementsAre("stranger", "stranger", "stranger"));
    Show(500, "friend");
    rows->Wait();
    Frames(10);
    EXPECT_THAT(Seen(), testing::IsEmpty());
}
