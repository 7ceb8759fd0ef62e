// A text that appears letter by letter, as somebody speaks it; a tap on it shows the rest.
#pragma once
#include <string>

class Label;

void TypeOut(Label* label, const std::string& text);
bool IsTypingOut(const Label* label);
void ShowRest(Label* label);
