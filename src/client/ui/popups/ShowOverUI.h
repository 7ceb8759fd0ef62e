// The tooltip: a name and a detail over what the player tapped, for three seconds.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

enum class RewardType : std::int32_t;

class ShowOverUI : public BaseMenuUI {
public:
    static constexpr float tooltipTime = 3;

    // The place is a point of the screen. Without a big text it is the item's name.
    static void Show(Vector2 place, InventoryKey key, const std::string& smallText, const std::string& bigText = "");
    // With what is worth knowing about the item: that record of it, none for a new one. Without the argument it is the
    // player's own, if he has one.
    static void Show(Vector2 place, InventoryKey key, const InventoryRecord& record);
    static void Show(Vector2 place, InventoryKey key);
    static void Show(Vector2 place, RewardType reward, int amount);  // of gems and the like
    static void Name(const Node& piece, const std::string& name);    // what is no item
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
