#include "client/looks/AvatarBody.h"

#include "client/avatar/Player.h"
#include "client/looks/EffectAnimatorBrindle.h"
#include "client/looks/PlayerLooks.h"
#include "client/looks/WearableAnimationStorage.h"
#include "client/view/Bullets.h"
#include "engine/scene/Node.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarAnimations.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Hits.h"
#include "model/player/PlayerData.h"

AvatarBody AvatarBody::Make(Node* parent, Player* owner) {
    using enum AnimatorBrindleType;
    AvatarBody body;
    body.wrapper = owner ? parent : Node::Create("Body", parent);
    const auto make = [&](const char* name, AnimatorBrindleType type, Node* carrier) {
        auto* part = Node::Create(name, carrier)->AddComponent<AnimatorBrindle>();
        part->Build(type, owner);
        return part;
    };
    body.legs = make("Legs", Legs, body.wrapper);
    body.torso = make("Torso", Torso, body.wrapper);
    Node* torso = body.torso->node;
    body.back = make("Back", Back, torso);
    body.bottomArm = make("BottomArm", BottomArm, torso);
    body.head = make("Head", Head, torso);
    // It turns around the shoulder, where the arm hangs.
    body.rotatingTopArm = Node::Create("RotatingTopArm", torso);
    body.rotatingTopArm->SetLocalPosition(AvatarParts::Get(TopArm).place);
    body.topArm = make("TopArm", TopArm, body.rotatingTopArm);
    body.topArm->effectAnimator = std::make_unique<EffectAnimatorBrindle>(*body.topArm);
    body.topArm->hand = Node::Create("Hand", body.topArm->node);
    for (AnimatorBrindle* part : body.All()) {
        part->headAnimator = body.head;
        part->torsoAnimator = body.torso;
    }
    return body;
}

// --- What it wears

void AvatarBody::Wear(PlayerData& record) const {
    for (AnimatorBrindle* part : All()) {
        part->copiedPlayerData = &record;
        part->SetGender(record.gender);
        // All slots are filled first, as animated items depend on what is in the others.
        for (AvatarSlot& slot : part->Slots()) slot.blockType = record.hotSpotsBlockTypes[slot.hotSpot];
        part->MyStart();
        part->Play(part->GetCurrentAnimation());
        for (std::size_t i = 0; i < part->Slots().size(); i++)
            part->ChangeHotSpotBlockType(int(i), part->Slots()[i].blockType, false);
    }
    wrapper->SetLocalPosition({0, LiftOf(record.hotSpotsBlockTypes[AnimationHotSpots::Shoes])});
    ShowEyeLids(record.hotSpotsBlockTypes, record.gender);
    Paint(record.hotSpotsBlockTypes, AvatarColors::Normal(record.skinColorIndex));
}

void AvatarBody::Show(AnimationHotSpots slot, BlockType blockType, bool playAnimation) const {
    for (AnimatorBrindle* part : All())
        for (std::size_t i = 0; i < part->Slots().size(); i++)
            if (part->Slots()[i].hotSpot == slot) part->ChangeHotSpotBlockType(int(i), blockType, playAnimation);
}

float AvatarBody::LiftOf(BlockType shoes) {
    return ConfigData::ShouldChangePlayerYOffset(shoes) ? ConfigData::GetPlayerYOffset(shoes) : 0;
}
float AvatarBody::BobOf(int tick) {
    constexpr float heights[] = {0, 0.01f, 0.02f, 0.01f};
    return heights[std::clamp(tick, 0, 3)];
}

AnimationNames AvatarBody::HoldingPose(BlockType weapon, AnimationNames pose) {
    using enum AnimationNames;
    switch (ConfigData::GetBlockHandItemType(weapon)) {
        case HandItemType::Gun: return ConfigData::ShouldChangeToHoldGunAnimation(pose) ? HoldGun : None;
        case HandItemType::MeleeHeavy:
            return ConfigData::ShouldChangeToHoldMeleeHeavyAnimation(pose) ? HoldMeleeHeavy : None;
        case HandItemType::MeleeArcane:
            return ConfigData::ShouldChangeToHoldMeleeArcaneAnimation(pose) ? HoldMeleeArcane : None;
        default: return None;
    }
}

bool IsStillOwned(const PlayerData& record, AnimationHotSpots slot) {
    const BlockType worn = record.hotSpotsBlockTypes[slot];
    return worn == BlockType::None || !PlayerData::ShouldCheckIfInventoryContainsItemForHotSpot(slot) ||
           ConfigData::GetPlayerCostumeTypeByBlockType(worn) != PlayerCostumeType::None ||
           worn == BlockType::MountFlyingPropellerWooden || record.IsItemAvailable(InventoryKey(worn));
}

// The eyelids come from the glasses if these have any, otherwise from the eyebrows, otherwise from the face.
void AvatarBody::ShowEyeLids(const HotSpots& worn, Gender gender) const {
    using enum AnimationHotSpots;
    const WearableAnimationStorage& storage = WearableAnimationStorage::Get();
    BlockType bringer = worn[Face];
    for (const AnimationHotSpots slot : {Eyebrows, Glasses})
        if (storage.ContainsSpecialEyeLids(worn[slot])) bringer = worn[slot];
    head->eyes->eyeLids.sprite = storage.GetEyeLidsSprite(bringer, gender);
    head->eyes->eyeLids.place = storage.GetEyeLidsLocalPosition(bringer);
}

// --- The avatar of a player

void Player::BuildBody() {
    if (looks || !wrapperDirectionScale) return;
    looks = std::make_shared<PlayerLooks>();
    const AvatarBody& body = looks->body = AvatarBody::Make(wrapperDirectionScale, this);
    playerLegsAnimator = body.legs;
    playerTorsoAnimator = body.torso;
    playerHeadAnimator = body.head;
    playerTopArmAnimator = body.topArm;
    rotatingTopArm = body.rotatingTopArm;
    topArmItem = body.topArm->hand;
    body.topArm->effectAnimator->bullets = topArmItem->AddComponent<Bullets>();
    looks->playerDust = Node::Create("Dust", node)->AddComponent<PlayerDustAnimation>();
    looks->playerSplash = Node::Create("Splash", node)->AddComponent<PlayerDustAnimation>();
    wrapperDirectionScale->SetLayer(node->Layer(), true);
    for (AnimatorBrindle* part : body.All()) part->MyStart();
    looks->uiWrapperOriginalLocalPosition = uiWrapper ? uiWrapper->LocalPosition().XY() : Vector2{};
    if (healthBar.parent) looks->healthBarParentOriginalLocalPosition = healthBar.parent->LocalPosition().XY();
    if (oxygenBar.parent) looks->oxygenBarParentOriginalLocalPosition = oxygenBar.parent->LocalPosition().XY();
}
