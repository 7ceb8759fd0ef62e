#include "client/ui/mainmenu/AccountInfoLabel.h"

#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

using TextManager::SeparateThousandsWithSpaces;

namespace {
const ScreenMaker<AccountInfoLabel> ENTRY{Screen::AccountInfoLabel};
constexpr float slideTime = 0.15f;
Ref<AccountInfoLabel> latest;
}  // namespace

AccountInfoLabel* AccountInfoLabel::Instance() { return latest; }

void AccountInfoLabel::FindOwnComponents() {
    latest = this;
    accountInfoText = FindComponent<Label>("Background/Name");
    inventoryCountInfoText = FindComponent<Label>("Background/Inventory");
    diamondsCountText = FindComponent<Label>("Background/Gems");
    rediDoresCountText = FindComponent<Label>("Background/ByteCoins");
    rediDoresImage = FindGameObject("Background/ByteCoin");
}

void AccountInfoLabel::SetupMenu(int, int) {
    const float scale = globalScaleFactorForMenus();
    node->SetLocalScale({scale, scale});
    node->rectangle->SetAnchoredPosition(HiddenPlace());
}

// Above the view.
Vector2 AccountInfoLabel::HiddenPlace() const { return {0, 115 * node->LocalScale().y}; }

void AccountInfoLabel::OnEnable() {
    if (const PlayerData* player = StaticPlayer::playerData) {
        PlayerData::gemAmountChangedNew.Add(this, [this](int) { SetInfo(); });
        PlayerData::rediDoreAmountChanged.Add(this, [this](int) { SetInfo(); });
        SetAsVIP(player->IsPlayerCurrentlyVIP());
    }
    SetLabel("Background/Text Account", Text("MAINMENU_TITLE_ACCOUNT") + ":");
    SetInfo();
}

void AccountInfoLabel::OnDisable() {
    PlayerData::gemAmountChangedNew.Remove(this);
    PlayerData::rediDoreAmountChanged.Remove(this);
    if (!rediDoresImage) return;
    for (const auto& effect : rediDoresImage->Children()) effect->SetActive(false);
}

void AccountInfoLabel::SetInfo() {
    const PlayerData* player = StaticPlayer::playerData;
    if (!node->IsActive() || !accountInfoText || !inventoryCountInfoText || !diamondsCountText || !rediDoresCountText ||
        !player || StaticPlayer::theRealPlayername.empty())
        return;
    const int slots = player->inventorySlots, used = slots - player->GetCurrentFreeSlotsCount();
    accountInfoText->SetText(StaticPlayer::theRealPlayername);
    inventoryCountInfoText->SetText(fmt::format("{}: </color>{}/{} <#FFFFFF> | ", Text("INVENTORY"), used, slots));
    diamondsCountText->SetText(SeparateThousandsWithSpaces(player->gems));
    rediDoresCountText->SetText(SeparateThousandsWithSpaces(player->bc));
}

void AccountInfoLabel::SetAsVIP(bool b) {
    if (accountInfoText) accountInfoText->color = b ? Color{1, 0.82f, 0.25f} : Color();
}

// --- Coming and going

void AccountInfoLabel::DoShowAnimation() {
    menuTween.Drop();  // it may be waiting to hide the strip
    node->SetActive(true);
    StopRoutine(waitingToHide);
    StartRoutine(SlideIn());
}

Routine AccountInfoLabel::SlideIn() {
    co_await Wait::EndOfFrame();
    node->SetSiblingIndex(node->Parent()->ChildCount() - 1);
    slidingIn = Tweens::AnchoredPosition(node->rectangle, {}, slideTime).With(Ease::Linear);
}

void AccountInfoLabel::DoHideAnimation(float delay) {
    if (!node->IsActiveSelf()) return;
    menuTween.Drop();
    menuTween = Tweens::AnchoredPosition(node->rectangle, HiddenPlace(), slideTime)
                    .With(Ease::Linear)
                    .Delay(delay)
                    .WhenDone(this, [this] { node->SetActive(false); });
    if (delay == 0) slidingIn.Drop();
}

void AccountInfoLabel::StartHide() {
    StopRoutine(waitingToHide);
    waitingToHide = CallLater(2, [this] { DoHideAnimation(0.0f); });
}
