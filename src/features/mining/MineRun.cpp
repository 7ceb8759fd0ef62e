// The server's messages about a run through a mine, and the results at its end.
#include "base/Log.h"
#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/widgets/ResultsUI.h"
#include "engine/ui/Layouts.h"
#include "features/runs/Runs.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/Prizes.h"
#include "model/player/InventoryOrder.h"
#include "model/requests/NetStrings.h"

using Mine = GeneratedMineClientSpecialData;

namespace {
void Start(const BSONObject&) {
    LogInfo("Open Mine gates, activate enemies.");
    Runs::ShowStart();
    if (RootUI* screens = ControllerHelper::rootUI) screens->InitLightCrystalTimeStartCooldown();
    const Mine* mine = Runs::RecordOf<Mine>();
    if (!mine) return;
    NimbusAnalyticsHelper::TrackMiningStart(mine->mineLevel);
    MetriskAnalytics::TrackMiningStart(mine->mineLevel);
}

// The items that were found are already in the inventory.
void KeepLoot(const BSONObject& message, bool died) {
    constexpr int most = 10000;
    Mine* mine = Runs::RecordOf<Mine>();
    const BSONValue* list = message.Find(NetStrings::CollectableDataList);
    if (!mine || !list) return;
    const BSONObject& entries = list->objectValue();
    const int count = std::min(entries[NetStrings::Count].int32Value(), most);
    if (count < 1) return;
    mine->loot.clear();
    for (int i = 0; i < count; i++)
        if (const BSONValue* entry = entries.Find("C" + std::to_string(i)))
            mine->loot.emplace_back(entry->objectValue());
    mine->SendMineAnalytics(died);
}

void Fall(const BSONObject& message) {
    if (!Runs::IsAboutMe(message)) return;
    KeepLoot(message, true);
    Runs::ShowResultsUI(true, "");
}
void Leave(const BSONObject& message) {
    if (!Runs::IsAboutMe(message)) return;
    LoadingScreenController::HideLoading();
    if (!Runs::IsCompleted(message)) return;
    Runs::TakeExperience(message);
    Runs::TakeReward(message);
    Runs::TakeReward(message, NetStrings::CollectableDataAlt);
    KeepLoot(message, false);
    Runs::ShowResultsUI(false, "");
}
void Complete(const BSONObject&) { Runs::ShowBanner(Runs::Sign::Complete); }

void Kill(const BSONObject& message) {
    Runs::EndEnemy(message);
    Mine* mine = Runs::RecordOf<Mine>();
    if (!mine) return;
    mine->xpCollected += Prizes::WithClanBonus(Here::Me(), MessageReading::Get(message, "XP", 0));
    mine->enemiesKilled += !Runs::IsPast(message);  // past ones are already counted in the record
}

template <std::int32_t Mine::*count>
void Count(const BSONObject&) {
    if (Mine* mine = Runs::RecordOf<Mine>()) (mine->*count)++;
}

const Runs::Kind mines{.world = WorldType::GeneratedMine,
                       .number = Mine::number,
                       .makeRecord = Runs::Make<Mine>,
                       .steps = {{Mine::Started, Start},
                                 {Mine::Lost, Fall},
                                 {Mine::Finished, Leave},
                                 {Mine::Completed, Complete},
                                 {Mine::Killed, Kill},
                                 {Mine::FoundNugget, Count<&Mine::nuggetsCollected>},
                                 {Mine::BrokeGemstone, Count<&Mine::gemstonesBroken>}},
                       .startSound = SoundType::MiningStart,
                       .startFromTop = 150,
                       .results = Screen::GeneratedMineResultsUI,
                       .home = {.returns = false, .world = WorldType::VantoraMines}};

// --- Its results

class MineResults : public ResultsUI {
public:
    void DoVisualRefresh() override {
        ResultsUI::DoVisualRefresh();
        const bool failure = Runs::LastEnd().failure;
        const Mine none, *run = Runs::RecordOf<Mine>(), &mine = run ? *run : none;
        const bool hasLoot = !mine.loot.empty();
        AudioManager::Play(failure ? SoundType::DeepNetherEndFail : SoundType::DeepNetherEndSuccess);
        ShowTitle(Text(failure && !hasLoot ? "MINING_FAILED_TITLE" : "LOOT_COLLECTED"), !failure  ? Outcome::Success
                                                                                        : hasLoot ? Outcome::Neutral
                                                                                                  : Outcome::Failure);
        SetLabel("Middle/Experience",
                 Text("XP_GAINED") + ": <#61DBFDFF>" + std::to_string(mine.xpCollected) + "</color>");
        std::vector<CollectableData> loot = mine.loot;
        std::ranges::stable_sort(loot, InventoryOrder::CollectableComesBefore);
        FindGameObject("Middle/Loot")->SetActive(hasLoot);
        if (hasLoot) ShowInTheMiddle("Middle/Loot", loot);
        FindGameObject("Middle/Fallen")->SetActive(failure && !hasLoot);
        if (failure && !hasLoot) ShowAvatarDying("Middle/Fallen/Avatar");
        Label* hint = SetLabel("Middle/ExitTitle", failure ? "<i>" + Text("FIND_MINE_EXIT_XP_BONUS") + "</i>"
                                                           : ToUpper(Text("EXIT_BONUS_X", {""})));
        hint->node->SetActive(!failure || hasLoot);
        FindGameObject("Middle/Exit")->SetActive(!failure);
        if (!failure) ShowExit(mine);
    }

private:
    void ShowInTheMiddle(const std::string& row, const std::vector<CollectableData>& prizes) {
        constexpr float slotWidth = 308, most = 1700;
        FindComponent<LayoutPiece>(row)->width = std::min(most, slotWidth * float(prizes.size()));
        ShowPrizes(row + "/Prize", prizes);
    }
    void ShowExit(const Mine& mine) {
        ShowInTheMiddle("Middle/Exit/Prizes", mine.GetEndPrize());
        FindGameObject("Middle/Exit/Experience")->SetActive(mine.exitXPBonus > 0);
        SetLabel("Middle/Exit/Experience/Amount",
                 "<#61DBFDFF>+" + TextManager::SeparateThousandsWithSpaces(mine.exitXPBonus) + "</color>");
    }
};
const ScreenMaker<MineResults> ENTRY{Screen::GeneratedMineResultsUI};
}  // namespace
