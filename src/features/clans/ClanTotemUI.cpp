// The totem's screen: the clan's level, its perks for the members, and the progress to the next level.
#include "client/session/MessageReading.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockUse.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/view/FreeSpaceController.h"
#include "engine/ui/Image.h"
#include "features/clans/ClanPerks.h"
#include "features/clans/MyClan.h"
#include "features/shop/Shop.h"
#include "model/config/rules/Clans.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/PlayerData.h"
#include "model/requests/ClanRequests.h"

using namespace MessageReading;

namespace {
class ClanTotemUI : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &ClanTotemUI::Act);
        OnPress("NegativeButton", &ClanTotemUI::ClosePopup);
        MyClan::Get().changed.Add(this, [this] {
            if (tweenState != MenuTweenState::Hidden) Refresh();
        });
    }
    void HardwareBackButtonPressed() override {
        Press([this] { ClosePopup(); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        SetLabel("HeaderText", TextManager::GetBlockTypeName(BlockType::ClanTotem));
        SetLabel("NegativeButton/NegativeText", Text("CLOSE"));
        MyClan::AskForAll();
        Refresh();
    }
    void Refresh();
    void Act();
    void AskForGems();
    void LevelUp();
    void ClosePopup() {
        Close();
        FreeSpaceController::ForceUpdate();
    }
};
const ScreenMaker<ClanTotemUI> ENTRY{Screen::ClanTotemUI};
const BlockButton ENTRY{{BlockType::ClanTotem},
                        {.picture = "Flag", .isShown = BlockUse::IsInOwnClansWorld, .screen = Screen::ClanTotemUI}};

void ClanTotemUI::Refresh() {
    const PlayerData& me = Me();
    const MyClan& clan = MyClan::Get();
    const int level = me.GetCurrentClanLevel();
    const std::string loading = Text("LOADING") + "...";
    SetLabel("Top/Name", clan.name.empty() ? loading : fmt::format("{} [{}]", me.clanName, me.clanTag));
    SetLabel("Top/Info", clan.name.empty() ? loading : clan.info);
    SetLabel("Top/Members", fmt::format("{}: {}/{}", Text("MEMBERS"), MyClan::Get().MemberCount(),
                                        ConfigData::GetMaxClanMembers(level)));
    SetLabel("Goals/Badge/Text", std::to_string(level));
    const ClanGoal xp = clan.XPGoal(), gems = clan.GemGoal();
    xp.ShowIn(*FindGameObject("Goals/XP"));
    gems.ShowIn(*FindGameObject("Goals/Gems"));
    SetLabel("Goals/XP/Text", "XP");
    SetLabel("Goals/Gems/Text", Text("CLAN_GEMS"));

    const bool isTop = level >= ClanPerks::topLevel, canRise = xp.IsReached() && gems.IsReached();
    SetLabel("Next", Text(isTop               ? "MAX_LEVEL"
                          : canRise           ? "CLAN_UPGRADE"
                          : !gems.IsReached() ? "CLAN_DONATE_GEMS_TO_UPGRADE"
                                              : "CLAN_GAIN_XP_TO_UPGRADE"));
    OfferButtons(!isTop);
    auto* button = FindComponent<Button>("PositiveButton");
    button->interactable = canRise || !gems.IsReached();
    button->node->GetComponent<Image>()->sprite =
        UISpriteStorage::GetGenericButtonSprite(!button->interactable ? ButtonSprites::InactiveButtonFloat
                                                : canRise             ? ButtonSprites::GoldenButton
                                                                      : ButtonSprites::BlueButton);
    for (const char* arrow : {"PositiveButton/ArrowL", "PositiveButton/ArrowR"})
        FindGameObject(arrow)->SetActive(canRise);
    SetLabel("PositiveButton/PositiveText", Text(gems.IsReached() ? "UPGRADE" : "DONATE"));

    const std::vector<ClanPerks::Line> perks = ClanPerks::TotalsOf(level);
    RowsOf("Perks/Perk").Show(int(perks.size()), [&](Node& row, int i) {
        FindComponent<Image>(&row, "Icon")->sprite = UISpriteStorage::GetClanPerkSprite(perks[std::size_t(i)].icon);
        FindComponent<Label>(&row, "Text")->SetText(perks[std::size_t(i)].text);
    });
}

void ClanTotemUI::Act() { MyClan::Get().GemGoal().IsReached() ? LevelUp() : AskForGems(); }

void ClanTotemUI::AskForGems() {
    if (!Me().DoesPlayerHaveEnoughFor(1)) return Shop::OfferMoreGems();
    AskAmount({.least = 0,
               .most = int(Me().gems),
               .initial = 0,
               .topic = Text("GEM_DONATION"),
               .body = Text("GEM_DONATION_DESCRIPTION"),
               .onYes =
                   [](int amount) {
                       ShowClanWait("PLEASE_WAIT");
                       OutgoingMessages::SendClanGemDonation(Me().clanId, amount);
                   },
               .source = Text("YOUR_BALANCE"),
               .destination = Text("GEM_DONATION"),
               .isMoney = true,
               .pays = true});
}

void ClanTotemUI::LevelUp() {
    if (!ConfigData::IsClanLevelUpAllowedForClanMemberRank(Me().clanMemberRank))
        return Ask({.topic = Text("NO_RIGHTS"),
                    .body = Text("CLAN_MIN_RANK_REQUIRED",
                                 {TextManager::GetClanMemberRankWithColor(ClanMemberRank::CoLeader)}),
                    .yes = Text("CLOSE"),
                    .mode = PopupMode::JustAction});
    ClosePopup();
    ShowClanWait("UPGRADING");
    OutgoingMessages::SendRequestClanLevelUp(Me().clanId);
}
}  // namespace
