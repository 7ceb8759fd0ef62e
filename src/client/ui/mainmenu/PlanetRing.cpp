#include "client/ui/mainmenu/PlanetRing.h"

#include <cmath>

#include "base/Turn.h"
#include "client/ui/mainmenu/MainMenuPoolManager.h"
#include "engine/scene/Clock.h"
#include "engine/ui/LayoutFile.h"

namespace {
const LayoutWord ENTRY{"planet-ring", [](Node& piece, const Words& words) {
                           auto* ring = piece.AddComponent<PlanetRing>();
                           ring->amountOfElements = int(words.Number(0));
                           ring->distance = words.Number(1, ring->distance);
                       }};
constexpr float degreesInSecond = 6;
}  // namespace

void PlanetRing::Start() {
    for (int i = 0; i < amountOfElements; i++) {
        Node* part = MainMenuPoolManager::Get(MainMenuPiece::RingPart);
        if (!part) return;
        const float angle = float(i) * 360 / float(amountOfElements);
        part->SetParent(node, false);
        part->SetLocalScale({1, 1});
        part->SetLocalPosition(Toward(90 - angle) * distance);
        part->SetLocalRotation(-angle);
    }
}

void PlanetRing::Update() {
    node->SetLocalRotation(std::fmod(node->LocalRotation() - degreesInSecond * Clock::deltaTime, 360.0f));
}
