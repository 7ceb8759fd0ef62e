// The progress of a run through the nether, of all players and of each one, and its results.
#include "client/audio/AudioManager.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/PlayerRow.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/ui/widgets/ResultsUI.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "features/runs/Nether.h"
#include "features/runs/Runs.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Clans.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/world/World.h"

using namespace MessageReading;
using Run = NetherWorldClientSpecialData;

namespace {
std::string Number(int amount) { return TextManager::SeparateThousandsWithSpaces(amount); }
std::string OutOf(int done, int all) { return fmt::format("{}/{}", done, all); }

// ------------------------------------------------------------------------------------------------------ during the run

class NetherWorldStats : public PopupMenuUI {
public:
    void FindOwnComponents() override { OnPress("NegativeButton", &NetherWorldStats::Close); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        Show();
    }
    void Update() override {
        constexpr float refreshTime = 5;
        PopupMenuUI::Update();
        if ((untilNext -= Clock::deltaTime) > 0) return;
        untilNext = refreshTime;
        Show();
    }

private:
    void Show() {
        static const Run none;
        const Run* current = Runs::RecordOf<Run>();
        const Run& run = current ? *current : none;
        const std::pair<const char*, std::string> totals[] = {{"Gems", Number(run.gemsCollected)},
                                                              {"Experience", Number(run.xpCollected)},
                                                              {"Keys", OutOf(run.keysCollected, run.totalKeys)},
                                                              {"Enemies", OutOf(run.enemiesKilled, run.totalEnemies)}};
        for (const auto& [name, text] : totals) SetLabel(std::string("Totals/") + name + "/Amount", text);

        std::vector<std::pair<NetherPlayer, Run::PlayerStats>> players;
        for (const auto& [id, stats] : run.playerStats)
            if (NetherPlayer player = Nether::PlayerOf(id); !player.name.empty()) players.emplace_back(player, stats);
        std::ranges::stable_sort(players, std::greater<>(), [](const auto& each) {
            const Run::PlayerStats& stats = each.second;
            return stats.deaths > 0 ? float(stats.kills) / float(stats.deaths) : float(stats.kills);
        });
        RowsOf("Players/Row").Show(int(players.size()), [&](Node& row, int i) {
            const auto& [player, stats] = players[std::size_t(i)];
            const bool isMe = IsLocal(player.id);
            const PlayerData* record = isMe ? &Me() : NetworkPlayers::GetNetworkPlayerData(player.id);
            const int lives = CurrentWorld().GetPlayerMaxDeathsCount(record);
            const bool isOut = !stats.finished && (!player.isHere || stats.deaths >= lives);
            auto* back = row.GetComponent<Image>();
            back->sprite = UISpriteStorage::GetScrollElementsBG(i % 2 == 0);
            back->color = isMe ? Color::FromBytes(190, 240, 170) : Color::white;
            FindComponent<Figure>(&row, "Face")->ShowHead(player.looks);
            const std::pair<const char*, std::string> texts[] = {
                {"Name", NameOverClan(player.name, player.clan)},
                {"Kills", std::to_string(stats.kills)},
                {"Boxes", isMe ? OutOf(run.giftBoxesCollected, run.totalGiftBoxes) : ""}};
            for (const auto& [name, text] : texts) {
                auto* label = FindComponent<Label>(&row, name);
                label->SetText(text);
                label->color = isOut ? Color::FromBytes(190, 40, 40) : Color::FromBytes(74, 42, 42);
            }
            Rows::Of(FindGameObject(&row, "Deaths/Skull")).Show(lives, [&deaths = stats.deaths](Node& skull, int life) {
                skull.GetComponent<Image>()->SetSprite(life < deaths ? "ui/misc/LifeSkullFilled"
                                                                     : "ui/misc/LifeSkullEmpty");
            });
            FindGameObject(&row, "Finished")->SetActive(stats.finished);
        });
    }
    float untilNext = 0;
};
const ScreenMaker<NetherWorldStats> ENTRY{Screen::NetherWorldStatsUI};

class DeepNetherStats : public PopupMenuUI {
public:
    void FindOwnComponents() override { OnPress("NegativeButton", &DeepNetherStats::Close); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        Show();
    }
    void Update() override {
        PopupMenuUI::Update();
        Show();
    }

private:
    void Show() {
        const auto* run = Runs::RecordOf<DeepNetherClientSpecialData>();
        const int killed = run ? run->enemiesKilled : 0, all = run ? run->totalEnemies : 0;
        FindComponent<Progressbar>("Progress")->SetProgress(all > 0 ? float(killed) / float(all) : 0);
        SetLabel("Progress/Text", run ? OutOf(killed, all) : Text("LOADING"));
        SetLabel("Experience", Text("XP_GAINED") + ": " + Number(run ? run->xpCollected : 0));
    }
};
const ScreenMaker<DeepNetherStats> deepStats{Screen::DeepNetherStatsUI};

// ---------------------------------------------------------------------------------------------------------- at its end

int Rounded(float amount) { return int(amount + 0.5f); }

class NetherWorldResults : public ResultsUI {
public:
    void DoVisualRefresh() override {
        ResultsUI::DoVisualRefresh();
        const Run* current = Runs::RecordOf<Run>();
        const Run run = current ? *current : Run();
        const bool failure = Runs::LastEnd().failure;
        ShowTitle(Text("LOOT_COLLECTED") + ":", failure ? Outcome::Failure : Outcome::Success);
        SetLabel("Middle/Experience", Text("XP_GAINED") + ": <#61DBFDFF>" + Number(run.xpCollected) + "</color>");
        SetLabel("Middle/Crystals",
                 Text("CRYSTALS_FOUND") + " <#61DBFDFF>" + Number(run.crystalsCollected) + "</color>");
        FindGameObject("Middle/Bonus")->SetActive(!failure);
        FindGameObject("Middle/Gems/Perk")->SetActive(false);
        // The crystals' value is only for analytics.
        const int least = ConfigData::GetBlockDropGemRangeMin(BlockType::NetherCrystal),
                  most = ConfigData::GetBlockDropGemRangeMax(BlockType::NetherCrystal);
        const int crystalGems = int(std::lrint(float(run.crystalsCollected * (least + most)) / 2));
        AudioManager::Play(failure ? SoundType::NetherEndFail : SoundType::NetherEndSuccess);
        failure ? ShowLoss(run, crystalGems) : ShowBonus(run, crystalGems);
    }

private:
    void ShowGems(const std::string& text, const char* frame) {
        SetLabel("Middle/Gems/Amount", text);
        FindComponent<Image>("Middle/Gems")->SetSprite(std::string("ui/slots/") + frame);
    }
    void ShowLoss(const Run& run, int crystalGems) {
        const bool isRescued = Me().GetIsPerkActive(PerksType::GemResque);
        const int kept = isRescued ? Rounded(float(run.gemsCollected) * PerkData::gemResque) : 0;
        ShowGems(isRescued ? Number(kept) : "<#ED3A39FF>0</color>", isRescued ? "WearableItem" : "Weapon");
        FindGameObject("Middle/Gems/Perk")->SetActive(isRescued);
        SetLabel("Middle/Note", Text("GEMS_LOST_BY_DYING_BEFORE_EXIT", {Number(run.gemsCollected - kept)}));
        NimbusAnalyticsHelper::TrackNetherEnd(false, kept, crystalGems);
    }
    void ShowBonus(const Run& run, int crystalGems) {
        const float share = ConfigData::GetClanNetherEndBonusMultiplierFromMemberLevel(Me().GetClanMemberLevel());
        ShowGems(Number(run.gemsCollected), "Consumable");
        const int gems = Rounded(share * float(run.exitGemBonus));
        SetLabel("Middle/Bonus",
                 Text("EXIT_BONUS_X", {"+" + Number(gems) + " " + TextManager::GetCurrencyText(Currency::Gem, gems)}) +
                     fmt::format(" | +{} XP", Number(run.exitXPBonus)));
        SetLabel("Middle/Note", Text("AMOUNT_ADDED_GEMS_XP"));
        NimbusAnalyticsHelper::TrackNetherEnd(true, run.gemsCollected + run.exitGemBonus, crystalGems);
    }
};
const ScreenMaker<NetherWorldResults> results{Screen::NetherWorldResultsUI};

class DeepNetherResults : public ResultsUI {
public:
    void DoVisualRefresh() override {
        ResultsUI::DoVisualRefresh();
        const auto* run = Runs::RecordOf<DeepNetherClientSpecialData>();
        const bool failure = Runs::LastEnd().failure;
        const int killed = run ? run->enemiesKilled : 0, all = run ? run->totalEnemies : 0;
        const float share = all > 0 ? float(killed) / float(all) : 0;
        ShowTitle(Text(failure ? "DEEP_NETHER_FAILED" : "DEEP_NETHER_CLEARED"),
                  failure ? Outcome::Failure : Outcome::Success);
        FindComponent<Progressbar>("Middle/Progress")->SetProgress(share);
        SetLabel("Middle/Progress/Text", OutOf(killed, all));
        SetLabel("Middle/Title", Text("ENEMIES_CLEARED") + ":");
        for (const char* piece : {"Middle/Prizes", "Middle/Bonus"}) FindGameObject(piece)->SetActive(!failure);
        FindGameObject("Middle/Fallen")->SetActive(failure);
        AudioManager::Play(failure ? SoundType::DeepNetherEndFail : SoundType::DeepNetherEndSuccess);
        NimbusAnalyticsHelper::TrackDeepNetherEnd(!failure, int(std::lrint(share * 100)));
        if (failure) return ShowAvatarDying("Middle/Fallen/Avatar");
        ShowPrizes("Middle/Prizes/Prize", run ? run->GetEndPrize() : std::vector<CollectableData>());
        SetLabel("Middle/Bonus",
                 Text("EXIT_BONUS_X", {TextManager::SeparateThousandsWithSpaces(run ? run->exitXPBonus : 0) + " XP"}));
    }
};
const ScreenMaker<DeepNetherResults> deepResults{Screen::DeepNetherResultsUI};
}  // namespace
