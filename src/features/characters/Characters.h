// Those who stand in worlds to talk, trade and give quests.
#pragma once
#include "base/Vectors.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "model/config/NpcTypes.h"
#include "model/items/WorldItemBase.h"

class SpriteRenderer;
struct IInfoNPC;
struct Sprite;
struct TutorialBotData;

// One of them, on a tile or on the stage of a screen's `Figure`: it breathes and blinks, and does what it is told. Its
// node stands where its feet are.
class CharacterBody : public Component {
public:
    // The last four are a robot's.
    enum class Pose : std::uint8_t { Idle, Talk, HoldStuff, HoldStuffTalk, Cheer, Eat, Applause, Scratch, Wave, Point };

    void Wear(const Sprite* card);             // the picture that its card shows, of GenericStorage
    void Wear(BlockType character);            // one with a single look
    void Do(Pose pose, float seconds = 0);     // then it stands idly again; 0: until it is told something else
    void Hold(const Sprite* thing);            // what it holds up, or eats
    void Speak(const TutorialBotData& robot);  // with the gesture and the face of its record
    void Turn(bool toTheRight);

    void Awake() override;
    void Update() override;

private:
    const Sprite* Seen() const;
    std::vector<const Sprite*> Look(std::string_view name) const;  // pictures of its own for that

    Ref<SpriteRenderer> picture, screen, held;
    std::vector<const Sprite*> frames;         // of its card
    std::vector<const Sprite*> gesture, face;  // what is seen instead, and over it
    Pose pose = Pose::Idle;
    float poseLeft = 0, age = 0, untilBlink = 0;
    bool isBlinking = false;
};

// What a robot of the tutorial does while it talks, and the face that it makes, as its record numbers them.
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
void RefreshNews();  // after a change of what the player has seen, or could do
void NPCMessageHidden(Vector2i mapPoint);
}  // namespace Characters

// A screen with the layout TalkFrame: somebody speaks, page by page. A tap on the bubble shows the rest of a page, and
// then the next one.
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

// What an information character tells, page by page, and where it leads to.
struct InfoGiverUI {
    static void SetItemInfoNPCUIValues(const IInfoNPC& character);  // before it opens
};

struct EntryFeeNPCUI {
    static void SetEntryFeeUIValues(WorldItem character);
};
