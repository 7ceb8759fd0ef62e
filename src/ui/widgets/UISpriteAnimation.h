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
    bool useNativeSize = false;  // the image takes each picture's own size

    void Init();                                                          // from the first one again
    void AddAnimationFrames(const std::vector<const Sprite*>& pictures);  // instead of the present ones
    void SetFrameTime(float timeForAllFrames);
    void ClearAnimationConfig() { frames.clear(); }
    void SetTargetImage(Image* image) { targetImage = image; }  // without one, that of its own node

    int GetCurrentFrameIndex() const { return int(currentFrameIndex); }
    int GetFrameCount() const { return int(frames.size()); }
    float GetProgress() const;  // through the whole animation, from 0 to 1

    void Start() override;
    void Update() override;

private:
    void UpdateCurrentFrameSprite();
    Ref<Image> targetImage;
    float currentTime = 0;
    std::size_t currentFrameIndex = 0;
};
