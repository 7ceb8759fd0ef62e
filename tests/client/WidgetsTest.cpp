// The pieces that screens share: the ring around a holding finger, slots, bars, parts of drawers, pictures by meaning.
#include <gmock/gmock.h>

#include "client/ui/framework/UIDrawerLayoutElement.h"
#include "client/ui/sprites/CardSprites.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/SalesHistoryContainerUI.h"
#include "client/ui/widgets/TapAndHoldGesture.h"
#include "client/ui/widgets/TopLevelSlotWithProgress.h"
#include "client/ui/widgets/UISpriteAnimation.h"
#include "engine/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"

namespace {
class Widgets : public testing::Test {
protected:
    ~Widgets() override {
        Scenes::EndAll();
        Input::Clear();
    }
    static void Run(float seconds) {
        for (float time = 0.005f; time < seconds; time += 0.01f) Engine::RunFrame(0.01f);
    }
    static const Sprite* Draw(const std::string& name) { return Sprites::Add(name, Picture(4, 4)); }
    Node* canvas = Canvas::Create("Canvas")->node;
};

class Holding : public Widgets {
protected:
    Holding() {
        gesture->Init();
        Node* slot = CreatePiece("Slot", canvas);
        slot->rectangle->Fill();
        slot->AddComponent<Image>();
        auto* area = slot->AddComponent<TouchArea>();
        area->down.Add(area, [this, area](const PointerEvent& event) { gesture->Triggered(event, true, 75, action); });
        area->up.Add(area, [this, area](const PointerEvent& event) { releases += gesture->Triggered(event, false); });
    }
    static void Touch(Input::Phase phase, float seconds, float x = 100, int finger = 0) {
        Input::PutTouch(finger, phase, {x, 100});
        Run(seconds);
    }
    TapAndHoldGesture* gesture = Layouts::Load("TapAndHold", canvas)->AddComponent<TapAndHoldGesture>();
    std::function<void()> action;
    int releases = 0;  // that ended a completed hold
};
using enum Input::Phase;
}  // namespace

TEST_F(Holding, CountsAfterSixTenthsOfASecondAndSoonerOnASecondTry) {
    Touch(Began, 0.5f);
    EXPECT_NEAR(gesture->GetComponent<Image>()->fillAmount, 0.5f, 0.06f);
    Touch(Ended, 0.1f);
    EXPECT_EQ(releases, 0);
    Touch(Began, 0.35f);
    Touch(Ended, 0.5f);
    EXPECT_EQ(releases, 1);
    EXPECT_TRUE(gesture->WasTriggered());
    EXPECT_FALSE(gesture->WasTriggered());
    EXPECT_FALSE(gesture->GetComponent<Image>()->IsEnabled());
}

TEST_F(Holding, IgnoresTimeBeforeTheFingerCameDown) {
    Input::PutTouch(0, Began, {100, 100});
    Engine::RunFrame(0.8f);
    Touch(Ended, 0.1f);
    EXPECT_EQ(releases, 0);
}

TEST_F(Holding, RunsAnInstantActionWithoutWaitingForTheRelease) {
    int runs = 0;
    action = [&] { runs++; };
    Touch(Began, 1);
    EXPECT_EQ(runs, 1);
    Touch(Ended, 0.1f);
    EXPECT_EQ(releases, 0);
}

TEST_F(Holding, IsCancelledByAScrollOrASecondFinger) {
    Touch(Began, 0.1f);
    Touch(Moved, 1, 130);
    Touch(Ended, 0.5f, 130);
    EXPECT_TRUE(gesture->wasCanceledByMovement);
    Touch(Began, 0.1f, -50);  // anywhere
    Touch(Ended, 0.1f, -50);
    EXPECT_FALSE(gesture->wasCanceledByMovement);

    Touch(Began, 0.1f);
    Touch(Began, 1, -50, 1);
    Touch(Ended, 0.1f);
    EXPECT_FALSE(gesture->wasCanceledByMovement);
    EXPECT_EQ(releases, 0);
}

TEST_F(Widgets, ASlotCompensatesForTheScalesAroundIt) {
    Node* screen =
        Layouts::Parse("Screen | scale 0.5\n  Group | scale 2\n    Top | use TopLevelSlotWithProgress", "", canvas);
    auto* slot = BaseMenuUI::FindComponent<TopLevelSlotWithProgress>(screen, "Group/Top");
    slot->UpdateItem(slot->CalculateScales(screen, 0.5f, 128), {}, true);
    const auto part = [&](const char* path) { return BaseMenuUI::FindGameObject(slot->node, path); };
    EXPECT_FLOAT_EQ(part("Item")->rectangle->OnScreen().width, 160) << "a frame around an item of 128 pixels";
    EXPECT_FALSE(part("Item/Sprite")->IsActive());
    EXPECT_TRUE(part("PlusIcon")->IsActive());

    const float full = part("Progress/Fill")->rectangle->Width();
    for (const auto& [value, shown] : {std::pair{0.25f, 0.25f}, {1.5f, 1.f}, {0.f, 0.f}, {0.5f, 0.5f}}) {
        slot->SetProgress(value);
        EXPECT_FLOAT_EQ(part("Progress/Fill")->rectangle->Width(), full * shown);
    }
}

TEST_F(Widgets, ASlotSeparatesThousandsOfGemsOnly) {
    auto* slot = Layouts::Load("GenericUIItemSlot", canvas)->GetComponent<GenericUIItemSlot>();
    const SlotScales scales = slot->CalculateScales(canvas, 1, 64);
    const Label* amount = BaseMenuUI::FindComponent<Label>(slot->node, "AmountText");
    slot->Show(RewardType::Gem, 2500);
    EXPECT_EQ(amount->Text(), "2\u00A0500");
    slot->UpdateItem(scales, {BlockType::SoilBlock, InventoryItemType::Block}, 2500);
    EXPECT_EQ(amount->Text(), "2500");
    slot->UpdateItem(scales, {}, 5);
    EXPECT_EQ(amount->Text(), "");
}

TEST_F(Widgets, ADrawersPartSwitchesItsPiecesAndReportsItsArrival) {
    Node* body = Layouts::Parse("Body | box 0 0 50 80\n  List", "", canvas);
    UIDrawerLayoutElement element(body->rectangle, {0, 1});
    element.toggledObjects = {body->Find("List")};
    std::string told;
    element.onTweenCompleteCallback = [&] { told += "arrived "; };
    element.Hide(true);
    EXPECT_FALSE(body->Find("List")->IsActive());
    element.ToggleVisibility();
    EXPECT_TRUE(element.IsTweening());
    Run(0.3f);
    EXPECT_FALSE(element.IsTweening());
    EXPECT_EQ(element.GetLocalPos().y, 80);
    EXPECT_TRUE(body->Find("List")->IsActive());
    element.TweenTo({}, UIDrawerLayoutElement::End::Hidden, true);
    EXPECT_EQ(element.tweenState, MenuTweenState::Hidden);
    EXPECT_EQ(told, "arrived arrived ");
}

TEST_F(Widgets, AnAnimationCarriesNoTimeIntoItsNextPicture) {
    Image* image = CreatePiece("Icon", canvas)->AddComponent<Image>();
    auto* animation = image->node->AddComponent<UISpriteAnimation>();
    animation->Show({Draw("test/One"), Draw("test/Two")}, 0.25f);
    std::string seen;
    for (const float seconds : {0.25f, 0.2f, 0.25f, 0.01f}) {
        Engine::RunFrame(seconds);
        seen += image->sprite->name.substr(5);
    }
    EXPECT_EQ(seen, "OneTwoTwoOne");
}

TEST_F(Widgets, FlagsAreFoundByTheirWholeCodeAndListedByRank) {
    std::vector<UISpriteStorage::CountryFlag> flags;
    for (const int code : {894, 136, 36, 643, 840}) flags.emplace_back(code, UISpriteStorage::GetFullFlag(code));
    EXPECT_EQ(UISpriteStorage::GetCountryName(36), "Australia");
    EXPECT_EQ(UISpriteStorage::GetCountryName(4), "Afghanistan");
    EXPECT_EQ(UISpriteStorage::GetCountryName(3), "");
    EXPECT_EQ(UISpriteStorage::GetCountryCodesAndFullFlags().at(136), flags[1].second);
    std::ranges::sort(flags, [](const auto& a, const auto& b) { return UISpriteStorage::FlagComparison(a, b) > 0; });
    using testing::Key;
    EXPECT_THAT(flags, testing::ElementsAre(Key(840), Key(36), Key(643), Key(136), Key(894)));
}

TEST_F(Widgets, ACardWithoutItsOwnBorderGetsTheFirst) {
    const Sprite *first = Draw("ui/cards/CharacterBorder0"), *own = Draw("ui/cards/ActionGoldBorder2");
    EXPECT_EQ(CardSprites::GetCardGameCardBorder(CardType::Action, CardRarity::Rare, true), own);
    EXPECT_EQ(CardSprites::GetCardGameCardBorder(CardType::None, CardRarity::Rare, true), first);
}

TEST_F(Widgets, AChartOfPricesSpansFromTheLowestToTheHighest) {
    Node* chart = Layouts::Load("SalesHistory", canvas);
    auto* history = chart->GetComponent<SalesHistoryContainerUI>();
    Run(0.02f);
    const auto part = [&](const char* name) { return chart->Find(name); };
    const Vector2 size = part("Area")->rectangle->Size();
    const struct {
        std::vector<double> prices;
        std::vector<float> heights;  // as parts of the room between the margins
        std::string lowest, highest;
    } cases[] = {
        {{500}, {0, 0.5f}, "N/A", "1\u00A0000"},
        {{300, 300}, {0.5f, 0.5f}, "0", "600"},
        {{100, 250, 175}, {0, 1, 0.5f}, "100", "250"},
        {{100, 0, 250}, {0, 1}, "100", "250"},  // a price of 0 doesn't count
    };
    for (const auto& [prices, heights, lowest, highest] : cases) {
        history->UpdateValues(prices);
        const std::vector<Vector2> points = history->Points();
        ASSERT_EQ(points.size(), heights.size());
        EXPECT_EQ(points.front().x, 0);
        EXPECT_EQ(points.back().x, size.x);
        for (std::size_t i = 0; i < points.size(); i++)
            EXPECT_NEAR((points[i].y - size.y / 2) / (size.y / 2 - 16), heights[i] * 2 - 1, 0.01f);
        EXPECT_EQ(part("Lowest")->GetComponent<Label>()->Text(), lowest);
        EXPECT_EQ(part("Highest")->GetComponent<Label>()->Text(), highest);
    }
    history->UpdateValues({});
    EXPECT_FALSE(chart->IsActive());
}
