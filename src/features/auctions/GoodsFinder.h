// Finds goods by a part of their name, or by category and rarity. In a layout: `use GoodsFinder`.
#pragma once
#include "base/Signal.h"
#include "data/AuctionGoods.h"
#include "engine/scene/Component.h"

class GoodsFinder : public Component {
public:
    Signal<const std::string&> searched;
    Signal<const AuctionGoods::Category&> chosen;

    void Show(const AuctionGoods::Category& category, const std::string& text = "");

    void Start() override;

private:
    void ShowChoices();
    void Choose(const AuctionGoods::Category& category);
    AuctionGoods::Category category;
};
