#include "client/ui/widgets/UISpriteAnimation.h"

#include "engine/draw/OptionalSprite.h"
#include "engine/scene/Clock.h"
#include "engine/ui/LayoutFile.h"

namespace {
const LayoutWord ENTRY{
    "animation", [](Node& piece, const Words& words) {
        std::vector<const Sprite*> pictures;
        while (const Sprite* next = Sprites::FindOptional(words[0] + std::to_string(pictures.size())))
            pictures.push_back(next);
        auto* animation = piece.GetOrAddComponent<UISpriteAnimation>();
        animation->useNativeSize = animation->useStretch = false;
        animation->AddAnimationFrames(pictures);
        animation->SetFrameTime(words.Number(1, UISpriteAnimation::defaultFrameTime));
    }};
}  // namespace

void UISpriteAnimation::Start() {
    if (!frames.empty()) Init();
}

void UISpriteAnimation::Init() {
    currentTime = 0;
    currentFrameIndex = 0;
    ShowFrame();
}

void UISpriteAnimation::AddAnimationFrames(const std::vector<const Sprite*>& pictures, bool clearFirst) {
    if (clearFirst) frames.clear();
    frames.resize(std::max(frames.size(), pictures.size()));
    for (std::size_t i = 0; i < pictures.size(); i++) frames[i].frameSprite = pictures[i];
    Init();
}

const UISpriteAnimation::AnimationFrame* UISpriteAnimation::GetCurrentFrame() const {
    return currentFrameIndex < frames.size() ? &frames[currentFrameIndex] : nullptr;
}

void UISpriteAnimation::SetFrameTime(float timeForAllFrames) {
    for (AnimationFrame& frame : frames) frame.frameTime = timeForAllFrames;
}

float UISpriteAnimation::GetProgress() const {
    float whole = 0, passed = currentTime;
    for (std::size_t i = 0; i < frames.size(); i++) {
        whole += frames[i].frameTime;
        if (i < currentFrameIndex) passed += frames[i].frameTime;
    }
    return whole > 0 ? std::min(1.0f, passed / whole) : 0;
}

void UISpriteAnimation::Update() {
    if (frames.empty()) return;
    currentTime += Clock::deltaTime;
    if (currentFrameIndex < frames.size() && currentTime <= frames[currentFrameIndex].frameTime) return;
    currentFrameIndex = (currentFrameIndex + 1) % frames.size();
    currentTime = 0;
    UpdateCurrentFrameSprite();
}

void UISpriteAnimation::UpdateCurrentFrameSprite() {
    if (ShowFrame() && useStretch) targetImage->GetRectangle()->Fill();
}

bool UISpriteAnimation::ShowFrame() {
    if (!targetImage) targetImage = GetComponent<Image>();
    if (!targetImage || !GetCurrentFrame()) return false;
    targetImage->sprite = GetCurrentFrame()->frameSprite;
    if (useNativeSize) targetImage->SetNativeSize();
    return true;
}
