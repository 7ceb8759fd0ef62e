// Sheets of avatars, to check how they look: in every animation, tick by tick in some, or in many clothes.
#include "app/script/Script.h"
#include "base/EnumNames.h"
#include "client/looks/AvatarBody.h"
#include "client/looks/AvatarParts.h"
#include "client/view/GenericStorage.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextLabel.h"
#include "model/config/rules/Faces.h"
#include "model/player/PlayerData.h"
#include "model/player/WearableHotSpotsValidity.h"

using enum AnimationNames;

namespace {
struct Outfit {
    Gender gender;
    int skinColorIndex;
    std::vector<BlockType> items;
};
// Three outfits, each for a man and a woman, in three skin tones.
std::vector<Outfit> Outfits() {
    using enum BlockType;
    constexpr int light = 7, tanned = 4, dark = 1;
    const std::vector<BlockType> miner{HairCasualBrown, ShirtJerseyGreen, PantsJeansBlue, ShoesBrown, WeaponPickAxe};
    const std::vector<BlockType> fairy{HairLongPurple, ShirtHeart, SkirtRed, ShoesSneakersWhite, WingsPixie};
    const std::vector<BlockType> knight{HatCapRed,        HairSpikyBlack, ShirtTanktopBlue, PantsShortsJean,
                                        ShoesSneakersRed, CapeGreen,      WeaponShortSword};
    return {{Gender::Male, light, miner},   {Gender::Female, dark, miner}, {Gender::Male, tanned, fairy},
            {Gender::Female, light, fairy}, {Gender::Male, dark, knight},  {Gender::Female, tanned, knight}};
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

int LengthOf(AnimationNames animation) {
    using enum AnimatorBrindleType;
    int ticks = 0;
    for (const AnimatorBrindleType part : {Legs, Torso, TopArm, BottomArm, Back, Head})
        if (const AnimationsArray* entry = AvatarParts::Get(part).Find(animation))
            ticks = std::max(ticks, entry->TickCount());
    return ticks;
}

// The last face that the body's animation has set by this tick, or the default one for it.
AnimationNames FaceOf(AnimationNames pose, int tick) {
    if (pose == Dying) return FaceDying;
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
        const AnimationNames shown = part == body.head
                                         ? AvatarParts::IsFace(animation) ? animation : FaceOf(animation, tick)
                                     : AvatarParts::IsFace(animation) ? Idle
                                                                      : animation;
        const AnimationsArray* entry = AvatarParts::Get(part->GetType()).Find(shown);
        part->GoToFrameAndStayThere(shown, entry && entry->loop ? tick % entry->TickCount() : tick);
    }
}

void Caption(Node* parent, const std::string& text, Vector2 place, float pixelsPerUnit) {
    Node* node = Node::Create(text, parent);
    node->SetLocalPosition(place);
    auto* label = node->AddComponent<TextLabel>();
    label->text.SetStyle({.size = 16});
    label->pixelsPerUnit = pixelsPerUnit;
    label->pivot = {0, 0};
    label->sortingLayer = 40;
    label->SetText(text);
}

struct Model {
    Outfit outfit;
    AnimationNames animation = Idle;
    int tick = 0;
};
struct Group {  // stays in one row
    std::string label;
    std::vector<Model> figures;
};

std::vector<Group> EveryAnimation() {
    std::vector<Group> groups;
    for (int i = 1; i < int(END_OF_THE_ENUM); i++) {
        const auto animation = AnimationNames(i);
        if (animation == Invisible) continue;
        Group& group = groups.emplace_back(Group{std::string(NameOf(animation)), {}});
        const std::vector<Outfit> outfits = Outfits();
        const int count = int(outfits.size());
        for (int j = 0; j < count; j++)
            group.figures.push_back({outfits[std::size_t(j)], animation, LengthOf(animation) * j / count});
    }
    return groups;
}

// Once with a tool, and once with empty hands.
void AddTickByTick(std::vector<Group>& groups, AnimationNames animation) {
    constexpr int most = 9;  // pictures in a row; longer animations skip ticks
    const int length = std::max(LengthOf(animation), 1), ticks = std::min(length, most);
    for (const Outfit& outfit : {Outfits()[0], Outfits()[3]}) {
        Group& group = groups.emplace_back(Group{std::string(NameOf(animation)), {}});
        for (int i = 0; i < ticks; i++) group.figures.push_back({outfit, animation, i * length / ticks});
    }
}

void AddWearers(std::vector<Group>& groups, const std::string& word) {
    const std::size_t before = groups.size();
    for (int i = 1; i < blockTypeCount; i++) {
        const std::string_view name = NameOf(BlockType(i));
        if (!name.starts_with(word) || WearableHotSpotsValidity::GetWearableHotSpots(BlockType(i)).empty()) continue;
        const Outfit outfit{Gender(groups.size() % 2), 7, {BlockType(i)}};
        constexpr std::size_t fits = 13;  // letters, from the end of its name
        groups.push_back({std::string(name.substr(name.size() - std::min(name.size(), fits))), {{outfit}}});
    }
    if (groups.size() == before) throw ScriptFailure("\"" + word + "\" is neither an animation nor a wearable item");
}

// "avatars FILE.png", "avatars FILE.png Wave Dance" or "avatars FILE.png HatCap Wings"
bool DrawAvatars(ScriptStep& step) {
    const std::string& file = step.Word(1);
    std::vector<Group> groups;
    for (std::size_t i = 2; i < step.words.size(); i++) {
        const auto animation = Named<AnimationNames>(step.words[i]);
        animation ? AddTickByTick(groups, *animation) : AddWearers(groups, step.words[i]);
    }
    const float scale = groups.empty() || groups.size() > 60 ? 2 : 4;  // screen pixels per pixel of the art
    if (groups.empty()) groups = EveryAnimation();

    GenericStorage::MakeOnce();
    Node* root = Node::Create("Avatars");
    std::vector<std::unique_ptr<PlayerData>> records;
    constexpr Vector2 cell{0.46f, 0.5f};
    const Vector2 size = Window::Size() / (100 * scale);
    Vector2 at{0, size.y - cell.y};
    for (const Group& group : groups) {
        if (at.x + cell.x * float(group.figures.size()) > size.x) at = {0, at.y - cell.y};
        Caption(root, group.label, at, 100 * scale);
        for (const Model& figure : group.figures) {
            Node* place = Node::Create("Avatar", root);
            place->SetLocalPosition(at + Vector2{cell.x / 2, 0.09f});
            const AvatarBody body = AvatarBody::Make(place);
            body.Wear(*records.emplace_back(RecordOf(figure.outfit)));
            Pose(body, figure.animation, figure.tick);
            at.x += cell.x;
        }
    }
    Node* eye = Node::Create("Camera", root);
    eye->SetLocalPosition(size / 2);
    auto* camera = eye->AddComponent<Camera>();
    camera->orthographicSize = size.y / 2;
    DrawList list;
    list.pixelsPerUnit = 100 * scale;
    for (int i = 0; i < 2; i++) {  // letters only know their size after the first pass
        list.Clear();
        for (Drawable* each : Drawable::All())
            if (each->node->IsChildOf(root)) each->Draw(list, *camera);
    }
    const bool wasSeen = std::exchange(Renderer::isSeen, true);
    Renderer::Draw(list, {size / 2, size / 2, true, Color::FromBytes(110, 136, 160)});
    Renderer::isSeen = wasSeen;
    const bool isSaved = SavePng(Renderer::ReadScreen(), file);
    DestroyNow(root);
    if (!isSaved) throw ScriptFailure("cannot write the picture");
    return true;
}

const ScriptVerb avatars{"avatars",
                         "avatars FILE.png | draws men and women in three outfits and three skin tones, in every "
                         "animation; all fit into --size 3320x3000\n"
                         "avatars FILE.png Wave Dance, avatars FILE.png HatCap Wings | draws those animations tick by "
                         "tick, or an avatar in each item whose name begins with that",
                         DrawAvatars};
}  // namespace
