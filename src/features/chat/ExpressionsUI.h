// The strip of faces and gestures: one tap shows them. A face that is tapped twice becomes the avatar's own.
#pragma once
#include "engine/ui/Image.h"
#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"

class ExpressionsUI : public Component {
public:
    void UpdateExpressionList(BlockType familiar);
    void Update() override;
    void OnDisable() override { doubleTapTimer = 0; }

private:
    void ShowExpression(AnimationNames expression);
    float ShowFace(AnimationNames face);
    float ShowGesture(AnimationNames gesture);

    std::vector<std::pair<AnimationNames, Ref<Image>>> buttons;
    AnimationNames lastSelected = AnimationNames::END_OF_THE_ENUM;
    float doubleTapTimer = 0, pressedTimer = 0;  // seconds left: for the second tap, and for the pressed look
};
