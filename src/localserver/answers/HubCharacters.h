#pragma once

class World;

void PutUpHubCharacters(World& world);
void PutUpHubMachines(World& world);
