// For designers: any cards in play, and what they make of a character's numbers.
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

    // Each as it is now, in colour when that isn't what is printed, and as it is printed.
    void ShowValues() {
        const auto at = [this](int owner, Kind kind) { return Card(cards[std::size_t(owner)][kind]); };
        const int mover = isOpponentsTurn ? 1 : 0;
        const CardsInPlay inPlay{
            mover, {at(0, Effect), at(1, Effect)}, at(mover, ThisAction), at(1 - mover, LastAction)};
        std::string text;
        for (int owner = 0; owner < 2; owner++) {
            const Card card = at(owner, Character);
            const CardElements printed = CardConfigData::GetCardElements(card),
                               now = CardConfigData::GetCardElements(card, owner, inPlay);
            text += owner == 0 ? "My character:" : "\nThe opponent's:";
            constexpr const char* names[] = {"fire", "air", "water", "earth"};
            for (std::size_t i = 0; i < now.size(); i++) {
                const std::string value = std::to_string(now[i]);
                text += fmt::format("  {} {} ({})", names[i],
                                    now[i] == printed[i] ? value : "<#ED74E8>" + value + "</color>", printed[i]);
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
