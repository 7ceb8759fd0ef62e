// Characters next to the avatar. Without a world they show nothing.
#include "features/characters/Characters.h"

#include "app/script/ScreenSample.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/world/WorldController.h"
#include "model/items/NPCs.h"
#include "model/world/World.h"

namespace {
template <BlockType character, Screen screen>
void OpenSettings() {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->player || !controller->world) return;
    const Vector2i p = controller->player->GetPlayerMapPoint() + Vector2i{1, 0};
    controller->world->SetBlock(BlockType::None, p);
    controller->world->SetBlock(character, p);
    PlacedItemUI::Open(screen, p);
}

template <InfoType topic, InfoNPCVisualType look>
void MeetInformant() {
    IInfoNPC informant;
    informant.infoType = int(topic);
    informant.infoNPCVisualLookType = int(look);
    InfoGiverUI::SetItemInfoNPCUIValues(informant);
}

const ScreenSample ENTRY[] = {
    {Screen::ItemInfoNPCUI, OpenSettings<BlockType::InfoNPC, Screen::ItemInfoNPCUI>},
    {Screen::ItemQuestNPCUI, OpenSettings<BlockType::QuestNPC, Screen::ItemQuestNPCUI>},
    {Screen::ItemVendorNPCUI, OpenSettings<BlockType::VendorNPC, Screen::ItemVendorNPCUI>},
    {Screen::InfoGiverUI, MeetInformant<InfoType::OldFisherman, InfoNPCVisualType::OldFisherman>},
    {Screen::InfoGiverUI, MeetInformant<InfoType::DailyBonus, InfoNPCVisualType::DailyBonusBot>, "bonus"},
    {Screen::InfoGiverUI, MeetInformant<InfoType::WOTW, InfoNPCVisualType::WOTWBot>, "world"},
    {Screen::InfoGiverUI, MeetInformant<InfoType::Mining, InfoNPCVisualType::Mining>, "mining"}};
}  // namespace
