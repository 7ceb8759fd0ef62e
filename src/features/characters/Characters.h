// Characters that stand in worlds to talk, trade and give quests.
#pragma once
#include "base/Vectors.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "model/config/NpcTypes.h"
#include "model/items/WorldItemBase.h"

class SpriteRenderer;
struct IInfoNPC;
struct Sprite;
struct TutorialBotData;

// The body of such a character, on a tile or in a screen's `Figure`: it breathes, blinks and takes poses. Its node is
// at its feet.
class CharacterBody : public Component {
public:
    // The last four are only for robots.
    enum class Pose : std::uint8_t { Idle, Talk, HoldStuff, HoldStuffTalk, Cheer, Eat, Applause, Scratch, Wave, Point };

    void Wear(const Sprite* card);             // the picture of its card, from GenericStorage
    void Wear(BlockType character);            // a kind with only one look
    void Do(Pose pose, float seconds = 0);     // after that it is idle again; 0: until the next call
    void Hold(const Sprite* thing);            // what it holds up, or eats
    void Speak(const TutorialBotData& robot);  // with the gesture and face from the robot's data
    void Turn(bool toTheRight);

    void Awake() override;
    void Update() override;

private:
    const Sprite* Seen() const;
    std::vector<const Sprite*> Look(std::string_view name) const;  // its own pictures of that name

    Ref<SpriteRenderer> picture, screen, held;
    std::vector<const Sprite*> frames;         // from its card
    std::vector<const Sprite*> gesture, face;  // shown instead of `frames`, and on top
    Pose pose = Pose::Idle;
    float poseLeft = 0, age = 0, untilBlink = 0;
    bool isBlinking = false;
};

// The gestures of a tutorial robot while it talks, and its faces, as numbered in its data.
enum class TutorialBotBodyAnimationType : std::int32_t {
    Idle,
    Applause,
    Scratch,
    Wave,
    PointLeft,
    PointRight,
    END_OF_ENUM
};
enum class TutorialBotFaceAnimationType : std::int32_t {
    Happy,
    Angry,
    Joy,
    NotSure,
    Sad,
    Surprised,
    Suspicious,
    Talk,
    TalkInfinity,
    END_OF_ENUM
};

namespace Characters {
void Do(Vector2i mapPoint, CharacterBody::Pose pose, float seconds);
void Speak(Vector2i mapPoint, const TutorialBotData& robot);
void RefreshNews();  // after the player has seen news, or could do something new
void NPCMessageHidden(Vector2i mapPoint);
}  // namespace Characters

// A screen with the layout TalkFrame, in which a character speaks page by page. A tap on the bubble shows the rest of a
// page, and then the next one.
class TalkingUI : public PopupMenuUI {
public:
    void FindOwnComponents() override;
    void Update() override;

protected:
    CharacterBody* Speaker() const;
    void Wear(const Sprite* card);
    void Say(std::vector<std::string> newPages, CharacterBody::Pose how = CharacterBody::Pose::Talk,
             CharacterBody::Pose then = CharacterBody::Pose::Idle);
    void ShowNextPage();
    bool IsLastPage() const { return page + 1 >= pages.size(); }
    virtual void PageShown() {}  // the buttons may have to change

private:
    void ShowPage();
    std::vector<std::string> pages;
    std::size_t page = 0;
    CharacterBody::Pose pose{}, poseAfter{};
};

// The screen of an informant: its text, page by page, and where it leads.
struct InfoGiverUI {
    static void SetItemInfoNPCUIValues(const IInfoNPC& character);  // before it opens
};

struct EntryFeeNPCUI {
    static void SetEntryFeeUIValues(WorldItem character);
};
