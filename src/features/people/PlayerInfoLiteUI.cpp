// What others can see about a player: a short list from the server or, for the local player, from the player's record.
#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "features/clans/Clans.h"
#include "features/people/People.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ClanRequests.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SocialRequests.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;

namespace {
// In the server's order. The clan's values only follow for members, and the familiar's only if there is one.
enum Value : std::uint8_t { XPLevel, LegacyLevel, Status, Age, Achievements, Quests };
enum ClanValue : std::uint8_t { ClanName, ClanTag, ClanWorld, ClanLevel, ClanRank };
enum FamiliarValue : std::uint8_t { FamiliarName, FamiliarType, FamiliarAge, FamiliarLevel };
constexpr std::size_t playerValueCount = Quests + 1, clanValueCount = ClanRank + 1,
                      familiarValueCount = FamiliarLevel + 1;
constexpr std::size_t droppedValues = 6;  // the server's own notes, at the end of its list

using Strings = std::vector<std::string>;
struct Line {
    const char* key;
    std::string value;
};

std::string DaysSince(DateTime time) {
    return std::to_string(std::max(0, int((BrindleTime::Get() - time).TotalDays())));
}

Strings ValuesOf(const PlayerData& me) {
    std::string status = me.IsPlayerCurrentlyAdmin()        ? "Admin"
                         : me.IsPlayerCurrentlyMod()        ? "Mod"
                         : me.IsPlayerCurrentlyInfluencer() ? "Influencer"
                                                            : "";
    if (me.IsPlayerCurrentlyVIP()) status += "VIP";
    Strings values{std::to_string(me.xpLevel),
                   std::to_string(me.experienceLevel),
                   status,
                   DaysSince(me.accountAge),
                   std::to_string(me.achievementState.GetTotalAchievementsClaimed()),
                   std::to_string(me.GetStatistic(StatisticsKey::QuestsCompleted))};
    if (me.IsInClan())
        values.insert(values.end(), {me.clanName, me.clanTag, ClanListUI::GetClanWorld(),
                                     std::to_string(me.GetCurrentClanLevel()), std::to_string(int(me.clanMemberRank))});
    if (const FamiliarInventoryData* familiar = me.GetFamiliarData(me.familiarBlockType))
        values.insert(values.end(),
                      {familiar->name, std::to_string(int(me.familiarBlockType)),
                       DaysSince(DateTime::FromTicks(familiar->dateOfBirthTicks)), std::to_string(familiar->level)});
    return values;
}

std::string StatusText(const std::string& status) {
    const auto has = [&](const char* word) { return status.find(word) != std::string::npos; };
    const char* staff = has("Admin") ? "ADMIN" : has("Mod") ? "MOD" : has("Influencer") ? "INFLUENCER" : nullptr;
    if (!staff) return Text(has("VIP") ? "VIP" : "REGULAR");
    return has("VIP") ? fmt::format("{} ({})", Text(staff), Text("VIP")) : Text(staff);
}

std::vector<Line> LinesOf(const Strings& values) {
    const std::size_t count = values.size();
    if (count < playerValueCount) return {};
    std::vector<Line> lines{{"PLAYERINFO_XPLEVEL", values[XPLevel]}};
    if (ParseInt32(values[LegacyLevel]).value_or(0) > 1) lines.push_back({"PLAYERINFO_LEGACYXP", values[LegacyLevel]});
    lines.push_back({"PLAYERINFO_STATUS", StatusText(values[Status])});
    lines.push_back({"PLAYERINFO_AGE", People::AgeText(values[Age])});
    lines.push_back({"PLAYERINFO_ACHIEVEMENTS",
                     fmt::format("{} / {}", values[Achievements], AchievementState::GetTotalAchievementsCount())});
    lines.push_back({"PLAYERINFO_QUESTS", values[Quests]});

    const bool hasFamiliar = count == playerValueCount + familiarValueCount ||
                             count >= playerValueCount + clanValueCount + familiarValueCount;
    const std::size_t familiar = count - familiarValueCount;
    if (count >= playerValueCount + clanValueCount) {
        const auto clan = [&](ClanValue value) -> const std::string& { return values[playerValueCount + value]; };
        lines.push_back({"PLAYERINFO_CLANNAME", fmt::format("{} [{}]", clan(ClanName), clan(ClanTag))});
        if (!clan(ClanWorld).empty()) lines.push_back({"PLAYERINFO_CLANWORLD", clan(ClanWorld)});
        lines.push_back({"PLAYERINFO_CLANLEVEL", clan(ClanLevel)});
        const auto rank = ClanMemberRank(ParseInt32(clan(ClanRank)).value_or(0));
        lines.push_back({"PLAYERINFO_CLANROLE", TextManager::GetClanMemberRank(rank)});
    }
    if (hasFamiliar) {
        const std::string& name = values[familiar + FamiliarName];
        lines.push_back({"PLAYERINFO_FAMNAME", name.empty() ? "-" : name});
        const int type = ParseInt32(values[familiar + FamiliarType]).value_or(0);
        if (IsBlockType(type))
            lines.push_back({"PLAYERINFO_FAMRACE", Text("LEVEL_X", {values[familiar + FamiliarLevel]}) + " " +
                                                       TextManager::GetBlockTypeName(BlockType(type))});
        lines.push_back({"PLAYERINFO_FAMAGE", People::AgeText(values[familiar + FamiliarAge])});
    }
    return lines;
}

class PlayerInfoLiteUI : public PopupMenuUI {
public:
    inline static std::string topic, playerId;

    void FindOwnComponents() override { OnPress("NegativeButton", &PlayerInfoLiteUI::Close); }

    void DoVisualRefresh() override {
        blackVeilLayer = LayerAboveOthers();
        PopupMenuUI::DoVisualRefresh();
        SetLabel("HeaderText", topic);
        isWaiting = !IsLocal(playerId);
        isClanUnknown = false;
        if (!isWaiting) return ShowMine();
        ShowLoading();
        People::AskAbout(playerId, {this, [this, id = playerId](const People::Facts& facts) {
                                        if (id == playerId && !facts.empty()) ShowAnswer(facts[0]);
                                    }});
    }

    void Update() override {
        PopupMenuUI::Update();
        if (isClanUnknown && !ClanListUI::GetClanWorld().empty()) ShowMine();
        if (isWaiting && ++ticks % framesOfDot == 0) ShowLoading();
    }

private:
    // The world of the player's clan may have to be requested first.
    void ShowMine() {
        isClanUnknown = Me().IsInClan() && ClanListUI::GetClanWorld().empty();
        if (isClanUnknown) OutgoingMessages::SendRequestMyClanDataMessage(Me().clanId);
        Show(LinesOf(ValuesOf(Me())));
    }
    void ShowAnswer(const Strings& values) {
        if (values.size() < droppedValues + playerValueCount) return;
        isWaiting = false;
        Show(LinesOf({values.begin(), values.end() - droppedValues}));
    }
    void ShowLoading() {
        const std::string dots(std::size_t(ticks / framesOfDot % 3 + 1), '.');
        Show({{"PLAYERINFO_XPLEVEL", dots},
              {"PLAYERINFO_STATUS", dots},
              {"PLAYERINFO_AGE", dots},
              {"PLAYERINFO_ACHIEVEMENTS", dots},
              {"PLAYERINFO_QUESTS", dots}});
    }
    void Show(const std::vector<Line>& lines) {
        RowsOf("Lines/Row").Show(int(lines.size()), [&](Node& row, int i) {
            FindComponent<Label>(&row, "Title")->SetText(Text(lines[std::size_t(i)].key) + ":");
            FindComponent<Label>(&row, "Value")->SetText(lines[std::size_t(i)].value);
        });
    }

    static constexpr int framesOfDot = 16;
    bool isWaiting = false, isClanUnknown = false;
    int ticks = 0;
};
const ScreenMaker<PlayerInfoLiteUI> ENTRY{Screen::PlayerInfoLiteUI};

std::string askedAbout;
Callback<const People::Facts&> factsTold;

void HandlePlayerInfo(const BSONObject& message) {
    if (Get(message, "TuID", askedAbout) != askedAbout) return;  // a late answer about somebody else
    People::Facts lists;
    for (const char* key : {NetStrings::QueryResult, NetStrings::QueryResult1, NetStrings::QueryResult2,
                            NetStrings::QueryResult3, NetStrings::QueryResult4})
        if (const BSONValue* list = message.Find(key)) lists.push_back(list->stringListValue());
    factsTold(lists);
}
const MessageTable ENTRY{{"QPi", Needs::Nothing, HandlePlayerInfo}};
}  // namespace

void People::AskAbout(const std::string& id, Callback<const Facts&> told) {
    askedAbout = id;
    factsTold = std::move(told);
    OutgoingMessages::QueryPlayerInfo(id);
}

// Servers send a number of days, or words of their own.
std::string People::AgeText(const std::string& fact) {
    const std::optional<std::int32_t> days = ParseInt32(fact);
    return days ? TextManager::GetDaysText(*days) : fact;
}

void People::ShowInfo(const std::string& id, const std::string& name) {
    PlayerInfoLiteUI::playerId = id;
    PlayerInfoLiteUI::topic = name;
    if (RootUI* screens = ControllerHelper::rootUI) screens->Open(Screen::PlayerInfoLiteUI);
}
