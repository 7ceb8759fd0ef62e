#include "client/ui/widgets/TypeInTurn.h"

#include "engine/ui/InputField.h"

void TypeInTurn(const std::vector<InputField*>& fields) {
    for (std::size_t i = 0; i + 1 < fields.size(); i++) {
        InputField* next = fields[i + 1];
        const auto goOn = [next] {
            next->TakeKeyboard();
            next->SelectAll();  // typing replaces it
        };
        fields[i]->left.Add(next, goOn);
        fields[i]->submitted.Add(next, [=](const std::string&) {
            if (next->Text().empty()) goOn();
        });
    }
}
