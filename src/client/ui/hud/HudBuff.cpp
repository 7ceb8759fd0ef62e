// The active potion or costume: its picture in a ring that runs down. A tap shows what it does.
#include <algorithm>

#include "client/ui/hud/GameplayUI.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/Recipes.h"
#include "model/player/Condition.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr double buffTooltipDurationInSeconds = 3.5;

std::string Hexadecimal(Color color) {
    const auto byte = [](float part) { return int(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
    return fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
}

struct Buff {
    BlockType potion;
    const Sprite* (*icon)();
    Color color;
    DateTime end;
    double seconds;  // its total duration
    std::string (*tooltip)();
};
// A potion takes precedence over a costume.
std::optional<Buff> CurrentBuff() {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player) return std::nullopt;
    if (const BlockType potion = PotionAtWork(*player); potion != BlockType::None) {
        const PotionData* data = PotionDatas::GetPotionData(potion);
        return Buff{potion,
                    [] { return UISpriteStorage::GetBuffIcon(PotionAtWork(*StaticPlayer::playerData)); },
                    UISpriteStorage::GetBuffColor(potion),
                    player->playerBuffEndTime,
                    data ? data->buffDurationInSeconds : 0.0,
                    [] { return TextManager::GetBuffTooltip(PotionAtWork(*StaticPlayer::playerData)); }};
    }
    if (const PlayerCostumeType costume = CostumeAtWork(*player); costume != PlayerCostumeType::None)
        return Buff{BlockType::PotionWerewolf,
                    [] { return UISpriteStorage::GetCostumeIcon(CostumeAtWork(*StaticPlayer::playerData)); },
                    UISpriteStorage::GetCostumeColor(costume),
                    player->playerCostumeEndTime,
                    double(ConfigData::GetPlayerCostumeOnTime(costume)),
                    [] { return TextManager::GetCostumeTooltip(CostumeAtWork(*StaticPlayer::playerData)); }};
    return std::nullopt;
}
}  // namespace

void GameplayUI::UpdateBuffIcon() {
    const std::optional<Buff> buff = CurrentBuff();
    buffIconButton->node->SetActive(buff.has_value());
    if (!buff) {
        shownBuff = BlockType::None;
        return buffTooltip->node->SetActive(false);
    }
    if (std::exchange(shownBuff, buff->potion) != buff->potion) {
        shownBuffsSeconds = 0;
        Image* picture = buffIconButton->GetComponent<Image>();
        const Sprite* icon = buff->icon();  // without one it shows the bottle
        ItemPictures::Set(picture, icon ? InventoryKey() : InventoryKey(buff->potion));
        if (icon) picture->sprite = icon;
    }
    const TimeSpan left = buff->end - BrindleTime::Get();
    shownBuffsSeconds = std::max({1.0, shownBuffsSeconds, buff->seconds, left.TotalSeconds()});
    buffDurationRing->color = buff->color.WithAlpha(buffDurationRing->color.a);
    buffDurationRing->fillAmount = float(std::clamp(left.TotalSeconds() / shownBuffsSeconds, 0.0, 1.0));
    if (!buffTooltip->node->IsActiveSelf()) return;
    if ((BrindleTime::Get() - buffClickTime).TotalSeconds() >= buffTooltipDurationInSeconds)
        return buffTooltip->node->SetActive(false);
    buffTooltipLabel->SetText(fmt::format("{}\n<size=24><#{}>{}</color>", buff->tooltip(), Hexadecimal(buff->color),
                                          TextManager::ParseTimespan(left)));
}

void GameplayUI::BuffIconClicked() {
    if (!TakePress()) return;
    const bool opens = !buffTooltip->node->IsActiveSelf();
    buffTooltip->node->SetActive(opens);
    buffClickTime = opens ? BrindleTime::Get() : DateTime::MinValue();
}
