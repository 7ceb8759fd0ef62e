// Texts that players write on things: signs with one text, with two, and talking ones with several.
#include "client/session/ControllerHelper.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/view/GenericStorage.h"
#include "model/config/Limits.h"
#include "model/config/text/CleanText.h"
#include "model/config/text/TextManager.h"
#include "model/items/Signs.h"

namespace {
void AddText(Form& form, std::string& text) {
    constexpr int most = ConfigData::maxCharsPerSign;
    form.Message(text, most, TextUse::Sign, Text("ENTER_TEXT") + "...")
        .Note(Text("MAX_X_CHARACTERS_MESSAGE", {std::to_string(most)}));
}

class ItemSignUI : public ItemSettingsUI {
    std::string Header() const override { return Text("SIGN_MESSAGE"); }
    std::string Body() const override { return Text("SIGN_MESSAGE_DESC"); }
    void Fill(Form& form) override { AddText(form, shown = Said()); }
    void Collect() const override {
        if (shown != Said()) Edit<ISign>().text = shown;
    }
    // A localised sign stores the key of a text, until somebody writes another text.
    std::string Said() const {
        const std::string& text = Edit<ISign>().text;
        return edited->blockType == BlockType::SignLocalized ? Text(text) : text;
    }
    std::string shown;
};

// A tab for each text. Opening the same item again shows the last tab. There is no way to cancel.
class SeveralTextsUI : public ItemSettingsUI {
    void HardwareBackButtonPressed() override {
        Press([this] { Accept(); });
    }
    void OnMisclick() override { HardwareBackButtonPressed(); }
    void Fill(Form& form) override {
        if (std::exchange(lastItem, edited->itemId) != edited->itemId) tab = 0;
        const std::vector<std::string> names = Names();
        form.Tabs(names, tab);
        AddText(form, TextOf(tab));
        AddMore(form);
        form.Changed([this, shown = tab] {
            if (tab != shown) Refill();
        });
    }
    int tab = 0, lastItem = -1;

protected:
    virtual std::vector<std::string> Names() = 0;
    virtual std::string& TextOf(int tab) = 0;
    virtual void AddMore(Form&) {}
};

class ItemSignSwitchableUI : public SeveralTextsUI {
    std::string Header() const override { return Text("SIGN_MESSAGE"); }
    std::string Body() const override { return Text("SIGN_MESSAGE_DESC"); }
    std::vector<std::string> Names() override { return {Text("ORDINAL_FIRST"), Text("ORDINAL_SECOND")}; }
    std::string& TextOf(int tab) override {
        auto& sign = Edit<ISignSwitchableText>();
        return tab == 0 ? sign.textA : sign.textB;
    }
};

class ItemRandomSignUI : public SeveralTextsUI {
    std::string Header() const override { return TextManager::GetBlockTypeName(opening->item->blockType); }
    std::string Body() const override { return Text("RANDOMSIGN_INFO", {Header()}); }
    std::vector<std::string> Names() override {
        auto& texts = Edit<IRandomSign>().text;
        const auto count = std::size_t(std::clamp(Edit<IRandomSign>().maxMessages, 1, 5));
        if (texts.size() < count) texts.resize(count);  // texts without a tab are kept
        std::vector<std::string> numbers;
        for (std::size_t i = 1; i <= count; i++) numbers.push_back(std::to_string(i));
        return numbers;
    }
    std::string& TextOf(int tab) override { return Edit<IRandomSign>().text.at(std::size_t(tab)); }
    void AddMore(Form& form) override {
        const BlockType type = edited->blockType;
        const bool turns =
            type == BlockType::GreenParrot || type == BlockType::LoreBot || type == BlockType::HelloBotSkeleton;
        GenericStorage* pictures = ControllerHelper::genericStorage;
        if (!turns || !pictures) return;
        const auto facing = [&](BlockDirection way) { return std::pair(way, pictures->GetBlockUISprite(type, way)); };
        form.Pick<BlockDirection>("ITEM_DIRECTION", edited->blockDirection,
                                  {facing(BlockDirection::None), facing(BlockDirection::Right)});
    }
};

const ScreenMaker<ItemSignUI> sign{Screen::ItemSignUI};
const ScreenMaker<ItemSignSwitchableUI> ENTRY{Screen::ItemSignSwitchableUI};
const ScreenMaker<ItemRandomSignUI> ENTRY{Screen::ItemRandomSignUI};
}  // namespace
