#include "client/ui/widgets/Turning.h"

#include <cmath>

#include "engine/scene/Clock.h"
#include "engine/ui/LayoutFile.h"

namespace {
const LayoutWord ENTRY{
    "turns", [](Node& piece, const Words& words) { piece.GetOrAddComponent<Turning>()->speed = words.Number(0); }};
}  // namespace

void Turning::Update() {
    node->SetLocalRotation(std::fmod(node->LocalRotation() + speed * Clock::unscaledDeltaTime, 360.0f));
}
