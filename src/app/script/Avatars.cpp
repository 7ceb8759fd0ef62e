// A sheet of avatars in every animation, or in those named, tick by tick, to judge and mend how they move.
#include "app/script/Script.h"
#include "base/EnumNames.h"
#include "config/rules/Faces.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextLabel.h"
#include "player/looks/AvatarBody.h"
#include "player/looks/AvatarParts.h"
#include "player/looks/Eyes.h"
#include "player/record/PlayerData.h"
#include "player/record/WearableHotSpotsValidity.h"
#include "world/view/GenericStorage.h"

using enum AnimationNames;

namespace {
struct Outfit {
    Gender gender;
    int skinColorIndex;
    std::vector<BlockType> items;
};
std::vector<Outfit> Outfits() {
    using enum BlockType;
    return {{Gender::Male, 7, {HairCasualBrown, ShirtJerseyGreen, PantsJeansBlue, ShoesBrown, WeaponShortSword}},
            {Gender::Female, 2, {HairLongBlack, DressPink, ShoesSneakersWhite, WingsPixie, NecklaceGlimmer}},
            {Gender::Male,
             11,
             {HatCapRed, HairSpikyBrown, GlassesSunBasic, ShirtHoodieBlue, PantsShortsJean, ShoesSneakersRed,
              GlovesWhite, CapeGreen}}};
}

std::unique_ptr<PlayerData> RecordOf(const Outfit& outfit) {
    auto record = std::make_unique<PlayerData>();
    record->hotSpotsBlockTypes = PlayerData::DefaultLook();
    record->gender = outfit.gender;
    record->skinColorIndex = outfit.skinColorIndex;
    for (const BlockType item : outfit.items)
        for (const AnimationHotSpots slot : WearableHotSpotsValidity::GetWearableHotSpots(item))
            record->hotSpotsBlockTypes[slot] = item;
    return record;
}

bool IsFace(AnimationNames animation) { return NameOf(animation).starts_with("Face"); }

int LengthOf(AnimationNames animation) {
    using enum AnimatorBrindleType;
    int ticks = 0;
    for (const AnimatorBrindleType part : {Legs, Torso, TopArm, BottomArm, Back, Head})
        if (const AnimationsArray* entry = AvatarParts::Get(part).Find(animation))
            ticks = std::max(ticks, entry->TickCount());
    return ticks;
}

// The face that the body brings along by then, or the one that goes with it.
AnimationNames FaceOf(AnimationNames pose, int tick) {
    AnimationNames face = ConfigData::GetAnimationDefaultFacialExpression(pose, FaceHappy, false, -1);
    if (const AnimationsArray* entry = AvatarParts::Get(AnimatorBrindleType::Torso).Find(pose))
        for (int i = 0; i <= tick && i < entry->TickCount(); i++) {
            const int frame = entry->realFramesArray[std::size_t(i)];
            const AnimationNames called = entry->framesArray[std::size_t(frame)].headAnimation;
            if (called != None) face = called;
        }
    return face;
}

void Pose(const AvatarBody& body, AnimationNames animation, int tick) {
    for (AnimatorBrindle* part : body.All()) {
        const AnimationNames shown = part == body.head   ? IsFace(animation) ? animation : FaceOf(animation, tick)
                                       : IsFace(animation) ? Idle
                                                         : animation;
        const AnimationsArray* entry = AvatarParts::Get(part->GetType()).Find(shown);
        part->GoToFrameAndStayThere(shown, entry ? tick % std::max(entry->TickCount(), 1) : 0);
    }
}

void Label(Node* parent, const std::string& text, Vector2 place, float pixelsPerUnit) {
    Node* node = Node::Create(text, parent);
    node->SetLocalPosition(place);
    auto* label = node->AddComponent<TextLabel>();
    label->text.SetStyle({.size = 16});
    label->pixelsPerUnit = pixelsPerUnit;
    label->pivot = {0, 0};
    label->sortingLayer = 40;
    label->SetText(text);
}

// "avatars FILE.png" or "avatars FILE.png Wave Dance"
bool DrawAvatars(ScriptStep& step) {
    const std::string& file = step.Word(1);
    std::vector<AnimationNames> wanted;
    for (std::size_t i = 2; i < step.words.size(); i++) {
        const auto name = Named<AnimationNames>(step.words[i]);
        if (!name) throw ScriptFailure("there is no animation \"" + step.words[i] + "\"");
        wanted.push_back(*name);
    }
    const bool isCloseUp = !wanted.empty();
    for (int i = 1; i < int(END_OF_THE_ENUM) && !isCloseUp; i++) wanted.push_back(AnimationNames(i));

    GenericStorage::MakeOnce();
    Node* root = Node::Create("Avatars");
    std::vector<std::unique_ptr<PlayerData>> records;
    for (const Outfit& outfit : Outfits()) records.push_back(RecordOf(outfit));
    constexpr Vector2 cell{0.56f, 0.62f};
    const float scale = isCloseUp ? 3 : 2;  // screen pixels an art pixel
    const Vector2 size = Window::Size() / (100 * scale);
    Vector2 at{0, size.y - cell.y};
    constexpr int mostOfOne = 8;  // pictures in a row, from a longer animation
    for (const AnimationNames animation : wanted) {
        const int outfits = int(records.size());
        const int length = std::max(LengthOf(animation), 1), ticks = std::min(length, mostOfOne);
        const int columns = isCloseUp ? outfits - 1 + ticks : outfits;
        if (at.x + cell.x * float(columns) > size.x) at = {0, at.y - cell.y};
        for (int i = 0; i < columns; i++) {
            Node* place = Node::Create("Avatar", root);
            place->SetLocalPosition(at + Vector2{cell.x / 2, 0.1f});
            const AvatarBody body = AvatarBody::Make(place);
            body.Wear(*records[std::size_t(isCloseUp ? std::max(i - ticks + 1, 0) : i)]);
            Pose(body, animation, isCloseUp ? std::min(i, ticks - 1) * length / ticks : length / 2);
            auto& eyes = *body.head->eyes;
            SetPupilOffset(body.head->GetCurrentAnimation(), BlockType::None, BlockType::None, PlayerDirection::Center,
                           PlayerDirection::Center, eyes.pupilLeft.place, eyes.pupilRight.place);
            if (i == 0) Label(root, std::string(NameOf(animation)), at, 100 * scale);
            at.x += cell.x;
        }
    }
    Node* eye = Node::Create("Camera", root);
    eye->SetLocalPosition(size / 2);
    auto* camera = eye->AddComponent<Camera>();
    camera->orthographicSize = size.y / 2;
    DrawList list;
    list.pixelsPerUnit = 100 * scale;
    for (int i = 0; i < 2; i++) {  // letters find their size in the first picture
        list.Clear();
        for (Drawable* each : Drawable::All())
            if (each->node->IsChildOf(root)) each->Draw(list, *camera);
    }
    const bool wasSeen = std::exchange(Renderer::isSeen, true);
    Renderer::Draw(list, {size / 2, size / 2, true, Color::FromBytes(110, 136, 160)});
    Renderer::isSeen = wasSeen;
    const bool isSaved = SavePng(Renderer::ReadScreen(), file);
    DestroyNow(root);
    if (!isSaved) throw ScriptFailure("the picture cannot be written");
    return true;
}

const ScriptVerb avatars{"avatars", DrawAvatars};
}  // namespace
