// The ranking of a jet race, and what the player has collected.
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/ResultsUI.h"
#include "features/runs/Runs.h"
#include "model/config/rules/Minigames.h"
#include "model/config/text/TextManager.h"

using Race = JetRaceClientSpecialData;

namespace {
int ExperienceFor(BlockType gate, int tokens) {
    const int each = ConfigData::GetCoinsByAwardGateBlockType(gate);
    return each > 0 ? ConfigData::GetXPByAwardGateBlockType(gate) * (tokens / each) : 0;
}
int EstimateExperience(const Race::PlayerStats& own) {
    int sum = ExperienceFor(BlockType::JetRaceAwardGate3, own.coinsCollected);
    for (const auto& [token, count] : own.specialTokensCollected)
        sum += ExperienceFor(ConfigData::GetJetRaceAwardGateBlockTypeByRewardBlockType(token), count);
    return sum;
}

class JetRaceResults : public ResultsUI {
public:
    void DoVisualRefresh() override {
        ResultsUI::DoVisualRefresh();
        const bool failure = Runs::LastEnd().failure;
        ShowTitle(Text("RACE_RESULTS"), failure ? Outcome::Failure : Outcome::Success);
        const Race* race = Runs::RecordOf<Race>();
        FindGameObject("Middle/Bonuses")->SetActive(race && !race->practiceMode);
        if (race && !race->practiceMode) ShowBonuses(*race, failure);
        ShowRanking();
        const Race::PlayerStats* own = race ? race->GetLocalPlayerStats() : nullptr;
        if (!own) return;
        const int place = int(own - race->playerStats.data());
        FindComponent<ScrollView>("Middle/Ranking")->ScrollTo(RowsOf("Middle/Ranking/Row")[place]->rectangle);
    }

    void ShowRanking() {
        Race* race = Runs::RecordOf<Race>();
        if (!race) return RowsOf("Middle/Ranking/Row").Show(0, {});
        std::ranges::stable_sort(race->playerStats, [](const Race::PlayerStats& a, const Race::PlayerStats& b) {
            return Race::PlayerStats::Compare(&a, &b) < 0;
        });
        RowsOf("Middle/Ranking/Row").Show(int(race->playerStats.size()), [&](Node& row, int place) {
            ShowRacer(row, place, race->playerStats[std::size_t(place)], race->GetLocalPlayerStats());
        });
    }

private:
    void ShowBonuses(const Race& race, bool failure) {
        const Race::PlayerStats* own = race.GetLocalPlayerStats();
        std::vector<std::pair<BlockType, int>> tokens{{race.coinBlockType, own ? own->coinsCollected : 0}};
        if (own)
            for (const auto& [token, count] : own->specialTokensCollected)
                if (token != BlockType::None && count > 0) tokens.emplace_back(token, count);
        SetLabel("Middle/Bonuses/Title", Text("JETRACE_TOKENS_COLLECTED") + ":");
        RowsOf("Middle/Bonuses/Tokens/Slot").Show(int(tokens.size()), [&](Node& slot, int i) {
            const auto [token, count] = tokens[std::size_t(i)];
            ShowItem(slot, InventoryKey(token), count);
        });
        SetLabel("Middle/Bonuses/Experience/Text",
                 Text("XP_GAINED") + ": <#61DBFDFF>" + std::to_string(own ? EstimateExperience(*own) : 0) + "</color>");
        Node& exit = *FindGameObject("Middle/Bonuses/Exit/Slot");
        ShowItem(exit, InventoryKey(race.exitRewardType), race.exitRewardAmount);
        exit.rectangle->alpha = failure ? 0.25f : 1;
        SetLabel("Middle/Bonuses/Exit/Text", failure ? Text("JETRACE_NO_EXIT_BONUS") : Text("EXIT_BONUS_X", {""}));
    }

    void ShowItem(Node& place, InventoryKey key, int amount) {
        auto* slot = place.GetComponent<GenericUIItemSlot>();
        slot->Show(key, amount);
        slot->ShowAmount(amount, 0);
        slot->tapped.Remove(this);
        slot->tapped.Add(
            this, [this, &place, key] { Press([&] { ShowOverUI::Show(place.rectangle->OnScreen().Center(), key); }); });
    }

    void ShowRacer(Node& row, int place, const Race::PlayerStats& racer, const Race::PlayerStats* own) {
        const bool isRacing = !racer.finished && racer.timeInTicks == 0, isOut = !racer.finished && !isRacing;
        const std::string tag = racer.playerClanTag.empty() ? "" : fmt::format(" <size=-8>[{}]", racer.playerClanTag);
        const std::pair<const char*, std::string> texts[] = {
            {"Place", fmt::format("{}.", place + 1)},
            {"Name", racer.playerName + tag},
            {"Tokens", racer.coinsCollected < 1 ? "-" : std::to_string(racer.coinsCollected)},
            {"Time", racer.finished ? racer.GetTimeString()
                     : isOut        ? fmt::format("{}%", racer.GetCompletionPercentage())
                                    : ""}};
        const Color color = &racer == own ? Color::FromBytes(124, 240, 128)
                            : isOut       ? Color::FromBytes(255, 120, 104)
                            : isRacing    ? Color{1, 1, 1, 0.6f}
                                          : Color::white;
        for (const auto& [name, text] : texts) {
            auto* label = FindComponent<Label>(&row, name);
            label->SetText(text);
            label->color = color;
        }
        const std::tuple<const char*, bool, const char*> marks[] = {{"Racing", isRacing, "TOOLTIP_JETRACE_RACING"},
                                                                    {"Out", isOut, "PLAYER_ELIMINATED"}};
        for (const auto& [name, isShown, text] : marks) {
            Node* mark = FindGameObject(&row, name);
            mark->SetActive(isShown);
            Rows::OnPress(row, name, [mark, text = text] {
                ShowOverUI::Show(mark->rectangle->OnScreen().Center(), {}, "", Text(text));
            });
        }
    }
};
const ScreenMaker<JetRaceResults> ENTRY{Screen::JetRaceResultsUI};
}  // namespace

void JetRaceResultsUI::UpdateResults() {
    auto* results = MadeScreen<JetRaceResults>();
    if (results && results->tweenState != MenuTweenState::Hidden) results->ShowRanking();
}
