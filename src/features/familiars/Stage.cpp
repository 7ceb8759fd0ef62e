#include "features/familiars/Stage.h"

#include "client/looks/FamiliarAnimator.h"
#include "client/ui/widgets/Figure.h"
#include "engine/scene/Node.h"

namespace {
FamiliarAnimator& On(Figure& figure, BlockType familiar) {
    Node* stage = figure.Stage();
    if (Node* there = stage->Find("Familiar")) return *there->GetComponent<FamiliarAnimator>();
    FamiliarAnimator& made = *FamiliarAnimator::Create(familiar, nullptr, nullptr, stage);
    constexpr float ground = 2, artPixelsPerUnit = 100;
    made.node->SetLocalPosition({0, (figure.artHeight / 2 - ground) / artPixelsPerUnit});  // it floats in the middle
    return made;
}
}  // namespace

void ShowFamiliarOn(Figure& figure, BlockType familiar) {
    FamiliarAnimator& animator = On(figure, familiar);
    if (animator.GetFamiliar() != familiar) animator.SetFamiliar(familiar);
}
void PlayFamiliarOn(Figure& figure, FamiliarAnimationNames animation) { On(figure, BlockType::None).Play(animation); }
