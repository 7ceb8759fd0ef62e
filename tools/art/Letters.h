// The smallest letters: capitals, digits and a few signs of three by five pixels.
#pragma once

bool LetterHas(char letter, int column, int row);
