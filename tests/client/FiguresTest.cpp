// Figures other than players' avatars in the world: on screens, next to avatars, and as mannequins.
#include "base/EnumNames.h"
#include "client/avatar/Companions.h"
#include "client/looks/AvatarCopy.h"
#include "client/looks/FamiliarAnimator.h"
#include "client/looks/PlayerLooks.h"
#include "client/looks/WearableMeter.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/ui/widgets/Figure.h"
#include "client/view/TileFigure.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/Layers.h"
#include "model/items/Containers.h"
#include "model/player/WearableHotSpotsValidity.h"
#include "tests/client/AvatarScene.h"

using enum BlockType;
using Animation = AnimationNames;

namespace {
PlayerFaceData Dressed(std::initializer_list<BlockType> items, Gender gender = Gender::Male) {
    PlayerFaceData looks;
    looks.gender = gender;
    looks.hotSpotsBlockTypes = PlayerData::DefaultLook();
    for (const BlockType item : items)
        for (const AnimationHotSpots slot : WearableHotSpotsValidity::GetWearableHotSpots(item))
            looks.hotSpotsBlockTypes[slot] = item;
    return looks;
}

// Puts all parts into the same frame, without any randomness.
std::vector<Quad> Posed(const AvatarBody& body) {
    for (AnimatorBrindle* part : body.All()) {
        part->GoToFrameAndStayThere(part == body.head ? Animation::FaceHappy : Animation::Idle, 0);
        for (AvatarSlot& slot : part->Slots()) slot.wearableMeter.reset();
    }
    for (ParticleSystem* each : body.wrapper->GetComponentsInChildren<ParticleSystem>(true)) each->visible = false;
    Still still;
    still.Take(*body.wrapper);
    return still.Quads();
}

class FigureScreen : public SceneFixture {
protected:
    FigureScreen() {
        Scenes::Load("Empty");
        Run(0.05f);
        canvas = Canvas::Create("Screen");
        page =
            Layouts::Parse("Page | fill\n  Me | anchor 0.5 0.5 | box 3 7 200 200 | figure 64\n", "page", canvas->node);
        figure = page->Find("Me")->GetComponent<Figure>();
    }
    std::vector<Quad> Drawn() const {
        DrawList list;
        figure->Draw(list, {});
        list.Sort();
        std::vector<Quad> quads;
        for (int i = 0; i < list.Count(); i++) quads.push_back(list[i]);
        return quads;
    }
    Canvas* canvas = nullptr;
    Node* page = nullptr;
    Figure* figure = nullptr;
};
}  // namespace

TEST_F(AvatarScene, ACopyLooksLikeThePlayerWithEveryItem) {
    auto* copy = Node::Create("Copy")->AddComponent<AvatarCopy>();
    player->isRocketActive = true;  // copies' rockets are always burning
    int compared = 0;
    for (int i = 1; i < blockTypeCount; i++) {
        const auto item = BlockType(i);
        if (WearableHotSpotsValidity::GetWearableHotSpots(item).empty()) continue;
        PlayerFaceData looks = Dressed({item});
        looks.skinColorIndex = record->skinColorIndex;
        record->hotSpotsBlockTypes = looks.hotSpotsBlockTypes;
        player->ResetPlayerClothesToDefault();
        for (int slot = 0; slot < int(AnimationHotSpots::END_OF_THE_ENUM); slot++)
            player->SetAnimationHotSpot(AnimationHotSpots(slot), record->hotSpotsBlockTypes[slot]);
        player->SetPupils();
        copy->Wear(looks);
        const std::vector<Quad> own = Posed(player->looks->body), copied = Posed(copy->Body());
        ASSERT_EQ(own.size(), copied.size()) << NameOf(item);
        for (std::size_t j = 0; j < own.size(); j++) {
            EXPECT_EQ(own[j].part, copied[j].part) << NameOf(item) << " " << j;
            EXPECT_NEAR((own[j].corner - copied[j].corner).Length(), 0, 0.001f) << NameOf(item) << " " << j;
            EXPECT_EQ(own[j].tint, copied[j].tint) << NameOf(item) << " " << j;
        }
        if (HasFailure()) return;
        compared += own.size() > 5;  // one suit makes its wearer invisible
    }
    EXPECT_GT(compared, 1800);
}

TEST_F(FigureScreen, TheArtsPixelsFallOnScreenPixels) {
    figure->Avatar().Wear(Dressed({HatCapRed, WeaponPickAxe}));
    figure->Avatar().Freeze(Animation::Idle, 0, Animation::FaceHappy);
    for (const float size : {64.0f, 100.0f, 200.0f, 333.0f}) {
        figure->GetRectangle()->SetSize({size, size});
        const float factor = std::floor(size / 64 * 2) / 2;
        int upright = 0;
        for (const Quad& quad : Drawn()) {
            if (std::abs(quad.right.y) > 0.001f) continue;  // held items may be at an angle
            upright++;
            EXPECT_NEAR(quad.right.x, factor * quad.part.width, 0.01f) << size;
            EXPECT_NEAR(quad.corner.x * 2, std::round(quad.corner.x * 2), 0.02f) << size;
            EXPECT_NEAR(quad.corner.y * 2, std::round(quad.corner.y * 2), 0.02f) << size;
        }
        EXPECT_GT(upright, 6) << size;
    }
}

TEST_F(FigureScreen, ItsStageIsOnlyActiveWhileShownAndInvisibleToCameras) {
    figure->Avatar().Wear(Dressed({NecklaceFrost}), FamiliarBee1A);
    const Ref<Node> stage = figure->Stage();
    Run(0.1f);
    EXPECT_TRUE(stage->IsActive());
    for (const Drawable* each : stage->GetComponentsInChildren<Drawable>(true))
        EXPECT_EQ(each->node->Layer(), Layers::Invisible) << each->node->name;
    page->SetActive(false);
    EXPECT_FALSE(stage->IsActive());
    page->SetActive(true);
    EXPECT_TRUE(stage->IsActive());
    DestroyNow(page);
    Run(0.1f);
    EXPECT_FALSE(stage);
}

// Screens prepare their figures before they open.
TEST_F(FigureScreen, AKeptFigureNeedsNoNodesAndLooksTheSame) {
    page->SetActive(false);
    figure->Avatar().Wear(Dressed({ShirtHeart}));
    figure->Avatar().Freeze(Animation::Dying, 6, Animation::FaceDying);
    const Ref<Node> stage = figure->Stage();
    const std::size_t live = Drawn().size();
    figure->Keep();
    EXPECT_FALSE(stage);
    EXPECT_GT(live, 8u);
    EXPECT_EQ(Drawn().size(), live);
    figure->ShowHead(Dressed({HatCapRed}));
    EXPECT_GT(Drawn().size(), 3u);
    EXPECT_LT(Drawn().size(), live);
    figure->Clear();
    EXPECT_TRUE(Drawn().empty());
}

TEST_F(FigureScreen, WhileFadingNothingShowsThroughItsClothes) {
    figure->Avatar().Wear(Dressed({HatCapRed}));
    figure->SetAlpha(0.5f);
    for (const Quad& quad : Drawn()) {
        EXPECT_EQ(quad.tint.a, 1);
        EXPECT_NE(quad.clip, 0);
    }
}

TEST_F(FigureScreen, DifferentGesturesStayInStep) {
    AvatarCopy* copies[2];
    constexpr Animation gestures[] = {Animation::Wave, Animation::Depressed};
    for (int i = 0; i < 2; i++) {
        copies[i] = Node::Create("Copy")->AddComponent<AvatarCopy>();
        copies[i]->Wear(Dressed({}));
        copies[i]->Repeat(gestures[i], 3 + copies[i]->LongestPlayTime() - copies[i]->PlayTimeOf(gestures[i]), 1);
    }
    int begun[2] = {};
    bool was[2] = {};
    for (float time = 0; time < 60; time += 1 / 60.f) {
        Run(0.001f);
        for (int i = 0; i < 2; i++) {
            const bool is = copies[i]->Body().torso->IsSameAnimation(gestures[i]);
            begun[i] += is && !std::exchange(was[i], is);
            was[i] = is;
        }
        ASSERT_EQ(begun[0], begun[1]) << time;
    }
    EXPECT_EQ(begun[0], 7);  // after 1 s, then every 9 s
}

TEST_F(AvatarScene, AFamiliarFollowsItsPlayer) {
    OutgoingMessages::Open();
    EXPECT_EQ(Familiars::ChangeFamiliar(*player, FamiliarBunny1A, "Bo", false), None);
    EXPECT_EQ(Sent("FCh"), 1);
    auto* familiar = Scenes::FindComponent<FamiliarAnimator>();
    ASSERT_TRUE(familiar);
    const auto distance = [&] { return Distance(familiar->node->Position().XY(), player->node->Position().XY()); };
    Engine::RunFrame(0);  // a frame without time must not lose it
    player->node->SetPosition(player->node->Position() + Vector3{0.64f, 0, 0});
    EXPECT_GT(distance(), 0.6f);
    Run(2);
    EXPECT_LT(distance(), 0.5f);
    EXPECT_EQ(Familiars::GetFamiliarCurrentAnimation(*player), FamiliarAnimationNames::Idle);
    Familiars::PlayFamiliarAnimation(*player, FamiliarAnimationNames::Expression);
    EXPECT_EQ(Familiars::GetFamiliarCurrentAnimation(*player), FamiliarAnimationNames::Expression);
    Run(3);
    EXPECT_EQ(Familiars::GetFamiliarCurrentAnimation(*player), FamiliarAnimationNames::Idle);

    EXPECT_EQ(Familiars::ChangeFamiliar(*player, None, "", false), FamiliarBunny1A);
    Run(0.05f);
    EXPECT_FALSE(Scenes::FindComponent<FamiliarAnimator>());
    EXPECT_EQ(Familiars::GetFamiliarCurrentAnimation(*player), FamiliarAnimationNames::None);
}

TEST_F(AvatarScene, AMannequinShowsOnlyItsOwnClothes) {
    const Vector2i p = here + Vector2i{2, 0};
    Put(Mannequin, p);
    Run(0.1f);
    auto* mannequin = As<IMannequin>(world->GetWorldItemData(p));
    ASSERT_TRUE(mannequin);
    const auto dress = [&](std::vector<BlockType> items) {
        mannequin->items.clear();
        for (const BlockType item : items) mannequin->items.push_back({InventoryKey(item), 1});
        TileFigures::At<TileActor>(p)->RecordChanged();
        Still seen;
        seen.Take(*TileFigures::Find(p));
        return seen.Quads();
    };
    const std::size_t bare = dress({}).size();
    EXPECT_GT(bare, 4u);
    EXPECT_GT(dress({HatCapRed}).size(), bare);
    EXPECT_GT(dress({WingsFlaming}).size(), bare);  // they have flames
    EXPECT_EQ(dress({}).size(), bare);
    const auto stands = [&](BlockDirection way, Gender gender) {
        mannequin->blockDirection = way;
        mannequin->gender = gender;
        return dress({HatCapRed});
    };
    const std::vector<Quad> man = stands(BlockDirection::Right, Gender::Male),
                            woman = stands(BlockDirection::Right, Gender::Female);
    EXPECT_FALSE(std::ranges::equal(man, woman, {}, &Quad::part, &Quad::part));
    EXPECT_EQ(stands(BlockDirection::Left, Gender::Male)[0].right.x, -man[0].right.x) << "it turns round";
    EXPECT_FALSE(TileFigures::Find(p)->GetComponentInChildren<AnimatorBrindle>());  // it is only a picture
    Put(None, p);
    Run(0.1f);
    EXPECT_FALSE(TileFigures::Find(p));
}

TEST_F(AvatarScene, ANewNoticeReplacesTheLastForItsWholeTime) {
    InfoPopupUI::Say("First", "");
    Run(2);
    InfoPopupUI::Say("Second", "");
    const auto* notice = ControllerHelper::rootUI->GetUIElementOfType<InfoPopupUI>();
    ASSERT_TRUE(notice);
    EXPECT_EQ(notice->FindComponent<Label>("MessageBG/TitleText")->Text(), "Second");
    Run(3);
    EXPECT_EQ(notice->tweenState, MenuTweenState::Visible);
    EXPECT_EQ(notice->node->rectangle->alpha, 1);
    EXPECT_EQ(ControllerHelper::rootUI->GetTopMostMenuItem(), Screen::GameplayUI);
    Run(0.5f);
    EXPECT_EQ(notice->tweenState, MenuTweenState::Hidden);
}
