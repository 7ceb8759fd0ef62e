// Placed items that show texts written by players.
#pragma once
#include "model/config/AvatarStates.h"
#include "model/items/WorldItemBase.h"

struct ISign : WorldItemBase {
    std::string text;  // a localised sign holds the key of its text

protected:
    void Fields(BSONFields& fields) override { fields("text", text); }
};

// Shows one of two texts: the first while its animation is on.
struct ISignSwitchableText : WorldItemBase {
    bool canEveryoneUse = true;
    std::string textA, textB;

    const std::string& GetText() const { return isAnimationOn ? textA : textB; }

protected:
    void Fields(BSONFields& fields) override {
        fields("canEveryoneUse", canEveryoneUse)("textA", textA)("textB", textB);
    }
};

// Says one of several texts to players who come near.
struct IRandomSign : WorldItemBase {
    std::vector<std::string> text;  // empty ones are free to be set
    std::int32_t maxMessages = 5;

    void SetText(const std::string& newText, int index);
    std::string GetText(int index) const;
    std::string GetRandomText() const;

protected:
    void Fields(BSONFields& fields) override { fields("text", text)("maxMessages", maxMessages); }
};

struct TutorialBotData : ISign {
    std::int32_t bodyAnimation = 0, faceAnimation = 0;
    bool playFaceAnimation = false;
    // Has the same key as the base class's blockDirection, which then holds a number of this kind, too.
    PlayerDirection direction = PlayerDirection::Right;
    std::string deltaKey;
    std::int32_t customData = -1;

protected:
    void Fields(BSONFields& fields) override {
        ISign::Fields(fields);
        fields("bodyAnimation", bodyAnimation)("playFaceAnimation", playFaceAnimation)("faceAnimation", faceAnimation);
        fields("direction", direction)("deltaKey", deltaKey)("customData", customData);
    }
};
