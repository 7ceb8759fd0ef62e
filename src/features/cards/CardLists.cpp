// Two lists to read: the leagues of a season with their prizes, and the ranks that players reach over time. The
// player's own one is marked.
#include <cmath>

#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/CardSprites.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "engine/scene/Clock.h"
#include "engine/ui/ScrollView.h"
#include "features/cards/RankNames.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
class CardListUI : public PopupMenuUI {
public:
    void FindOwnComponents() override {
        OnPress("NegativeButton", [this] { Close(); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        blackVeilLayer = LayerAboveOthers();
        Fill();
    }

    // The pointer next to the player's own row sinks, and hops up again twice as fast.
    void Update() override {
        PopupMenuUI::Update();
        constexpr float way = 20, sinking = 0.5f, rising = 0.25f;
        const float time = float(std::fmod(Clock::unscaledTime, sinking + rising));
        const float part = time < sinking ? time / sinking : 1 - (time - sinking) / rising;
        if (pointer) pointer->rectangle->SetAnchoredPosition({pointerX, way - 2 * way * part});
    }

protected:
    virtual void Fill() = 0;
    void Show(Node& row, const Sprite* badge, const std::string& name, const std::string& from, bool isOwn) {
        FindComponent<Image>(&row, "Badge")->sprite = badge;
        FindComponent<Label>(&row, "Name")->SetText(name);
        FindComponent<Label>(&row, "From")->SetText(from);
        FindGameObject(&row, "Own")->SetActive(isOwn);
        if (isOwn) pointer = FindGameObject(&row, "Own/Pointer");
    }
    void ScrollTo(int row) {
        if (const Node* own = RowsOf("List/Row")[row]) FindComponent<ScrollView>("List")->ScrollTo(own->rectangle);
    }

private:
    static constexpr float pointerX = 44;
    Ref<Node> pointer;
};

class CardLeaguesAndRewardsUI : public CardListUI {
    void Fill() override {
        const int count = int(CardLeagues::Diamond);
        const CardLeagues own = StaticPlayer::playerData->GetCardLeague(),
                          best = StaticPlayer::playerData->cardSeasonBestLeagueThisSeason;
        RowsOf("List/Row").Show(count, [&](Node& row, int i) {
            const auto league = CardLeagues(count - i);  // the highest one first
            Show(row, CardSprites::GetLeagueSprite(league), TextManager::GetCardLeagueName(league),
                 Text("CARD_FROM_X_POINTS",
                      {TextManager::SeparateThousandsWithSpaces(CardSeasonData::GetCardLeagueMinRating(league))}),
                 league == own);
            // Reaching a league for the first time is rewarded with dust.
            const int dust = CardSeasonData::GetDustRewardForReachingLeagueFirstTime(league);
            const bool isReached = own != CardLeagues::None && league <= best;
            FindGameObject(&row, "Dust")->SetActive(dust > 0);
            FindComponent<Label>(&row, "Dust/Text")->SetText("+" + std::to_string(dust));
            Rows::OnPress(row, "Dust", [&row] { ShowOverUI::Name(*FindGameObject(&row, "Dust"), Text("CARD_DUST")); });
            FindGameObject(&row, "Dust/Reached")->SetActive(isReached);
            const auto prizes = CardSeasonData::GetEndRewards(league);
            for (int slot = 0; slot < 3; slot++) {
                Node* item = FindGameObject(&row, "Item" + std::to_string(slot + 1));
                item->SetActive(slot < int(prizes.size()));
                if (slot >= int(prizes.size())) continue;
                const auto& [pack, amount] = prizes[std::size_t(slot)];
                item->GetComponent<GenericUIItemSlot>()->Show(InventoryKey(pack), amount);
            }
        });
        ScrollTo(own == CardLeagues::None ? count - 1 : count - int(own));
    }
};

class CardRanksUI : public CardListUI {
    void Fill() override {
        const int highest = int(PlayerRanks::Legend);
        const CardRank own = CardSeasonData::GetCardPlayerRankFromScore(StaticPlayer::playerData->cardGameSkillLevel);
        RowsOf("List/Row").Show(highest + 1, [&](Node& row, int i) {
            const auto rank = PlayerRanks(highest - i);
            const bool isOwn = rank == own.rank;
            Show(row, CardSprites::GetPlayerRankSprite(rank),
                 isOwn ? NameOfCardRank(own) : TextManager::GetPlayerRank(rank),
                 Text("CARD_FROM_X_WINS",
                      {TextManager::SeparateThousandsWithSpaces(
                          CardSeasonData::GetCardPlayerRankMinScore(isOwn ? own : CardRank{rank, 0}))}),
                 isOwn);
        });
        ScrollTo(highest - int(own.rank));
    }
};
const ScreenMaker<CardLeaguesAndRewardsUI> LEAGUES{Screen::CardLeaguesAndRewardsUI};
const ScreenMaker<CardRanksUI> RANKS{Screen::CardRanksUI};
}  // namespace
