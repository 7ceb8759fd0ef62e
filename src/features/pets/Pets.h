// Animals that live in players' worlds: they are fed, washed and trained, and go on adventures.
#pragma once
#include "base/Vectors.h"

class Figure;
enum class AIPetAnimationNames : std::int32_t;
enum class AIPetType : std::int32_t;
enum class Screen : std::uint16_t;
struct PetState;

namespace Pets {
// The wrench on a pet, or on the basket where it lives: its owner gets its menu, others read about it. False when there
// is none.
bool UseWrench(Vector2 point, Vector2i mapPoint);
// The fist on one's own pet: a short tap opens its menu, too. True until it is known whether the finger stays; then it
// strikes what lies there.
bool AwaitShortTap(Vector2 point);
void CloseMenu();
void OpenScreen(Screen screen, int petId);  // about that one
// Puts a pet on the figure's stage.
void Stand(Figure& figure, AIPetType kind, const PetState& pet, AIPetAnimationNames pose);
}  // namespace Pets
