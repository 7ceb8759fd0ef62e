// Those who stand in worlds to talk, trade and give quests.
#pragma once
#include "base/Vectors.h"
#include "config/NpcTypes.h"
#include "ui/framework/PopupMenuUI.h"
#include "world/items/WorldItemBase.h"

class SpriteRenderer;
struct IInfoNPC;
struct Sprite;

// One of them, on a tile or on the stage of a screen's `Figure`: it breathes and blinks, talks and cheers. Its node
// stands where its feet are.
class CharacterBody : public Component {
public:
    enum class Pose : std::uint8_t { Idle, Talk, Cheer };

    void Wear(const Sprite* card);          // the picture that its card shows, of GenericStorage
    void Do(Pose pose, float seconds = 0);  // then it stands idly again; 0: until it is told something else
    void Turn(bool toTheRight);

    void Awake() override;
    void Update() override;

private:
    Ref<SpriteRenderer> picture;
    std::vector<const Sprite*> frames;  // looking, blinking, talking, and the same breathing out; a machine has one
    Pose pose = Pose::Idle;
    float poseLeft = 0, age = 0, untilBlink = 0;
    bool isBlinking = false;
};

namespace Characters {
// What is over a character's head leaves no room for the bubble that the player taps.
bool HasNewSign(Vector2i mapPoint);
bool IsTalking(Vector2i mapPoint);

void Do(Vector2i mapPoint, CharacterBody::Pose pose, float seconds);
void RefreshNews();  // after a change of what the player has seen, or could do
void NPCMessageHidden(Vector2i mapPoint);
}  // namespace Characters

// What an information character tells, page by page, and where it leads to.
class InfoGiverUI : public PopupMenuUI {
public:
    static void SetItemInfoNPCUIValues(const IInfoNPC& character);  // before it opens

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void Update() override;

private:
    void ShowPage();
    void ShowNextPage();
    void ShowShopButton();
    void ShowCountdown();
    void Leave();
    void Warp();
    void GoToShop();

    inline static InfoType infoType{};
    inline static const Sprite* card = nullptr;
    std::size_t infoPageNumber = 0;
    Tween pulse;  // of the way to the shop
};

struct EntryFeeNPCUI {
    static void SetEntryFeeUIValues(WorldItem character, Vector2i mapPoint);
};
