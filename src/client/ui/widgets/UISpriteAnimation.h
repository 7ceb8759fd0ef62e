// Shows pictures one after the other on an image. In a layout, `animation ui/hud/FreeGems 0.1` takes all pictures named
// "ui/hud/FreeGems0", "ui/hud/FreeGems1" and so on, each for so many seconds.
#pragma once
#include "engine/ui/Image.h"

class UISpriteAnimation : public Component {
public:
    static constexpr float defaultFrameTime = 0.35f;
    struct AnimationFrame {
        const Sprite* frameSprite = nullptr;
        float frameTime = defaultFrameTime;
    };
    std::vector<AnimationFrame> frames;
    // With each new picture the image takes its size, and then fills its parent. A layout's own size stays.
    bool useNativeSize = true, useStretch = true;

    void Init();  // from the first one again
    // Instead of the present pictures. Without `clearFirst` their times stay.
    void AddAnimationFrames(const std::vector<const Sprite*>& pictures, bool clearFirst = true);
    void UpdateCurrentFrameSprite();
    void SetFrameTime(float timeForAllFrames);

    int GetFrameCount() const { return int(frames.size()); }
    const AnimationFrame* GetCurrentFrame() const;  // null without frames
    float GetProgress() const;                      // through the whole animation, from 0 to 1

    void Start() override;
    void Update() override;

private:
    bool ShowFrame();  // false when there is none, or nothing to show it on
    Ref<Image> targetImage;
    float currentTime = 0;
    std::size_t currentFrameIndex = 0;
};
