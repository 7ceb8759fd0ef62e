#pragma once

class World;

void PutUpHubCharacters(World& world);
