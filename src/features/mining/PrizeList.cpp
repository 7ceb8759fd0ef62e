#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "engine/ui/ScrollView.h"
#include "features/mining/Mining.h"
#include "model/config/text/TextManager.h"

using namespace RollRoulettePrize;

namespace {
PrizePoolType pool = PrizePoolType::None;
RewardLevel page = RewardLevel::None;

int PageCount() { return pool == PrizePoolType::Mining ? 4 : 2; }

// The chest has ingredients on its first page and clothes on the second, however many stars they take.
std::vector<RoulettePrize> PrizesOnPage() {
    if (pool == PrizePoolType::Mining) return GetPrizeListingForSector(pool, page);
    const auto wanted = page == RewardLevel::OneStar ? InventoryItemType::Consumable : InventoryItemType::WearableItem;
    std::vector<RoulettePrize> prizes;
    for (const RewardLevel level :
         {RewardLevel::OneStar, RewardLevel::TwoStar, RewardLevel::ThreeStar, RewardLevel::FourStar})
        for (const RoulettePrize& prize : GetPrizeListingForSector(pool, level))
            if (prize.category == RoulettePrizeCategory::Item && prize.ik.itemType == wanted) prizes.push_back(prize);
    return prizes;
}

InventoryKey ItemOf(const RoulettePrize& prize) {
    return prize.category == RoulettePrizeCategory::MainPrize ? InventoryKey(GetCurrentMainPrize(pool).prize)
                                                              : prize.ik;
}
RewardType KindOf(const RoulettePrize& prize) {
    switch (prize.category) {
        case RoulettePrizeCategory::Gem: return RewardType::Gem;
        case RoulettePrizeCategory::RediDore: return RewardType::RediDore;
        case RoulettePrizeCategory::VIP: return RewardType::VIP;
        default: return RewardType::Item;
    }
}

class PrizeList : public PopupMenuUI {
public:
    void FindOwnComponents() override {
        OnPress("Left", [this] { Turn(-1); });
        OnPress("Right", [this] { Turn(1); });
        OnPress("NegativeButton", [this] { Close(); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        blackVeilLayer = LayerAboveOthers();
        Refresh();
    }
    float GetBlackVeilAlpha() const override { return 0.85f; }
    void OnMisclick() override {}

private:
    // Wraps around, even from a page beyond the last one that the screen was opened with.
    void Turn(int step) {
        const int next = int(page) + step, last = PageCount();
        page = RewardLevel(next < 1 ? last : next > last ? 1 : next);
        Refresh();
    }

    void Refresh() {
        ShowOverUI::Hide();
        const bool isMining = pool == PrizePoolType::Mining, isFirst = page == RewardLevel::OneStar;
        SetLabel("HeaderText", Text(isMining  ? "PRIZE_POOL_FOR"
                                    : isFirst ? "PRIZE_POOL_FOR_INGREDIENTS"
                                              : "PRIZE_POOL_FOR_CLOTHES"));
        SetLabel("DescriptionLabel", Text(isMining  ? "SPIN_LAND_DESC"
                                          : isFirst ? "PRIZE_POOL_DESC_HIGH_CHANCE"
                                                    : "PRIZE_POOL_DESC_LOW_CHANCE",
                                          {std::to_string(int(page))}));
        FindGameObject("Stars")->SetActive(isMining);
        RowsOf("Stars/Star").Show(isMining ? std::min(int(page), 4) : 0, [](Node&, int) {});
        const std::vector<RoulettePrize> prizes = PrizesOnPage();
        RowsOf("Prizes/Prize").Show(int(prizes.size()), [this, &prizes](Node& row, int i) {
            const RoulettePrize prize = prizes[std::size_t(i)];
            auto* slot = FindComponent<GenericUIItemSlot>(&row, "Item");
            const RewardType kind = KindOf(prize);
            kind == RewardType::Item ? slot->Show(ItemOf(prize), prize.amount) : slot->Show(kind, prize.amount);
            slot->tapped.Add(this, [this, &row, prize] { Press([&row, prize] { Explain(row, prize); }); });
        });
        FindComponent<ScrollView>("Prizes")->SetNormalizedPosition({0, 1});
    }

    static void Explain(const Node& row, const RoulettePrize& prize) {
        const Vector2 place = row.rectangle->OnScreen().Center();
        const RewardType kind = KindOf(prize);
        kind == RewardType::Item ? ShowOverUI::Show(place, ItemOf(prize)) : ShowOverUI::Show(place, kind, prize.amount);
    }
};
const ScreenMaker<PrizeList> ENTRY{Screen::MiningRoulettePrizeListUI};
}  // namespace

void MiningRoulettePrizeListUI::Show(PrizePoolType newPool, RewardLevel level) {
    pool = newPool;
    page = level;
    if (RootUI* screens = ControllerHelper::rootUI) screens->Open(Screen::MiningRoulettePrizeListUI);
}
