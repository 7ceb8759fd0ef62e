// The graph of wires. Impossible wires are refused and logged; half wires, as in some documents, are removed.
#include "base/Log.h"
#include "model/config/blocks/BlockTable.h"
#include "model/world/MapPoints.h"
#include "model/world/World.h"
#include "model/world/WorldPresenter.h"

using WiringConfigData::EvaluationType;

namespace {
std::string Describe(const World& world, Vector2i p) {
    return fmt::format("{} at {}", NameOf(world.GetBlockTypeForWiring(p)), p.ToString());
}
}  // namespace

bool World::ConnectWiringItems(Vector2i from, Vector2i to) {
    const auto refuse = [&](const char* reason) {
        LogWarning("no wire from {} to {}: {}", Describe(*this, from), Describe(*this, to), reason);
        return false;
    };
    if (from == to || !IsMapPointInWorld(from) || !IsMapPointInWorld(to))
        return refuse("its ends must be two different tiles of the world");
    // New items are only added to the world once the wire is complete.
    const auto makeMissing = [&](Vector2i p) {
        return GetWiringItemData(p) ? nullptr : WiringItem::Make(GetBlockTypeForWiring(p));
    };
    auto newSource = makeMissing(from), newTarget = makeMissing(to);
    WiringItem* source = newSource ? newSource.get() : GetWiringItemData(from);
    WiringItem* target = newTarget ? newTarget.get() : GetWiringItemData(to);
    if (!source || !target) return refuse("one of them can't be wired");
    if (!target->HasFreeInputs()) return refuse("no input is free");
    if (!source->ConnectTo(to)) return refuse("no output is free, or they are wired already");
    if (!target->ConnectFrom(from)) {
        source->Disconnect(to);
        return refuse("they are wired already");
    }
    if (newSource) wiringItemsData[from] = std::move(newSource);
    if (newTarget) wiringItemsData[to] = std::move(newTarget);

    // A button that was shown as pressed comes up with its first wire.
    const WorldItem item = GetWorldItemData(from);
    if (item && WiringConfigData::IsAnyWiringTrigger(item->blockType) && WiringConfigData::IsTimer(item->blockType) &&
        source->outputs.size() == 1 && item->isAnimationOn) {
        item->SetAnimationOff();
        presenter.DeactivateSpriteAnimation(from);
    }
    return true;
}

std::optional<Vector2i> World::DisconnectWiringItems(Vector2i a, Vector2i b) {
    WiringItem* first = GetWiringItemData(a);
    WiringItem* second = GetWiringItemData(b);
    const bool leadsToB = first && second && Contains(first->outputs, b) && Contains(second->inputs, a);
    const bool leadsToA = first && second && Contains(second->outputs, a) && Contains(first->inputs, b);
    if (!leadsToA && !leadsToB) {
        LogWarning("there is no wire between {} and {}", Describe(*this, a), Describe(*this, b));
        ValidateWiringData(a);
        ValidateWiringData(b);
        return std::nullopt;
    }
    first->Disconnect(b);
    second->Disconnect(a);
    RemoveWiringDataIfRequired(a);
    RemoveWiringDataIfRequired(b);
    return leadsToB ? b : a;
}

void World::ConnectWiringItemsLocally(Vector2i from, Vector2i to) {
    if (!ConnectWiringItems(from, to)) return;
    EvaluateFromRoots(to);
}

void World::DisconnectWiringItemsLocally(Vector2i from, Vector2i to) {
    const std::optional<Vector2i> receiver = DisconnectWiringItems(from, to);
    if (!receiver) return;
    EvaluateFromRoots(*receiver);
}

// Each root sends its signal through all that follows. Thousands of them, with thousands of gates each, take seconds.
void World::EvaluateFromRoots(Vector2i p) {
    constexpr std::size_t enough = 30;
    std::vector<Vector2i> roots = GetWiringRootItemMapPointsForWiringItemBase(p);
    roots.erase(roots.begin(), roots.end() - std::ptrdiff_t(std::min(roots.size(), enough)));  // the last ones decide
    for (const Vector2i root : roots)
        EvaluateWiringItemEffect(root, WiringConfigData::StateOf(GetWorldItemData(root)), EvaluationType::Connect);
}

void World::WiringItemBaseUpdate(Vector2i p, std::unique_ptr<WiringItem> item) {
    if (!IsMapPointInWorld(p)) return LogWarning("wires at {} are outside the world", p.ToString());
    if (!item) return ClearWiringItemData(p);
    wiringItemsData[p] = std::move(item);
}

void World::ClearWiringItemData(Vector2i p) {
    const std::unique_ptr<WiringItem> item = std::move(wiringItemsData[p]);
    if (!item) return;
    const WorldItem placed = GetWorldItemData(p);
    if (placed && placed->isAnimationOn && WiringConfigData::IsAnyWiringTrigger(item->blockType) &&
        WiringConfigData::IsTimer(item->blockType)) {
        placed->SetAnimationOff();
        presenter.DeactivateSpriteAnimation(p);
    }
}

void World::RemoveWiringDataIfRequired(Vector2i p) {
    const WiringItem* item = GetWiringItemData(p);
    if (item && !item->HasConnections() && !item->CanExistWithoutConnections()) ClearWiringItemData(p);
}

// Removes the wires of a block, and updates the items that it has switched.
void World::DetachWiringItem(Vector2i p) {
    const WiringItem* item = GetWiringItemData(p);
    if (!item) return;
    const std::vector<Vector2i> inputs = item->inputs, outputs = item->outputs;
    ClearWiringItemData(p);
    for (const auto* neighbours : {&inputs, &outputs})
        for (const Vector2i q : *neighbours)
            if (WiringItem* neighbour = GetWiringItemData(q)) {
                neighbour->Disconnect(p);
                RemoveWiringDataIfRequired(q);
            }
    for (const Vector2i q : outputs)
        if (GetWiringItemData(q)) EvaluateWiringItemEffect(q, SignalState::DISABLED, EvaluationType::Connect);
}

bool World::ValidateWiringData(Vector2i p) {
    WiringItem* item = GetWiringItemData(p);
    if (!item) return false;
    if (!WiringConfigData::IsWiringItemBase(GetBlockTypeForWiring(p))) {
        DetachWiringItem(p);
        return false;
    }
    const std::size_t before = item->GetAllConnections().size();
    std::erase_if(item->inputs, [&](Vector2i q) {
        const WiringItem* other = GetWiringItemData(q);
        return !other || !Contains(other->outputs, p);
    });
    std::erase_if(item->outputs, [&](Vector2i q) {
        const WiringItem* other = GetWiringItemData(q);
        return !other || !Contains(other->inputs, p);
    });
    const std::size_t after = item->GetAllConnections().size();
    if (after < before) LogWarning("{} had {} wires with only one end", Describe(*this, p), before - after);
    RemoveWiringDataIfRequired(p);
    return after == before && GetWiringItemData(p);
}

// --- Upstream ---

std::vector<Vector2i> World::GetWiringRootItemMapPointsForWiringItemBase(Vector2i p) const {
    std::vector<Vector2i> roots;
    std::unordered_set<Vector2i> seen;
    std::vector<Vector2i> waiting{p};  // the next one last, so that the first input's side comes first
    while (!waiting.empty()) {
        const Vector2i next = waiting.back();
        waiting.pop_back();
        const WiringItem* item = GetWiringItemData(next);
        const bool isTrigger = WiringConfigData::IsAnyWiringTrigger(GetBlockTypeForWiring(next));
        if ((!item && !isTrigger) || !seen.insert(next).second) continue;
        if (isTrigger || item->inputs.empty())
            roots.push_back(next);
        else
            waiting.insert(waiting.end(), item->inputs.rbegin(), item->inputs.rend());
    }
    return roots;
}

bool World::IsWiringItemBaseConnectedToAnyTrigger(Vector2i p) const {
    return std::ranges::any_of(GetWiringRootItemMapPointsForWiringItemBase(p), [&](Vector2i root) {
        return WiringConfigData::IsAnyWiringTrigger(GetBlockTypeForWiring(root));
    });
}
