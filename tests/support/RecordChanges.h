// What has changed in a player's record, as one line that a test compares:
//     RecordChanges changes(*player);
//     ...
//     EXPECT_EQ(changes.SinceLast(), "coins 50 > 20, SoilBlock 0 > 10");
#pragma once
#include <map>

#include "base/Text.h"
#include "model/player/PlayerData.h"
#include "tests/support/Describe.h"

class RecordChanges {
public:
    explicit RecordChanges(const PlayerData& player) : player(player), last(Facts()) {}

    std::string SinceLast() {
        const std::map<std::string, std::string> before = std::exchange(last, Facts());
        std::map<std::string, std::string> all = before;
        all.insert(last.begin(), last.end());
        std::vector<std::string> changes;
        const auto valueIn = [](const std::map<std::string, std::string>& facts, const std::string& name) {
            const auto found = facts.find(name);
            return found == facts.end() ? "0" : found->second;
        };
        for (const auto& [name, value] : all)
            if (const std::string from = valueIn(before, name), to = valueIn(last, name); from != to)
                changes.push_back(fmt::format("{} {} > {}", name, from, to));
        return Join(changes, ", ");
    }

private:
    // Each kind of item is a fact of its own; what is known of items may outlive them.
    std::map<std::string, std::string> Facts() const {
        std::map<std::string, std::string> facts;
        const BSONObject record = player.GetAsBSON();
        for (int i = 0; i < record.Count(); i++) facts[record.Key(i)] = Describe(record.At(i));
        for (const char* key : {"inv", "invData", "statistics"}) facts.erase(key);
        facts["coins"] = std::exchange(facts["bcs"], "0");
        facts.erase("bcs");
        for (const auto& [key, amount] : player.inventory.Slots())
            facts[key.itemType == InventoryItemType::Seed ? key.ToString() : std::string(NameOf(key.blockType))] =
                std::to_string(amount);
        return facts;
    }

    const PlayerData& player;
    std::map<std::string, std::string> last;
};
