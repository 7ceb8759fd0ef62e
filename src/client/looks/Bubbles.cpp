// What floats over an avatar: its speech bubble, and a sign when something begins.
#include "base/Text.h"
#include "client/avatar/Player.h"
#include "client/looks/AnimatorBrindle.h"
#include "client/ui/framework/OverHeads.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "features/chat/Chat.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/Faces.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

using enum AnimationNames;

void Player::ShowSpeechBubble(const std::string& text, SpeechBubbleVisualLookType look) {
    if (!node->IsActive()) return;
    if (!activeSpeechBubble) activeSpeechBubble = SpeechBubbleManager::GetAvailableSpeechBubble();
    if (!activeSpeechBubble) return;
    // Players who wear some earmuffs hear nobody: they see dashes instead of letters.
    const PlayerData* own = StaticPlayer::playerData;
    std::string heard = text;
    if (own && ConfigData::ShouldSilenceLocalChatByTopEarRing(own->hotSpotsBlockTypes[AnimationHotSpots::TopEarRing])) {
        heard.clear();
        for (const char32_t letter : ToCharacters(text)) heard += letter == U' ' ? ' ' : '-';
    }
    activeSpeechBubble->Show(*this, heard, look);
    const auto seconds = float(std::pow(double(Utf16Length(text)), 0.45));
    StopRoutine(speechBubbleTimer);
    speechBubbleTimer = CallLater(seconds, [this] {
        if (activeSpeechBubble) activeSpeechBubble->Hide();
    });
    MoveMouth(seconds);
}

void Player::MoveMouth(float seconds) {
    const AnimationNames pose = GetCurrentAnimation();
    if (!CanFaceChange() || pose == Invisible) return;
    const bool hasCostume = myPlayerData && myPlayerData->playerCostumeType != PlayerCostumeType::None;
    const AnimationNames talk = !hasCostume  ? ConfigData::GetFacialExpressionTalkAnimation(GetCurrentHeadAnimation())
                                : isSwimming ? FaceHoldBreathTalk
                                             : FaceContentTalk;
    SetFacialExpression(talk, seconds);
    if (pose == PetsTrain) PlayMainAnimationHeadHelper(false, wantedFace.animation);
}

void Player::ClearSpeechBubble() { activeSpeechBubble = nullptr; }
void Player::HideSpeechBubble() {
    if (activeSpeechBubble) activeSpeechBubble->Hide(true);
}

// --- A sign for two seconds, when something begins that concerns the player

namespace {
class OverheadSign : public SpriteRenderer {
    Hanging hanging{Hanging::Kind::Fixed};  // names make room for it

    void LateUpdate() override {
        const Camera* camera = Camera::Main();
        if (!camera || !sprite) return;
        const Vector2 extent = sprite->SizeInUnits(), corner = node->Position().XY() - Vector2{extent.x / 2, 0};
        const Vector2 from = camera->SceneToScreen(corner), to = camera->SceneToScreen(corner + extent);
        hanging.Place({from.x, from.y, to.x - from.x, to.y - from.y});
    }
};
}  // namespace

void Player::ActivatePlayerOverheadNotification() {
    constexpr float notificationLifetimeInSeconds = 2;
    constexpr int overEverybody = std::numeric_limits<std::int16_t>::max();
    if (IsActivatePlayerOverheadNotificationActive()) return;
    if (!playerOverheadNotification) {
        playerOverheadNotification = Node::Create("OverheadNotification", uiWrapper ? uiWrapper.Get() : node);
        playerOverheadNotification->SetLocalPosition({0, 0.1f});
        playerOverheadNotification->SetLayer(node->Layer());
        auto* picture = playerOverheadNotification->AddComponent<OverheadSign>();
        picture->sprite = Sprites::Find("moods/surprise");
        picture->sortingLayer = int(BlockSortingLayerType::Player);
        picture->sortingOrder = overEverybody;
    }
    playerOverheadNotification->SetActive(true);
    StopRoutine(overheadNotificationTimer);
    overheadNotificationTimer =
        CallLater(notificationLifetimeInSeconds, [this] { DeactivatePlayerOverheadNotification(); });
}
void Player::DeactivatePlayerOverheadNotification() {
    if (playerOverheadNotification) playerOverheadNotification->SetActive(false);
}
bool Player::IsActivatePlayerOverheadNotificationActive() const {
    return playerOverheadNotification && playerOverheadNotification->IsActiveSelf();
}
