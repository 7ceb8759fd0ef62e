// Bots that set what is allowed in a world.
#include "client/ui/items/ItemSettingsUI.h"
#include "model/config/Limits.h"
#include "model/config/text/TextManager.h"
#include "model/items/Rules.h"

namespace {
class ItemRuleUI : public ItemSettingsUI {
    std::string Header() const override { return TextManager::GetBlockTypeName(opening->item->blockType); }
    std::string Body() const override { return Text("RULE_BOT_RULES_ARE") + ":"; }

    void Fill(Form& form) override {
        const auto rule = [&form](const char* what, bool& isAllowed) {
            form.Switch(what, isAllowed).Says([what, &isAllowed] {
                return Text(what) + " " + Text(isAllowed ? "ALLOWED" : "FORBIDDEN");
            });
        };
        if (auto* moves = As<IRule>(edited)) {
            rule("ABILITY_DOUBLEJUMP", moves->isDoubleJumpAllowed);
            rule("ABILITY_TRIPLEJUMP", moves->isTripleJumpAllowed);
            rule("ABILITY_GLIDE", moves->isParachuteAllowed);
            rule("ABILITY_JETPACK", moves->isRocketAllowed);
            rule("ABILITY_JUMPPACK", moves->isLongJumpAllowed);
        }
        if (auto* weapons = As<IRuleWeapon>(edited)) {
            rule("WEAPONS", weapons->isWeaponAllowed);
            form.Number("MAX_WEAPON_RANGE", weapons->allowedRange, ConfigData::weaponMinRange,
                        ConfigData::weaponMaxRange)
                .When([weapons] { return weapons->isWeaponAllowed; });
        }
        if (auto* potions = As<IRulePotion>(edited)) rule("POTIONS", potions->isPotionsAllowed);
        if (auto* mounts = As<IRuleMount>(edited)) {
            rule("FLYING_MOUNTS", mounts->isFlyingMountAllowed);
            form.Switch("TEMPORARY_MOUNT_TOGGLE", mounts->isTemporaryMountOn).When([mounts] {
                return mounts->isFlyingMountAllowed;
            });
        }
    }
};
const ScreenMaker<ItemRuleUI> ENTRY{Screen::ItemRuleUI};
}  // namespace
