// When the local player may drink, and what happens when the server agrees.
#include "client/avatar/PotionLogic.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/ItemUse.h"
#include "model/data/Recipes.h"
#include "model/items/Rules.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/AvatarStage.h"

namespace {
class Potions : public AvatarStage {
protected:
    Potions() {
        StaticPlayer::SetPlayerData(std::make_shared<PlayerData>());
        Build({" @ ", "###"});
    }
    ~Potions() override { StaticPlayer::ClearStaticPlayer(); }

    static std::optional<NotificationType> Refusal(const PotionData& potion) {
        NotificationType refusal;
        return PotionLogic::CanUsePotion(&potion, refusal) ? std::nullopt : std::optional(refusal);
    }
    const PotionData healing{.resultBlockType = BlockType::PotionHealing};
    const PotionData strength{BlockType::PotionDamageBlocks, 4, 5, 900};  // from level 5 on, for 15 minutes
};
}  // namespace

TEST_F(Potions, AreRefusedWithAReason) {
    using enum NotificationType;
    PlayerData& record = *StaticPlayer::playerData;
    EXPECT_EQ(Refusal(healing), HealthAlreadyFull);
    EXPECT_EQ(Refusal(strength), GenericExperienceLevelTooLow);
    record.xpLevel = 5;
    EXPECT_EQ(Refusal(strength), std::nullopt);

    // A potion that lasts only excludes others that last.
    record.SetPlayerBuffType(&strength, BrindleTime::Get().AddSeconds(100).ticks);
    record.health = -20;  // a familiar has left, and its help with it
    EXPECT_EQ(Refusal(strength), CannotUsePotion);
    EXPECT_EQ(Refusal(healing), std::nullopt);

    controller->world->rulePotionDataHelper = std::make_shared<IRulePotion>();
    EXPECT_EQ(Refusal(healing), NotAllowedToUseNow);
    EXPECT_EQ(ItemUse::Of(BlockType::PotionWerewolf)->refuse(BlockType::PotionWerewolf), NotAllowedToUseNow);
}

TEST_F(Potions, HealAsMuchAsTheServerSays) {
    PlayerData& record = *StaticPlayer::playerData;
    record.health = 100;
    const PotionData milk{.resultBlockType = BlockType::PotionMilk};
    PotionLogic::UsePotion(strength, Message("uP").Document());
    EXPECT_EQ(record.health, 100);
    for (const PotionData& potion : {healing, milk})
        PotionLogic::UsePotion(potion, Message("uP").Add("HBv", 250).Document());
    EXPECT_EQ(record.health, 600);
}
