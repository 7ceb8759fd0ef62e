// Familiars that the player owns.
#include "features/familiars/Familiars.h"

#include "app/script/ScreenSample.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
template <BlockType type>
void Show() {
    const InventoryKey familiar(type);
    if (StaticPlayer::playerData->GetCount(familiar) == 0)
        StaticPlayer::playerData->AddItemToInventory(familiar, 1, InventoryDataFactory::SpawnDataClassForEnum(type));
    FamiliarInfoUI::SetFamiliarInfoUIValues(familiar);
}
const ScreenSample ENTRY[] = {{Screen::FamiliarInfoUI, Show<BlockType::FamiliarTeddy1A>},
                              {Screen::FamiliarInfoUI, Show<BlockType::FamiliarBunny2A>, "bunny"}};
}  // namespace
