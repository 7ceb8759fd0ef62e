#include "client/ui/popups/ShowOverUI.h"

#include <algorithm>

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Layouts.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Farming.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/RewardType.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

namespace {
const ScreenMaker<ShowOverUI> ENTRY{Screen::ShowOverUI};

bool IsTrophy(BlockType type) {
    const std::string_view name = NameOf(type);
    return type == BlockType::WotwTrophy || type == BlockType::BestSetTrophy || name.starts_with("TrophyFish") ||
           name.starts_with("CardSeasonsTrophy");
}
std::string WinnerOf(const InventoryItemBase* record) {
    if (const auto* world = dynamic_cast<const WotwTrophyInventoryData*>(record))
        return Text("WORLD") + ": " + world->worldname;
    if (const auto* fish = dynamic_cast<const FishTrophyInventoryData*>(record))
        return Text("BY_X", {fish->GetFormattedPlayerName()});
    if (const auto* award = dynamic_cast<const AwardTrophyInventoryData*>(record))
        return Text("WINNER") + ": " + award->GetFormattedWinnerName();
    return Text("BROKEN_TROPHY");
}
}  // namespace

void ShowOverUI::FindOwnComponents() {
    bigText = FindComponent<Label>("BigText");
    smallText = FindComponent<Label>("SmallText");
    instance = this;
}

void ShowOverUI::Show(Vector2 place, InventoryKey key, const std::string& detail, const std::string& name) {
    if (!instance) {
        Node* parent = ControllerHelper::rootUI ? RootUI::GetParentForMenus() : Scenes::FindByName("MainMenuCanvas");
        const Vector2 screen = Window::Size();
        if (!parent || !Screens::Create(Screen::ShowOverUI, parent, int(screen.x), int(screen.y))) return;
    }
    instance->bigText->SetText(name.empty() ? TextManager::GetBlockTypeOrSeedName(key) : name);
    instance->smallText->SetText(detail);
    instance->smallText->node->SetActive(!detail.empty());
    instance->node->SetActive(true);
    instance->node->SetSiblingIndex(instance->node->Parent()->ChildCount() - 1);
    instance->Place(place);
    instance->tooltipTimer = tooltipTime;
}
void ShowOverUI::Show(Vector2 place, InventoryKey key, const InventoryRecord& record) {
    Show(place, key, DetailOf(key, record.get()));
}
void ShowOverUI::Show(Vector2 place, InventoryKey key) {
    const PlayerData* player = StaticPlayer::playerData;
    if (IsTrophy(key.blockType) && !(player && player->IsItemAvailable(key)))
        return Show(place, key, "");  // one that a recipe asks for has no winner yet
    Show(place, key, player ? player->GetInventoryData(key) : nullptr);
}
void ShowOverUI::Show(Vector2 place, RewardType reward, int amount) {
    const std::string number = TextManager::SeparateThousandsWithSpaces(amount);
    const auto name = [&](Currency currency) { return TextManager::GetCurrencyText(currency, amount); };
    switch (reward) {
        case RewardType::Gem: return Show(place, {}, name(Currency::Gem), number);
        case RewardType::RediDore: return Show(place, {}, name(Currency::RediDore), number);
        case RewardType::VIP: return Show(place, {}, "", Text("X_DAYS_VIP", {number}));
        default: break;
    }
}

void ShowOverUI::Name(const Node& piece, const std::string& name) {
    Show(piece.rectangle->OnScreen().Center(), {}, "", name);
}

// Above the slot, and wholly on the screen.
void ShowOverUI::Place(Vector2 place) {
    constexpr float scaleInMainMenu = 1.5f;
    const float scale =
        ControllerHelper::rootUI ? std::clamp(globalScaleFactor() * dpiFactorRaw(), 1.0f, 2.0f) : scaleInMainMenu;
    node->SetLocalScale({scale, scale});
    ForceLayout(node->rectangle);
    const Vector2 screen = Window::Size(), half = node->rectangle->Size() * scale / 2;
    const float slot = float(GetSizeOfSlotInPixels(int(screen.y)));
    const float side = half.x + DisplayMetricsUtil::NotchWidth();
    node->SetPosition({std::clamp(place.x, side, std::max(side, screen.x - side)),
                       std::min(place.y + slot / 2 + half.y, screen.y - half.y)});
    LocalPositionToRounded(node);
}

void ShowOverUI::Hide() {
    if (instance) instance->node->SetActive(false);
}
bool ShowOverUI::IsVisible() { return instance && instance->node->IsActive(); }

void ShowOverUI::Update() {
    tooltipTimer -= Clock::deltaTime;
    if (tooltipTimer <= 0) Hide();
}

std::string ShowOverUI::DetailOf(InventoryKey key, const InventoryItemBase* record) {
    if (key.itemType == InventoryItemType::Familiar) {
        const auto* familiar = dynamic_cast<const FamiliarInventoryData*>(record);
        if (!familiar) return Text("LVL") + " 1 " + Text("FAMILIAR");
        const TimeSpan age = BrindleTime::Get() - DateTime::FromTicks(familiar->dateOfBirthTicks);
        return (familiar->name.empty() ? "" : familiar->name + ": ") + Text("LVL") + ": " +
               std::to_string(familiar->level) + " " + Text("AGE") + ": " + TextManager::ParseTimespan(age, 1);
    }
    if (key.itemType == InventoryItemType::Shard) return TextManager::GetShardRarity(key.blockType);
    if (ConfigData::IsFishingLure(key.blockType))
        return Text("BEST_FOR") + " " + TextManager::GetLureBestFor(key.blockType);
    if (ConfigData::IsPickaxe(key.blockType)) {
        const auto* pickaxe = dynamic_cast<const PickaxeInventoryData*>(record);
        const int full = ConfigData::GetBlockDurability(key.blockType);
        const int left = pickaxe ? pickaxe->durability : full;
        return Text("DURABILITY") + ": " + (left == full ? Text("MAX") : fmt::format("{}/{}", left, full));
    }
    if (const auto* pet = dynamic_cast<const PetInventoryData*>(record)) return pet->name;
    if (const auto* note = dynamic_cast<const MessageBottleInventoryData*>(record))
        return note->sendername.empty() ? Text("MESSAGE_BY_ANONYMOUS") : Text("MESSAGE_BY_X", {note->sendername});
    if (IsTrophy(key.blockType)) return WinnerOf(record);
    const int complexity = ConfigData::GetBlockComplexity(key.blockType);
    return complexity != 0 ? Text("CMPL") + ": " + std::to_string(complexity) : "";
}
