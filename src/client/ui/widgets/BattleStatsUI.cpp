#include "client/ui/widgets/BattleStatsUI.h"

#include "base/Log.h"
#include "client/ui/framework/Selecting.h"
#include "client/ui/popups/ShowOverUI.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/Condition.h"

namespace {
const LayoutWord ENTRY{"battlestats", [](Node& piece, const Words&) { piece.GetOrAddComponent<BattleStatsUI>(); }};

struct ElementSlot {
    const char* name;
    Elements element;
    std::int32_t (*valueOf)(BlockType);
};
constexpr ElementSlot elementSlots[] = {{"EarthSlot", Elements::Earth, ConfigData::GetEarthElement},
                                        {"AirSlot", Elements::Air, ConfigData::GetAirElement},
                                        {"FireSlot", Elements::Fire, ConfigData::GetFireElement},
                                        {"WaterSlot", Elements::Water, ConfigData::GetWaterElement},
                                        {"DarkSlot", Elements::Dark, ConfigData::GetDarkElement},
                                        {"LightSlot", Elements::Light, ConfigData::GetLightElement}};

std::string Highlighted(int value) { return value == 0 ? "0" : "<#00DB1FFF>" + std::to_string(value) + "</color>"; }
}  // namespace

void BattleStatsUI::UpdateInfo(InventoryKey item) {
    const BlockType type = item.blockType;
    const bool isWeapon = item.itemType == InventoryItemType::Weapon;
    if (!isWeapon && item.itemType != InventoryItemType::WearableItem)
        return LogError("{}.SetValues ItemType mismatch", node->name);

    ShowSlot("AttackArmorSlot",
             std::to_string(isWeapon ? ConfigData::GetBattleDamage(type) : ConfigData::GetArmor(type)),
             Text(isWeapon ? "DAMAGE" : "ARMOR"));
    BaseMenuUI::FindGameObject(node, "AttackArmorSlot/Icon")->SetActive(isWeapon);
    BaseMenuUI::FindGameObject(node, "AttackArmorSlot/IconDefence")->SetActive(!isWeapon);
    BaseMenuUI::FindGameObject(node, "CritSlot")->SetActive(isWeapon);
    ShowSlot("CritSlot", std::to_string(everybodysCritChance + ConfigData::GetCritChance(type)) + " %",
             Text("CRIT_CHANCE"));
    for (const auto& [slot, element, valueOf] : elementSlots)
        ShowSlot(slot, Highlighted(valueOf(type)),
                 TextManager::ElementToString(element) + " " + Text(isWeapon ? "DAMAGE" : "RESISTANCE"));
}

void BattleStatsUI::ShowSlot(const std::string& slot, const std::string& number, const std::string& name) {
    BaseMenuUI::FindComponent<Label>(node, slot + "/Label")->SetText(number);
    Button* button = BaseMenuUI::FindComponent<Button>(node, slot);
    button->clicked.Remove(this);  // the listener of the previous item
    const auto* screen = node->GetComponentInParent<BaseMenuUI>();
    button->clicked.Add(this,
                        [screen, button, name] { Select(*screen, [&] { ShowOverUI::Name(*button->node, name); }); });
}
