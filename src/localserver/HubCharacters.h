#pragma once

class World;

void PutUpHubCharacters(World& world);
void PutUpPrizeBoxes(World& world);
