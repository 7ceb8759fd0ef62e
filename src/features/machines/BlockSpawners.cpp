// The settings of a block spawner: what appears, how often, and how far away.
#include "client/ui/items/ItemSettingsUI.h"
#include "model/config/text/TextManager.h"
#include "model/items/Spawners.h"

using enum BlockType;

namespace {
struct Candidate {
    BlockType type = None;
    bool isChosen = false;
    int weight = 1;  // how many of it are in the set that the server draws from
};

std::vector<Candidate> CandidatesOf(BlockType spawner) {
    if (spawner == CheckPointSpawner)
        return {{None}, {CheckPoint}, {CheckpointBonfire}, {CheckPointFactionDark}, {CheckPointFactionLight}};
    return {{None}, {NetherTreasure}, {NetherGiftBox}, {GiftBox}, {LabGiftBox}};
}

class BlockSpawnerUI : public ItemSettingsUI {
    void HardwareBackButtonPressed() override {
        Press([this] { Accept(); });
    }
    void FindOwnComponents() override {
        OnPress("PositiveButton", &BlockSpawnerUI::Accept);
        OnPress("NegativeButton", &BlockSpawnerUI::Close);
    }
    std::string Header() const override {
        return TextManager::GetBlockTypeName(opening->item->blockType) + " " + Text("SPAWNER");
    }

    void Fill(Form& form) override {
        constexpr int most = 99'999;
        auto& spawner = Edit<IBlockSpawner>();
        const auto& types = spawner.possibleBlockTypes;
        const auto& weights = spawner.blockTypesShuffleBagValue;
        candidates = CandidatesOf(spawner.blockType);
        for (Candidate& each : candidates) {
            for (std::size_t i = 0; i < types.size(); i++)
                if (types[i] == int(each.type)) {
                    each.isChosen = true;
                    if (types.size() == weights.size()) each.weight = weights[i];
                }
            const std::string name(NameOf(each.type));
            form.Switch("", each.isChosen)
                .Says([name] { return name; })
                .Number("", each.weight, 0, most)
                .Says([name] { return name + " ×"; })
                .When([&each] { return each.isChosen; });
        }
        form.Number("OFFSET_X", spawner.offsetX, -most, most).Number("OFFSET_Y", spawner.offsetY, -most, most);
    }
    void Collect() const override {
        auto& spawner = Edit<IBlockSpawner>();
        spawner.possibleBlockTypes.clear();
        spawner.blockTypesShuffleBagValue.clear();
        for (const Candidate& each : candidates)
            if (each.isChosen) {
                spawner.possibleBlockTypes.push_back(int(each.type));
                spawner.blockTypesShuffleBagValue.push_back(each.weight);
            }
    }

    std::vector<Candidate> candidates;
};
const ScreenMaker<BlockSpawnerUI> ENTRY{Screen::BlockSpawnerUI};
}  // namespace
