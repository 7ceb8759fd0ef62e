#include "client/avatar/Companions.h"

#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/looks/FamiliarAnimator.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/scene/Node.h"
#include "model/config/Device.h"
#include "model/config/rules/ItemKinds.h"
#include "model/player/PlayerData.h"
#include "model/requests/AvatarRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
constexpr Vector2 behindHead{-0.25f, 0.28f};

// On the avatar's node. The familiar has a node of its own in the scene, as it follows the avatar with a delay.
class Companion : public Component {
public:
    Ref<FamiliarAnimator> familiar;
    Ref<Node> place;

    void Remove() {
        if (familiar) Destroy(familiar->node);
        familiar = nullptr;
    }
    void OnDisable() override { Remove(); }
    void OnDestroy() override { Remove(); }
};

FamiliarAnimator* Of(const Player& avatar) {
    const Companion* companion = avatar.node->GetComponent<Companion>();
    return companion ? companion->familiar.Get() : nullptr;
}

// A phoenix leaves a trail of fire.
void Burn(const FamiliarAnimator& phoenix, int layer) {
    auto* embers = phoenix.node->AddComponent<ParticleSystem>();
    embers->look = ParticleLooks::Find("PhoenixTrail");
    embers->sortingLayer = layer;
    embers->Play();
}

void Change(Player& avatar, BlockType blockType, const std::string& name, bool isMaxLevel) {
    avatar.myPlayerData->SetPlayerFamiliar(blockType, name, isMaxLevel);
    avatar.HandlePerks();
    Familiars::RemoveFamiliar(avatar);
    Familiars::InstantiateFamiliar(avatar);
}
}  // namespace

BlockType Familiars::ChangeFamiliar(Player& avatar, BlockType blockType, const std::string& name, bool isMaxLevel) {
    if (!avatar.myPlayerData) return BlockType::None;
    const BlockType before = avatar.myPlayerData->familiarBlockType;
    OutgoingMessages::SendFamiliarChange(blockType);
    Change(avatar, blockType, name, isMaxLevel);
    if (ControllerHelper::rootUI && SessionState::world)  // some give light
        ControllerHelper::rootUI->UpdateWorldLightingByPlayerWearable(SessionState::world->worldLightingType);
    avatar.PlaySound(SoundType::ChangeWearable, blockType);
    return before;
}

void Familiars::ChangeFamiliarRemote(Player& avatar, BlockType blockType, const std::string& name, bool isMaxLevel) {
    if (!avatar.myPlayerData) return;
    Change(avatar, blockType, name, isMaxLevel);
    avatar.PlaySound(SoundType::ChangeFamiliar, blockType);
}

void Familiars::InstantiateFamiliar(Player& avatar) {
    const PlayerData* record = avatar.myPlayerData;
    if (!record || !ConfigData::IsBlockFamiliar(record->familiarBlockType) || Of(avatar) || !avatar.node->IsActive())
        return;
    auto& companion = *avatar.node->GetOrAddComponent<Companion>();
    if (!companion.place) {
        companion.place = Node::Create("FamiliarPlace", avatar.wrapperDirectionScale);
        companion.place->SetLocalPosition(behindHead);
        companion.place->SetLayer(avatar.node->Layer());
    }
    companion.familiar = FamiliarAnimator::Create(record->familiarBlockType, companion.place, avatar.node);
    companion.familiar->SetFamiliarNameLabelInfo(record->familiarName, record->isFamiliarMaxLevel);
    SetSortingOrder(avatar);
    if (record->familiarBlockType == BlockType::FamiliarPhoenix1A && ConfigData::useCollectableAnimation)
        Burn(*companion.familiar, int(avatar.GetCurrentPlayerSortingLayerType()));
}

Node* Familiars::NodeOf(const Player& avatar) {
    const FamiliarAnimator* familiar = Of(avatar);
    return familiar ? familiar->node : nullptr;
}

void Familiars::RemoveFamiliar(Player& avatar) {
    if (auto* companion = avatar.node->GetComponent<Companion>()) companion->Remove();
}

void Familiars::ShowFamiliar(Player& avatar) {
    FamiliarAnimator* familiar = Of(avatar);
    if (!familiar) return InstantiateFamiliar(avatar);
    familiar->scale = {1, 1};
    familiar->Show();
    familiar->Play(FamiliarAnimationNames::Idle);
}
void Familiars::HideFamiliar(Player& avatar) {
    if (FamiliarAnimator* familiar = Of(avatar)) familiar->Hide();
}
void Familiars::ResetFamiliarPosition(Player& avatar) {
    if (FamiliarAnimator* familiar = Of(avatar)) familiar->ResetPosition();
    ShowFamiliar(avatar);
}
void Familiars::TurnFamiliar(Player& avatar, float scale, float degrees) {
    FamiliarAnimator* familiar = Of(avatar);
    if (!familiar) return;
    familiar->scale = {scale, scale};
    familiar->degrees = degrees;
}
void Familiars::FadeFamiliar(Player& avatar, float alpha) {
    if (FamiliarAnimator* familiar = Of(avatar)) familiar->alpha = alpha;
}
void Familiars::ShowFamiliarName(Player& avatar, bool isShown) {
    if (FamiliarAnimator* familiar = Of(avatar)) familiar->ShowName(isShown);
}
void Familiars::ChangeFamiliarName(Player& avatar, const std::string& name, bool isMaxLevel) {
    if (FamiliarAnimator* familiar = Of(avatar)) familiar->SetFamiliarNameLabelInfo(name, isMaxLevel);
}
void Familiars::ChangeFamiliarNameColor(Player& avatar, bool isMaxLevel) {
    if (FamiliarAnimator* familiar = Of(avatar)) familiar->SetFamiliarNameColor(isMaxLevel);
}
void Familiars::PlayFamiliarAnimation(Player& avatar, FamiliarAnimationNames animation) {
    if (FamiliarAnimator* familiar = Of(avatar)) familiar->Play(animation);
}
FamiliarAnimationNames Familiars::GetFamiliarCurrentAnimation(Player& avatar) {
    const FamiliarAnimator* familiar = Of(avatar);
    return familiar ? familiar->GetCurrentAnimation() : FamiliarAnimationNames::None;
}
void Familiars::SetSortingOrder(Player& avatar) {
    FamiliarAnimator* familiar = Of(avatar);
    if (!familiar) return;
    familiar->SetSortingLayerName(avatar.GetCurrentPlayerSortingLayerType());
    familiar->SetSortingLayerOrder(avatar.playerRenderOrderLevel);
}
