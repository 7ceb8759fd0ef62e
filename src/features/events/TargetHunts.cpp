// Hunts for pots of gems, or for carts that roll in. A banner announces them; at the end, everybody in the world gets a
// reward for each one that was found, and another one for watching a video.
#include <numbers>

#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/looks/Series.h"
#include "client/services/ads/NimbusAdsManager.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/widgets/Banner.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/UISpriteAnimation.h"
#include "features/events/Events.h"
#include "model/config/rules/Npcs.h"
#include "model/config/text/TextManager.h"
#include "model/data/EventDates.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SessionRequests.h"
#include "model/requests/ShopRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;
using enum WorldRandomEventType;

namespace {
struct Hunt {
    WorldRandomEventType event;
    float secondsPerFrame;
    const char *startFrames, *endFrames, *startText, *endText, *failureText, *button;
    int all;
    BlockType prize;
    SoundType start, success, failure;
};
constexpr Hunt hunts[] = {
    {StPatricks, 0.3f, "ui/events/PotsStart", "ui/events/PotsEnd", "FIND_ALL_POTS_30", "POTS_FOUND_X_OF_Y",
     "FAILED_POTS", "OKAY", EventDates::potsOfGems, BlockType::CloverLeaf, SoundType::PotsOfGemsEventStart,
     SoundType::PotsOfGemsEventSuccess, SoundType::PotsOfGemsEventFail},
    {Summer, 0.2f, "ui/events/CartsStart", "ui/events/CartsEnd", "SMASH_CARTS_60", "CARTS_SMASHED_X_OF_Y",
     "FAILED_CARTS", "CLAIM", EventDates::cartsOfSummer, BlockType::CollectableQuestSummer, SoundType::SummerEventStart,
     SoundType::SummerEventSuccess, SoundType::SummerEventFail}};
const Hunt& HuntOf(WorldRandomEventType event) { return *std::ranges::find(hunts, event, &Hunt::event); }

struct HuntResult {
    const Hunt* hunt = hunts;
    int found = 0, amount = 0;  // amount 0: there was no room
};

class HuntReward : public QueuedPopupUI<HuntResult> {
public:
    void FindOwnComponents() override {
        OnPress("ActionButton", &HuntReward::Close);
        OnPress("AdButton", &HuntReward::WatchVideo);
    }
    void OnMisclick() override {}
    void DoVisualRefresh() override {
        QueuedPopupUI::DoVisualRefresh();
        const Hunt& hunt = *request->hunt;
        SetLabel("HeaderText", Text(hunt.endText, {std::to_string(request->found), std::to_string(hunt.all)}));
        const bool hasPrize = request->amount > 0;
        FindGameObject("HeaderImage")
            ->GetOrAddComponent<UISpriteAnimation>()
            ->Show(FindSeries(hasPrize ? hunt.startFrames : hunt.endFrames), hunt.secondsPerFrame);
        FindGameObject("Reward/Glow")->SetActive(hasPrize);
        SetLabel("Reward/Title", hasPrize ? Text("REWARD") + ":" : "");
        for (const char* more : {"AdButton/Prize", "Reward/More"})
            ItemPictures::Set(FindComponent<Image>(more), InventoryKey(hunt.prize));
        ShowAmount();
        ShowIfAny("AdditionalInfoText", hasPrize ? "" : Text("NO_INVENTORY_FOR_REWARD"));
        SetLabel("ActionButton/ActionText", Text(hasPrize ? hunt.button : "OKAY"));
        FindGameObject("AdButton")->SetActive(hasPrize && HasRoomForMore());
        AudioManager::Play(hasPrize ? hunt.success : SoundType::PurchaseFail);
        OutgoingMessages::SendLocationStatusUpdate(NetStrings::LocationShop);
    }
    void HideCompleted() override {
        QueuedPopupUI::HideCompleted();
        if (const World* world = SessionState::world) OutgoingMessages::SendLocationStatusUpdate(world->worldName);
    }

private:
    bool HasRoomForMore() const {
        return Me().CanPlayerPick(InventoryKey(request->hunt->prize), 1) == PickUpResult::All;
    }
    void ShowAmount() {
        FindComponent<GenericUIItemSlot>("Reward/Item")->Show(InventoryKey(request->hunt->prize), request->amount);
    }
    void WatchVideo() {
        if (!HasRoomForMore()) return TellWhyNot("INVENTORY_FULL", Text("NO_ROOM_AD_REWARD"));
        FindGameObject("AdButton")->SetActive(false);
        NimbusAdsManager::Watch(
            AdType::EVENT_EXTRA_ITEM,
            [screen = Ref(this), watched = request] {
                OutgoingMessages::AdWatchedForRandomWorldEventPrize(watched->hunt->event);
                watched->amount++;
                if (screen && screen->request == watched) screen->FlyIn();
            },
            [screen = Ref(this), watched = request] {  // the world, and the screen with it, may have ended
                if (screen) screen->FindGameObject("AdButton")->SetActive(screen->request == watched);
            });
    }
    // The extra reward flies to the others.
    void FlyIn() {
        Node* more = FindGameObject("Reward/More");
        more->SetActive(true);
        static constexpr Vector2 to{0, 130}, from{-470, -80}, bend{250, 100};  // out of the video's button
        static constexpr float flight = 1, pump = 0.3f, growth = 0.5f;
        const auto move = [more](float way) {
            more->rectangle->SetAnchoredPosition(Lerp(from, to, way) +
                                                 bend * std::sin(way * std::numbers::pi_v<float>));
            more->SetLocalRotation(360 * way);
            more->SetLocalScale({1 + growth * way, 1 + growth * way});
        };
        move(0);
        Tweens::Number(this, 0, 1, flight, move).With(Ease::Linear).WhenDone(this, [this, more] {
            more->SetActive(false);
            AudioManager::Play(SoundType::StarHit);
            ShowAmount();
            Tweens::Scale(FindGameObject("Reward/Item"), {1.2f, 1.2f}, pump).With(Ease::CircOut).PingPong();
        });
    }
};
const ScreenMaker<HuntReward> ENTRY{Screen::WorldRandomEventRewardClaimUI};

template <WorldRandomEventType event>
void Begin(const BSONObject&) {
    constexpr float seconds = 5;
    const Hunt& hunt = HuntOf(event);
    Banner::Show({.frames = FindSeries(hunt.startFrames),
                  .secondsPerFrame = hunt.secondsPerFrame,
                  .text = Text(hunt.startText),
                  .fades = true},
                 seconds);
    AudioManager* audio = AudioManager::Current();
    const float length = audio ? audio->PlaySFX(hunt.start) : 0;
    if (const int music = ConfigData::GetMusicIndexFromWorldRandomEventType(event); audio && music > 0)
        audio->PlayEventMusic(music, length, event);
}

template <WorldRandomEventType event>
void End(const BSONObject& message) {
    const Hunt& hunt = HuntOf(event);
    const auto result = Get(message, NetStrings::WorldRandomEventEndResult, std::vector<std::int32_t>());
    AudioManager::Tell(&AudioManager::StopEventMusic);
    if (result.size() != 3) return;
    const int amount = std::int16_t(result[1]), found = result[2];
    LogInfo("found {} of {} targets; each player gets {}", found, hunt.all, amount);
    Me().AddItemToInventory(InventoryKey::IntToInventoryKey(result[0]), amount, nullptr);
    if (found > 0)
        return HuntReward::Queue(Screen::WorldRandomEventRewardClaimUI,
                                 {.hunt = &hunt, .found = found, .amount = amount});
    constexpr float seconds = 5;
    Banner::Show({.frames = FindSeries(hunt.endFrames),
                  .secondsPerFrame = hunt.secondsPerFrame,
                  .text = "<#FC6A4DFF>" + Text(hunt.failureText) + "</color>",
                  .fades = true},
                 seconds);
    AudioManager::Play(hunt.failure);
}
const WorldEventKind pots{.event = StPatricks, .started = Begin<StPatricks>, .ended = End<StPatricks>},
    carts{.event = Summer, .started = Begin<Summer>, .ended = End<Summer>};
}  // namespace
