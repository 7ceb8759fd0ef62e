#include "client/ui/widgets/FollowBag.h"

#include "client/ui/framework/BaseMenuUI.h"
#include "engine/scene/Node.h"
#include "model/player/PlayerData.h"

namespace {
class BagFollower : public Component {
public:
    BagFollower() = default;
    BagFollower(const BagFollower&) = delete;
    void Begin(std::function<void()> action) {
        lookAgain = std::move(action);
        PlayerData::inventoryItemAddedOrRemoved.Add(this, [this](InventoryKey) { hasChanged = true; });
        PlayerData::inventoryItemAmountChanged.Add(this, [this](InventoryKey, int, int) { hasChanged = true; });
    }

private:
    void Update() override {
        const bool isOpen = GetComponent<BaseMenuUI>()->tweenState == MenuTweenState::Visible;
        if (std::exchange(hasChanged, false) && isOpen) lookAgain();
    }
    std::function<void()> lookAgain;
    bool hasChanged = false;
};
}  // namespace

void FollowBag(BaseMenuUI& screen, std::function<void()> lookAgain) {
    screen.node->AddComponent<BagFollower>()->Begin(std::move(lookAgain));
}
