// Checks that whatever tables and texts promise is implemented, by going through the whole lists. If neither the client
// nor the server does something, they still agree, and no other test notices.
#include <gmock/gmock.h>
#include <regex>
#include <set>

#include "base/EnumNames.h"
#include "base/Text.h"
#include "model/config/Limits.h"
#include "model/config/csv/Tables.h"
#include "model/data/DailyQuest.h"
#include "model/data/Recipes.h"
#include "model/player/AchievementState.h"
#include "model/player/PerkData.h"
#include "model/transport/BrindleTime.h"
#include "model/world/PositionConversions.h"
#include "tests/server/TestClient.h"
#include "tests/support/Sources.h"

using enum BlockType;
using testing::IsEmpty;

namespace {
// How often a word occurs in the matching source files, without comments.
int Count(const std::string& word, const std::regex& files) {
    static const auto sources = [] {
        std::vector<std::pair<std::string, std::string>> all;
        ForEachSource([&](const std::string& file, const std::string& text) {
            std::string code;
            for (const std::string& line : Split(text, '\n')) code += line.substr(0, line.find("//")) + '\n';
            all.emplace_back(file, code);
        });
        return all;
    }();
    int count = 0;
    for (const auto& source : sources) {
        if (!std::regex_match(source.first, files)) continue;
        const std::string& text = source.second;
        for (std::size_t at = text.find(word); at != std::string::npos; at = text.find(word, at + 1)) {
            const auto isLetter = [&](std::size_t i) {
                return i < text.size() && (std::isalnum(text[i]) || text[i] == '_');
            };
            count += !isLetter(at + word.size()) && !isLetter(at - 1);
        }
    }
    return count;
}
const std::regex answers("localserver/.*"),
    rules("localserver/.*|client/avatar/.*|model/(world|player|data|config/rules)/.*");
}  // namespace

// Ann is a wounded werewolf in the nether, next to a young tree, so that each potion can have an effect.
TEST(Promises, EveryPotionHasAnEffect) {
    TestServer server;
    TestClient ann(server, "ann", "MEADOW");
    Account& account = *server.server->OpenAccount("ann");
    PlayerData& me = account.record;
    Session& session = *server.server->FindSession(ann.playerId);
    World& world = session.room->world;
    const Vector2i here = session.MapPoint(), tree = here + Vector2i{1, 0};
    world.AddCollectable({NetherKey, 1, InventoryItemType::Consumable}, here + Vector2i{5, 0});
    world.SetBlock(PortalMineExit, here + Vector2i{7, 0});
    me.xpLevel = 100;
    const auto state = [&] {
        const SeedData* planted = world.GetSeedDataAt(tree);
        return std::tuple(me.health, me.playerBuffType, me.playerCostumeType, session.MapPoint(),
                          planted ? planted->growthEndTime : DateTime());
    };
    std::vector<std::string> vain;
    for (const auto& [type, potion] : PotionDatas::potions) {
        if (!potion.isCraftable) continue;
        const InventoryKey key(type);
        account.Add(key, 1);
        const int had = me.GetCount(key);
        me.health = 1;
        me.SetPlayerBuffType(nullptr, 0);
        me.SetPlayerCostume(PlayerCostumeType::None);
        if (type == PotionCureLycanthropy)
            me.SetPlayerCostume(PlayerCostumeType::Werewolf, BrindleTime::Get().AddSeconds(100));
        session.position = Vector2{float(here.x), float(here.y) - 0.5f} * tileSize;
        SeedData seed;
        seed.blockType = SoilBlock;
        seed.growthEndTime = BrindleTime::Get().AddSeconds(1000);
        world.SetBlock(Tree, tree);
        world.ForceSetPlantedSeed(tree, seed);
        const auto before = state();
        const bool isPoured = key.itemType == InventoryItemType::Seed;
        ann.Ask({isPoured ? Message("SS").Add(tree).Add("BlockType", type) : Message("uP").Add("BlockType", type)});
        if (state() == before || me.GetCount(key) >= had) vain.emplace_back(NameOf(type));
    }
    EXPECT_THAT(vain, IsEmpty());
}

TEST(Promises, EveryPerkIsUsedByARule) {
    const std::set<PerksType> felt{PerksType::FishOn};  // only clients simulate the fight with a fish
    std::vector<std::string> vain;
    for (int i = 1; i < int(PerksType::END_OF_THE_ENUM); i++)
        if (const auto perk = PerksType(i);
            !felt.contains(perk) && Count("PerksType::" + std::string(NameOf(perk)), rules) == 0)
            vain.emplace_back(NameOf(perk));
    EXPECT_THAT(vain, IsEmpty());
}

TEST(Promises, EveryAchievementIsCounted) {
    std::vector<std::string> vain;
    for (int i = 0; i < AchievementState::count; i++)
        if (const auto each = Achievement(i); !AchievementState::IsClientTriggered(each) &&
                                              Count("Achievement::" + std::string(NameOf(each)), answers) == 0)
            vain.emplace_back(NameOf(each));
    EXPECT_THAT(vain, IsEmpty());
}

TEST(Promises, EveryClanBonusIsUsed) {
    const std::string header = *ReadTextFile(std::filesystem::path(SOURCE_DIR) / "src/model/config/rules/Clans.h");
    const std::regex bonus("(Get\\w+FromMemberLevel)\\("), askers("localserver/.*|model/(?!config/rules/Clans).*");
    std::vector<std::string> vain;
    for (std::sregex_iterator found(header.begin(), header.end(), bonus), end; found != end; ++found)
        if (Count((*found)[1], askers) == 0) vain.push_back((*found)[1]);
    EXPECT_THAT(vain, IsEmpty());
}

// If nobody needs a column of a table, it must not be read.
TEST(Promises, EveryFieldOfADesignersTableIsUsed) {
    const std::set<std::string> unread{"critChance"};  // clients calculate enemies' hits themselves
    const std::regex others("(?!model/config/csv/).*"), record("\n(?:struct|class) \\w+ \\{((?:.|\n)*?)\n\\};"),
        field("\n    (?:std::|bool|[A-Z])[\\w:<>, ]*? (\\w+)(?: = [^;,]*|\\{\\})?((?:, \\w+(?: = [^;,]*)?)*);");
    std::vector<std::string> vain;
    int fields = 0;
    for (const char* table :
         {"IapItems", "Recipes", "ItemPacks", "VendorCatalogs", "AIEnemyConfigData", "CardConfigData", "QuestGivers",
          "InfoGivers", "DailyQuest", "Blueprints", "Familiars", "RollDailyBonus"}) {
        const std::string header =
            *ReadTextFile(std::filesystem::path(SOURCE_DIR) / "src/model/data" / (std::string(table) + ".h"));
        for (std::sregex_iterator each(header.begin(), header.end(), record), end; each != end; ++each) {
            const std::string body = (*each)[1];
            for (std::sregex_iterator line(body.begin(), body.end(), field); line != end; ++line)
                for (const std::string& name : Split((*line)[1].str() + (*line)[2].str(), ',')) {
                    const std::string word = std::regex_replace(name, std::regex("^ *| *=.*"), "");
                    fields++;
                    if (Count(word, others) < 2 && !unread.contains(word)) vain.push_back(table + ("." + word));
                }
        }
    }
    const std::string columns =
        *ReadTextFile(std::filesystem::path(SOURCE_DIR) / "src/model/config/blocks/BlockColumns.def");
    const std::regex column("\nCOLUMN\\((\\w+), (?:.|\n)*?(\\w+), \\d+, \\d+\\)");
    for (std::sregex_iterator each(columns.begin(), columns.end(), column), end; each != end; ++each, fields++)
        if (Count((*each)[1], others) + Count((*each)[2], others) == 0) vain.push_back((*each)[1]);
    EXPECT_THAT(vain, IsEmpty());
    EXPECT_GT(fields, 200);
}

TEST(Promises, EveryQuestIsPossibleAtItsLowestLevel) {
    ConfigData::InitConfigData();
    const std::map<ExtraArgsType, int> levels = {
        {ExtraArgsType::Rate, ConfigData::worldRatingExperienceLevelLimit},
        {ExtraArgsType::ChatGlobal, ConfigData::globalMessageExperienceLevelLimit},
        {ExtraArgsType::Trade, ConfigData::worldLockTradeExperienceLevelLimit}};
    std::vector<std::string> vain;
    for (const DailyQuestList* list : {&DailyQuestGiver::questList, &ClanQuestPersonalGiver::questList})
        for (const auto& quest : list->quests)
            for (const DailyQuestStep& step : quest->steps) {
                const auto level = levels.find(step.extraArgs);
                const bool isCounted = step.extraArgs == ExtraArgsType::NONE ||
                                       Count("ExtraArgsType::" + std::string(NameOf(step.extraArgs)), answers) > 0;
                if (!isCounted || (level != levels.end() && quest->lowestLevel < level->second))
                    vain.push_back(quest->ID);
            }
    EXPECT_THAT(vain, IsEmpty());
}

// Otherwise a client could wait forever.
TEST(Promises, EveryRequestOfClientsHasAnAnswer) {
    const std::set<std::string> unanswered{"GiveItemPackExtraItems"};  // no pack has extra items for a video
    const std::regex request("Message\\(\"(\\w+)\"\\)");
    std::set<std::string> vain;
    int requests = 0;
    ForEachSource([&](const std::string& file, const std::string& text) {
        if (!file.starts_with("model/requests/") || !file.ends_with("Requests.cpp")) return;
        for (std::sregex_iterator found(text.begin(), text.end(), request), end; found != end; ++found, requests++)
            if (const std::string id = (*found)[1]; Count('"' + id + '"', answers) == 0 && !unanswered.contains(id))
                vain.insert(id);
    });
    EXPECT_THAT(vain, IsEmpty());
    EXPECT_GT(requests, 200);
}
