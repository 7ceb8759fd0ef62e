// The player's own sheet: looks, level, protection by clothes, and perks. New looks are sent when it closes.
#include "base/Numbers.h"
#include "client/avatar/Flags.h"
#include "client/avatar/NameTags.h"
#include "client/avatar/Player.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/options/OptionsMenuUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/Form.h"
#include "client/world/NameTag.h"
#include "client/world/WorldController.h"
#include "features/people/People.h"
#include "features/people/PerkSlot.h"
#include "features/shop/Shop.h"
#include "model/config/Device.h"
#include "model/config/Limits.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PerkData.h"
#include "model/player/PlayerData.h"
#include "model/requests/SettingsRequests.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;

namespace {
std::string DaysText(double days) { return TextManager::GetDaysText(std::max(0, int(days))); }

// The protection by clothes, with each piece counted once, and by perks.
std::string ArmorText(const PlayerData& player) {
    struct Protection {
        const char* key;
        std::int32_t (*of)(BlockType);
        int perk;
    };
    const int elemental = player.GetIsPerkActive(PerksType::ElementalArmor) ? PerkData::elementalArmor : 0;
    const Protection protections[] = {
        {"ARMOR", ConfigData::GetArmor, player.GetIsPerkActive(PerksType::Armorer) ? PerkData::armorer : 0},
        {"ELEMENT_EARTH", ConfigData::GetEarthElement, elemental},
        {"ELEMENT_AIR", ConfigData::GetAirElement, elemental},
        {"ELEMENT_FIRE", ConfigData::GetFireElement, elemental},
        {"ELEMENT_WATER", ConfigData::GetWaterElement, elemental},
        {"ELEMENT_DARK", ConfigData::GetDarkElement, elemental},
        {"ELEMENT_LIGHT", ConfigData::GetLightElement, elemental}};
    std::set<BlockType> worn;
    for (const BlockType type : player.hotSpotsBlockTypes)
        if (type != BlockType::None && ConfigData::GetBlockTypeInventoryItemType(type) != InventoryItemType::Weapon)
            worn.insert(type);
    std::string text;
    for (const Protection& each : protections) {
        int sum = 0;
        for (const BlockType type : worn) sum += each.of(type);
        const char* color = each.perk != 0 ? "#8C52C0" : sum != 0 ? "#2C7D48" : "#4A2A2A";
        text += fmt::format("{}{} <{}>{}</color>", text.empty() ? "" : "   ", Text(each.key), color, sum + each.perk);
    }
    return text;
}

class PlayerInfoUI : public PopupMenuUI {
    void FindOwnComponents() override {
        fadesAlong = true;
        OnPress("NegativeButton", &PlayerInfoUI::GoBack);
        OnPress("PositiveButton", [] { ChoosePerks(); });
    }
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }
    void OnMisclick() override {}

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        const PlayerData& me = Me();
        SetLabel("HeaderText", Text("PLAYER_INFO"));
        SetLabel("Top/Avatar/Name", me.GetAdminNameForLocalPlayer())->color =
            PlayerNamesManager::ColorOf({.isVIP = me.IsPlayerCurrentlyVIP(),
                                         .isAdmin = me.IsPlayerCurrentlyAdmin(),
                                         .isMod = me.IsPlayerCurrentlyMod(),
                                         .isInfluencer = me.IsPlayerCurrentlyInfluencer()});
        ShowLooks();
        ShowLevel();
        SetLabel("Armor", ArmorText(me));
        ShowPerks();
    }

    void ShowLooks() {
        const PlayerData& me = Me();
        FindComponent<Figure>("Top/Avatar/Figure")->Avatar().Wear(LooksOf(me), me.familiarBlockType);
        const DateTime now = BrindleTime::Get();
        const bool isVIP = me.IsPlayerCurrentlyVIP();
        shownLooks = ChosenLooks();
        const auto open = [](Screen picker) { return [picker] { ControllerHelper::rootUI->Open(picker); }; };
        const int tone = ConfigData::IsBlockSkinColorIndexOverriding(me.skinColorIndex)
                             ? me.skinColorIndexBeforeOverride
                             : me.skinColorIndex;
        FindComponent<Form>("Top/Form")
            ->Clear()
            .Press("GENDER", Text(me.gender == Gender::Female ? "FEMALE" : "MALE"), [this] { ChangeGender(); })
            .Press("COUNTRY", Text("SET_COUNTRY"), open(Screen::CountrySelectionUI))
            .Says([] { return Text("COUNTRY") + " " + FlagOf(Me().countryCode); })
            .Press("SKIN_TONE", Text("TONE_X", {std::to_string(tone + 1)}), open(Screen::CharacterColorSelectionUI))
            .Press("VIP", Text("GET_VIP"), [] { Shop::Open("VIP"); })
            .Says([=, end = me.vipEndTime] {
                return fmt::format("{}: {}", Text("VIP"),
                                   isVIP ? DaysText(RoundHalfToEven((end - now).TotalDays())) : Text("OFF"));
            })
            .Note((me.experienceAmount != 0 ? fmt::format("{}: {}\n", Text("PLAYERINFO_LEGACYXP"), me.experienceLevel)
                                            : "") +
                  fmt::format("{}: {}\n{}: {}\n{}: {}", Text("COLLECTED_GEMS"),
                              me.GetStatistic(StatisticsKey::Gems_Collected), Text("DESTROYED_BLOCKS"),
                              me.GetStatistic(StatisticsKey::Blocks_Destroyed), Text("PLAYERINFO_AGE"),
                              DaysText((now - me.accountAge).TotalDays())));
    }

    void ChangeGender() {
        Me().gender = Me().gender == Gender::Male ? Gender::Female : Gender::Male;
        if (Player* avatar = Controller().player) avatar->SetGender(true);
        ShowLooks();
    }

    void ShowLevel() {
        const PlayerData& me = Me();
        const int gained = ConfigData::GetXPAmountInCurrentLevel(me.xpLevel, me.xpAmount);
        const int needed = ConfigData::GetXPAmountFromCurrentLevelToNextLevel(me.xpLevel);
        const bool isLast = me.xpLevel == ConfigData::xpMaxLevel && gained == 0;
        const float share = isLast ? 1 : needed > 0 ? std::clamp(float(gained) / float(needed), 0.0f, 1.0f) : 0;
        Rectangle* bar = FindGameObject("Level/Bar")->rectangle;
        bar->SetAnchors({0, 0}, {share, 1});
        bar->node->SetActive(share > 0);
        const auto number = [](int amount) { return TextManager::SeparateThousandsWithSpaces(std::int32_t(amount)); };
        SetLabel("Level/Text", isLast ? Text("MAX_XP_LEVEL")
                                      : fmt::format("{} <#FDE26A>{}</color>   {} / {}", Text("XP_LEVEL"), me.xpLevel,
                                                    number(gained), number(needed)));
    }

    void ShowPerks() {
        RowsOf("Perks/Slot").Show(PerkSlot::all, [](Node& row, int i) {
            const bool isLocked = i >= OpenSlots();
            PerkSlot{.perk = Me().GetPerkAtIndex(i), .isLocked = isLocked}.ShowIn(row);
            Rows::OnPress(row, "Tap", [i, isLocked, &row] { isLocked ? ExplainLockedSlot(row, i) : ChoosePerks(i); });
        });
        FindGameObject("PositiveButton/New")->SetActive(!ConfigData::newPerks.empty());
    }
    static int OpenSlots() { return PerkData::GetMaxPerkSlotsForLevel(Me().xpLevel); }

    // Countries and skins are chosen on screens on top of this one, and a werewolf's costume may expire.
    static std::array<int, 4> ChosenLooks() {
        return {Me().countryCode, Me().skinColorIndex, Me().skinColorIndexBeforeOverride, int(Me().playerCostumeType)};
    }
    void Update() override {
        PopupMenuUI::Update();
        if (shownLooks != ChosenLooks()) ShowLooks();
        Rows& slots = RowsOf("Perks/Slot");
        for (int i = 0; i < OpenSlots() && i < slots.Count(); i++)
            if (Me().GetPerkAtIndex(i) == PerksType::NONE) PulsePlus(*slots[i]);
    }

    void GoBack() {
        OptionsMenuUI::UseAlphaTweens();
        ControllerHelper::rootUI->SwapToMenu(Screen::PlayerInfoUI, Screen::OptionsMenuUI);
    }
    // Even on the way to the shop or to the perks.
    void HideCompleted() override {
        PopupMenuUI::HideCompleted();
        const PlayerData& me = Me();
        NameTag::Show(me);
        OutgoingMessages::PlayerInfoUpdated(me.gender, me.countryCode, me.skinColorIndex,
                                            me.skinColorIndexBeforeOverride);
    }

    std::array<int, 4> shownLooks{};
};
const ScreenMaker<PlayerInfoUI> ENTRY{Screen::PlayerInfoUI};
}  // namespace
