// What administrators decide about the characters that they place: whom they look like, what they tell, sell or ask
// for.
#include <algorithm>

#include "base/EnumNames.h"
#include "config/rules/Npcs.h"
#include "config/text/TextManager.h"
#include "data/InfoGivers.h"
#include "data/QuestGivers.h"
#include "features/characters/Characters.h"
#include "net/client/ControllerHelper.h"
#include "ui/items/PlacedItemUI.h"
#include "ui/widgets/Figure.h"
#include "ui/widgets/Form.h"
#include "world/items/NPCs.h"
#include "world/view/GenericStorage.h"

namespace {
template <class E>
std::vector<std::string> NamesUpTo(E end) {
    std::vector<std::string> names;
    for (int value = 0; value < int(end); value++) names.emplace_back(NameOf(E(value)));
    return names;
}

// Its rows edit a copy of the record, and a figure shows how that looks.
template <class Record>
class CharacterSettings : public PlacedItemUI {
public:
    void FindOwnComponents() override {
        OnPress("PositiveButton", [this] { Accept(); });
        OnPress("NegativeButton", [this] { Close(); });
    }

protected:
    virtual void Fill(Form& form) = 0;
    virtual void Read() {}  // what rows can't edit in the record itself
    virtual const Sprite* Card(GenericStorage& pictures) const = 0;

    void Show() override {
        edited = dynamic_cast<const Record&>(*opening->item);
        side = ConfigData::GetVendorNPCDirectionListIndexFromDirection(edited.blockDirection);
        Read();
        SetLabel("HeaderText", TextManager::GetBlockTypeName(edited.blockType));
        Form& form = FindComponent<Form>("Form")->Clear();
        Fill(form);
        form.Choice("DIRECTION", side, ConfigData::GetVendorNPCDirectionsStringList());
        form.Changed([this] { ShowFigure(); });
        ShowFigure();
    }
    void Write(WorldItemBase& item) const override {
        auto& record = dynamic_cast<Record&>(item);
        record = edited;
        record.blockDirection = ConfigData::GetVendorNPCDirectionFromListIndex(side);
    }

    Record edited;

private:
    void ShowFigure() {
        Node* stage = FindComponent<Figure>("Figure")->Stage();
        auto* body = stage->GetOrAddComponent<CharacterBody>();
        if (GenericStorage* pictures = ControllerHelper::genericStorage) body->Wear(Card(*pictures));
        body->Turn(ConfigData::GetVendorNPCDirectionFromListIndex(side) == BlockDirection::Right);
    }
    std::int32_t side = 0;  // as the list of directions numbers them
};

class ItemInfoNPCUI : public CharacterSettings<IInfoNPC> {
    const Sprite* Card(GenericStorage& pictures) const override {
        return pictures.GetSpriteForCard(InfoNPCVisualType(edited.infoNPCVisualLookType));
    }
    void Fill(Form& form) override {
        form.Choice("CHARACTER_TOPIC", edited.infoType, InfoGivers::GetInfoTypes());
        form.Choice("CHARACTER_LOOK", edited.infoNPCVisualLookType, InfoGivers::GetInfoVisualTypes());
        form.Number("CHARACTER_NUMBER", edited.indexNumber, 0, 9);
    }
};
const ScreenMaker<ItemInfoNPCUI> infoMaker{Screen::ItemInfoNPCUI};

class ItemQuestNPCUI : public CharacterSettings<IQuestNPC> {
    const Sprite* Card(GenericStorage& pictures) const override {
        return pictures.GetSpriteForCard(QuestNPCVisualType(edited.questNPCVisualLookType));
    }
    // A new character gives the first quests. A line that has left the table stays until another is chosen.
    void Read() override {
        questLines = QuestGivers::GetIDs();
        const auto known = std::ranges::find(questLines, edited.questLineType);
        questLine = edited.questLineType.empty() ? 0 : int(known - questLines.begin());
        if (!edited.questLineType.empty() && known == questLines.end()) questLines.push_back(edited.questLineType);
    }
    void Fill(Form& form) override {
        form.Choice("CHARACTER_QUESTS", questLine, questLines);
        form.Choice("CHARACTER_LOOK", edited.questNPCVisualLookType, NamesUpTo(QuestNPCVisualType::END_OF_THE_ENUM));
    }
    void Write(WorldItemBase& item) const override {
        CharacterSettings::Write(item);
        if (std::size_t(questLine) < questLines.size())
            dynamic_cast<IQuestNPC&>(item).questLineType = questLines[std::size_t(questLine)];
    }
    std::vector<std::string> questLines;
    int questLine = 0;
};
const ScreenMaker<ItemQuestNPCUI> questMaker{Screen::ItemQuestNPCUI};

class ItemVendorNPCUI : public CharacterSettings<IVendorNPC> {
public:
    void HardwareBackButtonPressed() override {
        Press([this] { Accept(); });
    }

private:
    const Sprite* Card(GenericStorage& pictures) const override {
        return pictures.GetSpriteForCard(VendorNPCVisualLookType(edited.vendorNPCVisualLookType));
    }
    void Read() override {
        for (int i = 0; i < int(std::size(offers)); i++)
            offers[i] = std::ranges::count(edited.vendorNPCCatalogs, i) > 0;
    }
    void Fill(Form& form) override {
        form.Choice("CHARACTER_LOOK", edited.vendorNPCVisualLookType, ConfigData::GetVendorNPCVisualTypesStringList());
        for (int i = 0; i < int(std::size(offers)); i++)
            form.Switch(std::string(NameOf(VendorNPCCatalog(i))), offers[i]);
    }
    void Write(WorldItemBase& item) const override {
        CharacterSettings::Write(item);
        auto& catalogs = dynamic_cast<IVendorNPC&>(item).vendorNPCCatalogs;
        catalogs.clear();
        for (int i = 0; i < int(std::size(offers)); i++)
            if (offers[i]) catalogs.push_back(i);
    }
    bool offers[std::size_t(VendorNPCCatalog::END_OF_THE_ENUM)] = {};
};
const ScreenMaker<ItemVendorNPCUI> vendorMaker{Screen::ItemVendorNPCUI};
}  // namespace
