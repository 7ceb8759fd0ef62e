// The tooltip: a name and a detail over what the player tapped, for three seconds.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

enum class RewardType : std::int32_t;

class ShowOverUI : public BaseMenuUI {
public:
    static constexpr float tooltipTime = 3;

    // `place` is a point of the screen. Without `bigText`, the item's name is shown.
    static void Show(Vector2 place, InventoryKey key, const std::string& smallText, const std::string& bigText = "");
    // With details from the item's record, which is null for a new item. Without the argument, it is the record of the
    // player's own item, if they have one.
    static void Show(Vector2 place, InventoryKey key, const InventoryRecord& record);
    static void Show(Vector2 place, InventoryKey key);
    static void Show(Vector2 place, RewardType reward, int amount);  // of gems and the like
    static void Name(const Node& piece, const std::string& name);    // for anything that isn't an item
    static void Hide();
    static bool IsVisible();

    void FindOwnComponents() override;
    bool IsPartOfMenuStack() const override { return false; }
    void SetPlayerMenuStatusIcon(bool) override {}
    void OnMisclick() override {}
    void Update() override;

private:
    void Place(Vector2 place);
    static std::string DetailOf(InventoryKey key, const InventoryItemBase* record);
    inline static Ref<ShowOverUI> instance;
    Ref<Label> bigText, smallText;
    float tooltipTimer = 0;
};
