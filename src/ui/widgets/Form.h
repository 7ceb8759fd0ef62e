// Settings as rows of the same looks: a name, and a switch, a number, a text or pictures to pick from. Each row shows
// its value and changes it, so the values have to outlive the rows. In a layout: `use Form`.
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
struct Sprite;

class Form : public Component {
public:
    Form& Clear();  // no rows; the next showing fills it anew
    Form& Switch(const std::string& key, bool& value);
    Form& Number(const std::string& key, int& value, int least, int most);
    Form& Line(const std::string& key, std::string& value, int mostLetters);  // of text
    Form& Choice(const std::string& key, int& value, std::vector<std::string> names);
    Form& Pick(const std::string& key, int& value, const std::vector<const Sprite*>& pictures);
    template <class E>
    requires std::is_enum_v<E> Form& Pick(const std::string& key, E& value,
                                          std::vector<std::pair<E, const Sprite*>> pictures) {
        return PickAny(
            key, int(value), [&value](int picked) { value = E(picked); }, Plain(pictures));
    }
    Form& When(std::function<bool()> isUsable);    // the last row is dim otherwise
    Form& Changed(std::function<void()> changed);  // after any row's change

    void Update() override;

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
        std::function<bool()> isUsable;
    };
    struct Stepper {  // a button that goes on stepping while it is held
        Ref<Button> button;
        std::function<void(int by)> step;
        float heldFor = 0, next = 0;
    };
    void AddStepper(Button* button, std::function<void(int by)> step);
    Node& Add(const char* kind, const std::string& key);  // its part "Value"
    void Tell() const;

    std::vector<Row> rows;
    std::vector<Stepper> steppers;
    std::function<void()> changed;
};
