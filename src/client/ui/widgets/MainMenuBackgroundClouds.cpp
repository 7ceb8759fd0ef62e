#include "client/ui/widgets/MainMenuBackgroundClouds.h"

#include "engine/scene/Clock.h"
#include "engine/ui/LayoutFile.h"

namespace {
const LayoutWord ENTRY{"clouds", [](Node& piece, const Words&) { piece.AddComponent<MainMenuBackgroundClouds>(); }};
}  // namespace

void MainMenuBackgroundClouds::Start() { Measure(); }

void MainMenuBackgroundClouds::Measure() {
    for (std::size_t i = 0; i < backgroundImages.size(); i++)
        backgroundImages[i] = node->Find("Clouds" + std::to_string(i + 1));
    const Node* first = backgroundImages[0];
    if (!first) return;
    const float width = first->rectangle->Width(), scale = first->LocalScale().x, own = node->LocalScale().x;
    imageScaledWidth = width * scale;
    topMostLeftPosition = own > 0 && own < 1 ? width * (1 / own + scale) : imageScaledWidth;
}

Vector2 MainMenuBackgroundClouds::GetRightmostImagePosition() const {
    const Node* rightmost = nullptr;
    for (const Ref<Node>& image : backgroundImages)
        if (image && (!rightmost || image->LocalPosition().x > rightmost->LocalPosition().x)) rightmost = image;
    return rightmost ? rightmost->LocalPosition().XY() : Vector2{};
}

void MainMenuBackgroundClouds::Update() {
    const auto moveTo = [](Node* image, float x) { image->SetLocalPosition({x, image->LocalPosition().y}); };
    for (const Ref<Node>& image : backgroundImages)
        if (image) moveTo(image, image->LocalPosition().x - speed * Clock::deltaTime);
    for (const Ref<Node>& image : backgroundImages)
        if (image && image->LocalPosition().x <= -topMostLeftPosition)
            moveTo(image, GetRightmostImagePosition().x + imageScaledWidth);
}
