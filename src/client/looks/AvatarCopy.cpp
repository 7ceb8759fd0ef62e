#include "client/looks/AvatarCopy.h"

#include "base/EnumNames.h"
#include "client/looks/AvatarBody.h"
#include "client/looks/AvatarFace.h"
#include "client/looks/AvatarParts.h"
#include "client/looks/Eyes.h"
#include "client/looks/FamiliarAnimator.h"
#include "client/looks/Sparkles.h"
#include "client/view/GenericStorage.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/rules/AvatarAnimations.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/ItemKinds.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/player/WearableHotSpotsValidity.h"

using enum AnimationNames;

namespace {
constexpr float faceTime = 3;  // for which a repeated face is shown
constexpr Vector2 overHead{-0.04f, 0.52f};
}  // namespace

struct AvatarCopy::Parts {
    PlayerData record;
    AvatarBody body;
    AvatarFace face;
    AvatarEyes eyes;
    AvatarSparkles sparkles;
    Ref<FamiliarAnimator> familiar;
    Ref<Node> familiarPlace;

    AnimationNames shownPose = None;  // by the torso, in the last frame
    bool isFrozen = false;

    AnimationNames repeated = None;
    float idle = 0, phaseTime = 0, phaseLength = 0;
    bool isExpressing = false;

    const HotSpots& Worn() const { return record.hotSpotsBlockTypes; }
};

AvatarCopy::AvatarCopy() = default;
AvatarCopy::~AvatarCopy() = default;

void AvatarCopy::Awake() {
    GenericStorage::MakeOnce();  // in menus, it may not exist yet
    parts = std::make_unique<Parts>();
    parts->record.hotSpotsBlockTypes = PlayerData::DefaultLook();
    parts->body = AvatarBody::Make(node);
}

const AvatarBody& AvatarCopy::Body() const { return parts->body; }
FamiliarAnimator* AvatarCopy::Familiar() const { return parts->familiar; }
bool AvatarCopy::HoldsSomething() const { return parts->Worn()[AnimationHotSpots::TopArmItem] != BlockType::None; }

// --- What it wears

void AvatarCopy::Wear(const PlayerFaceData& looks, BlockType familiar) {
    PlayerData& record = parts->record;
    record.gender = looks.gender;
    record.skinColorIndex = looks.skinColorIndex;
    record.defaultFaceAnimationIndex = looks.defaultFaceAnimationIndex;
    record.hotSpotsBlockTypes = looks.hotSpotsBlockTypes;
    parts->body.Wear(record);
    for (const AnimationHotSpots slot : {AnimationHotSpots::Neck, AnimationHotSpots::Eyeballs})
        parts->sparkles.Show(parts->body, slot, record.hotSpotsBlockTypes[slot], int(BlockSortingLayerType::Player), 0);
    parts->sparkles.ShowWings(parts->body, looks.hotSpotsBlockTypes[AnimationHotSpots::Back],
                              int(BlockSortingLayerType::Player));
    ShowFamiliar(familiar);
    parts->repeated = None;
    parts->isFrozen = false;
    StandIdly();
    parts->eyes.Place(*parts->body.head, parts->Worn());  // pictures of heads for lists are taken at once
}

void AvatarCopy::ShowFamiliar(BlockType familiar) {
    if (parts->familiar) DestroyNow(parts->familiar->node);
    if (!ConfigData::IsBlockFamiliar(familiar)) return;
    if (!parts->familiarPlace) {
        parts->familiarPlace = Node::Create("FamiliarPlace", node);
        parts->familiarPlace->SetLocalPosition(overHead);
    }
    parts->familiar = FamiliarAnimator::Create(familiar, parts->familiarPlace, node, node);
}

// --- What it does

void AvatarCopy::PlayMainAnimation(AnimationNames animation) {
    const AvatarBody& body = parts->body;
    const bool isFlying = parts->record.IsFlyingMountActive();
    const AnimationNames pose = isFlying ? MountFlying : animation;
    const AnimationNames holds = AvatarBody::HoldingPose(parts->Worn()[AnimationHotSpots::TopArmItem], animation);
    parts->isFrozen = false;
    const bool hasChanged = body.torso->ShouldPlay(pose, true, false);
    for (AnimatorBrindle* part : {body.torso, body.topArm, body.bottomArm, body.legs, body.back}) {
        const AnimationNames wanted = part == body.topArm && !isFlying && holds != None ? holds : pose;
        if (part == body.back && !ConfigData::ShouldPlayBackAnimation(parts->Worn()[AnimationHotSpots::Back],
                                                                      body.torso->GetCurrentAnimation()))
            continue;
        if (part->ShouldPlay(wanted, true, false)) part->Play(wanted);
    }
    if (animation == Idle || animation == AnimationNames::Move)
        parts->eyes.Look(PlayerDirection::Center, PlayerDirection::Center);
    ShowFace(animation, hasChanged);
    parts->shownPose = body.torso->GetCurrentAnimation();
}

void AvatarCopy::StandIdly() {
    for (AnimatorBrindle* part : parts->body.All()) part->ResetShouldPlayToEnd();
    PlayMainAnimation(ConfigData::resetAnimationBeforeIdle);
    PlayMainAnimation(Idle);
}

void AvatarCopy::ShowFace(AnimationNames pose, bool hasPoseChanged) {
    AnimatorBrindle& head = *parts->body.head;
    AvatarFace& face = parts->face;
    if (!AvatarFace::CanChange(parts->Worn())) {
        AvatarFace::ShowFixed(head, parts->Worn());
    } else if (!ConfigData::ShouldPlayAnimationFaceFromTorsoAnimation(parts->body.torso->GetCurrentAnimation())) {
        if (face.IsNewOneDue(head, pose, hasPoseChanged)) {
            const AnimationNames usual = ConfigData::GetFaceAnimation(parts->record.defaultFaceAnimationIndex);
            face.Take(head, AvatarFace::UnderMask(parts->Worn(), ConfigData::GetAnimationDefaultFacialExpression(
                                                                     pose, usual, false, -1)));
        }
        const bool isNew = face.ShouldPlay(head);
        if (isNew) head.Play(face.animation, {}, face.seconds);
        face.Hold(head, isNew);
    }
    face.EndCall(&head);
}

void AvatarCopy::SetFacialExpression(AnimationNames animation, float seconds) {
    parts->face.Ask(AvatarFace::UnderMask(parts->Worn(), animation), seconds);
    ShowFace(parts->body.torso->GetCurrentAnimation(), false);
}

void AvatarCopy::Freeze(AnimationNames body, int tick, AnimationNames face) {
    parts->isFrozen = true;
    parts->repeated = None;
    const AnimationNames holds = AvatarBody::HoldingPose(parts->Worn()[AnimationHotSpots::TopArmItem], body);
    for (AnimatorBrindle* part : {parts->body.torso, parts->body.bottomArm, parts->body.legs, parts->body.back})
        part->GoToFrameAndStayThere(body, tick);
    parts->body.topArm->GoToFrameAndStayThere(holds == None ? body : holds, holds == None ? tick : 0);
    parts->body.head->GoToFrameAndStayThere(AvatarFace::UnderMask(parts->Worn(), face), 0);
    if (body == Dying) {  // pale
        AvatarColors colors = AvatarColors::Normal(parts->record.skinColorIndex);
        colors.skin.hue += ConfigData::playerDyingHueSatBright2.hue;
        colors.skin.saturation += ConfigData::playerDyingHueSatBright2.saturation;
        colors.skin.brightness += ConfigData::playerDyingHueSatBright2.brightness;
        colors.eyebrows = colors.skin;
        parts->body.Paint(parts->Worn(), colors);
    }
    if (parts->familiar)
        parts->familiar->FreezeAtEndOf(body == Dying ? FamiliarAnimationNames::Dying : FamiliarAnimationNames::Idle);
}

// --- Repeated expressions

float AvatarCopy::PlayTimeOf(AnimationNames expression) const {
    if (AvatarParts::IsFace(expression)) return faceTime;
    const float length = parts->body.torso->GetAnimationLength(expression);
    return length > 0 ? length : LongestPlayTime();  // sleep has no end of its own
}
float AvatarCopy::LongestPlayTime() const {
    float longest = 0;
    for (const AnimationNames each : ConfigData::bodyExpressions)
        longest = std::max(longest, parts->body.torso->GetAnimationLength(each));
    return longest;
}

void AvatarCopy::Repeat(AnimationNames expression, float idle, float firstIdle) {
    parts->repeated = expression;
    parts->idle = idle;
    parts->phaseTime = 0;
    parts->phaseLength = firstIdle;
    parts->isExpressing = false;
    StandIdly();
}

void AvatarCopy::Update() {
    if (parts->isFrozen) return;
    Parts& all = *parts;
    if (all.repeated != None) {
        all.phaseTime += Clock::deltaTime;
        if (all.phaseTime >= all.phaseLength) {
            all.phaseTime -= all.phaseLength;  // the excess counts for the next phase, or two figures would drift apart
            all.isExpressing = !all.isExpressing;
            all.phaseLength = all.isExpressing ? PlayTimeOf(all.repeated) : all.idle;
            if (!all.isExpressing)
                StandIdly();
            else if (AvatarParts::IsFace(all.repeated))
                SetFacialExpression(all.repeated, faceTime);
            else
                PlayMainAnimation(all.repeated);
        }
    }
    const AnimatorBrindle& torso = *all.body.torso;
    const AnimationNames pose = torso.GetCurrentAnimation();
    const bool hasEnded = std::exchange(all.shownPose, pose) != pose;  // a gesture ends by itself
    if (hasEnded) all.eyes.Look(PlayerDirection::Center, PlayerDirection::Center);
    ShowFace(pose, hasEnded);
    all.eyes.Roll(pose, torso.GetCurrentFrameNumber());
    all.eyes.Place(*all.body.head, all.Worn());
    all.eyes.Blink(*all.body.head, all.Worn(), all.record.gender);
    if (ParticleSystem* frost = all.sparkles.eyeSparkles) {
        const bool areShut = AvatarEyes::AreShut(all.body.head->GetCurrentAnimation(), pose);
        if (areShut == frost->IsPlaying()) areShut ? frost->Stop() : frost->Play();
    }
}

// --- Looks

PlayerFaceData LooksOf(const PlayerData& record) {
    PlayerFaceData looks;
    looks.gender = record.gender;
    looks.skinColorIndex = record.skinColorIndex;
    looks.defaultFaceAnimationIndex = record.defaultFaceAnimationIndex;
    looks.hotSpotsBlockTypes = PlayerData::DefaultLook();
    const bool isOther = &record != StaticPlayer::playerData.Get();  // what other players own isn't known here
    for (int i = 0; i < HotSpots::count; i++)
        if (isOther || IsStillOwned(record, AnimationHotSpots(i)))
            looks.hotSpotsBlockTypes[i] = record.hotSpotsBlockTypes[i];
    return looks;
}

PlayerFaceData LooksOf(Gender gender, std::int32_t skinColorIndex, std::span<const BlockType> clothes) {
    PlayerFaceData looks;
    looks.gender = gender;
    looks.skinColorIndex = FitSkinColorIndex(skinColorIndex, clothes);
    looks.defaultFaceAnimationIndex = FitFaceIndex(-1);
    looks.hotSpotsBlockTypes = PlayerData::DefaultLook();
    for (const BlockType item : clothes)
        for (const AnimationHotSpots slot : WearableHotSpotsValidity::GetWearableHotSpots(item))
            looks.hotSpotsBlockTypes[slot] = item;
    return looks;
}

PlayerFaceData FirstOutfit(Gender gender) {
    using enum BlockType;
    const bool isFemale = gender == Gender::Female;
    const BlockType clothes[] = {isFemale ? JumpsuitFemale : JumpsuitMale,
                                 isFemale ? HatJumpsuitFemale : HatJumpsuitMale};
    return LooksOf(gender, ConfigData::defaultSkinColorIndex, clothes);
}
