#include <array>

#include "client/avatar/Player.h"
#include "client/looks/CharacterRenderOrderController.h"
#include "client/looks/WearableAnimationStorage.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/TextBubble.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "features/chat/Chat.h"
#include "model/player/PlayerData.h"

namespace {
Ref<Node> parent;
std::array<Ref<SpeechBubble>, 15> bubbles;
std::size_t currentSpeechBubble = 0;

struct Spoken {
    Ref<Player> speaker;
    std::string text;
    SpeechBubbleVisualLookType look;
};
std::vector<Spoken> spoken;  // what the bubbles show, kept while they are recreated
void ForgetWordsOf(const Player* speaker) {
    std::erase_if(spoken, [&](const Spoken& each) { return each.speaker.Get() == speaker; });
}

// Above the texts of placed items and below the HUD, so that they don't cover the open chat.
const WorldScreensListener ENTRY{SpeechBubbleManager::Make, SpeechBubbleManager::Clear, 35};

// The words take the place of the speaker's name.
void ShowName(const Player& speaker, bool show) {
    if (Node* name = speaker.node->Find("UIWrapper/PlayerName")) name->SetActive(show);
}
}  // namespace

SpeechBubble::SpeechBubble() = default;
SpeechBubble::~SpeechBubble() { LeaveSpeaker(); }

void SpeechBubble::Show(Player& owner, const std::string& text, SpeechBubbleVisualLookType look) {
    if (player && player.Get() != &owner) HideCompleted();  // ends the previous speaker's text
    player = &owner;
    ForgetWordsOf(player);
    spoken.push_back({player, text, look});
    ShowName(owner, false);
    bubble->SetLook(UISpriteStorage::GetSpeechBubble(look));
    bubble->ShowText(text);
    LateUpdate();
}

void SpeechBubble::Hide(bool forced) {
    bubble->Hide(forced, [this] { HideCompleted(); });
    if (forced) HideCompleted();
}
void SpeechBubble::HideCompleted() {
    ForgetWordsOf(player);
    LeaveSpeaker();
}
void SpeechBubble::LeaveSpeaker() {
    const Ref<Player> speaker = std::exchange(player, nullptr);
    // The speaker may already have a new bubble, as those of the previous HUD end later.
    if (!speaker || (speaker->activeSpeechBubble && speaker->activeSpeechBubble.Get() != this)) return;
    ShowName(*speaker, true);
    speaker->ClearSpeechBubble();
}
bool SpeechBubble::IsHidden() const { return !player; }

void SpeechBubble::LateUpdate() {
    constexpr Vector2 overTheHead{0, 0.12f};
    if (!player) return;
    const BlockType shoes =
        player->myPlayerData ? player->myPlayerData->hotSpotsBlockTypes[AnimationHotSpots::Shoes] : BlockType::None;
    const Vector2 lift = WearableAnimationStorage::Get().GetPlayerUIWrapperOffsetFromOriginal(shoes);
    const Vector2 feet = CharacterRenderOrderController::SeenPlaceOf(*player);
    const Vector2 mouth = FloatingUIElementUtility::GetFloatingUILocalPos(feet + overTheHead + lift);
    const Vector2 ground = FloatingUIElementUtility::GetFloatingUILocalPos(feet, {});
    bubble->overFeet = (mouth.y - ground.y) * ScreenScale::globalScaleFactorForFloatElements();
    bubble->SetLocalPos(mouth);
}

void SpeechBubbleManager::Make() {
    if (!RootUI::GetParentForMenus()) return;
    parent = CreatePiece("SpeechBubbleParent", RootUI::GetParentForMenus());
    const float scale = ScreenScale::globalScaleFactorForFloatElements();
    parent->SetLocalScale({scale, scale});
    currentSpeechBubble = 0;
    for (Ref<SpeechBubble>& each : bubbles) {
        Node* panel = Layouts::Load("TextBubble", parent);
        each = panel->AddComponent<SpeechBubble>();
        each->bubble = std::make_unique<TextBubble>(panel->rectangle, 0.25f);
    }
    for (const Spoken& each : std::exchange(spoken, {})) {
        if (!each.speaker) continue;
        each.speaker->activeSpeechBubble = GetAvailableSpeechBubble();
        each.speaker->activeSpeechBubble->Show(*each.speaker, each.text, each.look);
    }
}

SpeechBubble* SpeechBubbleManager::GetAvailableSpeechBubble() {
    if (!parent) return nullptr;
    // If all are in use, the next one is taken from its owner.
    std::size_t chosen = currentSpeechBubble;
    for (std::size_t i = 0; i < bubbles.size(); i++) {
        const std::size_t candidate = (currentSpeechBubble + i) % bubbles.size();
        if (!bubbles[candidate]->IsHidden()) continue;
        chosen = candidate;
        break;
    }
    currentSpeechBubble = (currentSpeechBubble + 1) % bubbles.size();
    return bubbles[chosen];
}

void SpeechBubbleManager::Clear() {
    spoken.clear();
    bubbles = {};
    if (parent) Destroy(parent);
    parent = {};
}
