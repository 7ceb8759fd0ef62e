// Finds goods by a part of their name, or by category and rarity. In a layout: `use GoodsFinder`.
#pragma once
#include "base/Signal.h"
#include "engine/scene/Component.h"
#include "model/config/Limits.h"
#include "model/data/AuctionGoods.h"

class GoodsFinder : public Component {
public:
    static constexpr int pageSize = ConfigData::auctionPageSize;  // of the lists of results
    static constexpr std::size_t mostSuggestions = 100;

    Signal<const std::string&> searched;
    Signal<const AuctionGoods::Category&> chosen;

    void Show(const AuctionGoods::Category& category, const std::string& text = "");

    static void ShowInformation(InventoryKey item, int veilLayer);

    void Start() override;

private:
    void ShowChoices();
    void Choose(const AuctionGoods::Category& category);
    AuctionGoods::Category category;
};
