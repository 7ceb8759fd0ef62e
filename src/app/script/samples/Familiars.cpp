// A familiar that the player holds.
#include "features/familiars/Familiars.h"

#include "app/script/ScreenSample.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

const ScreenSample ENTRY{Screen::FamiliarInfoUI, [] {
                             const InventoryKey teddy(BlockType::FamiliarTeddy1A);
                             if (StaticPlayer::playerData->GetCount(teddy) == 0)
                                 StaticPlayer::playerData->AddItemToInventory(
                                     teddy, 1, InventoryDataFactory::SpawnDataClassForEnum(teddy.blockType));
                             FamiliarInfoUI::SetFamiliarInfoUIValues(teddy);
                         }};
