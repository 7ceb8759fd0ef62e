// For designers: shows how any cards in play change a character's numbers.
#include "base/EnumNames.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/widgets/Form.h"
#include "features/cards/Cards.h"
#include "model/data/CardConfigData.h"
#include "model/data/CardValues.h"

namespace {
class CardValuesForm : public Component {
public:
    void Start() override {
        form = BaseMenuUI::FindComponent<Form>(node, "Form");
        values = BaseMenuUI::FindComponent<Label>(node, "Values");
        form->Clear().Switch("", isOpponentsTurn).Says([] { return std::string("The opponent's turn"); });
        for (int owner = 0; owner < 2; owner++)
            for (int kind = 0; kind < int(std::size(kinds)); kind++) {
                int& card = cards[std::size_t(owner)][std::size_t(kind)];
                form->Number("", card, 0, int(Card::END_OF_ENUM) - 1).Says([owner, kind, &card] {
                    return fmt::format("{} {}: {}", owner == 0 ? "My" : "Opponent's", kinds[kind],
                                       card == 0 ? "none" : CardConfigData::GetCardConfig(Card(card)).cardName);
                });
            }
        form->Changed([this] { ShowValues(); });
        ShowValues();
    }

private:
    static constexpr const char* kinds[] = {"character", "effect", "last turn's action", "this turn's action"};
    enum Kind { Character, Effect, LastAction, ThisAction };
    static constexpr const char* elements[] = {"fire", "air", "water", "earth"};

    // For characters, the current numbers, coloured if they differ from the printed ones, and the printed ones; for
    // other cards, their rules and what these refer to.
    void ShowValues() {
        const auto at = [this](int owner, Kind kind) { return Card(cards[std::size_t(owner)][kind]); };
        const int mover = isOpponentsTurn ? 1 : 0;
        const CardsInPlay inPlay{
            mover, {at(0, Effect), at(1, Effect)}, at(mover, ThisAction), at(1 - mover, LastAction)};
        std::string text;
        for (int owner = 0; owner < 2; owner++) {
            const char* whose = owner == 0 ? "My" : "The opponent's";
            const Card character = at(owner, Character);
            const CardElements printed = CardConfigData::GetCardElements(character),
                               now = CardConfigData::GetCardElements(character, owner, inPlay);
            text += fmt::format("{} character: {}", whose,
                                NameOf(CardConfigData::GetCardConfig(character).cardCharacterSide));
            for (std::size_t i = 0; i < now.size(); i++) {
                const std::string value = std::to_string(now[i]);
                text += fmt::format("  {} {} ({})", elements[i],
                                    now[i] == printed[i] ? value : "<#ED74E8>" + value + "</color>", printed[i]);
            }
            text += "\n";
            for (const Kind kind : {Effect, LastAction, ThisAction}) {
                const CardConfig& card = CardConfigData::GetCardConfig(at(owner, kind));
                if (at(owner, kind) == Card::None) continue;
                text += fmt::format("{} {}: {}  X {} {} {}", whose, kinds[kind],
                                    kind == Effect ? NameOf(card.effectCardRules) : NameOf(card.actionCardRules),
                                    card.effectOrActionCardX1Value, card.effectOrActionCardX2Value,
                                    card.effectOrActionCardX3Value);
                const CardElements bonus = CardConfigData::GetCardElements(at(owner, kind));
                for (std::size_t i = 0; i < bonus.size() && kind == Effect; i++)
                    text += fmt::format("  {} {}", elements[i], bonus[i]);
                text += "\n";
            }
        }
        values->SetText(text);
    }

    Ref<Form> form;
    Ref<Label> values;
    bool isOpponentsTurn = false;
    std::array<std::array<int, 4>, 2> cards{};
};
const LayoutWord ENTRY{"card-values", [](Node& piece, const Words&) { piece.GetOrAddComponent<CardValuesForm>(); }};
}  // namespace

void CardRehearsal::ShowValues() { Layouts::Load("CardValues", ControllerHelper::rootUI->node); }
