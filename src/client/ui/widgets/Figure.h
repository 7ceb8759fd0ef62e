// A living figure inside a screen: an avatar, a familiar, a character. In a layout `figure 64`: art pixels in its
// height.
//     figure->Avatar().Wear(looks, familiar);
//     figure->ShowHead(looks);                  // in lists: it costs next to nothing
#pragma once
#include "engine/draw/Still.h"
#include "engine/ui/Widget.h"
#include "model/player/PlayerFaceData.h"

class AvatarCopy;

class Figure : public Widget {
public:
    float artHeight = 64;  // art pixels in its height; a familiar gets some more

    Figure() = default;
    Figure(const Figure& other);  // a copy shows what is kept; it has a stage of its own

    Node* Stage();                         // what stands here is seen there; awake only while shown
    AvatarCopy& Avatar();                  // on the stage
    void ShowHead(const PlayerFaceData&);  // kept; free when it is the same
    void Keep();                           // still from now on, without nodes
    void Clear();                          // nobody

    void Draw(DrawList& list, const Paint& paint) override;
    Vector2 PreferredSize(float width) const override;
    void LateUpdate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    float FeetHeight() const;  // art pixels between its lower edge and the ground that the figure stands on
    Ref<Node> stage;
    Still shown;
    PlayerFaceData head;
    bool isHead = false;
};
