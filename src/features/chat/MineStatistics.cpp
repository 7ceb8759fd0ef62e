// In a mine the chat's drawer also counts what is done there: monsters, nuggets and gemstones.
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "features/chat/Chat.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/SpecialWorldData.h"

namespace {
struct Count {
    const Sprite* picture;
    const char* name;
    std::int32_t done, all;
};
MiningUIIcon NuggetOf(std::int32_t level) {
    return level >= 0 && level < 4 ? MiningUIIcon(int(MiningUIIcon::NuggetBronze) + level) : MiningUIIcon::NuggetDark;
}
}  // namespace

void ChatControl::SetStatsContainerItemsVisible(bool visible) { showsMineStatistics = visible; }

void ChatControl::UpdateMineStatistics() {
    const PlayerData* own = StaticPlayer::playerData;
    const auto* run =
        own ? dynamic_cast<const GeneratedMineClientSpecialData*>(own->worldClientSpecialData.get()) : nullptr;
    mineStatistics->SetActive(run && showsMineStatistics);
    if (!run) return;
    const Count counts[] = {{UISpriteStorage::GetMiscSprite(MiscSprites::MonsterIcon), "MONSTERS_KILLED",
                             run->enemiesKilled, run->totalEnemies},
                            {UISpriteStorage::GetMiningUIIcon(NuggetOf(run->mineLevel)), "NUGGETS_COLLECTED",
                             run->nuggetsCollected, run->totalNuggets},
                            {UISpriteStorage::GetMiningUIIcon(MiningUIIcon::GemstoneGeneric), "GEMSTONES_FOUND",
                             run->gemstonesBroken, run->totalGemstones}};
    constexpr int all = std::size(counts);
    Rows& items = Rows::Of(BaseMenuUI::FindGameObject(mineStatistics, "Item"));
    if (items.Count() == 0)
        items.Show(all, [&](Node& item, int i) {
            BaseMenuUI::FindComponent<Image>(&item, "Icon")->sprite = counts[i].picture;
            Rows::OnPress(item, "", [item = Ref<Node>(&item), name = counts[i].name] {
                ShowOverUI::Show(item->Position().XY(), InventoryKey(), "", Text(name));
            });
        });
    for (int i = 0; i < all; i++)
        BaseMenuUI::FindComponent<Label>(items[i], "Text")
            ->SetText(fmt::format("{} / {}", counts[i].done, counts[i].all));
}
