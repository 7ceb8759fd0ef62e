// A page of figures, as screens show them: the player with a familiar, first outfits, gestures, a death, rows of faces.
#include "app/script/Script.h"
#include "client/looks/AvatarCopy.h"
#include "client/looks/FamiliarAnimator.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/ui/widgets/Figure.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/player/WearableHotSpotsValidity.h"

using enum AnimationNames;

namespace {
constexpr const char* page = R"(Page | fill | image plain | color #6E88A0 | grid 260 260 16 16 | pad 24 24 24 24
)";

PlayerFaceData Dressed(int number) {
    using enum BlockType;
    constexpr BlockType items[][3] = {{HatCapRed, ShirtHeart, WingsPixie},
                                      {HairLongPurple, SuitArmorBone, WeaponPickAxe},
                                      {HatStrawHat, ShirtJerseyGreen, NecklaceFrost},
                                      {HairMohawkGreen, ShirtTanktopBlack, GlassesNerdy}};
    PlayerFaceData looks = FirstOutfit(number % 2 ? Gender::Female : Gender::Male);
    looks.skinColorIndex = number * 3 % 13;
    for (const BlockType item : items[number % 4])
        for (const AnimationHotSpots slot : WearableHotSpotsValidity::GetWearableHotSpots(item))
            looks.hotSpotsBlockTypes[slot] = item;
    return looks;
}

Figure& Add(Node* parent, float artHeight) {
    Node* piece = CreatePiece("Figure", parent);
    Figure* figure = piece->AddComponent<Figure>();
    figure->artHeight = artHeight;
    return *figure;
}

void Fill(Node* sheet) {
    const PlayerData* me = StaticPlayer::playerData;
    const PlayerFaceData own = me ? LooksOf(*me) : Dressed(0);
    Add(sheet, 64).Avatar().Wear(own, me ? me->familiarBlockType : BlockType::FamiliarBunny1A);
    for (const Gender gender : {Gender::Male, Gender::Female}) Add(sheet, 64).Avatar().Wear(FirstOutfit(gender));
    for (const AnimationNames each : {Wave, Sleep, FaceLaugh}) {
        AvatarCopy& avatar = Add(sheet, 64).Avatar();
        avatar.Wear(own);
        avatar.Repeat(each, 2, 0);
    }
    Figure& dead = Add(sheet, 64);
    dead.Avatar().Wear(own, BlockType::FamiliarGhost1A);
    dead.Avatar().Freeze(Dying, 6, FaceDying);
    dead.Keep();
    FamiliarAnimator::Create(BlockType::FamiliarBabyFireWyvern1A, nullptr, nullptr, Add(sheet, 40).Stage())
        ->Play(FamiliarAnimationNames::Expression);
    for (int i = 0; i < 4; i++) Add(sheet, 64).Avatar().Wear(Dressed(i));
    for (int i = 0; i < 3; i++) Add(sheet, 41).ShowHead(Dressed(i));
}

bool Figures(ScriptStep&) {
    static Ref<Canvas> canvas;
    if (canvas) return DestroyNow(canvas->node), true;
    canvas = Canvas::Create("Figures", 100);
    Fill(Layouts::Parse(page, "figures", canvas->node));
    return true;
}

bool MakeRemark(ScriptStep& step) {
    RootUI* root = ControllerHelper::rootUI;
    if (!root) throw ScriptFailure("no world is shown");
    const std::string& text = step.Word(1);
    text.empty() ? root->HideBotPopup() : root->ShowBotPopup({1, 1}, {0, 60}, text);
    return true;
}

// "notice "The portal sleeps" "Come back tomorrow"": it disappears by itself.
bool Notice(ScriptStep& step) { return InfoPopupUI::Say(step.Word(1), step.Word(2)), true; }

const ScriptVerb figures{
    "figures", "figures | shows figures as screens draw them, on top of everything; again: hides them", Figures},
    remark{"remark", "remark \"Dig here\" | the guide says it, until remark \"\"", MakeRemark},
    notice{"notice",
           "notice \"The portal sleeps\" \"Come back tomorrow\" | shows a short notice, which disappears by itself",
           Notice};
}  // namespace
