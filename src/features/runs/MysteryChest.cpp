// The chest in the hangar: a golden crest opens it, and the server draws the prize. It shakes for at least a second.
#include <cmath>

#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/Patience.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/items/ItemInfoUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "features/mining/Mining.h"
#include "model/config/rules/Rarity.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/RoulettePrizes.h"
#include "model/player/PlayerData.h"
#include "model/requests/MinigameRequests.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;
using RollRoulettePrize::PrizePoolType;

namespace {
bool hasPaid = false;  // with a crest, for which the server hasn't answered

const InventoryKey& Crest() {
    static const InventoryKey token(BlockType::JetRaceCrestGold);
    return token;
}

class JetRaceRoulette : public PopupMenuUI {
public:
    void FindOwnComponents() override {
        OnPress("NegativeButton", &JetRaceRoulette::HardwareBackButtonPressed);
        OnPress("PositiveButton", &JetRaceRoulette::Spin);
        FollowBag(*this, [this] { SetLabel("Tokens/Count", "x " + std::to_string(Me().GetCount(Crest()))); });
        constexpr int levels = 5;
        for (int stars = 1; stars <= levels; stars++)
            OnPress("Prizes/Stars" + std::to_string(stars), [this, stars] {
                if (state == State::Closed) MiningRoulettePrizeListUI::Show(PrizePoolType::JetRace, RewardLevel(stars));
            });
        FindComponent<GenericUIItemSlot>("Prizes/GrandPrize")->tapped.Add(this, [this] {
            if (state == State::Closed) Press([this] { ShowGrandPrize(); });
        });
    }
    // An open chest is closed first, and one that shakes can't be left.
    void HardwareBackButtonPressed() override {
        if (state == State::Closed) return PopupMenuUI::HardwareBackButtonPressed();
        if (state == State::Open) Press([this] { CloseChest(); });
    }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        if (state != State::Shaking) state = State::Closed;
        ShowMainPrize();
        ShowState();
    }

    void Update() override {
        PopupMenuUI::Update();
        if (BrindleTime::Get() > mainPrize.end && state != State::Shaking) ShowMainPrize();
        SetLabel(
            "Prizes/TimeLeft",
            Text("TIME_LEFT", {TextManager::ParseTimespan(std::max(mainPrize.end - BrindleTime::Get(), TimeSpan{}))}));
        const double time = Clock::time;
        SwingLights(float(7 * std::sin(time / 0.9)));
        if (state == State::Closed) PlaceChest({0, float(std::sin(time / 0.75))});
        if (state != State::Shaking) return;
        PlaceChest({float(5 * std::sin(time * 50)), 0});
        if ((shakesFor -= Clock::deltaTime) > 0) return;
        if (answer) return Open();
        if (shakesFor < -Patience::spinning) Fail();
    }

    // Even while another screen covers it, or it would shake forever.
    void Take(const std::optional<WheelPrize>& prize) {
        if (state != State::Shaking) return;
        answer = prize;
        if (!prize) Fail();
    }

private:
    enum class State : std::uint8_t { Closed, Shaking, Open };

    // The lights cross each other, and separate again.
    void SwingLights(float degrees) {
        constexpr std::pair<const char*, float> lights[] = {
            {"Stage/Light1", 24}, {"Stage/Light2", -8}, {"Stage/Light3", 8}, {"Stage/Light4", -24}};
        for (const auto& [name, rest] : lights)
            FindGameObject(name)->SetLocalRotation(rest + (rest > 0 ? degrees : -degrees));
    }
    // `place.y` is from -1 to 1. The higher the chest hovers, the smaller its shadow.
    void PlaceChest(Vector2 place) {
        constexpr float hover = 12;
        const float shadow = 0.88f - 0.12f * place.y;
        FindGameObject("Stage/Chest")->rectangle->SetAnchoredPosition({place.x, hover * place.y});
        FindGameObject("Stage/Shadow")->SetLocalScale({shadow, shadow});
    }

    void Spin() {
        if (state == State::Shaking) return;
        if (state == State::Open) return CloseChest();  // claimed
        if (!Me().IsItemAvailable(Crest())) return SayWhatIsMissing();
        if (!Me().HasFreeSlots(1)) return TellWhyNot("INVENTORY_FULL", Text("INVENTORY_FULL_LONG"));
        Me().RemoveItemsFromInventory(Crest(), 1);
        hasPaid = true;
        AudioManager::Play(SoundType::InsertCoin2);
        OutgoingMessages::SendSpinJetRaceRouletteMessage();
        state = State::Shaking;
        shakesFor = 1;
        answer.reset();
        ShowState();
    }

    void SayWhatIsMissing() {
        AudioManager::Play(SoundType::PurchaseFail);
        if (NotificationController* notes = ControllerHelper::notificationController)
            notes->MakeUINotification(NotificationType::Custom, FindGameObject("Stage/Chest"),
                                      {Text("YOU_NEED_A", {TextManager::GetBlockTypeName(Crest().blockType)})});
    }

    void Open() {
        state = State::Open;
        const int stars = int(answer->level);
        if (stars > 0 && stars <= 5) AudioManager::Play(SoundType(int(SoundType::RoulettePrizeOneStar) + stars - 1));
        ShowState();
        if (answer->item && !answer->isStackFull) ScreenParticles::Play(FindGameObject("Stage/Prize"), "PrizeClaimed");
    }

    void CloseChest() {
        state = State::Closed;
        ShowState();
    }

    void Fail() {
        CloseChest();
        Close();
        Ask({.topic = Text("ERROR"), .body = Text("OOPS_ERROR"), .mode = PopupMode::JustAction});
    }

    void ShowGrandPrize() {
        ItemInfoUI::SetItemInfoValues(InventoryKey(mainPrize.prize), true, 1);
        ControllerHelper::rootUI->Open(Screen::ItemInfoUI);
    }

    void ShowMainPrize() {
        mainPrize = RollRoulettePrize::GetCurrentMainPrize(PrizePoolType::JetRace);
        FindComponent<GenericUIItemSlot>("Prizes/GrandPrize")->Show(InventoryKey(mainPrize.prize));
    }

    void ShowState() {
        const int tokens = Me().GetCount(Crest());
        SetLabel("Tokens/Count", "x " + std::to_string(tokens));
        const bool isOpen = state == State::Open;
        FindComponent<Image>("Stage/Chest")->SetSprite(isOpen ? "ui/runs/ChestOpen" : "ui/runs/Chest");
        PlaceChest({});
        // Darkens everything but the chest until the prize has been taken.
        constexpr float dark = 0.75f, fade = 0.3f;
        darkening.Drop();
        darkening = Tweens::Alpha(FindGameObject("Stage/Veil")->rectangle, state == State::Closed ? 0 : dark, fade);
        if (state != State::Closed && glitter) glitter->Stop();
        if (state == State::Closed && (!glitter || !glitter->IsPlaying()))
            glitter = ScreenParticles::Play(FindGameObject("Stage/Chest"), "ChestWaits");
        SetLabel("PositiveButton/PositiveText", Text(isOpen ? "CLAIM" : "BUTTON_OPEN"));
        FindComponent<Image>("PositiveButton")
            ->SetSprite(isOpen                                 ? "ui/buttons/AcceptButton"
                        : tokens > 0 && state == State::Closed ? "ui/buttons/PurpleButton"
                                                               : "ui/buttons/InactiveButton");
        for (const char* piece : {"Stage/Prize", "Stage/Glow"}) FindGameObject(piece)->SetActive(isOpen);
        SetLabel("Stage/Name", "");
        if (isOpen) ShowPrize();
    }

    // Gems and the like have pictures, too. If there is no prize, nothing is shown.
    void ShowPrize() {
        auto* slot = FindComponent<GenericUIItemSlot>("Stage/Prize");
        FindComponent<Image>("Stage/Glow")->sprite = UISpriteStorage::GetItemRarityGlow(
            answer->item ? ConfigData::GetGenericItemRarity(answer->item->GetInventoryKey()) : ItemRollValuation::None);
        if (!answer->item) {
            slot->Show(answer->type, answer->amount);
            return FindGameObject("Stage/Prize")->SetActive(answer->amount > 0);
        }
        const InventoryKey key = answer->item->GetInventoryKey();
        slot->Show(key, answer->item->amount);
        slot->ShowAmount(answer->item->amount, 0);
        Node* amount = FindGameObject("Stage/Prize/AmountText");
        amount->SetLocalScale({globalHiddenScale, globalHiddenScale});
        Tweens::Scale(amount, {1, 1}, 1).Delay(0.15f).With(Ease::ElasticOut);
        const std::string name = TextManager::GetBlockTypeOrSeedName(key);
        SetLabel("Stage/Name", answer->isStackFull ? "<#FF2B2B>" + Text("STACK_FULL") + "</color>" : name);
    }

    State state = State::Closed;
    float shakesFor = 0;
    Tween darkening;
    Ref<ScreenParticles> glitter;  // around the closed chest
    std::optional<WheelPrize> answer;
    RollRoulettePrize::MainPrizeWindow mainPrize;
};
const ScreenMaker<JetRaceRoulette> ENTRY{Screen::JetRaceRouletteUI};
const BlockButton ENTRY{{BlockType::JetRaceMysteryChest}, {.picture = "Gift", .screen = Screen::JetRaceRouletteUI}};

void HandlePrize(const BSONObject& message) {
    const std::optional<WheelPrize> prize = WheelPrize::Read(message);
    if (!std::exchange(hasPaid, false) && !prize) return;  // a repeated answer
    if (prize) {
        MetriskAnalytics::TrackJetRaceMysteryChest(NameOf(prize->level), prize->type, prize->amount,
                                                   prize->item ? &*prize->item : nullptr);
        prize->GiveTo(Me());
        if (prize->type == RewardType::Gem) MetriskAnalytics::TrackAddGems("jetRaceRoulette", prize->amount);
    } else {
        LogError("HandlePrizeRandomized failure. Closing menu.");
        Me().AddItemToInventory(Crest(), 1);
    }
    if (auto* chest = MadeScreen<JetRaceRoulette>()) chest->Take(prize);
}
const MessageTable messages{{"SJetRaceR", Needs::Nothing, HandlePrize}};
}  // namespace
