// Radios: a message is shown by all radios on the same frequency, in any world, and kept in everybody's chat.
#include "base/Random.h"
#include "base/Text.h"
#include "client/session/MessageReading.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/world/WorldController.h"
#include "engine/ui/Image.h"
#include "features/chat/Chat.h"
#include "model/config/Limits.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/CleanText.h"
#include "model/config/text/TextManager.h"
#include "model/items/Machines.h"
#include "model/requests/ItemRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
DateTime lastSent;  // all radios share the pause

int SecondsUntilNext() {
    const double passed = (BrindleTime::Get() - lastSent).TotalSeconds();
    constexpr int rest = ConfigData::minTimeBetweenFRQMessages;
    return passed > rest ? 0 : rest - int(std::max(0.0, passed));
}

// Radios show one line.
std::string OnOneLine(std::string text) {
    for (const char* lineBreak : {"\r\n", "\n\r", "\n", "\r", "\v", "\f"}) text = ReplaceAll(text, lineBreak, "-");
    return text;
}

class ItemAmateurRadioUI : public ItemSettingsUI {
    std::string Header() const override { return TextManager::GetBlockTypeName(opening->item->blockType); }

    void AcceptPressed() override { Broadcast(); }
    void Show() override {
        message.clear();
        ItemSettingsUI::Show();
        if (Radio().frequency != 0) return;
        Tune(Random::Range(IFrequencyItem::minFrequency, IFrequencyItem::maxFrequency + 1));
        Refill();
    }
    void Fill(Form& form) override {
        form.Press("FREQUENCY", Text("BUTTON_TUNE"), [this] { AskForFrequency(); })
            .Says([this] {
                const int tenths = Radio().frequency;
                return fmt::format("{}: {}.{} MHz", Text("FREQUENCY"), tenths / 10, tenths % 10);
            })
            .Message(message, ConfigData::chatCharacterLimit, TextUse::Radio, Text("ENTER_TEXT") + "...");
    }
    void Update() override {
        ItemSettingsUI::Update();
        const int left = SecondsUntilNext();
        auto* send = FindComponent<Button>("PositiveButton");
        send->interactable = left == 0;
        send->node->GetComponent<Image>()->sprite = UISpriteStorage::GetGenericButtonSprite(
            left == 0 ? ButtonSprites::AcceptButton : ButtonSprites::InactiveButton);
        SetLabel("PositiveButton/PositiveText", left == 0 ? Text("BUTTON_BROADCAST") : std::to_string(left));
    }

    // Tuning takes effect at once, not only when the screen is accepted.
    IFrequencyItem& Radio() const { return Edit<IFrequencyItem>(); }
    void Tune(int frequency) {
        const WorldItem item = opening ? CurrentWorld().GetWorldItemData(opening->mapPoint) : nullptr;
        auto* radio = As<IFrequencyItem>(item);
        if (!radio) return;
        radio->SetFrequency(frequency);
        Radio().SetFrequency(frequency);
        OutgoingMessages::SendWorldItemUpdateMessage(opening->mapPoint, *item, PlayerTool::WrenchTool);
    }
    void AskForFrequency() {
        AskAmount({.least = IFrequencyItem::minFrequency,
                   .most = IFrequencyItem::maxFrequency,
                   .initial = Radio().frequency,
                   .topic = Text("FREQUENCY"),
                   .body = Text("FREQUENCY_FOR_ITEM", {Header()}),
                   .onYes =
                       [this](int frequency) {
                           Tune(frequency);
                           FindComponent<Form>("Form")->ShowAgain();
                       },
                   .isFrequency = true});
    }

    void Broadcast() {
        constexpr int level = ConfigData::frqMessageExperienceLevelLimit;
        if (!ConfigData::HasReachedLevel(Me(), level))
            return Ask({.topic = Text("LEVEL_TOO_LOW"),
                        .body = Text("FRQ_MESSAGE_LEVEL_LOW", {std::to_string(level)}),
                        .mode = PopupMode::JustAction,
                        .analyticsKey = "LEVEL_TOO_LOW"});
        const std::string line = OnOneLine(CleanText(TextUse::Radio, message));
        if (Utf16Length(line) < 2) {
            Say(NotificationType::CantBeEmpty);
            return;
        }
        ChatUI::Broadcast(opening->mapPoint, Radio().frequency, line);
        lastSent = BrindleTime::Get();
        Close();
    }

    std::string message;
};
const ScreenMaker<ItemAmateurRadioUI> ENTRY{Screen::ItemAmateurRadioUI};
}  // namespace
