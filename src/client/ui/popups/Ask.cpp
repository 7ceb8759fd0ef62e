#include "client/ui/popups/Ask.h"

#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/ui/popups/QuestionPopup.h"
#include "client/ui/popups/SimpleInputUI.h"
#include "client/ui/popups/SliderUI.h"
#include "model/config/text/TextManager.h"

namespace {
void FillUp(std::string& text, const char* key) {
    if (text.empty()) text = Text(key);
}

Screen PopupFor(Question::Look look) {
    switch (look) {
        case Question::Look::WithClose: return Screen::PopupUI;
        case Question::Look::WithIcon: return Screen::BluePopupWithIconUI;
        case Question::Look::Warning: return Screen::BluePopupUIForWarnings;
        case Question::Look::Grave: return Screen::WarningPopupUI;
        case Question::Look::Picture: return Screen::ImagePopupUI;
        case Question::Look::LongText: return Screen::WallOfTextPopupUI;
        default: return Screen::BluePopupUI;
    }
}

std::string PlaceOf(const AmountQuestion& question) {
    if (question.container) return TextManager::GetBlockTypeName(question.container->blockType);
    switch (question.verb) {
        case ItemActionVerb::Trade: return Text("TRADE_SLOT");
        case ItemActionVerb::Trash: return Text("TRASH");
        case ItemActionVerb::Drop: return Text("GROUND");
        default: return "";
    }
}
}  // namespace

void Ask(Question question) {
    FillUp(question.yes, "OK");
    FillUp(question.no, "CANCEL");
    const Screen popup = PopupFor(question.look), givesWay = question.givesWay;
    QuestionPopup::Queue(popup, std::move(question), givesWay);
}
void TellWhyNot(const char* topic, const std::string& reason, Screen givesWay) {
    AudioManager::Play(SoundType::PurchaseFail);
    Ask({.topic = Text(topic),
         .body = reason,
         .mode = PopupMode::JustAction,
         .analyticsKey = topic,
         .givesWay = givesWay});
}

void AskAmount(AmountQuestion question) {
    if (question.initial < 0) question.initial = question.most;
    question.isSplit &= question.isMoney || !question.item.IsNone();
    if (question.isSplit && !question.isMoney) {
        const std::string place = question.destination.empty() ? PlaceOf(question) : question.destination;
        if (question.topic.empty()) question.topic = TextManager::GetSelectFromInventoryTopic(question.verb);
        if (question.body.empty())
            question.body = FillIn(TextManager::GetSelectFromInventoryBody(question.verb), {place});
        FillUp(question.source, "YOUR_INVENTORY");
        question.destination = place;
    }
    const Screen popup = question.isMoney ? Screen::LargeValueSliderUI : Screen::SliderUI;
    const Screen givesWay = question.givesWay;
    SliderUI::Queue(popup, std::move(question), givesWay);
}

void AskText(TextQuestion question) {
    FillUp(question.yes, "BUTTON_ACCEPT");
    FillUp(question.no, "BUTTON_CANCEL");
    const Screen givesWay = question.givesWay;
    SimpleInputUI::Queue(Screen::SimpleInputUI, std::move(question), givesWay);
}
