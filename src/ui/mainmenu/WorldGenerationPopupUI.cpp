#include "ui/mainmenu/WorldGenerationPopupUI.h"

#include "config/rules/Prices.h"
#include "config/text/TextFormats.h"
#include "config/text/TextManager.h"
#include "net/client/ControllerHelper.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/RootUI.h"
#include "ui/mainmenu/MainMenuLogic.h"
#include "ui/sprites/UISpriteStorage.h"

namespace {
const ScreenMaker<WorldGenerationPopupUI> maker{Screen::WorldGenerationPopupUI};

struct Biome {
    const char* name;
    BasicWorldBiome biome;
    const char* text;
};
constexpr Biome biomes[] = {
    {"Forest", BasicWorldBiome::Forest, "THEME_FOREST"}, {"Empty", BasicWorldBiome::Empty, "THEME_EMPTY"},
    {"Winter", BasicWorldBiome::Winter, "THEME_WINTER"}, {"Desert", BasicWorldBiome::Desert, "THEME_DESERT"},
    {"Alien", BasicWorldBiome::Alien, "THEME_SCIFI"},
};
std::string PathOf(const Biome& each) { return std::string("Biomes/") + each.name; }

std::string worldName, worldState;
}  // namespace

void WorldGenerationPopupUI::SetupValues(const std::string& name, const std::string& state) {
    worldName = name;
    worldState = state;
}

void WorldGenerationPopupUI::FindOwnComponents() {
    for (const Biome& each : biomes) {
        Button* button = OnClick(PathOf(each), [this, biome = each.biome] { CreateButtonPressed(biome); });
        button->disabledSprite = UISpriteStorage::GetGenericButtonSprite(ButtonSprites::InactiveButton);
        FindComponent<Image>(PathOf(each) + "/Picture")->SetSprite(std::string("ui/biomes/") + each.name);
    }
    OnClick("NegativeButton", &WorldGenerationPopupUI::HardwareBackButtonPressed);
}

void WorldGenerationPopupUI::SetLocalizedTexts() {
    SetLabel("HeaderText", TextManager::GetLocalizedText("CREATE") + "...");
    SetLabel("NegativeButton/NegativeText", TextManager::GetLocalizedText("CANCEL"));
    for (const Biome& each : biomes) SetLabel(PathOf(each) + "/Name", TextManager::GetLocalizedText(each.text));
}

void WorldGenerationPopupUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    const PlayerData* player = StaticPlayer::playerData;
    for (const Biome& each : biomes) {
        const int price = ConfigData::GetBiomeGenerationPrice(each.biome);
        FindComponent<Button>(PathOf(each))->interactable = player && player->gems >= price;
        SetLabel(PathOf(each) + "/Price", TextManager::SeparateThousandsWithSpaces(price));
    }
}

void WorldGenerationPopupUI::CreateButtonPressed(BasicWorldBiome biome) {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    if (MainMenuLogic* menu = MainMenuLogic::GetInstance())
        menu->ClickJoinWorldFromMainMenu(worldName, worldState, biome);
    ClosePopup();
}
void WorldGenerationPopupUI::HardwareBackButtonPressed() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    ClosePopup();
}

void WorldGenerationPopupUI::ClosePopup() {
    if (RootUI* root = ControllerHelper::rootUI) return root->OnOrOffMenu(Screen::WorldGenerationPopupUI);
    if (MainMenuLogic* menu = MainMenuLogic::GetInstance()) menu->HidePopup(Screen::WorldGenerationPopupUI);
}
