// A trophy of the outfit contest.
#include "features/contest/Contest.h"

#include "app/script/ScreenSample.h"
#include "model/items/DataFactory.h"
#include "model/items/Trophies.h"

const ScreenSample ENTRY{Screen::TheBestSetTrophyUI, [] {
                             TheBestSetTrophyUI::trophyData =
                                 DataFactory::SpawnDataClassForEnum(BlockType::BestSetTrophy);
                             As<AwardTrophyData>(TheBestSetTrophyUI::trophyData)->winnerName = "Ann";
                         }};
