// The box over the block at the avatar's feet, when that has something to tell: a tree's name and when it is ripe, what
// a machine makes and for how long. The boxes take turns, so that one fades away over the tile just left while the next
// one appears.
#pragma once
#include "client/ui/framework/OverHeads.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "model/world/BlockType.h"

struct WorldItemTextContent {
    std::string normalText, additionalText;
    const char* look = "";  // one of ui/bubbles
};

class WorldItemText : public Component {
public:
    bool IsShownFor(Vector2i tile) const { return node->IsActiveSelf() && !isHiding && mapPoint == tile; }
    void Show(Vector2i tile, const WorldItemTextContent& content);
    void UpdateText(const WorldItemTextContent& content);
    void FadeOut();

    void Awake() override;
    void LateUpdate() override;  // follows the camera

private:
    static constexpr float fadeTime = 0.2f;
    Vector2i mapPoint{-1000, -1000};
    bool isHiding = false;
    Hanging hanging{Hanging::Kind::Words};
    Tween fade;
    Ref<Image> background;
    Ref<Label> treeText, timeText;
};

class ShowWorldItemTextUI : public Component {
public:
    static constexpr int maxVisibleMessages = 5;

    // What the block there has to tell now; for most blocks, nothing.
    static std::optional<WorldItemTextContent> ContentOf(Vector2i mapPoint);
    void QueryForEligibleItemsAtPlayerMapPoint(Vector2i mapPoint);

    void Awake() override;
    void Update() override;  // queries again when the avatar's tile or its block has changed, and every second

private:
    std::array<Ref<WorldItemText>, maxVisibleMessages> textItems;
    std::size_t ringBufferIndex = 0;
    Vector2i playerMapPoint;
    BlockType lastBlock = BlockType::None;
    double nextQuery = 0;
};
