// What players write into worlds: signs, guest books, diplomas, radio; and wells to wish at.
#pragma once
#include "base/Vectors.h"

namespace Signs {
void UpdateGuestBooksAnimations();
}  // namespace Signs
