#include "client/ui/widgets/TapAndHoldGestureTutorial.h"

#include "client/ui/framework/BaseMenuUI.h"
#include "engine/scene/Clock.h"

void TapAndHoldGestureTutorial::Init() {
    progressRing = GetComponent<Image>();
    circle = BaseMenuUI::FindGameObject(node, "Circle");
    maxScale = BaseMenuUI::globalScaleFactorForMenus() * BaseMenuUI::dpiFactorRaw() / 2;
    for (Node* part : {node, circle.Get()})
        part->SetLocalScale({BaseMenuUI::globalHiddenScale, BaseMenuUI::globalHiddenScale});
    Activate(false);
}

void TapAndHoldGestureTutorial::Activate(bool activate) {
    progressRing->SetEnabled(activate);
    circle->SetActive(activate);
    activated = activate;
    tapAndHoldTimer = 0;
    node->SetSiblingIndex(node->Parent()->ChildCount() - 1);
}

void TapAndHoldGestureTutorial::AnimateForTutorial(Vector2 position) {
    if (!activated) Activate(true);
    node->SetPosition(position);
    Animate();
}
void TapAndHoldGestureTutorial::StopAnimationForTutorial() {
    if (activated) Activate(false);
}
void TapAndHoldGestureTutorial::Update() {
    if (activated) Animate();
}

void TapAndHoldGestureTutorial::Animate() {
    tapAndHoldTimer += Clock::deltaTime;
    const float fill = std::min(tapAndHoldTimer, 1.0f);
    const float outer = maxScale * std::min(1.0f, fill / 0.3f), inner = std::min(1.0f, fill / 0.6f);
    progressRing->fillAmount = fill;
    node->SetLocalScale({outer, outer});
    circle->SetLocalScale({inner, inner});
}
