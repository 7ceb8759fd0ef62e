// What players write into worlds: signs, guest books, diplomas, radio; and wells to wish at.
#pragma once

namespace Signs {
void UpdateGuestBooksAnimations();
}  // namespace Signs
