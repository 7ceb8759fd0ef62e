// The smallest letters: capitals, digits and a few signs of three by five points.
#pragma once

bool LetterHas(char letter, int column, int row);
