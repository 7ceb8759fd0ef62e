// Makes a text rise, fade in and out, and end.
#pragma once
#include "engine/scene/Node.h"

class DestroyTextAnimation : public Component {
public:
    static inline unsigned started = 0;  // a counter, which shows whether any text has appeared in the meantime

    float animationSpeed = 2.5f;                                                   // whole animations a second
    float colorTweenStopVisiblePoint = 0.25f, colorTweenStartHiddenPoint = 0.75f;  // parts of the animation
    Vector2 moveToOffset{0, 0.5f};
    float moveToRandomXOffsetMax = 0;  // above 0, each text also moves sideways, by a random distance
    bool relativeToPlayer = false;     // moves along with the local avatar
    bool doNotDestroyAtEnd = false;

    void SetText(const std::string& text);
    void SetColor(Color color);
    void StartAnimation(bool fadesIn = true);

    void Update() override;

private:
    void SetAlpha(float alpha);
    bool isPlaying = false;
    float progress = 0;
    Vector2 startPosition, followed;
};
