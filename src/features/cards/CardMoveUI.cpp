// Moves a card that is also an item into the collection or out of it. After the server's answer the popup shows the
// card, or its item falls towards the inventory.
#include "client/audio/AudioManager.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "features/cards/CardAlbum.h"
#include "features/cards/CardPanel.h"
#include "features/cards/CardView.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardCrafting.h"
#include "model/player/CardUse.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CardRequests.h"

namespace {
struct CardMove {
    CollectionCardData card;
    bool isIntoCollection = false;
    InventoryKey Item() const {
        return {CardConfigData::GetCardInventoryBlockType(card), InventoryItemType::Consumable};
    }
};

class MoveCardToCollectionPopupUI : public QueuedPopupUI<CardMove> {
public:
    void FindOwnComponents() override {
        OnPress("PositiveButton", &MoveCardToCollectionPopupUI::Move);
        OnPress("NegativeButton", &MoveCardToCollectionPopupUI::Close);
        OnPress("DoneButton", &MoveCardToCollectionPopupUI::PutAway);
        OnPress("Stage/Card", &MoveCardToCollectionPopupUI::PutAway);
        CardAlbum::changed.Add(this, [this](const CardNews& news) { Hear(news); });
    }
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override {
        Press([this] { FindGameObject("DoneButton")->IsActiveSelf() ? PutAway() : Close(); });
    }
    void Update() override {
        QueuedPopupUI::Update();
        if (waitsUntil > 0 && Clock::unscaledTime > waitsUntil) Close();  // no answer; a late one still counts
    }

private:
    static constexpr double longestWait = 10;
    void ShowButtons(bool isAsking, bool isDone) {
        for (const char* button : {"PositiveButton", "NegativeButton"}) FindGameObject(button)->SetActive(isAsking);
        FindGameObject("DoneButton")->SetActive(isDone);
    }
    void Move();
    void Hear(const CardNews& news);
    void PutAway();
    void LetFall();

    double waitsUntil = 0;
    Tween leaving;
};
const ScreenMaker<MoveCardToCollectionPopupUI> ENTRY{Screen::MoveCardToCollectionPopupUI};

void MoveCardToCollectionPopupUI::DoVisualRefresh() {
    QueuedPopupUI::DoVisualRefresh();
    waitsUntil = 0;
    leaving.Drop();
    const bool isInto = request->isIntoCollection;
    SetLabel("HeaderText", CardPanel::NameOf(request->card));
    SetLabel("Body", Text(isInto ? "CARD_ITEM_ADD_TO_COLLECTION" : "CARD_ITEM_ADD_TO_INVENTORY"));
    SetLabel("PositiveButton/PositiveText", Text(isInto ? "BUTTON_CARD_TO_COLLECTION" : "BUTTON_CARD_EXTRACT"));
    auto* item = FindComponent<GenericUIItemSlot>("Stage/Item");
    item->Show(request->Item());
    item->node->SetActive(true);
    item->node->rectangle->SetAnchoredPosition({});
    FindGameObject("Stage/Card")->SetActive(false);
    ShowButtons(true, false);
}

void MoveCardToCollectionPopupUI::Move() {
    waitsUntil = Clock::unscaledTime + longestWait;
    ShowButtons(false, false);
    if (request->isIntoCollection)
        OutgoingMessages::SendCardFromInventoryToCollectionMessage(request->Item(), 1);
    else
        OutgoingMessages::SendCardExtractMessage(request->card, 1);
}

void MoveCardToCollectionPopupUI::Hear(const CardNews& news) {
    if (waitsUntil == 0 || news.what != (request->isIntoCollection ? CardNews::MovedIn : CardNews::Extracted)) return;
    waitsUntil = 0;
    if (!news.isDone) return Close();
    if (!request->isIntoCollection) {
        LetFall();
        return Close();
    }
    Node* item = FindGameObject("Stage/Item");
    ScreenParticles::Play(item, "PrizeClaimed");
    AudioManager::Play(SoundType::CardConsumeCardFromInventory);
    item->SetActive(false);
    auto* card = FindComponent<CardView>("Stage/Card");
    card->node->SetActive(true);
    card->Show({.card = request->card, .copies = StaticPlayer::playerData->GetPlayerCardAmount(request->card)});
    card->node->SetLocalScale({0.2f, 0.2f});
    card->node->rectangle->alpha = 1;
    leaving = Tweens::Scale(card->node, {1, 1}, 0.3f).With(Ease::BackOut);
    SetLabel("Body", "");
    ShowButtons(false, true);
}

// The popup closes, and only the item falls off the screen, towards the inventory.
void MoveCardToCollectionPopupUI::LetFall() {
    constexpr float pause = 0.5f, fall = 0.4f;
    const Rect place = FindGameObject("Stage/Item")->rectangle->OnScreen();
    Node* item = CreatePiece("FallingItem", RootUI::GetParentForMenus(), place.Size());
    auto* picture = item->AddComponent<Image>();
    picture->mode = ImageMode::Fitted;
    picture->isTouchTarget = false;
    ItemPictures::Set(picture, request->Item());
    item->SetPosition(place.Center());
    ScreenParticles::Play(item, "PrizeClaimed");
    AudioManager::Play(SoundType::CardCollectionToInventory);
    Tweens::Position(item, Vector2{place.Center().x, -place.height}, fall)
        .Delay(pause)
        .With(Ease::ExpoOut)
        .WhenDone(picture, [item] { Destroy(item); });
}

// The new card grows and fades away.
void MoveCardToCollectionPopupUI::PutAway() {
    constexpr float seconds = 0.3f;
    if (!FindGameObject("DoneButton")->IsActiveSelf()) return;  // already leaving
    Node* card = FindGameObject("Stage/Card");
    ShowButtons(false, false);
    leaving.Drop();
    Tweens::Alpha(card->rectangle, 0, seconds).With(Ease::Linear);
    leaving = Tweens::Scale(card, {2, 2}, seconds).WhenDone(this, [this] { Close(); });
}
}  // namespace

void CardPanel::PutIn(const CollectionCardData& card) {
    if (StaticPlayer::playerData->GetPlayerCardAmount(card) >= CardUse::mostCopies)
        return TellWhyNot("NO_ROOM", Text("CARD_PACK_NO_ROOM_SPECIFIC", {NameOf(card)}));
    MoveCardToCollectionPopupUI::Queue(Screen::MoveCardToCollectionPopupUI, {card, true});
}
void CardPanel::TakeOut(const CollectionCardData& card) {
    const CardMove move{card, false};
    const std::string reason =
        WhyItDoesNotFit(StaticPlayer::playerData->CanPlayerPick(move.Item(), 1, true), move.Item());
    if (!reason.empty()) return TellWhyNot("NO_ROOM", reason);
    MoveCardToCollectionPopupUI::Queue(Screen::MoveCardToCollectionPopupUI, move);
}
