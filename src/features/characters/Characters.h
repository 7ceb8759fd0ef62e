// Those who stand in worlds to talk, trade and give quests.
#pragma once
#include "base/Vectors.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "model/config/NpcTypes.h"
#include "model/items/WorldItemBase.h"

class SpriteRenderer;
struct IInfoNPC;
struct Sprite;

// One of them, on a tile or on the stage of a screen's `Figure`: it breathes and blinks, talks and cheers. Its node
// stands where its feet are.
class CharacterBody : public Component {
public:
    enum class Pose : std::uint8_t { Idle, Talk, Cheer };

    void Wear(const Sprite* card);          // the picture that its card shows, of GenericStorage
    void Wear(BlockType character);         // one with a single look
    void Do(Pose pose, float seconds = 0);  // then it stands idly again; 0: until it is told something else
    void Turn(bool toTheRight);

    void Awake() override;
    void Update() override;

private:
    Ref<SpriteRenderer> picture;
    std::vector<const Sprite*> frames;  // looking, blinking, talking, and breathing out, which machines don't
    Pose pose = Pose::Idle;
    float poseLeft = 0, age = 0, untilBlink = 0;
    bool isBlinking = false;
};

// What a robot of the tutorial does while it talks, as its record numbers it.
enum class TutorialBotBodyAnimationType : std::int32_t {
    Idle,
    Applause,
    Scratch,
    Wave,
    PointLeft,
    PointRight,
    END_OF_ENUM
};

namespace Characters {
void Do(Vector2i mapPoint, CharacterBody::Pose pose, float seconds);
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
    void Say(std::vector<std::string> newPages, CharacterBody::Pose how = CharacterBody::Pose::Talk);
    void ShowNextPage();
    bool IsLastPage() const { return page + 1 >= pages.size(); }
    virtual void PageShown() {}  // the buttons may have to change

private:
    void ShowPage();
    std::vector<std::string> pages;
    std::size_t page = 0;
    CharacterBody::Pose pose{};
};

// What an information character tells, page by page, and where it leads to.
struct InfoGiverUI {
    static void SetItemInfoNPCUIValues(const IInfoNPC& character);  // before it opens
};

struct EntryFeeNPCUI {
    static void SetEntryFeeUIValues(WorldItem character);
};
