// An animated figure inside a screen: an avatar, a familiar, a character. In a layout: `figure 64`, its height in art
// pixels.
//     figure->Avatar().Wear(looks, familiar);
//     figure->ShowHead(looks);                  // for lists: a still picture, which costs next to nothing
#pragma once
#include "engine/draw/Still.h"
#include "engine/ui/Widget.h"
#include "model/player/PlayerFaceData.h"

class AvatarCopy;

class Figure : public Widget {
public:
    float artHeight = 64;  // art pixels in its height; a familiar gets some more

    Figure() = default;
    Figure(const Figure& other);  // copies the still picture, but not the stage

    Node* Stage();                         // shows the nodes below it; active only while the figure is visible
    AvatarCopy& Avatar();                  // on the stage
    void ShowHead(const PlayerFaceData&);  // a still picture; costs nothing if it is the same as before
    void Keep();                           // replaces the stage by a still picture of it
    void Clear();                          // shows nobody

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
