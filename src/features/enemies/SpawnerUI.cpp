// The settings of a spawner: which enemies it makes, how often each is drawn, and which way they face.
#include "base/EnumNames.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/view/GenericStorage.h"
#include "model/config/Limits.h"
#include "model/config/text/TextManager.h"
#include "model/data/AIEnemyConfigData.h"
#include "model/items/Spawners.h"

namespace {
struct Candidate {
    AIEnemyType type{};
    bool isChosen = false;
    int weight = 1;  // how many of it are in the set that the server draws from
    int side = 0;    // the index among its possible directions
};

std::string NameOfEnemy(AIEnemyType type) {
    const std::string& name = AIEnemyConfigData::GetName(type);
    return name.empty() ? std::string(NameOf(type)) : name;
}

std::vector<Candidate> CandidatesOf(const IAIEnemySpawner& spawner) {
    const auto& types = spawner.possibleAIEnemyTypes;
    const auto& weights = spawner.aiEnemyTypesShuffleBagValue;
    const auto& directions = spawner.aiEnemyDirections;
    std::vector<Candidate> candidates;
    for (int type = 0; type < int(AIEnemyType::END_OF_ENUM); type++) {
        if (!AIEnemyConfigData::ShouldShowAIEnemyInAISpawnerMenu(AIEnemyType(type))) continue;
        Candidate each{AIEnemyType(type)};
        const auto possible = AIEnemyConfigData::GetSupportedAIEnemyDirections(each.type);
        // A list of a different length is ignored. If a type is listed twice, the last entry counts.
        for (std::size_t i = 0; i < types.size(); i++) {
            if (types[i] != type) continue;
            each.isChosen = true;
            if (weights.size() == types.size()) each.weight = weights[i];
            const auto known = directions.size() == types.size()
                                   ? std::ranges::find(possible, AIEnemyDirection(directions[i]))
                                   : possible.end();
            each.side = known == possible.end() ? 0 : int(known - possible.begin());
        }
        candidates.push_back(each);
    }
    return candidates;
}

class AIEnemySpawnerUI : public ItemSettingsUI {
    void HardwareBackButtonPressed() override {
        Press([this] { Accept(); });
    }
    void FindOwnComponents() override {
        OnPress("PositiveButton", &AIEnemySpawnerUI::Accept);
        OnPress("NegativeButton", &AIEnemySpawnerUI::Close);
    }
    std::string Header() const override {
        return TextManager::GetBlockTypeName(opening->item->blockType) + " " + Text("SPAWNER");
    }

    void Fill(Form& form) override {
        constexpr int farthest = 99;
        auto& spawner = Edit<IAIEnemySpawner>();
        candidates = CandidatesOf(spawner);
        chosen = std::ranges::count(candidates, true, &Candidate::isChosen);
        for (Candidate& each : candidates) {
            const std::string name = NameOfEnemy(each.type);
            form.Switch("", each.isChosen)
                .Says([name] { return name; })
                .Shows(ControllerHelper::genericStorage->GetAIEnemyUISprite(each.type));
            if (!each.isChosen) continue;
            form.Number("SPAWN_SHARE", each.weight, 0, ConfigData::spawnerMaxShare);
            if (AIEnemyConfigData::GetSupportedAIEnemyDirections(each.type).size() > 1)
                form.Choice("DIRECTION", each.side, {Text("RIGHT"), Text("LEFT")});
        }
        form.Number("OFFSET_X", spawner.offsetX, -farthest, farthest)
            .Number("OFFSET_Y", spawner.offsetY, -farthest, farthest)
            .Changed([this] { ShowChosen(); });
    }
    // Only chosen enemies have a weight and a direction.
    void ShowChosen() {
        const auto count = [this] { return std::ranges::count(candidates, true, &Candidate::isChosen); };
        if (std::exchange(chosen, count()) == chosen) return;
        Collect();
        Refill();
    }
    void Collect() const override {
        auto& spawner = Edit<IAIEnemySpawner>();
        spawner.possibleAIEnemyTypes.clear();
        spawner.aiEnemyTypesShuffleBagValue.clear();
        spawner.aiEnemyDirections.clear();
        for (const Candidate& each : candidates) {
            if (!each.isChosen) continue;
            spawner.possibleAIEnemyTypes.push_back(int(each.type));
            spawner.aiEnemyTypesShuffleBagValue.push_back(each.weight);
            const auto possible = AIEnemyConfigData::GetSupportedAIEnemyDirections(each.type);
            spawner.aiEnemyDirections.push_back(int(possible.at(std::size_t(each.side))));
        }
    }

    std::vector<Candidate> candidates;
    std::ptrdiff_t chosen = 0;
};
const ScreenMaker<AIEnemySpawnerUI> ENTRY{Screen::AIEnemySpawnerUI};
}  // namespace
