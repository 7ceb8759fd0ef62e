// Placed items that show a text which players write.
#pragma once
#include "world/items/WorldItemBase.h"

// Lets callers read and set a text without knowing the record's class: As<ISign>(item) finds it by
// dynamic_cast and gives null for an item that doesn't implement it.
struct ISign {
    virtual ~ISign() = default;
    virtual std::string GetText() const = 0;
    virtual void SetText(const std::string& text) = 0;
};

class SignData : public WorldItemBase, public ISign {
public:
    std::string signText;

    std::string GetText() const override { return signText; }
    void SetText(const std::string& text) override { signText = text; }

protected:
    void WriteOwnData(BSONObject& document) const override { document.Set("text", signText); }
    void ReadOwnData(const BSONObject& document) override { ReadInto(signText, document, "text"); }
};
