// The enter key and Tab lead from each of these fields to the next one. In a `Form` they do so anyway.
#pragma once
#include <vector>

class InputField;

void TypeInTurn(const std::vector<InputField*>& fields);
