#include "engine/scene/Node.h"
#include "player/avatar/Player.h"
#include "player/looks/EffectAnimatorBrindle.h"
#include "player/looks/PlayerLooks.h"
#include "player/looks/WearableAnimationStorage.h"
#include "player/record/PlayerData.h"
#include "world/view/Bullets.h"

AvatarBody AvatarBody::Make(Node* parent, Player* owner) {
    using enum AnimatorBrindleType;
    AvatarBody body;
    const auto make = [&](const char* name, AnimatorBrindleType type, Node* carrier) {
        auto* part = Node::Create(name, carrier)->AddComponent<AnimatorBrindle>();
        part->Build(type, owner);
        return part;
    };
    body.legs = make("Legs", Legs, parent);
    body.torso = make("Torso", Torso, parent);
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
        for (std::size_t i = 0; i < part->Slots().size(); i++)
            part->ChangeHotSpotBlockType(int(i), record.hotSpotsBlockTypes[part->Slots()[i].hotSpot], true);
    }
    ShowEyeLids(record.hotSpotsBlockTypes, record.gender);
    Paint(record.hotSpotsBlockTypes, AvatarColors::Normal(record.skinColorIndex));
}

void AvatarBody::Show(AnimationHotSpots slot, BlockType blockType, bool playAnimation) const {
    for (AnimatorBrindle* part : All())
        for (std::size_t i = 0; i < part->Slots().size(); i++)
            if (part->Slots()[i].hotSpot == slot) part->ChangeHotSpotBlockType(int(i), blockType, playAnimation);
}

// Glasses have the first say about the lids, then eyebrows, then the face.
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
    playerBottomArmAnimator = body.bottomArm;
    playerBackAnimator = body.back;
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
