// The enter key and Tab lead from each of these fields to the next one. A `Form` does so by itself.
#pragma once
#include <vector>

class InputField;

void TypeInTurn(const std::vector<InputField*>& fields);
