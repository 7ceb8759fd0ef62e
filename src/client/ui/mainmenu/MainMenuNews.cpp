// The news: cards in columns, from the web or, without an address, those that came with the game. A tap on a card opens
// a web page, shows more text, or turns the card over.
#include <algorithm>
#include <map>

#include "base/Files.h"
#include "base/Random.h"
#include "client/ui/framework/MadeAnew.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "client/ui/mainmenu/MainMenuBottomBar.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "client/ui/mainmenu/MainMenuPoolManager.h"
#include "client/ui/mainmenu/News.h"
#include "client/ui/popups/Ask.h"
#include "engine/device/Web.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/WebPicture.h"
#include "model/config/Deployment.h"
#include "model/config/Device.h"
#include "model/config/ScreenLayout.h"
#include "model/config/text/TextManager.h"

namespace {
constexpr float columnWidth = 800, rowHeight = 300;  // a card takes up to three rows
constexpr float cardDelay = 0.3f, cardDuration[] = {0.15f, 0.3f};
constexpr Vector2 hidden{BaseMenuUI::globalHiddenScale, BaseMenuUI::globalHiddenScale};

constexpr MainMenuPiece cardKinds[] = {MainMenuPiece::ButtonNewsItem1x3, MainMenuPiece::ButtonNewsItem2x3,
                                       MainMenuPiece::ButtonNewsItem3x3};
int HeightOf(const NewsItem& item) {
    const int size = item.Number("size");
    return size >= 1 && size <= 3 ? size : 1;
}
bool IsNamed(const std::string& picture) { return !picture.empty() && picture != "-"; }

struct TurnedCards {
    std::map<std::string, bool> byTitle;
};

class NewsCard : public Component {
public:
    NewsItem item;
    float delay = 0, duration = 0;  // of its appearance, and of its leaving

    void Fill();
    void Tapped();

private:
    enum class Action : std::uint8_t { Link, Popup, Flip };
    void Flip();
    void ShowSide();
    void SetText(const char* path, const std::string& text) {
        if (Node* piece = node->Find(path)) piece->GetComponent<Label>()->SetText(text);
    }
    bool isBack = false;
    Tween turn;
};

class MainMenuNews : public MainMenuPage {
public:
    void SetLocalizedTexts() override { SetLabel("Empty", Text("NEWS_NONE")); }
    void DoVisualRefresh() override {
        MainMenuPage::DoVisualRefresh();
        FindGameObject("Ring")->SetActive(true);
        FindGameObject("Empty")->SetActive(false);
    }
    void HardwareBackButtonPressed() override { MainMenuBottomBar::GetInstance()->WorldsButtonClicked(); }
    void LeaveFor(Screen next) override;

protected:
    Vector2 SmallestSize() const override { return {1700, 1000}; }
    void ShowCompleted() override {
        MainMenuPage::ShowCompleted();
        MainMenuLogic::GetInstance()->HideBackButton();
        Load(News::FileFor(ConfigData::languageSelection));
    }

private:
    void Load(const std::string& file);
    void Show(const std::vector<NewsItem>& news);
    void PutUp(const NewsItem& item, MainMenuPiece kind, Vector2 place);
    float TakeDown();
    std::vector<Ref<NewsCard>> cards;
};
const ScreenMaker<MainMenuNews> ENTRY{Screen::MainMenuNews};

// --- Loading

void MainMenuNews::Load(const std::string& file) {
    const std::string english = News::FileFor(0);
    if (ConfigData::newsAddress.empty()) {
        const auto own = ReadTextFile(AssetPath("news/" + file));
        return Show(News::Read(own.value_or("")));
    }
    const std::string url = ConfigData::newsAddress + "/Ruvivodaruvoro/" + file;
    Web::Get(url, {this, [this, file, english](const WebAnswer& answer) {
                       if (tweenState != MenuTweenState::Visible || MainMenuLogic::GetInstance()->menuAnimating)
                           return;  // the player has left, or is leaving
                       if (!answer.isOk && file != english) return Load(english);
                       Show(answer.isOk ? News::Read(answer.body) : std::vector<NewsItem>());
                   }});
}

// --- The cards. Those of a column are below each other.

void MainMenuNews::Show(const std::vector<NewsItem>& news) {
    TakeDown();
    FindGameObject("Ring")->SetActive(false);
    FindGameObject("Empty")->SetActive(news.empty());
    std::map<int, float> heights;
    int lastColumn = 1;
    const float notch = DisplayMetricsUtil::NotchWidth() / visibleScale;
    const float left = float(ConfigData::scrollContentPaddingLeft) + notch;
    for (const NewsItem& item : news) {
        const int rows = HeightOf(item), column = item.Number("column");
        lastColumn = std::max(lastColumn, column);
        float& height = heights[column];
        PutUp(item, cardKinds[rows - 1], {left + float(column - 1) * columnWidth, -height});
        height += float(rows) * rowHeight;
    }
    auto* view = FindComponent<ScrollView>("Cards");
    const float width = float(lastColumn) * columnWidth + left + float(ConfigData::scrollContentPaddingRight) + notch;
    view->content->SetWidth(std::max(width, view->node->rectangle->Width()));
    view->SetNormalizedPosition({0, 1});
}

void MainMenuNews::PutUp(const NewsItem& item, MainMenuPiece kind, Vector2 place) {
    Node* made = MainMenuPoolManager::Get(kind);
    if (!made) return;
    made->SetParent(FindGameObject("Cards/Content"), false);
    const Vector2 size = made->rectangle->Size();
    made->rectangle->SetAnchor({0, 1});
    made->rectangle->SetAnchoredPosition(place + Vector2{size.x, -size.y} / 2);
    made->SetLocalScale(hidden);
    auto* card = made->GetOrAddComponent<NewsCard>();
    card->item = item;
    card->delay = Random::Range(0.0f, cardDelay);
    card->duration = Random::Range(cardDuration[0], cardDuration[1]);
    card->Fill();
    Tweens::Scale(made, {1, 1}, card->duration).Delay(card->delay).With(Ease::BackOut);
    cards.emplace_back(card);
}

// Returns how long the last one takes.
float MainMenuNews::TakeDown() {
    float longest = 0;
    for (const Ref<NewsCard>& card : cards) {
        if (!card) continue;
        longest = std::max(longest, card->delay + card->duration);
        Node* leaving = card->node;
        const MainMenuPiece kind = cardKinds[HeightOf(card->item) - 1];
        Tweens::Scale(leaving, hidden, card->duration).Delay(card->delay).WhenDone(leaving, [leaving, kind] {
            MainMenuPoolManager::Return(kind, leaving);
        });
    }
    cards.clear();
    return longest;
}

void MainMenuNews::LeaveFor(Screen next) {
    StopAllRoutines();
    Lasting<TurnedCards>() = {};
    CallLater(TakeDown(), [next] { MainMenuLogic::GetInstance()->GoToPage(next); });
}

// --- One card

void NewsCard::Fill() {
    turn.Drop();
    isBack = Lasting<TurnedCards>().byTitle[item["title"]];
    node->Find("Group")->SetLocalScale({1, 1});
    SetText("Group/Front/Texts/Title", item["title"]);
    SetText("Group/Front/Texts/Short Text", item["shortText"]);
    SetText("Group/Front/Texts/Footer Text", item["footerText"]);
    SetText("Group/Back/Long Text", item["longText"]);
    if (Node* banner = node->Find("Group/Banner")) banner->SetActive(item.Has("bannerText"));
    SetText("Group/Banner/Text", item["bannerText"]);

    auto* fromWeb = node->Find("Group/Front/Image Web")->GetComponent<WebPicture>();
    auto* local = node->Find("Group/Front/Image Local")->GetComponent<Image>();
    local->sprite = IsNamed(item["imageName"]) ? Sprites::FindOptional(item["imageName"]) : nullptr;
    local->node->SetActive(local->sprite != nullptr);
    const bool isFromWeb = !local->sprite && IsNamed(item["imageUrl"]);
    fromWeb->node->SetActive(isFromWeb);
    Rectangle* texts = node->Find("Group/Front/Texts")->rectangle;
    const float beside = 264, margin = 16;  // of the picture, on a low card
    if (HeightOf(item) == 1)
        texts->SetOffsets({local->sprite || isFromWeb ? beside : margin, texts->OffsetMin().y}, texts->OffsetMax());
    ShowSide();
    const std::string& url = item["imageUrl"];  // or a path on the server of the news
    if (isFromWeb) fromWeb->Show(url[0] == '/' ? ConfigData::newsAddress + url : url);

    auto* button = node->GetComponent<Button>();
    button->clicked.Clear();
    button->clicked.Add(this, [this] { Tapped(); });
}

void NewsCard::Tapped() {
    BaseMenuUI::PlayButtonClick();
    const auto action = Action(item.Number("action"));
    if (action == Action::Flip) Flip();
    if (action == Action::Link && item.Has("linkUrl")) Web::OpenInBrowser(item["linkUrl"]);
    if (action == Action::Popup && item.Has("popupTitle") && item.Has("longText"))
        Ask({.topic = item["popupTitle"],
             .body = item["longText"],
             .mode = PopupMode::JustClose,
             .look = Question::Look::LongText});
}

// Turns the card about its vertical axis: it narrows, changes its side and widens again.
void NewsCard::Flip() {
    constexpr float halfTurn = 0.2f;
    Node* group = node->Find("Group");
    if (turn.IsRunning() || !node->Find("Group/Back")) return;
    turn = Tweens::Scale(group, {BaseMenuUI::globalHiddenScale, 1}, halfTurn)
               .With(Ease::SineIn)
               .WhenDone(this, [this, group] {
                   Lasting<TurnedCards>().byTitle[item["title"]] = isBack = !isBack;
                   ShowSide();
                   turn = Tweens::Scale(group, {1, 1}, halfTurn).With(Ease::SineOut);
               });
}

void NewsCard::ShowSide() {
    node->Find("Group/Front")->rectangle->alpha = isBack ? 0 : 1;  // its picture stays loaded
    if (Node* back = node->Find("Group/Back")) back->SetActive(isBack);
}
}  // namespace
