// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/items/ItemScreens.h"

// clang-format off
void CompressWorldLockUI::SetCompressWorldLockUIValues(InventoryKey, bool) { NotBuilt("CompressWorldLockUI::SetCompressWorldLockUIValues"); }
void ContainerScreens::InventoryItemSelected(InventoryKey) { NotBuilt("ContainerScreens::InventoryItemSelected"); }
void ConvertItemsUI::SetConvertItemsUIValues(InventoryKey, int) { NotBuilt("ConvertItemsUI::SetConvertItemsUIValues"); }
void EntryFeeNPCUI::SetEntryFeeUIValues(WorldItem, Vector2i) { NotBuilt("EntryFeeNPCUI::SetEntryFeeUIValues"); }
void FamiliarInfoUI::SetFamiliarInfoUIValues(InventoryKey, InventoryRecord) { NotBuilt("FamiliarInfoUI::SetFamiliarInfoUIValues"); }
void InfoGiverUI::SetItemInfoNPCUIValues(WorldItem, Vector2i) { NotBuilt("InfoGiverUI::SetItemInfoNPCUIValues"); }
void ItemDonationBoxUI::SetItemDonationBoxUIValues(WorldItem, Vector2i, bool, ItemSecured) { NotBuilt("ItemDonationBoxUI::SetItemDonationBoxUIValues"); }
void ItemGuestBookUI::SetItemGuestBookUIValues(WorldItem, Vector2i, bool, ItemSecured) { NotBuilt("ItemGuestBookUI::SetItemGuestBookUIValues"); }
void ItemInfoUI::SetItemInfoValues(InventoryKey, bool, int) { NotBuilt("ItemInfoUI::SetItemInfoValues"); }
void ItemRatingBoardUI::SetRatingBoardValues(int) { NotBuilt("ItemRatingBoardUI::SetRatingBoardValues"); }
void SliderUIForBanDuration::SetSliderForBanDuration(int, const std::string&, const std::string&, std::function<void(int)>) { NotBuilt("SliderUIForBanDuration::SetSliderForBanDuration"); }
void WorldHologramUI::SetWorldHologramUIValues(BlockType) { NotBuilt("WorldHologramUI::SetWorldHologramUIValues"); }
void ScoreBoardResultsUI::ResetLocalTime() { NotBuilt("ScoreBoardResultsUI::ResetLocalTime"); }
void ScoreBoardResultsUI::UpdateScores() { NotBuilt("ScoreBoardResultsUI::UpdateScores"); }
