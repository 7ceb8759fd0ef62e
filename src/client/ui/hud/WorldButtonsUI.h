// The bubbles over usable blocks around the avatar: ways out of the world, portals, chests, machines. After changing
// anything that a bubble depends on, call ForceUpdate.
#pragma once
#include <memory>
#include <vector>

#include "client/ui/framework/OverHeads.h"
#include "client/ui/framework/Screen.h"
#include "client/ui/framework/SimpleBubble.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "model/world/BlockType.h"

class Label;
struct BlockButtonKind;

class WorldButtonBubble : public SimpleBubble {
public:
    explicit WorldButtonBubble(Node* node);
    void Show(Vector2i mapPoint, const BlockButtonKind& kind);
    void FollowCamera();  // keeps it over its tile
    Vector2i GetMapPoint() const { return mapPoint; }
    Ref<Button> button;

private:
    Vector2i mapPoint;
    Hanging hanging{Hanging::Kind::Fixed};
    Ref<Image> background, picture;
    Ref<Label> message;
};

class WorldButtonsUI : public Component {
public:
    WorldButtonsUI() = default;
    WorldButtonsUI(const WorldButtonsUI&) = delete;

    void ForceUpdate();
    void HideAllButtons();
    const Node* FindBubble(Vector2i mapPoint) const;  // null when that tile shows none
    // Does what a tap on the bubble does. False if the bubble stays.
    bool Process(Vector2i mapPoint);
    // Handles a tap on the tile itself. True if a character there reacts to it.
    bool Address(Vector2i mapPoint);
    // From now on, the block's screen, and everything opened from it, closes if the block disappears, or if the player
    // dies or is moved away.
    void Visit(Screen screen, Vector2i mapPoint);
    void GoToMainMenu(float seconds);  // after the avatar's walk through the portal

    void Start() override;
    void LateUpdate() override;

private:
    WorldButtonBubble* ShownOver(Vector2i tile) const;
    WorldButtonBubble& BubbleFor(Vector2i tile);
    void WorldButtonClicked(WorldButtonBubble& bubble);
    void Use(Vector2i mapPoint);
    std::vector<std::unique_ptr<WorldButtonBubble>> bubbles;
    void LookAgainAfterTap();
    void EndVisit();
    struct {
        Screen screen = Screen::None;
        Vector2i mapPoint;
        BlockType block{};
        int reach = 0;     // in tiles
        double begun = 0;  // seconds
    } visit;
    double lastWorldButtonClickedTime = 0;
    double nextLook = 0, lastLook = 0;  // after a tap: when to bring its bubble back, if the block is still usable
};
