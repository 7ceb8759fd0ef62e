// A member's rank in the clan, and contributions to it. The player's own are in their record; others' are requested
// from the server.
#include <algorithm>

#include "base/Log.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/ui/Image.h"
#include "features/clans/ClanPerks.h"
#include "features/clans/MyClan.h"
#include "features/shop/Shop.h"
#include "model/config/rules/Clans.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/PlayerData.h"
#include "model/requests/ClanRequests.h"
#include "model/requests/NetStrings.h"

using namespace MessageReading;

namespace {
struct Facts {
    ClanMemberRank rank{};
    int level = 0;
    struct Numbers {
        int days = 0, gems = 0, xp = 0, xpOfLevel = 0;
    };
    std::optional<Numbers> numbers;  // empty until the server has answered
};

class MemberSheet : public PopupMenuUI {
protected:
    void FindOwnComponents() override { OnPress("NegativeButton", &MemberSheet::GoBack); }
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }
    void GoBack() { ControllerHelper::rootUI->SwapToMenu(screen, Screen::PlayerListsUI, true); }

    void Show(const Facts& facts) {
        const auto number = [](int amount) { return TextManager::SeparateThousandsWithSpaces(std::int32_t(amount)); };
        const std::string loading = Text("LOADING") + "...";
        const auto& known = facts.numbers;
        const std::pair<const char*, std::string> lines[] = {
            {"PLAYERINFO_CLANROLE", TextManager::GetClanMemberRankWithColor(facts.rank)},
            {"CLAN_MEMBER_FOR", known ? TextManager::GetDaysText(known->days) : loading},
            {"CLAN_GEMS_GIVEN", known ? number(known->gems) : loading},
            {"CLAN_XP_GIVEN", known ? number(known->xp) : loading}};
        RowsOf("Facts/Lines/Row").Show(int(std::size(lines)), [&](Node& row, int i) {
            FindComponent<Label>(&row, "Title")->SetText(Text(lines[i].first) + ":");
            auto* value = FindComponent<Label>(&row, "Value");
            value->SetText(lines[i].second);
            value->color = i == 0 ? Color::white : Color::FromBytes(74, 42, 42);  // the rank's text has its own colour
            if (i == 0) Rows::OnPress(row, "", [rank = facts.rank] { ClanMember::ShowRankInfo(rank); });
        });
        const ClanGoal goal = ClanMember::GoalOf(facts.level, known ? known->xpOfLevel : 0);
        SetLabel("Facts/Level/Title", Text("CLAN_MEMBER_LEVEL", {std::to_string(facts.level)}));
        SetLabel("Facts/Level/Text", Text(goal.needed > 0 ? "LEVEL_UP_PROGRESS" : "MAX_LEVEL"));
        SetLabel("Facts/Level/Bar/Text", "XP");
        goal.ShowIn(*FindGameObject("Facts/Level/Bar"));
    }
};

// --- The player's own

class PersonalClanStatsUI : public MemberSheet {
    void FindOwnComponents() override {
        MemberSheet::FindOwnComponents();
        OnPress("PositiveButton", &PersonalClanStatsUI::AskToLevelUp);
    }
    void DoVisualRefresh() override;
    void ShowCompleted() override;
    void ShowPerks();
    void AskToLevelUp();
    std::pair<int, int> nextLevel;  // its first and its last row
};
const ScreenMaker<PersonalClanStatsUI> ENTRY{Screen::PersonalClanStatsUI};

void PersonalClanStatsUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    const PlayerData& me = Me();
    const int level = me.GetClanMemberLevel();
    Show(
        {me.clanMemberRank, level,
         Facts::Numbers{me.GetPlayerAgeInClanInDays(), me.totalClanMemberGems, me.totalClanMemberXP, me.clanMemberXP}});
    const bool canRise = me.IsClanMemberLevelUpAvailable();
    const ClanGoal goal = ClanMember::GoalOf(level, me.clanMemberXP);
    if (canRise) SetLabel("Facts/Level/Text", Text("LEVEL_UP_AVAILABLE"));
    if (!canRise && goal.needed > 0 && goal.IsReached()) SetLabel("Facts/Level/Text", Text("LEVEL_UP_AT_TOTEM"));
    OfferButtons(canRise);
    FindGameObject("PositiveButton/New")->SetActive(ClanMember::IsReputationLevelNotificationRequired());
    ShowPerks();
}

// Each level begins with a line that says what it takes.
void PersonalClanStatsUI::ShowPerks() {
    struct Line {
        int level;
        std::optional<ClanPerks::Line> perk;  // empty for the line that begins a level
    };
    std::vector<Line> lines;
    for (int level = 1; level <= ClanPerks::topLevel; level++) {
        if (level > 1) lines.push_back({level, {}});
        for (ClanPerks::Line& perk : ClanPerks::BroughtBy(level)) lines.push_back({level, std::move(perk)});
    }
    const int mine = Me().GetClanMemberLevel(), clans = Me().GetCurrentClanLevel();
    Rows& rows = RowsOf("Perks/Perk");
    rows.Show(int(lines.size()), [&](Node& row, int i) {
        const Line& line = lines[std::size_t(i)];
        const bool isOpen = line.level <= mine;
        Node* divider = FindGameObject(&row, "Divider");
        divider->SetActive(!line.perk);
        if (!line.perk) {
            const char* key = isOpen               ? "CLAN_PERKS_UNLOCKED"
                              : clans < line.level ? "CLAN_PERKS_CLAN_REQUIREMENT"
                                                   : "CLAN_PERKS_PERSONAL_REQUIREMENT";
            FindComponent<Label>(divider, "Text")->SetText(Text(key, {std::to_string(line.level)}));
            divider->GetComponent<Image>()->color = isOpen               ? Color::FromBytes(74, 140, 92)
                                                    : clans < line.level ? Color::FromBytes(120, 112, 108)
                                                                         : Color::FromBytes(214, 132, 44);
            return;
        }
        FindComponent<Label>(&row, "Level")->SetText(std::to_string(line.level));
        FindComponent<Label>(&row, "Text")->SetText(line.perk->text);
        auto* icon = FindComponent<Image>(&row, "Icon");
        icon->sprite = UISpriteStorage::GetClanPerkSprite(line.perk->icon);
        icon->color = row.GetComponent<Image>()->color = isOpen ? Color::white : Color::FromBytes(180, 172, 166);
        FindComponent<Image>(&row, "Lock")->sprite =
            UISpriteStorage::GetMiscSprite(isOpen ? MiscSprites::LockOpenSmall : MiscSprites::LockLockedSmall);
    });
    FindComponent<ScrollView>("Perks")->ShowTop();
    const auto rowsBelow = [&](int level) {
        return int(std::ranges::count_if(lines, [&](const Line& line) { return line.level < level; }));
    };
    nextLevel = {rowsBelow(std::min(mine + 1, ClanPerks::topLevel)), rowsBelow(mine + 2) - 1};
}

// Scrolls to what the next level brings, but above all to the line that says what it takes.
void PersonalClanStatsUI::ShowCompleted() {
    MemberSheet::ShowCompleted();
    for (const int row : {nextLevel.second, nextLevel.first})
        FindComponent<ScrollView>("Perks")->ScrollTo(RowsOf("Perks/Perk")[row]->rectangle);
}

void PersonalClanStatsUI::AskToLevelUp() {
    ClanMember::MarkReputationLevelNotificationChecked();
    FindGameObject("PositiveButton/New")->SetActive(false);
    const int price = ConfigData::GetClanPersonalGemCostForLevel(Me().GetClanMemberLevel() + 1);
    Ask({.topic = Text("ARE_YOU_SURE"),
         .body = Text("PROMPT_CLAN_MEMBER_LEVEL_UP", {TextManager::SeparateThousandsWithSpaces(std::int32_t(price))}),
         .yes = Text("ACCEPT"),
         .pays = true,
         .onYes = [price] {
             if (MyClan::Get().pricePaid > 0) return;  // the last one isn't answered yet
             if (Me().UseGemsIfPossible(price) != UseResult::Success) return Shop::OfferMoreGems();
             MyClan::Get().pricePaid = price;
             ShowClanWait("PURCHASING");
             OutgoingMessages::SendRequestClanMemberLevelUp(Me().clanId);
         }});
}

// --- Another member's

class OtherPlayerClanStatsUI : public MemberSheet {
public:
    inline static ClanMemberData member;

    void TakeAnswer(const BSONObject& message) {
        if (--answersDue != 0 || tweenState == MenuTweenState::Hidden) return;  // an answer about the previous member
        if (!Get(message, NetStrings::Success, false)) return LogInfo("HandleClanMemberInfoRequest failed");
        Show({member.rank, member.level,
              Facts::Numbers{message[NetStrings::TimeInDays].int32Value(),
                             message[NetStrings::GemAmountTotal].int32Value(),
                             message[NetStrings::ExperienceTotal].int32Value(), message["XP"].int32Value()}});
    }

private:
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        SetLabel("HeaderText", member.playerName);
        answersDue++;
        OutgoingMessages::SendRequestClanMemberInfo(Me().clanId, member.playerID);
        Show({member.rank, member.level});
    }
    int answersDue = 0;
};
const ScreenMaker<OtherPlayerClanStatsUI> ENTRY{Screen::OtherPlayerClanStatsUI};

void HandleStatistics(const BSONObject& message) {
    auto* sheet = MadeScreen<OtherPlayerClanStatsUI>();
    if (sheet) sheet->TakeAnswer(message);
}
const MessageTable ENTRY{{"CmIR", Needs::Nothing, HandleStatistics}};
}  // namespace

void ClanMember::ShowStatistics(const ClanMemberData& member) {
    OtherPlayerClanStatsUI::member = member;
    ControllerHelper::rootUI->SwapToMenu(Screen::PlayerListsUI,
                                         member.IsMe() ? Screen::PersonalClanStatsUI : Screen::OtherPlayerClanStatsUI);
}
