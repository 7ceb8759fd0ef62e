#include "client/ui/mainmenu/PlanetStrip.h"

#include <algorithm>

#include "base/Random.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "engine/device/Window.h"
#include "model/config/ScreenLayout.h"
#include "model/config/text/TextManager.h"

namespace {
constexpr int mostOnSmallPlanet = 4, mostOnMediumPlanet = 10;
constexpr int mostWithoutScrolling = 9;
constexpr float spacing = 200, spacingOnSmallScreen = 240, zigzag = 212.5f;
constexpr float edgeZone = 0.1f, scaleOnEdge = 0.5f;  // the zone as a part of the screen's width
constexpr float appearDelay = 0.25f, appearDuration[] = {0.15f, 0.3f};
constexpr float pulseScale = 1.06f, pulseDuration[] = {1.5f, 3};  // at a larger scale, the letters' size would jump
constexpr float randomPulseScale = 1.25f, randomPulseDuration = 0.5f, randomPulseInterval = 2;
constexpr int endlessly = 10'000'000;

struct Look {
    const char* planet;
    Color count;
};
constexpr Look looks[] = {{"ui/menu/PlanetBlue", Color::FromBytes(196, 228, 255)},
                          {"ui/menu/PlanetGreen", Color::FromBytes(214, 255, 190)},
                          {"ui/menu/PlanetOrange", Color::FromBytes(255, 226, 170)},
                          {"ui/menu/PlanetPurple", Color::FromBytes(238, 206, 255)},
                          {"ui/menu/PlanetRed", Color::FromBytes(255, 208, 196)}};

MainMenuPiece KindOf(const PlanetWorld& world) {
    if (world.isRandom) return MainMenuPiece::ButtonRandomPlanet;
    if (world.players <= mostOnSmallPlanet) return MainMenuPiece::ButtonSmallPlanet;
    return world.players > mostOnMediumPlanet ? MainMenuPiece::ButtonLargePlanet : MainMenuPiece::ButtonMediumPlanet;
}

std::string CountText(int players) {
    const std::string person = "<sprite=\"ui/menu\" name=\"Visitor\">";
    if (players == -1) return person + person + person;
    return players < 0 ? person : std::to_string(players) + person;
}
}  // namespace

float PlanetStrip::ScaleAt(float x, float screenWidth) {
    const float zone = edgeZone * screenWidth, inside = std::min(x, screenWidth - x);
    return zone > 0 ? std::clamp(scaleOnEdge + inside / zone * (1 - scaleOnEdge), scaleOnEdge, 1.0f) : 1;
}

void PlanetStrip::Show(std::vector<PlanetWorld> worlds) {
    TakeDown();
    std::erase_if(worlds, [](const PlanetWorld& world) { return world.name.empty(); });
    auto* view = GetComponent<ScrollView>();
    Rectangle* content = view->content;
    const float width = node->rectangle->Width(), notch = DisplayMetricsUtil::NotchWidth() / node->Scale().x;
    const int count = int(worlds.size());
    const float least = BaseMenuUI::IsSmallScreen() ? spacingOnSmallScreen : spacing;  // or long names would touch
    const bool scrolls = count > mostWithoutScrolling || least * float(count) > width;
    const float step = scrolls ? least : std::max(width / 10, least);
    const float left = float(ConfigData::scrollContentPlanetPaddingLeft) + notch;
    const float right = float(ConfigData::scrollContentPlanetPaddingRight) + notch;
    content->SetWidth(scrolls ? std::max(width, step * float(count) + left + right) : width);
    view->horizontal = scrolls;
    view->SetNormalizedPosition({0, 1});
    const float first = scrolls ? left : width / 2 - step * float(count - 1) / 2;
    for (int i = 0; i < count; i++)
        Place(worlds[std::size_t(i)], {first + step * float(i), i % 2 == 0 ? zigzag : -zigzag});
}

void PlanetStrip::Place(const PlanetWorld& world, Vector2 place) {
    constexpr Vector2 hidden{BaseMenuUI::globalHiddenScale, BaseMenuUI::globalHiddenScale};
    const MainMenuPiece kind = KindOf(world);
    Node* made = MainMenuPoolManager::Get(kind);
    if (!made) return;
    made->SetParent(GetComponent<ScrollView>()->content->node, false);
    made->rectangle->SetAnchor({0, 0.5f});
    made->rectangle->SetAnchoredPosition(place);
    Dress(made, world, kind);
    made->SetLocalScale(hidden);

    Planet& planet = planets.emplace_back();
    planet.node = made, planet.kind = kind;
    planet.delay = Random::Range(0.0f, appearDelay);
    planet.duration = Random::Range(appearDuration[0], appearDuration[1]);
    const float scale = ScaleAt(made->Position().x, Window::Size().x);
    Tweens::Scale(made, {scale, scale}, planet.duration)
        .Delay(planet.delay)
        .With(Ease::BackOut)
        .WhenDone(this, [this, made] {
            const auto appeared =
                std::ranges::find_if(planets, [&](const Planet& each) { return each.node.Get() == made; });
            if (appeared == planets.end()) return;
            appeared->followsPlace = true;
            Pulse(*appeared);
        });
}

void PlanetStrip::Dress(Node* planet, const PlanetWorld& world, MainMenuPiece kind) {
    const float larger = !BaseMenuUI::IsSmallScreen() ? 1 : world.players > mostOnSmallPlanet ? 1.2f : 1.25f;
    BaseMenuUI::FindGameObject(planet, "Group")->SetLocalScale({larger, larger});
    std::string title = world.name;
    if (!world.isRandom) {
        TextManager::GetWorldNameByLanguageSelection(title);
        const Look& look = looks[Random::Range(0, int(std::size(looks)))];
        BaseMenuUI::FindComponent<Image>(planet, "Group/Planet")->SetSprite(look.planet);
        Label* count = BaseMenuUI::FindComponent<Label>(planet, "Group/Text Count");
        count->SetText(CountText(world.players));
        count->color = look.count;
    }
    BaseMenuUI::FindComponent<Label>(planet, "Group/Text Title")->SetText(title);
    Button* button = planet->GetComponent<Button>();
    button->clicked.Clear();  // the listener for its last world
    button->clicked.Add(planet, [kind, title] {
        BaseMenuUI::PlayButtonClick();
        MainMenuLogic* menu = MainMenuLogic::GetInstance();
        kind == MainMenuPiece::ButtonRandomPlanet ? menu->JoinRandomWorldFromMainMenu()
                                                  : menu->ClickJoinWorldFromMainMenu(title);
    });
}

// Planets pulse gently; the random one more, to attract attention.
void PlanetStrip::Pulse(Planet& planet) {
    Node* group = BaseMenuUI::FindGameObject(planet.node, "Group");
    const bool isRandom = planet.kind == MainMenuPiece::ButtonRandomPlanet;
    const float factor = isRandom ? randomPulseScale : Random::Range(1.0f, pulseScale);
    const float seconds = isRandom ? randomPulseDuration : Random::Range(pulseDuration[0], pulseDuration[1]);
    planet.pulse = Tweens::Scale(group, group->LocalScale() * factor, seconds)
                       .With(isRandom ? Ease::QuadOut : Ease::SineInOut)
                       .Delay(isRandom ? randomPulseInterval : 0)
                       .PingPong(endlessly, isRandom ? randomPulseInterval : 0);
}

void PlanetStrip::Update() {
    const float width = Window::Size().x;
    for (const Planet& planet : planets) {
        if (!planet.followsPlace || !planet.node) continue;
        const float scale = ScaleAt(planet.node->Position().x, width);
        planet.node->SetLocalScale({scale, scale});
    }
}

float PlanetStrip::TakeDown() {
    constexpr Vector2 hidden{BaseMenuUI::globalHiddenScale, BaseMenuUI::globalHiddenScale};
    float longest = 0;
    for (Planet& planet : planets) {
        planet.pulse.Drop();
        if (!planet.node) continue;
        longest = std::max(longest, planet.delay + planet.duration);
        Node* leaving = planet.node;
        Tweens::Scale(leaving, hidden, planet.duration)
            .Delay(planet.delay)
            .WhenDone(leaving, [leaving, kind = planet.kind] { MainMenuPoolManager::Return(kind, leaving); });
    }
    planets.clear();
    return longest;
}
