// A text that appears letter by letter, as somebody speaks it; a tap on it shows the rest.
#pragma once
#include <string>

class Label;

// With `isHeard` it clicks like a typewriter. Each "|" is a pause as long as a letter, and isn't shown.
void TypeOut(Label* label, const std::string& text, bool isHeard = false);
float SecondsToTypeOut(std::string text);
bool IsTypingOut(const Label* label);
void ShowRest(Label* label);
