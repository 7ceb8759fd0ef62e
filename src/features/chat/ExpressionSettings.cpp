// Three screens: the ten expressions at hand, the list to replace one from, and the offer of one that is still locked.
#include "features/chat/ExpressionSettings.h"

#include <algorithm>

#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/PendingPurchases.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "engine/scene/Clock.h"
#include "features/shop/Shop.h"
#include "model/config/Expressions.h"
#include "model/config/Limits.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SettingsRequests.h"

namespace {
std::function<void()> whenClosed;
int slotIndex = 0;                                            // which of the ten is being replaced
bool wasReplaced = false;                                     // it flashes once its place is in view
AnimationNames wantedExpression = AnimationNames::Surprised;  // on offer

using Here::Me;
AnimationNames InSlot(int slot) {
    const auto& list = Me().expressionSelectedList;
    return std::size_t(slot) < list.size() ? AnimationNames(list[std::size_t(slot)]) : AnimationNames::None;
}

bool IsLocked(AnimationNames expression) {
    const PlayerData& own = Me();
    if (ConfigData::IsClanExpression(expression))
        return own.GetClanMemberLevel() < ConfigData::GetClanMemberLevelRequirementForExpression(expression);
    const ConfigData::ExpressionConfig* config = ConfigData::FindFacialExpression(expression);
    const int needed = config ? config->experienceNeeded : 0;
    return !StaticPlayer::IsModOrAdmin() && !own.IsExpressionBought(expression) &&
           !ConfigData::HasReachedLevel(own, needed);
}

constexpr const char *usual = "ui/hud/Button", *highlighted = "ui/hud/ButtonPressed", *clans = "ui/hud/ButtonClan";
void ShowButton(Node& row, AnimationNames expression, bool isHighlighted = false) {
    const bool isLocked = IsLocked(expression), isClans = ConfigData::IsClanExpression(expression);
    row.GetComponent<Image>()->SetSprite(isHighlighted ? highlighted : isClans ? clans : usual);
    const bool isEmpty = expression == AnimationNames::None;
    BaseMenuUI::FindComponent<Image>(&row, "Icon")->sprite =
        isEmpty ? nullptr : UISpriteStorage::GetExpression(expression, false);
    BaseMenuUI::FindGameObject(&row, "Icon")->SetActive(!isEmpty);
    BaseMenuUI::FindGameObject(&row, "Locked")->SetActive(isLocked);
    BaseMenuUI::FindGameObject(&row, "Clan")->SetActive(isClans && !isLocked);
}

class ExpressionSettingsUI : public PopupMenuUI {
    void FindOwnComponents() override { OnPress("DoneButton", &ExpressionSettingsUI::Done); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        const int faces = ConfigData::maxFaceExpressionCount;
        const auto show = [this](const char* path, int first, int count) {
            RowsOf(path).Show(count, [this, first](Node& row, int i) {
                ShowButton(row, InSlot(first + i));
                if (first + i == slotIndex) chosen = row.GetComponent<Image>();
                Rows::OnPress(row, "", [this, slot = first + i] {
                    slotIndex = slot;
                    ControllerHelper::rootUI->SwapToMenu(screen, Screen::SelectExpressionUI);
                });
            });
        };
        show("Faces/Button", 0, faces);
        show("Gestures/Button", faces, ConfigData::maxBodyExpressionCount);
        flashing = std::exchange(wasReplaced, false) ? 5 * secondsOfFlash : 0;
    }
    void Update() override {
        PopupMenuUI::Update();
        if (flashing <= 0 || tweenState != MenuTweenState::Visible) return;
        flashing -= Clock::unscaledDeltaTime;
        const bool isLit = flashing > 0 && std::fmod(flashing, secondsOfFlash) > secondsOfFlash / 2;
        ShowButton(*chosen->node, InSlot(slotIndex), isLit);
    }
    void HardwareBackButtonPressed() override {
        Press([this] { Done(); });
    }
    void Done() {
        Close();
        if (whenClosed) whenClosed();
        OutgoingMessages::SendExpressionList();
    }
    static constexpr float secondsOfFlash = 0.12f;
    Ref<Image> chosen;
    float flashing = 0;  // seconds left
};

class SelectExpressionUI : public PopupMenuUI {
    void FindOwnComponents() override { OnPress("BackButton", &SelectExpressionUI::Back); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        Me().ValidateExpressionListForClanMemberLevel();
        const bool wantsFaces = slotIndex < ConfigData::maxFaceExpressionCount;
        const std::vector<std::int32_t>& chosen = Me().expressionSelectedList;
        std::vector<AnimationNames> offered;
        for (const auto& [expression, config] : ConfigData::GetFacialExpressionList()) {
            const bool isAtHand = std::count(chosen.begin(), chosen.end(), int(expression)) > 0;
            if (ConfigData::IsFaceAnimation(expression) == wantsFaces && (!isAtHand || expression == InSlot(slotIndex)))
                offered.push_back(expression);
        }
        RowsOf("List/Button").Show(int(offered.size()), [&](Node& row, int i) {
            const AnimationNames expression = offered[std::size_t(i)];
            ShowButton(row, expression, expression == InSlot(slotIndex));
            Rows::OnPress(row, "", [this, expression] { Choose(expression); });
        });
        FindComponent<ScrollView>("List")->ShowTop();
    }
    void Choose(AnimationNames expression) {
        if (IsLocked(expression)) {
            wantedExpression = expression;
            return ControllerHelper::rootUI->SwapToMenu(screen, Screen::ExpressionBuyUI);
        }
        Me().ReplaceExpression(slotIndex, expression);
        wasReplaced = true;
        Back();
    }
    void Back() { ControllerHelper::rootUI->SwapToMenu(screen, Screen::ExpressionSettingsUI); }
    void HardwareBackButtonPressed() override {
        Press([this] { Back(); });
    }
};

class ExpressionBuyUI : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &ExpressionBuyUI::ConfirmPurchase);
        OnPress("NegativeButton", &ExpressionBuyUI::Back);
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        const ConfigData::ExpressionConfig* config = ConfigData::FindFacialExpression(wantedExpression);
        SetLabel("HeaderText", ToUpper(Text("EXPRESSION_LOCKED")));
        if (!config) return;
        const bool isClans = ConfigData::IsClanExpression(wantedExpression);
        for (const char* path : {"PositiveButton", "UnlockNow"}) FindGameObject(path)->SetActive(!isClans);
        SetLabel("PositiveButton/PositiveText", TextManager::SeparateThousandsWithSpaces(config->unlockPrize));
        const int level = isClans ? ConfigData::GetClanMemberLevelRequirementForExpression(wantedExpression)
                                  : config->experienceNeeded;
        SetLabel("UnlocksAt",
                 Text(isClans ? "UNLOCKS_AT_CLAN_REP_LEVEL" : "UNLOCKS_AT_XP_LEVEL") + " " + std::to_string(level));
        AvatarCopy& avatar = FindComponent<Figure>("Figure")->Avatar();
        avatar.Wear(LooksOf(Me()), Me().familiarBlockType);
        avatar.Repeat(wantedExpression, 2, 0);
    }
    void ConfirmPurchase() {
        Ask({.topic = Text("CONFIRM_PURCHASE"),
             .body = Text("EXPRESSION_BUY_CONFIRMATION"),
             .yes = Text("BUY"),
             .no = Text("CANCEL"),
             .pays = true,
             .onYes =
                 [screen = Ref<ExpressionBuyUI>(this)] {
                     if (screen) screen->Buy();
                 },
             .analyticsKey = "CONFIRM_PURCHASE"});
    }
    void Buy() {
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        PendingPurchases::expressionAnswered = {this,
                                                [this](const BSONObject& reply) { HandleExpressionBought(reply); }};
        PendingPurchases::BuyExpression(wantedExpression);
    }
    void HandleExpressionBought(const BSONObject& reply) {
        PendingPurchases::expressionAnswered = {};
        LoadingScreenController::HideLoading();
        if (reply.ContainsKey(NetStrings::PaymentSuccessful)) {
            AudioManager::Play(SoundType::PurchaseSuccess);
            Back();
        } else if (const BSONValue* reason = reply.Find(NetStrings::ErrorReason);
                   reason && (reason->int32Value() & 0xFF) == 0) {
            AudioManager::Play(SoundType::PurchaseFail);
            Ask({.topic = Text("NOT_ENOUGH_GEMS"),
                 .body = Text("ENTER_SHOP_TO_BUY_MORE"),
                 .yes = Text("ENTER_SHOP"),
                 .no = Text("CANCEL"),
                 .onYes = [] { Shop::Open("Gems"); },
                 .analyticsKey = "NOT_ENOUGH_GEMS"});
        }
    }
    void Back() { ControllerHelper::rootUI->SwapToMenu(screen, Screen::SelectExpressionUI); }
    void HardwareBackButtonPressed() override {
        Press([this] { Back(); });
    }
};

const ScreenMaker<ExpressionSettingsUI> ENTRY{Screen::ExpressionSettingsUI};
const ScreenMaker<SelectExpressionUI> ENTRY{Screen::SelectExpressionUI};
const ScreenMaker<ExpressionBuyUI> ENTRY{Screen::ExpressionBuyUI};
}  // namespace

void ExpressionSettings::Open(std::function<void()> whenDone) {
    whenClosed = std::move(whenDone);
    ControllerHelper::rootUI->Open(Screen::ExpressionSettingsUI);
}
