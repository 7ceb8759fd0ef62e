// Settings for the characters that administrators place: their looks, and what they tell, sell or ask for.
#include <algorithm>

#include "base/EnumNames.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/ui/widgets/Figure.h"
#include "client/view/GenericStorage.h"
#include "engine/draw/Sprite.h"
#include "features/characters/Characters.h"
#include "model/config/Limits.h"
#include "model/config/rules/Npcs.h"
#include "model/config/text/CleanText.h"
#include "model/config/text/TextManager.h"
#include "model/data/InfoGivers.h"
#include "model/data/QuestGivers.h"
#include "model/items/NPCs.h"
#include "model/items/Signs.h"

namespace {
// A figure shows how the character will look.
class CharacterSettings : public ItemSettingsUI {
protected:
    virtual void FillRows(Form& form) = 0;
    virtual const Sprite* Card(GenericStorage& pictures) const = 0;

    void Fill(Form& form) override {
        side = ConfigData::GetVendorNPCDirectionListIndexFromDirection(edited->blockDirection);
        FillRows(form);
        form.Choice("DIRECTION", side, ConfigData::GetVendorNPCDirectionsStringList());
        form.Changed([this] { ShowFigure(); });
        ShowFigure();
    }

private:
    void ShowFigure() {
        edited->blockDirection = ConfigData::GetVendorNPCDirectionFromListIndex(side);
        auto* figure = FindComponent<Figure>("Figure");
        auto* body = figure->Stage()->GetOrAddComponent<CharacterBody>();
        if (GenericStorage* pictures = ControllerHelper::genericStorage) body->Wear(Card(*pictures));
        figure->node->SetLocalScale({edited->blockDirection == BlockDirection::Right ? 1.0f : -1.0f, 1});
        if (const auto* robot = As<TutorialBotData>(edited)) body->Speak(*robot);
    }
    std::int32_t side = 0;  // the index in the list of directions
};

class ItemInfoNPCUI : public CharacterSettings {
    const Sprite* Card(GenericStorage& pictures) const override {
        return pictures.GetSpriteForCard(InfoNPCVisualType(Edit<IInfoNPC>().infoNPCVisualLookType));
    }
    void FillRows(Form& form) override {
        auto& record = Edit<IInfoNPC>();
        form.Choice("CHARACTER_TOPIC", record.infoType, InfoGivers::GetInfoTypes());
        form.Choice("CHARACTER_LOOK", record.infoNPCVisualLookType, InfoGivers::GetInfoVisualTypes());
        form.Number("CHARACTER_NUMBER", record.indexNumber, 0, 9);
    }
};
const ScreenMaker<ItemInfoNPCUI> ENTRY{Screen::ItemInfoNPCUI};

// A robot of the tutorial: what it says to players in front of it, and its gesture and face while it talks. Its key and
// number are for administrators.
class TutorialBotMenuUI : public CharacterSettings {
    static constexpr int mostLettersOfKey = 20;
    const Sprite* Card(GenericStorage&) const override { return Sprites::Find("cards/TutorialBot.0"); }
    void FillRows(Form& form) override {
        auto& record = Edit<TutorialBotData>();
        form.Message(record.text, ConfigData::maxCharsPerSign, TextUse::Sign, Text("ENTER_TEXT") + "...");
        form.Choice("CHARACTER_DOES", record.bodyAnimation, NamesUpTo(TutorialBotBodyAnimationType::END_OF_ENUM));
        form.Switch("CHARACTER_MAKES_FACE", record.playFaceAnimation);
        form.Choice("CHARACTER_FACE", record.faceAnimation, NamesUpTo(TutorialBotFaceAnimationType::END_OF_ENUM))
            .When([&record] { return record.playFaceAnimation; });
        form.Line("CHARACTER_KEY", record.deltaKey, mostLettersOfKey);
        form.Number("CHARACTER_OWN_NUMBER", record.customData, -1, 9999);
    }
    void Collect() const override {
        auto& record = Edit<TutorialBotData>();
        record.direction = PlayerDirection(record.blockDirection);  // both are saved as one number
    }
};
const ScreenMaker<TutorialBotMenuUI> ENTRY{Screen::TutorialBotMenuUI};

class ItemQuestNPCUI : public CharacterSettings {
    const Sprite* Card(GenericStorage& pictures) const override {
        return pictures.GetSpriteForCard(QuestNPCVisualType(Edit<IQuestNPC>().questNPCVisualLookType));
    }
    // A new character gives the first quest line. One that is no longer in the table is kept until another is chosen.
    void FillRows(Form& form) override {
        auto& record = Edit<IQuestNPC>();
        questLines = QuestGivers::GetIDs();
        if (record.questLineType.empty() && !questLines.empty()) record.questLineType = questLines.front();
        const auto known = std::ranges::find(questLines, record.questLineType);
        questLine = int(known - questLines.begin());
        if (known == questLines.end()) questLines.push_back(record.questLineType);
        form.Choice("CHARACTER_QUESTS", questLine, questLines);
        form.Choice("CHARACTER_LOOK", record.questNPCVisualLookType, NamesUpTo(QuestNPCVisualType::END_OF_THE_ENUM));
    }
    void Collect() const override { Edit<IQuestNPC>().questLineType = questLines.at(std::size_t(questLine)); }
    std::vector<std::string> questLines;
    int questLine = 0;
};
const ScreenMaker<ItemQuestNPCUI> ENTRY{Screen::ItemQuestNPCUI};

class ItemVendorNPCUI : public CharacterSettings {
public:
    void FindOwnComponents() override {
        OnPress("PositiveButton", [this] { Accept(); });
        OnPress("NegativeButton", [this] { Close(); });
    }
    void HardwareBackButtonPressed() override {  // only the cancel button discards changes
        Press([this] { Accept(); });
    }

private:
    const Sprite* Card(GenericStorage& pictures) const override {
        return pictures.GetSpriteForCard(VendorNPCVisualLookType(Edit<IVendorNPC>().vendorNPCVisualLookType));
    }
    void FillRows(Form& form) override {
        auto& record = Edit<IVendorNPC>();
        form.Choice("CHARACTER_LOOK", record.vendorNPCVisualLookType, ConfigData::GetVendorNPCVisualTypesStringList());
        for (int i = 0; i < int(std::size(offers)); i++) {
            offers[i] = std::ranges::count(record.vendorNPCCatalogs, i) > 0;
            form.Switch(std::string(NameOf(VendorNPCCatalog(i))), offers[i]);
        }
    }
    void Collect() const override {
        auto& catalogs = Edit<IVendorNPC>().vendorNPCCatalogs;
        catalogs.clear();
        for (int i = 0; i < int(std::size(offers)); i++)
            if (offers[i]) catalogs.push_back(i);
    }
    bool offers[std::size_t(VendorNPCCatalog::END_OF_THE_ENUM)] = {};
};
const ScreenMaker<ItemVendorNPCUI> ENTRY{Screen::ItemVendorNPCUI};
}  // namespace
