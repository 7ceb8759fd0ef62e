#include "features/machines/Making.h"

#include <algorithm>

#include "client/avatar/LocalAvatar.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/Progressbar.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

using namespace MessageReading;

namespace {
int Held(InventoryKey item) { return StaticPlayer::playerData ? Me().GetCount(item) : 0; }
}  // namespace

void Making::ShowItem(Node* slot, InventoryKey item, InventoryKey explained, const std::string& detail) {
    auto* piece = slot->GetComponent<GenericUIItemSlot>();
    auto* screen = slot->GetComponentInParent<BaseMenuUI>();
    piece->Show(item);
    const auto explain = [=] {
        const Vector2 place = slot->rectangle->OnScreen().Center();
        detail.empty() ? ShowOverUI::Show(place, explained) : ShowOverUI::Show(place, explained, detail);
    };
    piece->tapped.Clear();
    piece->tapped.Add(screen, [=] { screen->Press(explain); });
}

void Making::ShowMaterials(Node* pattern, const std::vector<RequiredItem>& materials) {
    Rows::Of(pattern).Show(int(materials.size()), [&](Node& row, int i) {
        const auto& [item, needed] = materials[std::size_t(i)];
        const int held = Held(item);
        const bool isShard = item.itemType == InventoryItemType::Shard;
        ShowItem(BaseMenuUI::FindGameObject(&row, "Item"), item, item,
                 isShard ? TextManager::GetShardRarity(item.blockType) : TextManager::GetGenericItemRarityText(item));
        BaseMenuUI::FindComponent<Label>(&row, "Amount")->SetText(fmt::format("{} / {}", held, needed));
        BaseMenuUI::FindComponent<Progressbar>(&row, "Progress")
            ->SetProgress(std::min(1.0f, float(held) / float(std::max(needed, 1))));
    });
}

bool Making::HasAll(const std::vector<RequiredItem>& materials) {
    return std::ranges::all_of(materials,
                               [](const RequiredItem& each) { return Held(each.itemType) >= each.requiredAmount; });
}

bool Making::FindsRoom(const Recipe& recipe) {
    const InventoryKey made(recipe.resultBlockType);
    if (HasRoomFor(Me(), made, recipe.UsedUp())) return true;
    TellWhyNot("INVENTORY_FULL", WhyItDoesNotFit(Me().CanPlayerPick(made, 1), made));
    return false;
}

Claim Making::Book(const Recipe& recipe, const BSONObject& reply) {
    PlayerData& me = Me();
    Claim claim{.result = InventoryKey(recipe.resultBlockType)};
    const bool improves = recipe.upgradableBlockType != BlockType::None;
    claim.before = improves ? InventoryKey(recipe.upgradableBlockType) : claim.result;
    me.UseGemsIfPossible(recipe.GetGemsAmount(&me));
    if (me.CanPlayerBuyFTUESoldItemID(recipe.ftueSoldItemID)) me.PlayerBoughtFTUESoldItemID(recipe.ftueSoldItemID);
    for (const RequiredItem& material : recipe.UsedUp()) {
        HandOver(material.itemType, material.requiredAmount);
        if (material.itemType.blockType != recipe.upgradableBlockType)
            claim.pieces.insert(claim.pieces.end(), std::size_t(std::max(material.requiredAmount, 0)),
                                material.itemType);
    }
    InventoryRecord record = RecordIfAny(reply);
    if (!record) record = InventoryDataFactory::SpawnDataClassForEnum(claim.result.blockType);
    me.AddItemToInventory(claim.result, 1, record);
    return claim;
}
