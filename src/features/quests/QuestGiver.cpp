// Characters with a story quest, phase by phase: the story, what they ask for, and the reward. The first phase is only
// a story; players who listen to its end have taken the quest.
#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/view/GenericStorage.h"
#include "client/world/WorldController.h"
#include "engine/ui/Image.h"
#include "features/quests/QuestPieces.h"
#include "features/rewards/Rewards.h"
#include "features/runs/Runs.h"
#include "features/shop/Shop.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Rarity.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/QuestGivers.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/QuestRequests.h"

using namespace MessageReading;

namespace {
constexpr float cheerSeconds = 10;
constexpr BlockType snack = BlockType::FAMFoodSandwichRed;

class QuestGiverScreen : public TalkingUI {
public:
    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void ShowState();
    void HideCompleted() override;

private:
    // What the big button does.
    enum class Step : std::uint8_t { Begin, Leave, Complete, Pay };
    Step StepOf(const QuestGiverPhase& phase) const {
        const bool isDone = phase.IsReadyToGoOn(Me());
        return !Me().IsQuestStarted(giver->ID) ? Step::Begin
               : HasPayments(phase)            ? Step::Pay
               : isDone                        ? Step::Complete
                                               : Step::Leave;
    }

    const QuestGiverPhase* Phase() const {
        return giver->GetPhaseInfo(std::max(0, Me().GetCurrentQuestPhase(giver->ID)));
    }
    bool IsHappening(const QuestGiverPhase& phase) const {
        return phase.eventRequirement == WorldRandomEventType::None ||
               PlayerPresenter::Current().IsEventActiveInWorld(phase.eventRequirement);
    }
    static bool HasPayments(const QuestGiverPhase& phase) {  // several prices, of which one is enough
        return phase.requirementsAreAlternative && phase.completeRequirements.size() > 1;
    }
    void ShowWanted(const QuestGiverPhase* phase);
    void Tell(std::vector<std::string> pages, const QuestGiverPhase* phase);
    void FollowWanted();
    void AskToPay(const QuestItem& price);
    void PayAsPossible();
    bool DoesEnterConfirm() const override { return step != Step::Pay; }
    void PageShown() override;
    void GoOn();
    void Complete();
    void AskToRestart();

    const QuestGiver* giver = nullptr;
    Step step{};
};
const ScreenMaker<QuestGiverScreen> ENTRY{Screen::QuestGiverUI};

std::vector<std::string> PagesOf(std::string text) {
    return Split(ReplaceAll(std::move(text), "[NEXT PAGE]", "\f"), '\f');
}

void QuestGiverScreen::FindOwnComponents() {
    TalkingUI::FindOwnComponents();
    OnPress("PositiveButton", &QuestGiverScreen::GoOn);
    OnPress("NegativeButton", &QuestGiverScreen::Close);
    OnPress("Restart", &QuestGiverScreen::AskToRestart);
    questsChanged.Add(this, [this] {
        if (tweenState != MenuTweenState::Hidden) ShowState();
    });
    FollowBag(*this, [this] { FollowWanted(); });
}

void QuestGiverScreen::DoVisualRefresh() {
    TalkingUI::DoVisualRefresh();
    giver = QuestGiverUI::questGiver;
    if (!giver) return;
    const QuestNPCVisualType look = QuestGiverUI::questNPCVisualType;
    if (GenericStorage* pictures = ControllerHelper::genericStorage) Wear(pictures->GetSpriteForCard(look));
    // With its wings the butterfly is wider than the others: it is drawn smaller, or what it holds would cover its
    // words.
    FindComponent<Figure>("Talk/Figure")->artHeight = look == QuestNPCVisualType::Butterfly ? 50 : 44;
    AudioManager::Play(SoundType::PurchaseSuccess);
    ShowState();
}

void QuestGiverScreen::ShowState() {
    using enum CharacterBody::Pose;
    if (!giver) return;
    const QuestGiverPhase* phase = Phase();
    const bool isOver = Me().QuestPhaseState(giver->ID) == PhaseState::Ended;
    const QuestGiverPhase* first = giver->GetPhaseInfo(0);
    FindGameObject("Restart")->SetActive(isOver && giver->IsRepeatableQuest());
    step = Step::Leave;
    if (isOver && first) {
        ShowWanted(nullptr);
        SetLabel("HeaderText", Text(first->startTitle) + " - " + Text("COMPLETED"));
        Say({first->GetEndDescription(), Text(giver->IsRepeatableQuest() ? "RESTART_QUEST" : "QUESTLINE_COMPLETED")},
            Cheer);
        return Characters::Do(QuestGiverUI::currentMapPoint, Cheer, cheerSeconds);
    }
    if (!phase || !IsHappening(*phase)) {
        ShowWanted(nullptr);
        SetLabel("HeaderText", Text("NO_QUESTS"));
        return Tell({giver->GetUnavailableText()}, nullptr);
    }
    step = StepOf(*phase);
    ShowWanted(step == Step::Begin ? nullptr : phase);
    SetLabel("HeaderText", phase->GetStartTitle());
    const auto pages = PagesOf(step == Step::Complete ? phase->GetEndDescription() : phase->GetStartDescription());
    // The first phase only tells a story, but Igor already shows what he will want.
    if (step != Step::Begin) return Tell(pages, phase);
    QuestGiverUI::questNPCVisualType == QuestNPCVisualType::Igor ? Tell(pages, giver->GetPhaseInfo(1)) : Say(pages);
}

// The character holds up what it asks for, or goes on eating if it asks for nothing.
void QuestGiverScreen::Tell(std::vector<std::string> pages, const QuestGiverPhase* phase) {
    using enum CharacterBody::Pose;
    const bool asks = phase && !phase->completeRequirements.empty();
    const InventoryKey thing = asks ? phase->completeRequirements.front().Key() : InventoryKey(snack);
    if (GenericStorage* pictures = ControllerHelper::genericStorage) Speaker()->Hold(pictures->GetSpriteForUI(thing));
    Say(std::move(pages), asks ? HoldStuffTalk : Talk, asks ? HoldStuff : Eat);
}

// It speaks again only when it has something else to say.
void QuestGiverScreen::FollowWanted() {
    const QuestGiverPhase* phase = giver && FindGameObject("Goal")->IsActive() ? Phase() : nullptr;
    if (!phase) return;
    StepOf(*phase) == step ? ShowWanted(phase) : ShowState();
}

// Shows what is asked for, how many of it the player has, and the reward.
void QuestGiverScreen::ShowWanted(const QuestGiverPhase* phase) {
    FindGameObject("Goal")->SetActive(phase);
    if (!phase) return;
    const auto showItem = [](GenericUIItemSlot* slot, const QuestItem& item) {
        item.itemType == QuestItemType::GEM ? slot->Show(RewardType::Gem, 0) : slot->Show(item.Key());
        if (item.Key().IsNone()) return;
        slot->tapped.Add(
            slot, [slot, key = item.Key()] { ShowOverUI::Show(slot->node->rectangle->OnScreen().Center(), key); });
    };
    const auto& wanted = phase->completeRequirements;
    RowsOf("Goal/Wanted/Item").Show(int(wanted.size()), [&](Node& piece, int i) {
        const QuestItem& item = wanted[std::size_t(i)];
        showItem(FindComponent<GenericUIItemSlot>(&piece, "Slot"), item);
        const int held = item.itemType == QuestItemType::GEM ? Me().gems : Me().GetCount(item.Key());
        ShowProgress(FindGameObject(&piece, "Progress"), held, item.amount);
        const bool isPayment = HasPayments(*phase);
        FindGameObject(&piece, "Progress")->SetActive(!isPayment);
        FindGameObject(&piece, "Pay")->SetActive(isPayment);
        FindComponent<Label>(&piece, "Pay/Text")->SetText(TextManager::SeparateThousandsWithSpaces(item.amount));
        FindComponent<Image>(&piece, "Pay")
            ->SetSprite(item.IsMet(Me()) ? "ui/buttons/AcceptButton" : "ui/buttons/InactiveButton");
        Rows::OnPress(piece, "Pay", [this, item] { AskToPay(item); });
    });
    FindGameObject("Goal/Arrow")->SetActive(!HasPayments(*phase));
    auto* prize = FindComponent<GenericUIItemSlot>("Goal/PrizeItem");
    prize->tapped.Clear();
    prize->node->SetActive(phase->prize.itemType != QuestItemType::NONE);
    showItem(prize, phase->prize);
    ShowPrize(FindGameObject("Goal/Prize"), {nullptr, "", phase->xpGiven});
}

void QuestGiverScreen::AskToPay(const QuestItem& price) {
    const bool isGems = price.itemType == QuestItemType::GEM;
    if (!price.IsMet(Me())) {
        if (isGems) Shop::OfferMoreGems();
        return;
    }
    Ask({.topic = Text("CONFIRM_PAYMENT"),
         .body = Text(isGems ? "BLACK_TOWER_CONFIRM_GEMS" : "BLACK_TOWER_CONFIRM_SOULS",
                      {TextManager::SeparateThousandsWithSpaces(price.amount)}),
         .yes = Text("PAY"),
         .pays = true,
         .onYes =
             [this, payment = price.PaymentId()] {
                 Close();
                 Runs::EnterTower(payment);
             },
         .analyticsKey = "CONFIRM_PAYMENT"});
}

// Pays with what the player has, or otherwise with the last item, which can be bought.
void QuestGiverScreen::PayAsPossible() {
    const auto& prices = Phase()->completeRequirements;
    const auto met = std::ranges::find_if(prices, [](const QuestItem& price) { return price.IsMet(Me()); });
    AskToPay(met != prices.end() ? *met : prices.back());
}

void QuestGiverScreen::PageShown() {
    const bool canComplete = step == Step::Complete && IsLastPage();
    SetLabel("PositiveButton/PositiveText", Text(!IsLastPage()         ? "NEXT"
                                                 : step == Step::Begin ? "ACCEPT"
                                                 : canComplete         ? "COMPLETE"
                                                 : step == Step::Pay   ? "CLIMB_TOWER"
                                                                       : "OKAY"));
    SetLabel("NegativeButton/NegativeText", Text(step == Step::Pay ? "NOT_NOW" : "CLOSE"));
    OfferButtons(true, step != Step::Leave);
}

void QuestGiverScreen::GoOn() {
    ShowOverUI::Hide();
    if (!IsLastPage()) return ShowNextPage();
    switch (step) {
        case Step::Leave: return Close();
        case Step::Complete: return Complete();
        case Step::Pay: return PayAsPossible();
        case Step::Begin: break;
    }
    Me().StartQuest(giver->ID, giver->GetQuestlineLength());
    Me().StartQuestNextPhase(giver->ID);
    OutgoingMessages::SendQuestStarted(giver->ID);
    ShowState();
}

void QuestGiverScreen::Complete() {
    const QuestGiverPhase* phase = Phase();
    if (!phase) return;
    if (!phase->HasRoomForPrize(Me())) return TellWhyNot("INVENTORY_FULL", Text("INVENTORY_FULL_LONG"), screen);
    LoadingScreenController::ShowLoading(Text("LOADING_COMPLETING_QUEST"), {.fullScreen = false});
    OutgoingMessages::CompleteQuestPhase(giver->ID, std::int16_t(Me().GetCurrentQuestPhase(giver->ID)));
}

void QuestGiverScreen::HideCompleted() {
    TalkingUI::HideCompleted();
    if (giver && Me().QuestPhaseState(giver->ID) == PhaseState::Ended)
        Characters::Do(QuestGiverUI::currentMapPoint, CharacterBody::Pose::Cheer, cheerSeconds);
}

void QuestGiverScreen::AskToRestart() {
    Ask({.topic = Text("RESTART_QUEST"),
         .body = Text("QUEST_START_OVER_PROMPT"),
         .destroys = true,
         .onYes =
             [this] {
                 Me().DiscardQuest(giver->ID);
                 OutgoingMessages::SendQuestDiscarded(giver->ID);
                 Close();
             },
         .analyticsKey = "RESTART_QUEST"});
}

// --- The server's answer

void Pay(const QuestGiverPhase& phase, int reached) {
    for (const QuestItem& item : phase.completeRequirements) {
        const InventoryKey key = item.Key();
        if (key.IsNone()) continue;
        HandOver(key, item.amount);
        if (ConfigData::IsBlockButterfly(key.blockType))
            MetriskAnalytics::TrackButterfly("returned", key.blockType, ConfigData::GetButterflyRarity(key), reached);
    }
}

void HandlePhaseAnswer(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    RootUI* screens = ControllerHelper::rootUI;
    const QuestGiver* giver = QuestGiverUI::questGiver;
    const int reached = giver ? Me().GetCurrentQuestPhase(giver->ID) : -1;
    const QuestGiverPhase* phase = giver ? giver->GetPhaseInfo(reached) : nullptr;
    if (!message.ContainsKey(NetStrings::QuestPhaseKey) || !phase) {
        if (screens) screens->Close(Screen::QuestGiverUI);
        return;
    }
    Pay(*phase, reached);
    phase->GivePrize(Me());
    const bool isGems = phase->prize.itemType == QuestItemType::GEM;
    MetriskAnalytics::TrackQuest(giver->ID, reached, "phaseEnded", phase->xpGiven, isGems ? phase->prize.amount : 0);
    Me().StartQuestNextPhase(giver->ID);
    if (Me().QuestPhaseState(giver->ID) == PhaseState::Ended) {
        NimbusAnalyticsHelper::TrackQuestCompleted(giver->ID);
        MetriskAnalytics::TrackQuest(giver->ID, reached, "completed", phase->xpGiven, 0);
    }
    AudioManager::Play(SoundType::ClaimMainPrize);
    GenericClaimPopupUI::Show(
        {.reward = isGems ? RewardClaimType::Gems : RewardClaimType::Item,
         .item = phase->prize.Key(),
         .amount = phase->prize.amount,
         .topic = Text("QUEST_PRIZE"),
         .description = Text("CONGRATULATIONS") + (isGems ? "" : "\n" + Text("HERES_QUEST_REWARD")),
         .positiveText = Text("CLAIM"),
         .hasFanfare = true,
         .xp = phase->xpGiven});
    questsChanged.Call();
}
const MessageTable ENTRY{{"CQp", Needs::Nothing, HandlePhaseAnswer}};
}  // namespace
