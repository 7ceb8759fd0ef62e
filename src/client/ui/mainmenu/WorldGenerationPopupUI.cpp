#include "client/ui/mainmenu/WorldGenerationPopupUI.h"

#include "base/EnumNames.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/device/Input.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
const ScreenMaker<WorldGenerationPopupUI> ENTRY{Screen::WorldGenerationPopupUI};

// From left to right, each with a button of its name.
constexpr BasicWorldBiome biomes[] = {BasicWorldBiome::Forest, BasicWorldBiome::Empty, BasicWorldBiome::Winter,
                                      BasicWorldBiome::Desert, BasicWorldBiome::Alien};
std::string PathOf(BasicWorldBiome biome) { return fmt::format("Biomes/{}", NameOf(biome)); }

bool CanAfford(BasicWorldBiome biome) {
    const PlayerData* player = StaticPlayer::playerData;
    return player && player->gems >= ConfigData::GetBiomeGenerationPrice(biome);
}

std::string worldName;
}  // namespace

void WorldGenerationPopupUI::SetWorldName(const std::string& name) { worldName = name; }

void WorldGenerationPopupUI::FindOwnComponents() {
    honoursInstant = true;
    for (const BasicWorldBiome biome : biomes) {
        Button* button = OnClick(PathOf(biome), [this, biome] { CreateButtonPressed(biome); });
        button->disabledSprite = UISpriteStorage::GetGenericButtonSprite(ButtonSprites::InactiveButton);
        FindComponent<Image>(button->node, "Picture")->SetSprite(fmt::format("ui/biomes/{}", NameOf(biome)));
    }
    OnClick("NegativeButton", &WorldGenerationPopupUI::CancelButtonPressed);
}

void WorldGenerationPopupUI::SetLocalizedTexts() {
    SetLabel("HeaderText", Text("CREATE") + "...");
    for (const BasicWorldBiome biome : biomes) {
        SetLabel(PathOf(biome) + "/SubtitleLabel", TextManager::GetBiomeName(biome));
        SetLabel(PathOf(biome) + "/PriceLabel",
                 TextManager::SeparateThousandsWithSpaces(ConfigData::GetBiomeGenerationPrice(biome)));
    }
}

void WorldGenerationPopupUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    constexpr Color grey{0.72f, 0.72f, 0.72f, 1};
    for (const BasicWorldBiome biome : biomes) {
        FindComponent<Button>(PathOf(biome))->interactable = CanAfford(biome);
        FindComponent<Label>(PathOf(biome) + "/PriceLabel")->color = CanAfford(biome) ? Color::white : grey;
    }
    Mark(0);
}

void WorldGenerationPopupUI::Mark(int index) {
    if (index < 0 || index >= int(std::size(biomes)) || (index > 0 && !CanAfford(biomes[index]))) return;
    marked = index;
    for (const BasicWorldBiome biome : biomes)
        FindGameObject(PathOf(biome) + "/Mark")->SetActive(biome == biomes[index] && !Input::HasScreenKeyboard());
}

void WorldGenerationPopupUI::Update() {
    const MainMenuLogic* menu = MainMenuLogic::GetInstance();
    if (tweenState != MenuTweenState::Visible || (menu && menu->ScreenForKeys() != this)) return;
    if (Input::WasPressed(Key::Left)) Mark(marked - 1);
    if (Input::WasPressed(Key::Right)) Mark(marked + 1);
    if (WasEnterPressed()) CreateButtonPressed(biomes[marked]);
}

void WorldGenerationPopupUI::CreateButtonPressed(BasicWorldBiome biome) {
    const auto create = [this, biome] {
        MetriskAnalytics::TrackWorldCreated();
        if (MainMenuLogic* menu = MainMenuLogic::GetInstance()) menu->ClickJoinWorldFromMainMenu(worldName, biome);
        Close();
    };
    const int price = ConfigData::GetBiomeGenerationPrice(biome);
    Press([&] {
        if (price == 0) return create();
        Ask({.topic = Text("ARE_YOU_SURE"),
             .body = Text("NEW_WORLD_CONFIRM", {worldName, TextManager::GetBiomeName(biome)}),
             .yes = TextManager::SeparateThousandsWithSpaces(price),
             .onYes = create,
             .useGems = true,
             .analyticsKey = "ARE_YOU_SURE"});
    });
}
void WorldGenerationPopupUI::CancelButtonPressed() {
    Press([this] { Close(); });
}
