#include "base/NotBuilt.h"

#include "features/signs/Signs.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Signs::UpdateGuestBookAnimation(Vector2i mapPoint) { NotBuilt("Signs::UpdateGuestBookAnimation"); }
void Signs::UpdateGuestBooksAnimations() { NotBuilt("Signs::UpdateGuestBooksAnimations"); }
