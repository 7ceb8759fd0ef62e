// Worlds as planets in a zigzag. The more players a world has, the larger its planet; a tap leads there. From ten
// planets on the strip scrolls sideways, and they shrink towards the screen's edges.
#pragma once
#include <string>
#include <vector>

#include "client/ui/mainmenu/MainMenuPoolManager.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ScrollView.h"

struct PlanetWorld {
    std::string name;  // without one there is no planet
    // Players there now. Negative numbers are codes: -1 for many, -2 for some.
    int players = 0;
    bool isRandom = false;  // leads to a random world where somebody is
};

class PlanetStrip : public Component {
public:
    void Show(std::vector<PlanetWorld> worlds);
    float TakeDown();  // makes them shrink away; returns how many seconds the last one takes
    int Count() const { return int(planets.size()); }

    static float ScaleAt(float x, float screenWidth);  // of a planet at that place on the screen

    void Update() override;

private:
    struct Planet {
        Ref<Node> node;
        MainMenuPiece kind{};
        float delay = 0, duration = 0;
        bool followsPlace = false;  // once it has appeared
        Tween pulse;
    };
    void Place(const PlanetWorld& world, Vector2 place);
    static void Dress(Node* planet, const PlanetWorld& world, MainMenuPiece kind);
    static void Pulse(Planet& planet);

    std::vector<Planet> planets;
};
