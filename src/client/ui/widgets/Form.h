// Settings as rows that look alike: a name, and a switch, a number, a text or pictures to pick from. Each row shows its
// value and changes it, so the values have to outlive the rows. After a change, all rows are updated. In a layout:
// `use Form`; with `likes 0 700` it is as high as its rows, up to that.
//     form.Clear()
//         .Switch("VIP_ONLY", edit.isVip)
//         .Number("LEVEL", edit.level, 1, 350).When([this] { return !edit.isVip; })
//         .Pick("DIRECTION", edit.direction, pictures);
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"

class Button;
class InputField;
class Label;
struct Sprite;
enum class TextUse : std::uint8_t;

class Form : public Component {
public:
    Form& Clear();  // removes all rows, to fill it again
    // With `onWhen` false the switch shows the opposite of the value, such as "open" for `isLocked`.
    Form& Switch(const std::string& key, bool& value, bool onWhen = true);
    // `zero` is shown instead of 0, such as "No limit".
    Form& Number(const std::string& key, int& value, int least, int most, const std::string& zero = "");
    Form& Line(const std::string& key, std::string& value, int mostLetters);  // of text
    // The same for texts that others will read, which are cleaned when typing ends. `Message` has several lines, and a
    // placeholder that says what to write.
    Form& Line(const std::string& key, std::string& value, int mostLetters, TextUse use);
    // For passwords, which are masked. The placeholder can state the requirements.
    Form& Secret(const std::string& key, std::string& value, int mostLetters, const std::string& placeholder = "");
    Form& Slide(const std::string& key, int& value, int least, int most);
    Form& Message(std::string& value, int mostLetters, TextUse use, const std::string& placeholder);
    Form& Choice(const std::string& key, int& value, std::vector<std::string> names);
    Form& Tabs(const std::vector<std::string>& names, int& value);
    Form& Note(const std::string& text);
    Form& Press(const std::string& key, const std::string& button, std::function<void()> pressed,
                const Sprite* look = nullptr);  // the usual one
    template <class E>
    requires std::is_enum_v<E> Form& Pick(const std::string& key, E& value,
                                          std::vector<std::pair<E, const Sprite*>> pictures) {
        return PickAny(
            key, int(value), [&value](int picked) { value = E(picked); }, Plain(pictures));
    }

    // --- About the last row
    Form& Says(std::function<std::string()> name);                  // instead of its key's text
    Form& Shows(const Sprite* picture);                             // before its name
    Form& When(std::function<bool()> isUsable);                     // it is dim otherwise
    Form& Unless(std::function<bool(const Node& part)> isRefused);  // asked before a switch turns
    Form& Check(std::function<std::string()> complaint);  // in red instead of its name; if empty, that is green

    Form& Changed(std::function<void()> changed);       // after any row's change
    Form& Typed(std::function<void()> typed);           // after each letter in a line
    Form& Confirmed(std::function<void()> confirmed);   // the enter key, once no empty field follows
    void BeginTyping(std::string_view key = {}) const;  // in this row's field; without one, in the first
    bool IsValid(std::string_view key = {}) const;      // no row complains, or not this one
    void ShowAgain();                                   // when something else has changed the values

    void Update() override;
    void LateUpdate() override;

private:
    using Pictures = std::vector<std::pair<int, const Sprite*>>;
    template <class E>
    static Pictures Plain(const std::vector<std::pair<E, const Sprite*>>& pictures) {
        Pictures plain;
        for (const auto& [value, picture] : pictures) plain.emplace_back(int(value), picture);
        return plain;
    }
    Form& PickAny(const std::string& key, int value, std::function<void(int)> picked, const Pictures& pictures);

    struct Row {
        Ref<Node> node;
        Ref<Label> name;
        std::string text;
        std::function<bool()> isUsable;
        std::function<bool(const Node&)> isRefused;
        std::function<std::string()> says, complaint;
        std::function<void()> show;
    };
    struct Stepper {  // a button that goes on stepping while it is held
        Ref<Button> button;
        std::function<void(int by)> step;
        float heldFor = 0, next = 0;
    };
    void AddStepper(Button* button, std::function<void(int by)> step);
    Node& Add(const char* kind, const std::string& key);  // returns the row's part "Value"
    void ShowName(const Row& row) const;
    void ShowCleaned(InputField* field, std::string& value, int mostLetters, TextUse use);
    void Tell();
    std::vector<InputField*> Fields() const;
    void GoToNextField() const;
    void Submit(const InputField* field) const;

    std::vector<Row> rows;
    std::vector<Stepper> steppers;
    std::function<void()> changed, typed, confirmed;
    float mostHeight = 0;
    bool hasNewRows = false;
};
