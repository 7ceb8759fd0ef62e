#include "model/config/blocks/BlockTable.h"
#include "model/world/Seeds.h"

namespace {
struct Breeding {
    BlockTuple parents;
    BlockType result;
};
std::vector<Breeding> breedings;                                  // in the table's order
std::unordered_map<std::uint64_t, std::size_t> breedingOf;        // by parents
std::unordered_map<BlockType, std::vector<BlockType>> resultsOf;  // by parent
std::unordered_map<BlockType, BlockTuple> parentsOf;              // the first pair that gives it

std::uint64_t KeyOf(const BlockTuple& parents) {
    return std::uint64_t(parents.first) << 32 | std::uint32_t(parents.second);
}

void FindParentsOf(BlockType result) {
    parentsOf.erase(result);
    const auto first = std::ranges::find(breedings, result, &Breeding::result);
    if (first != breedings.end()) parentsOf.emplace(result, first->parents);
}

bool AreAvailable(const BlockTuple& parents) {
    return ConfigData::IsBlockAvailableYet(parents.first) && ConfigData::IsBlockAvailableYet(parents.second);
}
}  // namespace

void Seeds::Clear() {
    breedings.clear();
    resultsOf.clear();
    breedingOf.clear();
    parentsOf.clear();
}

void Seeds::AddCrossBreeding(BlockTuple parents, BlockType result) {
    const auto [place, isNew] = breedingOf.emplace(KeyOf(parents), breedings.size());
    if (isNew) {
        breedings.push_back({parents, result});
        parentsOf.emplace(result, parents);
    } else {
        const BlockType before = std::exchange(breedings[place->second].result, result);
        FindParentsOf(before);
        FindParentsOf(result);
    }
    for (const BlockType parent : {parents.first, parents.second}) {
        auto& results = resultsOf[parent];
        if (std::find(results.begin(), results.end(), result) == results.end()) results.push_back(result);
    }
}

BlockType Seeds::GetCrossBreedingResult(BlockTuple parents) {
    const auto found = breedingOf.find(KeyOf(parents));
    if (found == breedingOf.end() || !AreAvailable(parents)) return BlockType::None;
    const BlockType result = breedings[found->second].result;
    return ConfigData::IsBlockAvailableYet(result) ? result : BlockType::None;
}

std::vector<BlockType> Seeds::GetCrossBreedsInto(BlockType parent) {
    std::vector<BlockType> available;
    const auto results = resultsOf.find(parent);
    if (results == resultsOf.end()) return available;
    for (const BlockType result : results->second) {
        const auto parents = GetBlockTuple(result);
        if (parents && AreAvailable(*parents) && ConfigData::IsBlockAvailableYet(result)) available.push_back(result);
    }
    return available;
}

std::optional<BlockTuple> Seeds::GetBlockTuple(BlockType result) {
    const auto parents = parentsOf.find(result);
    return parents == parentsOf.end() ? std::nullopt : std::optional(parents->second);
}
