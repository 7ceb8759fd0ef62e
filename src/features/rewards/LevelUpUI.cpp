// The rewards of a new level, of the player, the clan or a member of it. The player's levels are claimed one by one,
// each when the card opens.
#include <cmath>

#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "features/rewards/Rewards.h"
#include "model/config/Device.h"
#include "model/config/Expressions.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/QuestRequests.h"

namespace {
using enum LevelUpUI::LevelUpType;
LevelUpUI::LevelUpType nextType = PlayerLevel;
int nextVeilLayer = 0;

struct Reward {
    const Sprite* picture;
    std::string amount, added, explanation;
    bool wasLocked = false;  // until this level
};

// --- Of a player's level

std::vector<Reward> RewardsOfPlayer(int level) {
    const PlayerData& player = *StaticPlayer::playerData;
    std::vector<Reward> rewards;
    if (const int gems = ConfigData::GetXPLevelGemReward(level); gems > 0) {
        const std::string amount = TextManager::SeparateThousandsWithSpaces(gems);
        rewards.push_back({UISpriteStorage::GetAchievementSprite(AchievementSprite::RewardIconGem), amount, "",
                           Text("X_GEMS", {amount})});
    }
    for (const auto& [expression, config] : ConfigData::GetFacialExpressionList())
        if (config.experienceNeeded == level && !player.IsStaff() && player.experienceLevel < config.experienceNeeded &&
            !player.IsExpressionBought(expression))
            rewards.push_back({UISpriteStorage::GetExpression(expression, false), "", "",
                               Text(ConfigData::IsBodyExpression(expression) ? "BODY_EXPRESSION" : "FACE_EXPRESSION"),
                               true});
    if (PerkData::GetMaxPerkSlotsForLevel(level) > PerkData::GetMaxPerkSlotsForLevel(level - 1))
        rewards.push_back({UISpriteStorage::GetPerkSlotPlus(), "", "", Text("PERK_SLOT"), true});
    for (int number = 1; number < int(PerksType::END_OF_THE_ENUM); number++)
        if (const auto perk = PerksType(number); PerkData::GetPerkXPLevelRequirement(perk) == level)
            rewards.push_back({UISpriteStorage::GetPerkSprite(perk), "", "",
                               Text("PERK") + ": " + TextManager::GetPerkName(perk), true});
    return rewards;
}

// They are marked as new until the player has seen them.
void RememberNewPerks(int level) {
    for (int number = 1; number < int(PerksType::END_OF_THE_ENUM); number++)
        if (PerkData::GetPerkXPLevelRequirement(PerksType(number)) == level) ConfigData::newPerks.push_back(number);
    if (ConfigData::newPerks.empty()) return;
    std::vector<std::string> numbers;
    for (const int perk : ConfigData::newPerks) numbers.push_back(std::to_string(perk));
    Settings::Device().SetString(ConfigData::newPerksKey, Join(numbers, ","));
    Settings::Device().Save();
}

// --- Of a clan's level: the bonus, its total and what this level has added to it

struct Share {
    std::string total, added;
};
Share ShareAt(int level, float (*factorOf)(std::int32_t)) {
    const auto percent = [&](int at) { return std::round((double(factorOf(at)) - 1) * 1000) / 10; };
    return {fmt::format("{:g}%", percent(level)), fmt::format("{:+g}%", percent(level) - percent(level - 1))};
}

std::vector<Reward> RewardsOfClan(int level, bool isMembers) {
    using enum ClanPerkIcon;
    using namespace ConfigData;
    const Share fish = ShareAt(level, GetClanFishRecyclerBonusMultiplierFromMemberLevel),
                tree = ShareAt(level, GetClanTreeGrowthTimeMultiplierFromMemberLevel),
                nether = ShareAt(level, GetClanNetherEndBonusMultiplierFromMemberLevel),
                xp = ShareAt(level, GetClanXPMultiplierFromMemberLevel);
    const std::string slots = std::to_string(GetClanExtraVAESlotsFromMemberLevel(level));
    struct Bonus {
        std::vector<int> levels;
        ClanPerkIcon icon;
        std::string total, added;
        const char* explanation;
    };
    const Bonus bonuses[] = {
        {{2, 3, 4, 5, 6, 7, 8, 9, 10}, Member, std::to_string(GetMaxClanMembers(level)), "+5", "MEMBERS"},
        {{2, 3, 4, 5, 6, 7, 8, 9, 10},
         Gem,
         std::to_string(GetClanDailyGemBonusFromMemberLevel(level)),
         "+50",
         "CLAN_PERK_GEM"},
        {{2, 3, 4, 5, 6, 7, 8, 9, 10}, Item, std::to_string(level), "+1", "CLAN_PERK_ITEM"},
        {{2, 3, 4, 5, 6, 7, 8, 9}, XP, xp.total, xp.added, "CLAN_PERK_XP"},
        {{1}, Expression, "1", "+1", "CLAN_PERK_EXPRESSION"},
        {{2, 5, 9}, Fish, fish.total, fish.added, "CLAN_PERK_FISHMONGER"},
        {{3, 6, 9}, Tree, tree.total, tree.added, "CLAN_PERK_TREE"},
        {{10}, Perk, ToUpper(Text("ON")), "", "CLAN_PERK_PERK"},
        {{4, 7, 10}, Nether, nether.total, nether.added, "CLAN_PERK_NETHER"},
        {{3, 6, 8, 10}, VAE, slots, "+1", "CLAN_PERK_VAE_SLOT"},
    };
    std::vector<Reward> rewards;
    for (const Bonus& bonus : bonuses)
        if (std::ranges::count(bonus.levels, level) > 0 && !(isMembers && bonus.icon == Member))
            rewards.push_back({UISpriteStorage::GetClanPerkSprite(bonus.icon), bonus.total, bonus.added,
                               Text(bonus.explanation, {""})});
    return rewards;
}

// --- The card

class LevelCard : public PopupMenuUI {
public:
    void FindOwnComponents() override { OnPress("PositiveButton", &LevelCard::ClosePopup); }
    void SetLocalizedTexts() override { SetLabel("PositiveButton/PositiveText", Exclaimed(Text("AWESOME"))); }
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override {
        Press([this] { ClosePopup(); });
    }
    void OnMisclick() override {}

private:
    void Claim();
    void ClosePopup();
    void ShowCompleted() override;
    void HideCompleted() override;
    LevelUpUI::LevelUpType type = PlayerLevel;
    int levelReached = 0;
    bool showsNext = false;
};
const ScreenMaker<LevelCard> ENTRY{Screen::LevelUpUI};
}  // namespace

void LevelUpUI::SetLevelUpUIValues(LevelUpType type, int blackVeilLayer) {
    nextType = type;
    nextVeilLayer = blackVeilLayer;
}

void LevelCard::Claim() {
    PlayerData& player = *StaticPlayer::playerData;
    if (player.lastLevelClaim >= player.xpLevel) return;
    OutgoingMessages::SendClaimXPLevel();
    if (player.ClaimLevelUpReward())
        MetriskAnalytics::TrackLevelUp(player.xpLevel, player.gems, player.bc);
    else
        LogError("Failed to claim level up rewards locally");
    RememberNewPerks(player.lastLevelClaim);
}

void LevelCard::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    type = std::exchange(nextType, PlayerLevel);
    blackVeilLayer = nextVeilLayer;
    if (type == PlayerLevel) Claim();
    const PlayerData& player = *StaticPlayer::playerData;
    levelReached = type == PlayerLevel ? player.lastLevelClaim
                   : type == ClanLevel ? player.GetCurrentClanLevel()
                                       : player.GetClanMemberLevel();
    constexpr const char* headers[] = {"LEVEL_UP", "CLAN_LEVEL_UP", "CLAN_REPUTATION_UP"};
    SetLabel("HeaderText", Text(headers[std::size_t(type)]));
    const std::string& name = type == ClanLevel ? player.clanName : StaticPlayer::theRealPlayername;
    const bool isClans = type != PlayerLevel;
    FindComponent<Image>("HeaderBG")->SetSprite(isClans ? "ui/ribbons/Middle1" : "ui/ribbons/Middle0");
    FindComponent<Label>("Level/LevelLabel")->color = isClans ? Color::FromBytes(0x61, 0xFF, 0x4D) : Color::white;
    ShowIfAny("TopNameLabel", type == PlayerLevel ? "" : fmt::format("{} [{}]", name, player.clanTag));
    SetLabel("Level/LevelLabel", std::to_string(levelReached));
    SetLabel("RewardsTitleLabel", Text(type == PlayerLevel ? "LEVEL_UP_GOODIES" : "CLAN_BONUSES") + ":");

    const std::vector<Reward> rewards =
        type == PlayerLevel ? RewardsOfPlayer(levelReached) : RewardsOfClan(levelReached, type != ClanLevel);
    FindGameObject("RewardsTitleLabel")->SetActive(!rewards.empty());
    RowsOf("Rewards/Reward").Show(int(rewards.size()), [&](Node& card, int i) {
        const Reward& reward = rewards[std::size_t(i)];
        FindComponent<Image>(&card, "RewardImage")->sprite = reward.picture;
        FindGameObject(&card, "Lock")->SetActive(reward.wasLocked);
        FindComponent<Label>(&card, "RewardAmountLabel")->SetText(reward.amount);
        FindComponent<Label>(&card, "RewardAdditionLabel")->SetText(reward.added);
        card.SetLocalScale({globalHiddenScale, globalHiddenScale});
        Rows::OnPress(card, "", [&card, text = reward.explanation] {
            ShowOverUI::Show(card.rectangle->OnScreen().Center(), {}, text, Text("REWARD") + ":");
        });
    });
}

// The rewards pop up one after the other.
void LevelCard::ShowCompleted() {
    PopupMenuUI::ShowCompleted();
    AudioManager::Play(SoundType::ClaimPrizeShow);
    Node* level = FindGameObject("Level");
    ScreenParticles::Play(level, "LevelReached");
    level->SetLocalScale({1, 1});
    Tweens::Scale(level, {1.3f, 1.3f}, 0.1f).With(Ease::CubicOut).PingPong();
    const Rows& rewards = RowsOf("Rewards/Reward");
    for (int i = 0; i < rewards.Count(); i++)
        Tweens::Scale(rewards[i], {1, 1}, 0.35f).Delay(float(i) * 0.2f).With(Ease::BackOut).WhenDone(this, [] {
            AudioManager::Play(SoundType::ShopFlipCard);
        });
}

void LevelCard::ClosePopup() {
    showsNext = type == PlayerLevel && levelReached < StaticPlayer::playerData->xpLevel;
    Close();
}

// The next level has its own card. After the last one the player's own sheet opens.
void LevelCard::HideCompleted() {
    PopupMenuUI::HideCompleted();
    RootUI* screens = ControllerHelper::rootUI;
    if (std::exchange(showsNext, false)) return screens->Open(Screen::LevelUpUI);
    const Screen next = type == PlayerLevel ? Screen::PlayerInfoUI : Screen::PersonalClanStatsUI;
    if (type != ClanLevel) screens->Open(next);
}
