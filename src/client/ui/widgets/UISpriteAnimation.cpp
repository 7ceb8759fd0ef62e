#include "client/ui/widgets/UISpriteAnimation.h"

#include "engine/draw/OptionalSprite.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"

namespace {
const LayoutWord ENTRY{"animation", [](Node& piece, const Words& words) {
                           piece.GetOrAddComponent<UISpriteAnimation>()->Show(
                               UISpriteAnimation::Series(words[0]), words.Number(1, UISpriteAnimation::usualSeconds));
                       }};
}  // namespace

std::vector<const Sprite*> UISpriteAnimation::Series(const std::string& name) {
    std::vector<const Sprite*> pictures;
    while (const Sprite* next = Sprites::FindOptional(name + std::to_string(pictures.size()))) pictures.push_back(next);
    return pictures;
}

void UISpriteAnimation::Show(std::vector<const Sprite*> newPictures, float newSecondsEach) {
    pictures = std::move(newPictures);
    secondsEach = newSecondsEach;
    time = 0;
    current = 0;
    ShowCurrent();
}

float UISpriteAnimation::GetProgress() const {
    const float whole = secondsEach * float(pictures.size());
    return whole > 0 ? std::min(1.0f, (secondsEach * float(current) + time) / whole) : 0;
}

void UISpriteAnimation::Update() {
    time += Clock::deltaTime;
    if (pictures.empty() || time <= secondsEach) return;
    time = 0;
    current = (current + 1) % pictures.size();
    ShowCurrent();
}

void UISpriteAnimation::ShowCurrent() const {
    if (auto* image = GetComponent<Image>(); image && !pictures.empty()) image->sprite = pictures[current];
}
