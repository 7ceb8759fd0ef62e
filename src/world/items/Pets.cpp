/*
 * Copies a pet's state without its kind, and holds its five needs within 0 to 100.
 */
#include "world/items/Pets.h"

void IPet::ClonePet(const IPet& other) {
    const BlockType kind = blockType;
    *this = other;
    blockType = kind;
}

void IPet::ValidateNeeds() {
    for (double* need : {&health, &hunger, &happiness, &hygiene, &obedience}) *need = std::clamp(*need, 0.0, 100.0);
}
