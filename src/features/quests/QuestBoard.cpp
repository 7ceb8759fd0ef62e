// The board of repeating quests: a player's daily ones, or those of a clan member.
#include "client/session/MessageReading.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/ui/Image.h"
#include "features/quests/QuestPieces.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/requests/QuestRequests.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;

namespace {
class QuestBoard : public PopupMenuUI {
public:
    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override {
        Press([this] { Leave(); });
    }
    void Update() override;

private:
    bool IsOfClan() const { return type == RepeatingQuestsType::ClanQuestPersonal; }
    const std::array<DailyQuestHolder, 3>& Slots() const {
        return IsOfClan() ? Me().clanQuestsPersonal : Me().dailyQuests;
    }
    void ShowSlots();
    void ShowQuest(Node& card, int slot, const std::shared_ptr<DailyQuest>& quest);
    void ShowEmpty(Node& card, int slot, TimeSpan wait);
    void AskToDiscard(int slot);
    void Leave();

    RepeatingQuestsType type{};
    std::int64_t shownSecond = 0;
    int clanId = 0;  // the clan that the quests belong to
};
const ScreenMaker<QuestBoard> ENTRY{Screen::DailyGuestGiverUI};

void QuestBoard::FindOwnComponents() {
    OnPress("PositiveButton", &QuestBoard::Leave);
    questsChanged.Add(this, [this] {
        if (tweenState != MenuTweenState::Hidden) ShowSlots();
    });
}

void QuestBoard::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    type = std::exchange(DailyGuestGiverUI::questsType, RepeatingQuestsType::DailyQuest);
    clanId = Me().clanId;
    SetLabel("HeaderText", Text(IsOfClan() ? "CLAN_QUESTS" : "DAILY_QUESTS"));
    FindComponent<Image>("HeaderBG")->SetSprite(IsOfClan() ? "ui/ribbon-red" : "ui/ribbon-blue");
    ShowSlots();
}

// Closed slots count down, and then open.
void QuestBoard::Update() {
    PopupMenuUI::Update();
    const bool hasLeftClan = IsOfClan() && clanId != Me().clanId;
    if (tweenState == MenuTweenState::Visible && hasLeftClan) return PopupRequests::Abandon(screen);
    const std::int64_t second = BrindleTime::Get().ticks / TimeSpan::FromSeconds(1).ticks;
    if (tweenState == MenuTweenState::Visible && std::exchange(shownSecond, second) != second) ShowSlots();
}

void QuestBoard::ShowSlots() {
    const auto& slots = Slots();
    RowsOf("Slots/Slot").Show(int(slots.size()), [&](Node& card, int i) {
        const DailyQuestHolder& slot = slots[std::size_t(i)];
        slot.currentQuest ? ShowQuest(card, i, slot.currentQuest)
                          : ShowEmpty(card, i, slot.nextTimeSlotIsAvailable - BrindleTime::Get());
        FindGameObject(&card, "Progress")->SetActive(slot.currentQuest != nullptr);
        FindGameObject(&card, "Prize")->SetActive(slot.currentQuest != nullptr);
        FindComponent<Label>(&card, "PrizeTitle")->SetText(slot.currentQuest ? Text("REWARD") + ":" : "");
        FindGameObject(&card, "Discard")->SetActive(slot.currentQuest != nullptr);
    });
}

void QuestBoard::ShowQuest(Node& card, int slot, const std::shared_ptr<DailyQuest>& quest) {
    const bool isDone = quest->IsQuestCompleted();
    const DailyQuestStep* step = quest->Step();
    FindComponent<Image>(&card, "Icon")->sprite = IconOf(*quest);
    FindComponent<Label>(&card, "Title")->SetText(step ? step->title : quest->name);
    FindComponent<Label>(&card, "Goal")->SetText(step ? step->description : "");
    ShowProgress(FindGameObject(&card, "Progress"), quest->GetProgressCurrentValue(), quest->GetProgressMaxValue());
    ShowPrize(FindGameObject(&card, "Prize"), PrizeOf(*quest));
    FindComponent<Label>(&card, "Button/Text")->SetText(isDone ? Exclaimed(Text("COMPLETE")) : Text("QUEST_INFO"));
    FindComponent<Image>(&card, "Button")->SetSprite(isDone ? "ui/buttons/GreenButton" : "ui/buttons/BlueButton");
    Rows::OnPress(card, "Button", [this, quest] {
        DailyQuestNPCUI::OpenAboveOthers(quest, type);
    })->node->SetActive(true);
    Rows::OnPress(card, "Discard", [this, slot] { AskToDiscard(slot); });
}

void QuestBoard::ShowEmpty(Node& card, int slot, TimeSpan wait) {
    const bool isFree = wait.ticks <= 0;
    const std::string countdown = TextManager::ParseTimespan(wait);
    FindComponent<Image>(&card, "Icon")->sprite = isFree ? UISpriteStorage::GetDailyQuestSprite(DailyQuestIcon::Default)
                                                         : UISpriteStorage::Find("quests", "Waiting");
    FindComponent<Label>(&card, "Title")->SetText(Text(isFree ? "QUEST_AVAILABLE" : "NEW_QUEST_IN"));
    FindComponent<Label>(&card, "Goal")->SetText(isFree ? "" : countdown);
    FindComponent<Label>(&card, "Button/Text")->SetText(Text("SELECT"));
    FindComponent<Image>(&card, "Button")->SetSprite("ui/buttons/GreenButton");
    Rows::OnPress(card, "Button", [this, slot] {
        IsOfClan() ? OutgoingMessages::GetClanQuestPersonal(slot) : OutgoingMessages::GetDailyQuest(slot);
    })->node->SetActive(isFree);
}

void QuestBoard::AskToDiscard(int slot) {
    const std::shared_ptr<DailyQuest> quest = Slots()[std::size_t(slot)].currentQuest;
    if (!quest) return;
    const int hours =
        IsOfClan() ? ConfigData::GetClanQuestPersonalHourLimit(&Me()) : ConfigData::GetQuestHourLimit(&Me());
    Ask({.topic = Text("REMOVE_QUEST_CONFIRMATION"),
         .body = quest->name + "\n\n" + Text("REMOVE_QUEST_PROMPT", {std::to_string(hours)}),
         .yes = Text("YES"),
         .no = Text("CANCEL"),
         .destroys = true,
         .onYes =
             [slot, isOfClan = IsOfClan()] {
                 isOfClan ? OutgoingMessages::DiscardClanQuestPersonal(slot)
                          : OutgoingMessages::DiscardDailyQuest(slot);
             },
         .analyticsKey = "REMOVE_QUEST_CONFIRMATION"});
}

void QuestBoard::Leave() {
    Characters::RefreshNews();
    Close();
}
}  // namespace
