// The robot speaks about one quest: the task and its reward, or how well it was done. At the first visit it introduces
// itself.
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "engine/ui/Image.h"
#include "features/quests/QuestPieces.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/NotificationType.h"
#include "model/config/text/TextManager.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/requests/QuestRequests.h"

using namespace MessageReading;

namespace {
class QuestDialogue : public TalkingUI {
public:
    void FindOwnComponents() override {
        TalkingUI::FindOwnComponents();
        OnPress("PositiveButton", &QuestDialogue::Agree);
    }
    void DoVisualRefresh() override;
    void Update() override {
        TalkingUI::Update();
        const bool isOfClan = type == RepeatingQuestsType::ClanQuestPersonal;
        if (tweenState == MenuTweenState::Visible && isOfClan && clanId != Me().clanId) Close();
    }
    void HardwareBackButtonPressed() override {
        if (Me().HasCompletedIntroTutorial()) Press([this] { Close(); });
    }

private:
    bool IsClaimable() const { return quest && !isFirstVisit && !isNew && quest->IsQuestCompleted(); }
    void ShowGoal();
    void PageShown() override;
    void Agree();
    void EndTutorial();
    void Claim();
    void HideCompleted() override;

    std::shared_ptr<DailyQuest> quest;
    RepeatingQuestsType type{};
    bool isFirstVisit = false, isNew = false;
    int clanId = 0;  // the clan that the quests belong to
};
const ScreenMaker<QuestDialogue> ENTRY{Screen::DailyQuestNPCUI};

void QuestDialogue::DoVisualRefresh() {
    TalkingUI::DoVisualRefresh();
    quest = DailyQuestNPCUI::targetQuest;
    type = DailyQuestNPCUI::questType;
    clanId = Me().clanId;
    isFirstVisit = std::exchange(DailyQuestNPCUI::specialFirstTimeInfo, false) || !quest;
    isNew = std::exchange(DailyQuestNPCUI::forceShowInfo, false);
    blackVeilLayer = DailyQuestNPCUI::blackVeilLayer;

    const bool isOfClan = type == RepeatingQuestsType::ClanQuestPersonal;
    Speaker()->Wear(isOfClan ? BlockType::ClanQuestBot : BlockType::DailyQuestNPC);
    FindGameObject("Goal")->SetActive(!isFirstVisit);
    SetLabel("HeaderText", isFirstVisit ? Exclaimed(Text("DAILY_QUESTS")) : quest->name);
    if (isFirstVisit) return Say({Text("DAILY_QUEST_INITIAL_DIALOGUE1"), Text("DAILY_QUEST_INITIAL_DIALOGUE2")});
    ShowGoal();
    const DailyQuestStep* step = quest->Step();
    if (step)
        Say(IsClaimable() ? step->completeMessage : step->fullDescription,
            IsClaimable() ? CharacterBody::Pose::Cheer : CharacterBody::Pose::Talk);
}

void QuestDialogue::ShowGoal() {
    const DailyQuestStep* step = quest->Step();
    const auto wanted = step && step->requirementItemType == PrizeType::InventoryItem
                            ? BlockTypeNamed(step->requirementItemName)
                            : std::nullopt;
    auto* slot = FindComponent<GenericUIItemSlot>("Goal/Item");
    auto* icon = FindComponent<Image>("Goal/Icon");
    icon->sprite = IconOf(*quest);
    icon->node->SetActive(!wanted);
    slot->node->SetActive(wanted.has_value());
    if (wanted)
        slot->Show(step->isRequirementSeed ? InventoryKey(*wanted, InventoryItemType::Seed) : InventoryKey(*wanted));
    SetLabel("Goal/Text", step ? step->description : "");
    ShowProgress(FindGameObject("Goal/Progress"), quest->GetProgressCurrentValue(), quest->GetProgressMaxValue());
    ShowPrize(FindGameObject("Goal/Prize"), PrizeOf(*quest));
    SetLabel("Goal/PrizeTitle", Text("REWARD") + ":");
}

void QuestDialogue::PageShown() {
    for (const char* piece : {"Goal/PrizeTitle", "Goal/Prize"}) FindGameObject(piece)->SetActive(IsLastPage());
    const char* button = !IsLastPage() ? "NEXT" : isFirstVisit ? "GOT_IT" : IsClaimable() ? "CLAIM" : "OKAY";
    SetLabel("PositiveButton/PositiveText", Text(button));
}

void QuestDialogue::Agree() {
    if (!IsLastPage()) return ShowNextPage();
    if (!Me().HasCompletedIntroTutorial()) return EndTutorial();
    if (isFirstVisit) {
        DailyGuestGiverUI::questsType = type;
        return ControllerHelper::rootUI->SwapToMenu(screen, Screen::DailyGuestGiverUI);
    }
    IsClaimable() ? Claim() : Close();
}

// The first quest is the last step of the tutorial.
void QuestDialogue::EndTutorial() {
    Tutorial::Advance();
    Me().ChangeTutorialState(TutorialState::TutorialCompleted, true);
    InstructionPopupUI::Show({.analyticsKey = "TUTORIAL_COMPLETED",
                              .topic = Text("TUTORIAL_COMPLETED"),
                              .body = Text("TUTORIAL_COMPLETED_DIALOGUE"),
                              .onClosed = [] {
                                  if (GameplayUI* hud = ControllerHelper::gameplayUI)
                                      hud->ShowButtonsForTutorial(TutorialState::TutorialCompleted);
                              }});
    if (InventoryControl* drawer = Drawer()) drawer->CalculateYLimit();
    Close();
}

void QuestDialogue::Claim() {
    const PickUpResult room = quest->CanPlayerClaimPrize(Me());
    if (room == PickUpResult::All) {
        LoadingScreenController::ShowLoading(Text("LOADING_COMPLETING_QUEST"), {.fullScreen = false});
        if (quest->isTutorialQuest) return OutgoingMessages::CompleteTutorialQuest(quest.get());
        return type == RepeatingQuestsType::ClanQuestPersonal ? OutgoingMessages::CompleteClanQuestPersonal(quest->ID)
                                                              : OutgoingMessages::CompleteDailyQuest(quest->ID);
    }
    const QuestPrize prize = quest->DrawPrize();
    TellWhyNot("INVENTORY_FULL",
               NoticeOf(room) == NotificationType::StackFull ? HowToMakeRoom(Me(), prize.item, prize.amount)
                                                             : Text("NO_INVENTORY_FOR_REWARD"),
               screen);
}

void QuestDialogue::HideCompleted() {
    TalkingUI::HideCompleted();
    Characters::RefreshNews();
}
}  // namespace

void DailyQuestNPCUI::SetTargetQuest(std::shared_ptr<DailyQuest> quest, RepeatingQuestsType type) {
    targetQuest = std::move(quest);
    questType = type;
}
void DailyQuestNPCUI::OpenAboveOthers(std::shared_ptr<DailyQuest> quest, RepeatingQuestsType type) {
    SetTargetQuest(std::move(quest), type);
    blackVeilLayer = 1;
    ControllerHelper::rootUI->Open(Screen::DailyQuestNPCUI);
}
