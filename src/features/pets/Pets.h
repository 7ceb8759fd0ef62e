// Animals that live in players' worlds: they are fed, washed and trained, and go on adventures.
#pragma once
#include "base/Vectors.h"

class Figure;
enum class AIPetAnimationNames : std::int32_t;
enum class AIPetType : std::int32_t;
enum class Screen : std::uint16_t;
struct PetState;

namespace Pets {
// Uses the wrench on a pet, or on the basket where it lives: its owner gets the menu, others get information. False if
// there is none.
bool UseWrench(Vector2 point, Vector2i mapPoint);
// A short tap with the fist on one's own pet opens its menu, too. True until it is clear whether the finger stays down;
// if it does, it strikes what is there.
bool AwaitShortTap(Vector2 point);
void CloseMenu();
void OpenScreen(Screen screen, int petId);  // about that one
// Puts a pet on the figure's stage.
void Stand(Figure& figure, AIPetType kind, const PetState& pet, AIPetAnimationNames pose);
}  // namespace Pets
