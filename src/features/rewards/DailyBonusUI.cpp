// The prize wheel of the hub: one spin a day, another one after a video, and one more for VIPs. The server draws the
// prize; the highlight circles until it is known. Players who leave before that still get the prize.
#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/services/ads/NimbusAdsManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/Patience.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "features/characters/Characters.h"
#include "features/rewards/DailyBonusReel.h"
#include "features/rewards/Rewards.h"
#include "features/shop/Shop.h"
#include "model/config/Functions.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/QuestRequests.h"
#include "model/requests/SessionRequests.h"
#include "model/requests/ShopRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using Here::Me;

namespace {
using namespace DailyBonusReel;
using RollDailyBonus::DailyBonusItem;

bool isForAll = true;  // otherwise the wheel for VIPs
Vector2i box;

constexpr float slotDistance = 164;
constexpr Color vipColor = Color::FromBytes(255, 214, 92);

DateTime NextClaim() { return isForAll ? Me().nextNormalDailyBonusClaimTime : Me().nextVIPDailyBonusClaimTime; }
bool IsDue() { return BrindleTime::Get() >= NextClaim(); }

// The wheel rests until midnight. A second spin of the same day is the one for a video.
void NoteSpin(DailyBonusRollId prize) {
    PlayerData& me = Me();
    const DateTime now = BrindleTime::Get(), midnight = now.Date().AddDays(1);
    if (prize >= RollDailyBonus::firstVipItem) {
        me.lastVIPDailyBonusClaimTime = now, me.nextVIPDailyBonusClaimTime = midnight;
    } else if (now < me.nextNormalDailyBonusClaimTime) {
        me.hasClaimedAdditionalAdBasedDailyBonus = true, me.isReadyToWatchDailyBonusAd = false;
    } else {
        me.lastNormalDailyBonusClaimTime = now, me.nextNormalDailyBonusClaimTime = midnight;
        me.hasClaimedAdditionalAdBasedDailyBonus = false;
    }
}
void Book(const DailyBonusItem& prize) {
    if (prize.id >= RollDailyBonus::firstVipItem)
        NimbusAnalyticsHelper::TrackDailyBonusVIPRoll(prize.id, prize.amount);
    else
        NimbusAnalyticsHelper::TrackDailyBonusRegularRoll(prize.id, prize.amount,
                                                          Me().hasClaimedAdditionalAdBasedDailyBonus);
    RollDailyBonus::AddToPlayerInventory(prize, Me());
}

std::string NameOf(const DailyBonusItem& reward) {
    if (reward.rewardCurrencyType != Currency::None)
        return TextManager::SeparateThousandsWithSpaces(reward.amount) + " " +
               TextManager::GetCurrencyText(reward.rewardCurrencyType, reward.amount);
    return fmt::format("{} x {}", TextManager::GetBlockTypeOrSeedName(reward.item), reward.amount);
}

class PrizeWheel : public PopupMenuUI {
public:
    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void OnMisclick() override {}
    void Update() override;
    void OnDisable() override;

    bool IsWaiting() const { return stage == Stage::Rolling && !prize && !isRefused; }
    void Take(const std::optional<DailyBonusItem>& drawn) { prize = drawn, isRefused = !drawn; }

private:
    enum class Stage : std::uint8_t { Spin, Video, ComeBack, Rolling, Won };
    static Stage PossibleStage();
    void ChooseStage();
    void ShowStage();
    void ShowSlots();
    void Countdown();
    void ButtonPressed();
    void Spin();
    bool HasRoomForAll();
    void WatchVideo();
    void Highlight(int slot);
    Routine Roll();
    void Reveal(int winner);
    void ShowPrize(int winner);
    void Explain(int slot);
    void ShowCompleted() override;
    void HideCompleted() override;

    Node* SlotAt(int slot) const { return FindGameObject("Slots/Slot" + std::to_string(slot)); }

    Stage stage = Stage::Spin;
    int highlighted = 0;
    std::optional<DailyBonusItem> prize;  // drawn, but not given to the player yet; a new month may begin in between
    bool isRefused = false;
};
const ScreenMaker<PrizeWheel> ENTRY{Screen::DailyBonusUI};

void PrizeWheel::FindOwnComponents() {
    OnPress("PositiveButton", &PrizeWheel::ButtonPressed);
    OnPress("NegativeButton", &PrizeWheel::Close);
    Node* pattern = FindGameObject("Slots/Slot");
    for (int slot = 1; slot <= slots; slot++) {
        Node* made = pattern->Copy(pattern->Parent());
        made->name = "Slot" + std::to_string(slot);
        FindComponent<GenericUIItemSlot>(made, "Item")->tapped.Add(this, [this, slot] {
            Press([this, slot] { Explain(slot); });
        });
    }
    pattern->SetActive(false);
}

// --- What can be done now

void PrizeWheel::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    ChooseStage();
}

PrizeWheel::Stage PrizeWheel::PossibleStage() {
    const PlayerData& me = Me();
    const bool hasVideo = isForAll && !me.hasClaimedAdditionalAdBasedDailyBonus;
    if (IsDue() || (hasVideo && me.isReadyToWatchDailyBonusAd)) return Stage::Spin;
    return hasVideo ? Stage::Video : Stage::ComeBack;
}

void PrizeWheel::ChooseStage() {
    stage = PossibleStage();
    ShowSlots();
    ShowStage();
}

void PrizeWheel::ShowStage() {
    constexpr const char* actions[] = {"SPIN", "WATCH_AD", "", "", "CLAIM"};
    Label* header = SetLabel("HeaderText", ToUpper(Text(isForAll ? "DAILYBONUS" : "DAILYBONUS_VIP")));
    header->color = isForAll ? Color() : vipColor;
    FindComponent<Image>("HeaderBG")->SetSprite(isForAll ? "ui/sign" : "ui/ribbon-red");
    const bool hasAction = *actions[int(stage)] != 0, canGoBack = stage != Stage::Rolling && stage != Stage::Won;
    OfferButtons(hasAction, canGoBack);
    if (hasAction) SetLabel("PositiveButton/PositiveText", Text(actions[int(stage)]));
    SetLabel("InfoText", stage == Stage::Video  ? Text("AD_DAILYBONUS_MORE_LONG")
                         : stage == Stage::Spin ? Text("DAILYBONUS_SPIN")
                                                : "");
    FindGameObject("Slots/Flare")->SetActive(false);
    if (stage == Stage::ComeBack) Countdown();
}

void PrizeWheel::Countdown() {
    SetLabel("InfoText", Text(isForAll ? "DAILYBONUS_COMEBACK" : "DAILYBONUS_COMEBACK_VIP",
                              {Functions::GetStringFromTimeSpan(NextClaim() - BrindleTime::Get(), 2)}));
}

// While nothing can be won the prizes are pale.
void PrizeWheel::ShowSlots() {
    highlighted = 0;
    for (int i = 1; i <= slots; i++) {
        Node* slot = SlotAt(i);
        slot->SetActive(true);
        slot->SetLocalScale({1, 1});
        slot->rectangle->alpha = stage == Stage::Spin ? 1 : 0.5f;
        slot->rectangle->SetAnchoredPosition({float(i - (slots + 1) / 2) * slotDistance, 0});
        FindGameObject(slot, "Item/Selected")->SetActive(false);
        auto* item = FindComponent<GenericUIItemSlot>(slot, "Item");
        const auto reward = RollDailyBonus::FindReward(RewardAt(i, !isForAll));
        if (!reward)
            item->ShowEmpty();
        else if (reward->rewardCurrencyType == Currency::None)
            item->Show(reward->item, reward->amount);
        else
            item->Show(reward->rewardCurrencyType == Currency::Gem ? RewardType::Gem : RewardType::RediDore,
                       reward->amount);
    }
}

void PrizeWheel::Explain(int slot) {
    const auto reward = RollDailyBonus::FindReward(RewardAt(slot, !isForAll));
    if (!reward) return;
    const Vector2 place = SlotAt(slot)->rectangle->OnScreen().Center();
    if (reward->rewardCurrencyType == Currency::None) return ShowOverUI::Show(place, reward->item);
    ShowOverUI::Show(place, {}, TextManager::GetCurrencyText(reward->rewardCurrencyType, reward->amount),
                     TextManager::SeparateThousandsWithSpaces(reward->amount));
}

// --- The buttons

void PrizeWheel::ButtonPressed() {
    if (stage == Stage::Spin) return Spin();
    if (stage == Stage::Video) return WatchVideo();
    if (stage != Stage::Won) return;
    const bool isVideoNext = isForAll && !Me().hasClaimedAdditionalAdBasedDailyBonus;
    isVideoNext ? ChooseStage() : Close();
}

void PrizeWheel::HardwareBackButtonPressed() {
    Press([this] {
        if (stage == Stage::Won) return ButtonPressed();
        if (stage != Stage::Rolling) Close();
    });
}

void PrizeWheel::WatchVideo() {
    NimbusAdsManager::Watch(AdType::DAILYBONUS_ROLL, [] {
        OutgoingMessages::AdWatched();
        Me().isReadyToWatchDailyBonusAd = true;
    });
}

// There has to be room for any of the prizes.
bool PrizeWheel::HasRoomForAll() {
    for (const DailyBonusRollId id :
         isForAll ? RollDailyBonus::GetRegularPrizePool() : RollDailyBonus::GetVIPPrizePool()) {
        const auto reward = RollDailyBonus::FindReward(id);
        if (!reward || reward->item.blockType == BlockType::None) continue;
        const std::string reason = WhyItDoesNotFit(Me().CanPlayerPick(reward->item, reward->amount), reward->item);
        if (reason.empty()) continue;
        TellWhyNot("INVENTORY_FULL", reason);
        return false;
    }
    return true;
}

void PrizeWheel::Spin() {
    if (!HasRoomForAll()) return;
    OutgoingMessages::RequestDailyBonusRoll(isForAll, isForAll && !IsDue(), box);
    isForAll ? NimbusAnalyticsHelper::TrackStartDailyBonusRegularRoll()
             : NimbusAnalyticsHelper::TrackStartDailyBonusVIPRoll();
    stage = Stage::Rolling;
    prize.reset();
    isRefused = false;
    ShowStage();
    StartRoutine(Roll());
}

// --- The highlight

void PrizeWheel::Highlight(int slot) {
    constexpr float raised = 1.2f;
    AudioManager::Play(SoundType::BonusRaffle);
    const auto mark = [this](int which, bool on) {
        Node* piece = SlotAt(which);
        FindGameObject(piece, "Item/Selected")->SetActive(on);
        piece->SetLocalScale({on ? raised : 1, on ? raised : 1});
        if (on) piece->SetSiblingIndex(piece->Parent()->ChildCount() - 1);  // over its neighbours
    };
    if (highlighted > 0) mark(highlighted, false);
    mark(highlighted = slot, true);
}

Routine PrizeWheel::Roll() {
    int next = 1;
    float waited = 0;
    while (!prize && !isRefused && waited < Patience::spinning) {
        co_await Wait::Seconds(stepTime);
        Highlight(next);
        next = next % slots + 1;
        waited += stepTime;
    }
    if (!prize) {
        ChooseStage();
        Ask({.topic = Text("ERROR"), .body = Text("OOPS_ERROR"), .mode = PopupMode::JustAction});
        co_return;
    }
    const int winner = SlotOf(prize->id);
    const std::vector<Step> run = StoppingRun(next, winner);
    for (std::size_t i = 0; i < run.size(); i++) {
        co_await Wait::Seconds(run[i].wait);
        Highlight(run[i].slot);
    }
    Reveal(winner);
}

// The winner blinks, the others fade, and it moves to the middle.
void PrizeWheel::Reveal(int winner) {
    constexpr float blinkTime = 0.06f, fadeTime = 0.7f, moveTime = 0.4f;
    constexpr int blinks = 5;
    constexpr float grown = 1.5f;
    AudioManager::Play(winner == (slots + 1) / 2 ? SoundType::ClaimMainPrize : SoundType::ClaimNormalPrize);
    for (int slot = 1; slot <= slots; slot++)
        if (slot != winner) Tweens::Alpha(SlotAt(slot)->rectangle, 0, fadeTime);
    Node* won = SlotAt(winner);
    Tweens::Alpha(won->rectangle, 0.25f, blinkTime).PingPong(blinks).WhenDone(this, [this, won, winner] {
        won->rectangle->alpha = 1;
        won->SetSiblingIndex(won->Parent()->ChildCount() - 1);
        Tweens::Scale(won, {grown, grown}, moveTime);
        Tweens::AnchoredPosition(won->rectangle, {}, moveTime).WhenDone(this, [this, winner] { ShowPrize(winner); });
    });
}

void PrizeWheel::ShowPrize(int winner) {
    if (stage != Stage::Rolling || !prize) return;
    const DailyBonusItem reward = *std::exchange(prize, std::nullopt);
    Book(reward);
    FindGameObject(SlotAt(winner), "Item/Selected")->SetActive(false);
    stage = Stage::Won;
    ShowStage();
    SetLabel("InfoText", ToUpper(Text("YOU_GOT")) + ": " + NameOf(reward));
    FindGameObject("Slots/Flare")->SetActive(true);
}

// --- Coming and going

void PrizeWheel::Update() {
    PopupMenuUI::Update();
    if (stage == Stage::Rolling || stage == Stage::Won) return;
    if (stage != PossibleStage()) ChooseStage();  // a new day, a video, or the late answer to a spin
    if (stage == Stage::ComeBack) Countdown();
}

// Players who walk away still get their prize.
void PrizeWheel::OnDisable() {
    if (prize && StaticPlayer::playerData) Book(*std::exchange(prize, std::nullopt));
}

void PrizeWheel::ShowCompleted() {
    PopupMenuUI::ShowCompleted();
    OutgoingMessages::SendLocationStatusUpdate(NetStrings::LocationShop);
}
void PrizeWheel::HideCompleted() {
    PopupMenuUI::HideCompleted();
    if (const World* world = SessionState::world) OutgoingMessages::SendLocationStatusUpdate(world->worldName);
}

// --- The server's answer; without a prize it has refused

void HandleRolledDailyBonus(const BSONObject& message) {
    std::optional<DailyBonusItem> drawn;
    if (message.ContainsKey(NetStrings::RolledBonus))
        drawn = RollDailyBonus::FindReward(
            MessageReading::Checked(message, NetStrings::RolledBonus, DailyBonusRollId::LAST_ENUM));
    if (drawn) NoteSpin(drawn->id);
    Characters::RefreshNews();  // a character in the hub announces the wheel
    auto* wheel = MadeScreen<PrizeWheel>();
    if (wheel && wheel->node->IsActive() && wheel->IsWaiting()) return wheel->Take(drawn);
    if (drawn) Book(*drawn);
}
const MessageTable ENTRY{{"RDB", Needs::Nothing, HandleRolledDailyBonus}};
}  // namespace

void DailyBonusUI::SetDailyBonusUIValues(bool showNormal, Vector2i prizeBox) {
    isForAll = showNormal;
    box = prizeBox;
}
void DailyBonusUI::OpenBox(Vector2i prizeBox) {
    const BlockType type = SessionState::world->GetBlockType(prizeBox);
    const bool isNormal = ConfigData::IsBlockBonusBox(type);
    if (Me().currentWorldType != WorldType::VantoraStation ||
        !(isNormal || (ConfigData::IsBlockBonusBoxVIP(type) && Me().IsPlayerCurrentlyVIP())))
        return;
    SetDailyBonusUIValues(isNormal, prizeBox);
    if (WorldButtonsUI* bubbles = ControllerHelper::worldButtonsUI) bubbles->Visit(Screen::DailyBonusUI, prizeBox);
    ControllerHelper::rootUI->Open(Screen::DailyBonusUI);
}

namespace {
bool OpenTapped(Vector2i prizeBox) {
    DailyBonusUI::OpenBox(prizeBox);
    return true;
}
bool OpenAsVIP(Vector2i prizeBox) {
    if (Me().IsPlayerCurrentlyVIP()) return OpenTapped(prizeBox);
    Ask({.topic = Text("DAILYBONUS_VIP"), .body = Text("VIP_ONLY_WHEEL"), .onYes = [] { Shop::Open("VIP"); }});
    return true;
}

using enum BlockType;
const BlockButton forAll{{BonusBox1, BonusBox2, BonusBox3},
                         {.picture = "Gift", .tap = OpenTapped, .screen = Screen::DailyBonusUI}};
const BlockButton forVIPs{{BonusBoxVIP1, BonusBoxVIP2, BonusBoxVIP3},
                          {.picture = "Gift", .text = "VIP_ONLY", .tap = OpenAsVIP, .screen = Screen::DailyBonusUI}};
}  // namespace
