// The wheel in the mines' hall, where each spin costs a coin. The player gets the prize as soon as the server has named
// it; the wheel only shows it.
#include "base/Log.h"
#include "base/Random.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/Patience.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/items/ItemInfoUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "engine/scene/Clock.h"
#include "features/mining/Mining.h"
#include "features/mining/WheelTurn.h"
#include "features/rewards/Rewards.h"
#include "features/shop/Shop.h"
#include "model/config/NotificationType.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/requests/MinigameRequests.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;
using namespace RollRoulettePrize;

namespace {
constexpr InventoryKey coin{BlockType::ConsumableMiningToken, InventoryItemType::Consumable};
bool hasPaid = false;  // a coin, for a spin that the server hasn't answered

// One star on every other sector; between them two to five in turn.
RewardLevel LevelOf(int sector) { return RewardLevel(sector % 2 == 0 ? 1 : 2 + sector / 2 % 4); }

class Wheel : public BaseMenuUI {
public:
    void FindOwnComponents() override {
        OnIdlePress("BottomGroup/BackButton", [this] { Close(); });
        OnIdlePress("BottomGroup/SpinButton", [this] { Spin(); });
        OnIdlePress("BottomGroup/BuyCoins", [this] { OfferCoins(); });
        FollowBag(*this, [this] { Refresh(); });
        SetLabel("BottomGroup/BuyCoins/Amount", "x " + std::to_string(MiningTokens::amount));
        home = FindGameObject("Wheel")->rectangle->AnchoredPosition();
        FindComponent<GenericUIItemSlot>("GrandPrize/PrizeSlot")->tapped.Add(this, [this] {
            if (!IsBusy()) Press([this] { ShowGrandPrize(); });
        });
        RowsOf("PrizeInfo/Levels/Level").Show(4, [this](Node& row, int i) {
            Rows::Of(BaseMenuUI::FindGameObject(&row, "Stars/Star")).Show(i + 1, [](Node&, int) {});
            Rows::OnPress(row, "", [this, i] {
                if (!IsBusy()) MiningRoulettePrizeListUI::Show(PrizePoolType::Mining, RewardLevel(i + 1));
            });
        });
    }
    void DoVisualRefresh() override {
        node->SetActive(true);
        turn.reset();
        revealIn = 0;
        Refresh();
        for (const char* piece : {"Background", "Rays"}) FindGameObject(piece)->rectangle->alpha = 0;
        for (const char* piece : {"TitleLabel", "PrizeInfo", "GrandPrize"})
            FindGameObject(piece)->SetLocalScale({globalHiddenScale, globalHiddenScale});
        for (const char* piece : {"BottomGroup", "Wheel"})
            FindGameObject(piece)->rectangle->SetAnchoredPosition(PlaceOf(piece, false));
    }
    Routine DoShowAnimation(bool) override {
        co_await Wait::NextFrame();
        Slide(true);
    }
    Routine DoHideAnimation(bool) override {
        co_await Wait::NextFrame();
        Slide(false);
    }
    void HardwareBackButtonPressed() override {
        if (!IsBusy()) Press([this] { Close(); });
    }
    void OnMisclick() override {}
    void Update() override;

    // Takes the server's answer, which is empty if it has refused.
    void Take(const std::optional<WheelPrize>& won);
    bool IsSpinning() const { return turn.has_value(); }
    void Refresh();

private:
    bool IsBusy() const { return turn || revealIn > 0; }
    Vector2 PlaceOf(std::string_view piece, bool isShown) const {
        const Vector2 place = piece == "Wheel" ? home : Vector2();
        return isShown ? place : place - Vector2{0, 1.5f * FindGameObject(piece)->rectangle->Height()};
    }
    void Slide(bool show);
    void OnIdlePress(std::string_view path, std::function<void()> handler) {
        OnClick(path, [this, handler = std::move(handler)] {
            if (!IsBusy()) Press(handler);
        });
    }
    void Spin();
    void OfferCoins();
    static void BuyCoins();
    void ShowGrandPrize();
    void Move();
    void Reveal();
    void PulseCoins();

    std::optional<WheelTurn> turn;
    Vector2 home;  // of the wheel
    Tween bounce;
    float spinTime = 0, travelled = 0, revealIn = 0, restTime = 0;
    std::optional<WheelPrize> prize;
    MainPrizeWindow grandPrize;
};
const ScreenMaker<Wheel> ENTRY{Screen::MiningRouletteUI};
const BlockButton ENTRY{{BlockType::MiningWheelOfFortune}, {.picture = "Wheel", .screen = Screen::MiningRouletteUI}};
const BlockButton ENTRY{{BlockType::MiningCartClaim}, {.picture = "Heart", .isOnlyForOwners = true}};

void Wheel::Refresh() {
    SetLabel("BottomGroup/Coins/Amount", "x " + TextManager::SeparateThousandsWithSpaces(Me().GetCount(coin)));
    grandPrize = GetCurrentMainPrize(PrizePoolType::Mining);
    FindGameObject("GrandPrize")->SetActive(grandPrize.prize != BlockType::None);
    FindComponent<GenericUIItemSlot>("GrandPrize/PrizeSlot")->Show(InventoryKey(grandPrize.prize));
}

void Wheel::ShowGrandPrize() {
    ItemInfoUI::SetItemInfoValues(InventoryKey(grandPrize.prize), true, 1);
    ControllerHelper::rootUI->Open(Screen::ItemInfoUI);
}

// The wheel rises from below, and bounces; everything around it grows.
void Wheel::Slide(bool show) {
    tweenState = MenuTweenState::Tweening;
    const float scale = show ? 1 : globalHiddenScale, seconds = show ? slowScaleSpeed : defaultScaleSpeed;
    const auto grow = [&](const char* piece) { return Tweens::Scale(FindGameObject(piece), {scale, scale}, seconds); };
    for (const char* piece : {"Background", "Rays"})
        Tweens::Alpha(FindGameObject(piece)->rectangle, show ? 1.0f : 0.0f, seconds).With(Ease::Linear);
    for (const char* piece : {"PrizeInfo", "GrandPrize"})
        grow(piece).Delay(show ? 0.05f : 0).With(show ? Ease::BackOut : Ease::QuartIn);
    const auto slide = [&](const char* piece, float time) {
        return Tweens::AnchoredPosition(FindGameObject(piece)->rectangle, PlaceOf(piece, show), time);
    };
    slide("BottomGroup", defaultScaleSpeed);
    bounce.Drop();
    bounce = show ? slide("Wheel", 1).Delay(0.15f).With(Ease::BounceOut) : slide("Wheel", defaultScaleSpeed);
    menuTween = grow("TitleLabel").WhenDone(this, [this, show] {
        tweenState = show ? MenuTweenState::Visible : MenuTweenState::Hidden;
        if (!show) node->SetActive(false);
    });
}

// --- Coins

void Wheel::OfferCoins() {
    const PickUpResult fits = Me().CanPlayerPick(coin, MiningTokens::amount);
    if (NoticeOf(fits) == NotificationType::StackFull)
        return TellWhyNot("STACK_FULL", HowToMakeRoom(Me(), coin, MiningTokens::amount));
    if (fits != PickUpResult::All) return TellWhyNot("INVENTORY_FULL", WhyItDoesNotFit(fits, coin));
    CustomIconPurchaseUI::Show({.icon = FindComponent<Image>("BottomGroup/BuyCoins/Icon")->sprite,
                                .header = Text("BUY_MORE_COINS"),
                                .body = Text("MORE_COINS_QUESTION"),
                                .positiveText = TextManager::SeparateThousandsWithSpaces(MiningTokens::price),
                                .currency = Currency::Gem,
                                .positiveAction = BuyCoins,
                                .amount = std::to_string(MiningTokens::amount)});
}

void Wheel::BuyCoins() {
    if (Me().gems < MiningTokens::price) return Shop::OfferMoreGems();
    LoadingScreenController::ShowLoading(Text("PURCHASING"), {.fullScreen = false});
    OutgoingMessages::SendBuyMiningRouletteTokensMessage();
}

// --- A spin

void Wheel::Spin() {
    if (Me().GetCount(coin) < 1) return OfferCoins();
    if (!Me().HasFreeSlots(1)) return TellWhyNot("INVENTORY_FULL", Text("INVENTORY_FULL_LONG"));
    turn.emplace();
    prize.reset();
    spinTime = travelled = 0;
    Me().RemoveItemsFromInventory(coin);
    hasPaid = true;
    Refresh();
    AudioManager::Play(SoundType::InsertCoin);
    OutgoingMessages::SendSpinMiningRouletteMessage();
}

void Wheel::Take(const std::optional<WheelPrize>& won) {
    if (!won) {
        turn.reset();
        Close();
        return Ask({.topic = Text("ERROR"), .body = Text("OOPS_ERROR"), .mode = PopupMode::JustAction});
    }
    std::vector<int> sectors;
    for (int i = 0; i < WheelTurn::sectors; i++)
        if (LevelOf(i) == won->level) sectors.push_back(i);
    prize = won;
    turn->StopOn(sectors[std::size_t(Random::Range(0, int(sectors.size())))], spinTime);
}

void Wheel::Move() {
    spinTime += Clock::unscaledDeltaTime;
    const float travel = turn->Travel(spinTime);
    if (int(travel / WheelTurn::sectorAngle) != int(travelled / WheelTurn::sectorAngle))
        AudioManager::Play(SoundType::RouletteSpin);
    travelled = travel;
    FindGameObject("Wheel/Sectors")->SetLocalRotation(-WheelTurn::Turned(travel));
    if (!prize && spinTime > Patience::spinning) return Take(std::nullopt);
    if (!turn->HasStopped(spinTime)) return;
    turn.reset();
    constexpr float pause = 0.5f;
    revealIn = pause;
}

void Wheel::Reveal() {
    const int stars = int(prize->level);
    AudioManager::Play(SoundType(int(SoundType::RoulettePrizeOneStar) + stars - 1));
    constexpr std::pair<RewardType, RewardClaimType> kinds[] = {{RewardType::Gem, RewardClaimType::Gems},
                                                                {RewardType::RediDore, RewardClaimType::RediDores},
                                                                {RewardType::XP, RewardClaimType::XP},
                                                                {RewardType::VIP, RewardClaimType::VIP},
                                                                {RewardType::Item, RewardClaimType::Item}};
    const auto* kind = std::ranges::find(kinds, prize->type, &std::pair<RewardType, RewardClaimType>::first);
    GenericClaimPopupUI::Show({.reward = kind->second,
                               .item = prize->item ? prize->item->GetInventoryKey() : InventoryKey(),
                               .amount = prize->amount,
                               .topic = Text("HERE_IS_YOUR_PRIZE"),
                               .description = prize->isStackFull ? Text("WHEEL_STACK_FULL")
                                              : prize->item
                                                  ? TextManager::GetBlockTypeOrSeedName(prize->item->GetInventoryKey())
                                                  : "",
                               .positiveText = Text("CLAIM"),
                               .hasFanfare = true});
    prize.reset();
    Refresh();
}

// Pulses now and then, while nothing else is going on.
void Wheel::PulseCoins() {
    constexpr float rest = 1.5f, length = 0.25f, most = 0.15f;
    const bool isIdle = !IsBusy() && ControllerHelper::rootUI->GetTopMostMenuItem() == screen;
    restTime = isIdle && restTime < rest + length ? restTime + Clock::unscaledDeltaTime : 0;
    const float pulse = std::max(0.0f, 1 - std::abs(restTime - rest - length / 2) / (length / 2));
    FindGameObject("BottomGroup/BuyCoins/Icon")->SetLocalScale({1 + most * pulse, 1 + most * pulse});
}

void Wheel::Update() {
    BaseMenuUI::Update();
    PulseCoins();
    if (turn) Move();
    if (revealIn > 0 && (revealIn -= Clock::unscaledDeltaTime) <= 0) {
        revealIn = 0;
        Reveal();
    }
    const TimeSpan left = grandPrize.end - BrindleTime::Get();
    if (left < TimeSpan() && !IsBusy()) return Refresh();
    SetLabel("GrandPrize/TimeLeftLabel", Text("TIME_LEFT", {TextManager::ParseTimespan(std::max(left, TimeSpan()))}));
}

// --- The server's answers

void HandlePrizeRandomized(const BSONObject& message) {
    const auto prize = WheelPrize::Read(message);
    if (prize) {
        MetriskAnalytics::TrackWheelOfFortune(NameOf(prize->level), prize->type, prize->amount,
                                              prize->item ? &*prize->item : nullptr);
        prize->GiveTo(Me());
        if (prize->type == RewardType::Gem) MetriskAnalytics::TrackAddGems("miningRoulette", prize->amount);
    } else if (hasPaid) {
        LogError("HandlePrizeRandomized failure. Closing menu.");
        Me().AddItemToInventory(coin, 1, nullptr);
    }
    hasPaid = false;
    if (Wheel* wheel = ShownScreen<Wheel>(); wheel && wheel->IsSpinning()) wheel->Take(prize);
}

void HandleTokensBought(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!Get(message, NetStrings::Success, false))
        return Ask({.topic = Text("OOPS"), .body = Text("PURCHASE_REFUSED"), .mode = PopupMode::JustAction});
    MetriskAnalytics::TrackInAppPurchase("ConsumableMiningToken", "miningRouletteToken", MiningTokens::amount,
                                         MiningTokens::price, "Gem");
    Me().UseGemsIfPossible(MiningTokens::price);
    Me().AddItemToInventory(coin, MiningTokens::amount, nullptr);
    AudioManager::Play(SoundType::ClaimPrizeShow);
    if (Wheel* wheel = ShownScreen<Wheel>()) wheel->Refresh();
}

const MessageTable answers{{"SMiningR", Needs::Nothing, HandlePrizeRandomized},
                           {"BuyRouletteTokens", Needs::Nothing, HandleTokensBought}};
}  // namespace
