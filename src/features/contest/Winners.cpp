// The contest's winners: on trophies, in the hall of fame, and on the hub's platforms. Also the question before an
// entry.
#include "base/Numbers.h"
#include "client/audio/AudioManager.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/Figure.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "engine/text/TextLabel.h"
#include "features/contest/Cards.h"
#include "features/contest/Contest.h"
#include "features/shop/Shop.h"
#include "model/config/Economy.h"
#include "model/config/Geometry.h"
#include "model/config/Limits.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/EventDates.h"
#include "model/items/Trophies.h"
#include "model/player/BestSetEntryData.h"
#include "model/player/PlayerData.h"
#include "model/requests/ContestRequests.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
template <class T>
T* OpenScreenOf(Screen kind) {
    const RootUI* screens = ControllerHelper::rootUI;
    auto* screen = screens ? dynamic_cast<T*>(screens->GetMenufromCache(kind)) : nullptr;
    return screen && screen->tweenState != MenuTweenState::Hidden ? screen : nullptr;
}

// --- On a trophy

class TrophyUI : public PopupMenuUI {
public:
    void ShowWinner(const BestSetEntryData& entry) {
        if (entry.entryTicks != AwardedTicks()) return;  // the answer is about another trophy
        SetLabel("Theme", ThemeOf(entry));
        ShowOutfit(FindComponent<Figure>("Stage/Figure")->Avatar(), entry);
        FindGameObject("Stage/Figure")->SetActive(true);
        FindGameObject("Stage/Waiting")->SetActive(false);
    }

private:
    static std::int64_t AwardedTicks() {
        const auto* trophy = As<AwardTrophyData>(TheBestSetTrophyUI::trophyData);
        return trophy ? trophy->awardedTicks : 0;
    }
    void FindOwnComponents() override { OnPress("NegativeButton", &TrophyUI::Close); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        const auto* trophy = As<AwardTrophyData>(TheBestSetTrophyUI::trophyData);
        if (!trophy) return Close();
        FindGameObject("Stage/Figure")->SetActive(false);
        FindGameObject("Stage/Waiting")->SetActive(true);
        SetLabel("Theme", Text("LOADING"));
        SetLabel("Name", trophy->GetFormattedWinnerName() + "\n" + trophy->GetFormattedTime());
        OutgoingMessages::SendGetBestSpecificWinnerMessage(trophy->awardedTicks);
    }
};
const ScreenMaker<TrophyUI> trophies{Screen::TheBestSetTrophyUI};

void HandleWinnerOf(const BSONObject& message) {
    const BSONValue* entry = message.Find(NetStrings::bestSetRawData);
    auto* screen = OpenScreenOf<TrophyUI>(Screen::TheBestSetTrophyUI);
    if (entry && screen) screen->ShowWinner(BestSetEntryData(entry->objectValue()));
}

// --- The hall of fame

class HallOfFameUI : public PopupMenuUI {
public:
    void ShowPage(std::vector<BestSetEntryData> entries, int newPage, int count) {
        winners = std::move(entries);
        pages = std::max(1, (count + ConfigData::contestWinnersPageSize - 1) / ConfigData::contestWinnersPageSize);
        page = std::clamp(newPage, 1, pages);
        Select(0);
        FindComponent<ScrollView>("Body/List")->ShowTop();
    }

private:
    std::vector<BestSetEntryData> winners;
    int page = 1, pages = 1;

    void FindOwnComponents() override {
        OnPress("NegativeButton", &HallOfFameUI::Close);
        OnPress("Body/Previous", [this] { Turn(-1); });
        OnPress("Body/Next", [this] { Turn(1); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        Select(0);
    }
    void Turn(int by) {
        if (page + by < 1 || page + by > pages) return;
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        OutgoingMessages::SendBestSetGetHallOfFamePageContentsMessage(page + by);
    }
    void Select(int chosen) {
        RowsOf("Body/List/Winner").Show(int(winners.size()), [this, chosen](Node& row, int i) {
            const BestSetEntryData& winner = winners[std::size_t(i)];
            FindComponent<Label>(&row, "Name")->SetText(winner.name);
            FindComponent<Label>(&row, "Date")->SetText(DateOf(winner));
            row.GetComponent<Image>()->SetSprite(i == chosen ? "ui/tab-chosen" : "ui/card");
            Rows::OnPress(row, "", [this, i] { Select(i); });
        });
        SetLabel("Body/Page", fmt::format("{}/{}", page, pages));
        for (const char* piece : {"Body/Previous", "Body/Page", "Body/Next"})
            FindGameObject(piece)->SetActive(pages > 1);
        const int first = (page - 1) * ConfigData::contestWinnersPageSize;
        const bool isAny = std::size_t(chosen) < winners.size();
        SetLabel("Body/Shown",
                 isAny ? fmt::format("{} {}-{}", Text("WINNER"), first + 1, first + int(winners.size())) : "");
        FindGameObject("Body/Stage")->SetActive(isAny);
        if (!isAny) return;
        const BestSetEntryData& winner = winners[std::size_t(chosen)];
        ShowOutfit(FindComponent<Figure>("Body/Stage/Figure")->Avatar(), winner);
        SetLabel("Body/Stage/About", winner.name + "\n" + DateOf(winner) + "\n" + ThemeOf(winner));
    }
    static std::string DateOf(const BestSetEntryData& winner) {
        const auto date = DateTime::FromTicks(winner.entryTicks);
        return fmt::format("{}/{}/{}", date.Day(), date.Month(), date.Year());
    }
};
const ScreenMaker<HallOfFameUI> halls{Screen::TheBestSetHallOfFameUI};

void PrepareHall(Vector2i) {
    LoadingScreenController::ShowLoading("", {.fullScreen = false});
    OutgoingMessages::SendBestSetGetHallOfFamePageContentsMessage(1);
}
const BlockButton ENTRY{{BlockType::BestSetHallOfFameProp},
                        {.picture = "Trophy", .screen = Screen::TheBestSetHallOfFameUI, .prepare = PrepareHall}};

Screen ScreenOfTrophy(Vector2i mapPoint) {
    return SessionState::world->GetWorldItemData(mapPoint) ? Screen::TheBestSetTrophyUI : Screen::None;
}
void PrepareTrophy(Vector2i mapPoint) {
    TheBestSetTrophyUI::trophyData = SessionState::world->GetWorldItemData(mapPoint);
}
const BlockButton ENTRY{{BlockType::BestSetTrophy},
                        {.picture = "Trophy", .screenOf = ScreenOfTrophy, .prepare = PrepareTrophy}};

void HandleHall(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    auto* screen = OpenScreenOf<HallOfFameUI>(Screen::TheBestSetHallOfFameUI);
    if (!screen) return;
    std::vector<BestSetEntryData> winners;
    if (const BSONValue* list = message.Find(NetStrings::bestSetRawDataArray);
        list && Get(message, NetStrings::Success, false)) {
        const BSONObject entries = list->objectValue();
        for (int i = 0; i < ConfigData::contestWinnersPageSize && entries.ContainsKey("D" + std::to_string(i)); i++)
            winners.emplace_back(entries["D" + std::to_string(i)].objectValue());
    }
    if (winners.empty()) {
        screen->Close();
        return TellWhyNot("ERROR", Text("OOPS_ERROR"));
    }
    const auto number = [&message](const char* key) {  // it may be sent as text
        return message.ContainsKey(key) ? ParseInt32(message[key].stringValue()).value_or(1) : 1;
    };
    screen->ShowPage(std::move(winners), number("PageN"), number("BSNoW"));
}

// --- Before an entry

BestSetEntryData wanted;
bool isFree = false;

class ConfirmUI : public PopupMenuUI {
    bool DoesEnterConfirm() const override { return isFree; }
    int GetBlackVeilLayer() const override { return 1; }
    void FindOwnComponents() override {  // the back key and a tap outside cancel
        OnPress("NegativeButton", &ConfirmUI::Close);
        OnPress("PositiveButton", &ConfirmUI::Send);
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        isSent = false;
        ShowOutfit(FindComponent<Figure>("Stage/Figure")->Avatar(), wanted);
        SetLabel("Theme", ThemeOf(wanted));
        SetLabel("PositiveButton/PositiveText",
                 isFree ? Text("CONFIRM") : TextManager::SeparateThousandsWithSpaces(ConfigData::contestEntryPrice));
        FindGameObject("PositiveButton/Gem")->SetActive(!isFree);
    }
    void Send() {
        if (std::exchange(isSent, true)) return;
        Close();
        if (!isFree && !Me().DoesPlayerHaveEnoughFor(ConfigData::contestEntryPrice)) return Shop::OfferMoreGems();
        AudioManager::Play(SoundType::PurchaseSuccess);
        LoadingScreenController::ShowLoading(Text("LOADING"), {.fullScreen = false});
        OutgoingMessages::SendBestSetEntryUpdateMessage(wanted.bodyExpression, wanted.faceExpression);
    }
    bool isSent = false;
};
const ScreenMaker<ConfirmUI> confirmations{Screen::TheBestSetConfirmUI};

const MessageTable ENTRY{{"BSs", Needs::World, HandleWinnerOf}, {"BSHoFC", Needs::World, HandleHall}};

Ref<Node> onPlatforms;  // replaced when a new winner is known
}  // namespace

void ContestEntry::Confirm(AnimationNames body, AnimationNames face, bool isChange) {
    wanted = OwnOutfit(body, face);
    isFree = isChange;
    if (RootUI* screens = ControllerHelper::rootUI) screens->Open(Screen::TheBestSetConfirmUI);
}
const BestSetEntryData& ContestEntry::Sent() { return wanted; }

void Contest::SetBestSetTrophyText(const BestSetEntryData& entry) {
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world) return;
    if (onPlatforms) Destroy(onPlatforms);
    onPlatforms = Node::Create("BestDressed");
    const World& world = *controller->world;
    for (int y = 0; y < world.worldSizeY; y++)
        for (int x = 0; x < world.worldSizeX; x++) {
            if (world.GetBlockType({x, y}) != BlockType::BestSetPlatform) continue;
            const Vector2 place = WorldController::ConvertMapPointToWorldPoint({x, y});
            auto* label = Node::Create("Name", onPlatforms)->AddComponent<TextLabel>();
            TextStyle style;
            style.size = 16;
            style.align = TextAlign::Center;
            style.rows = TextRows::Middle;
            style.wrap = false;
            style.smallestSize = 6;
            label->text.SetStyle(style);
            label->SetText(entry.name);
            label->pixelsPerUnit = 200;
            label->box = {50, 22};  // the dark plate
            label->sortingLayer = int(BlockSortingLayerType::Player);
            label->node->SetPosition(place + Vector2{0, -0.04f});
            if (entry.name == "-") continue;
            Node* figure = Node::Create("Winner", onPlatforms);
            figure->SetPosition(place + Vector2{0, ConfigData::tileSizeY / 2});
            ShowOutfit(*figure->AddComponent<AvatarCopy>(), entry);
        }
}
