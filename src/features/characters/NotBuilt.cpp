#include "base/NotBuilt.h"

#include "features/characters/Characters.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Characters::NPCMessageHidden(Vector2i mapPoint) { NotBuilt("Characters::NPCMessageHidden"); }
void Characters::UpdateDailyQuestNPCShowNewIconFlag(bool showNewIcon) { NotBuilt("Characters::UpdateDailyQuestNPCShowNewIconFlag"); }
void Characters::UpdateInfoNPCShowNewIconFlag(InfoType topic, bool showNewIcon) { NotBuilt("Characters::UpdateInfoNPCShowNewIconFlag"); }
void EntryFeeNPCUI::SetEntryFeeUIValues(WorldItem, Vector2i) { NotBuilt("EntryFeeNPCUI::SetEntryFeeUIValues"); }
void InfoGiverUI::SetItemInfoNPCUIValues(WorldItem, Vector2i) { NotBuilt("InfoGiverUI::SetItemInfoNPCUIValues"); }
