// A name over somebody's head. It is as large on the screen from near and from far, and makes room for what else hangs
// there: OverHeads.h.
#pragma once
#include "client/ui/framework/OverHeads.h"
#include "engine/text/TextLabel.h"

class HangingLabel : public TextLabel {
public:
    static constexpr float letterSize = 16;

    Ref<Node> body;      // which may stand aside from its place, with its name
    float overFeet = 0;  // in the scene; under them is the other place for a name
    int rows = 1;        // for which there is room: the first one keeps its place when others come

    void LateUpdate() override;
    void Draw(DrawList& list, const Camera& camera) override;

protected:
    HangingLabel(Hanging::Kind kind, bool hasTags);

private:
    Vector2 Head() const;
    float RowsBelow() const;
    Hanging hanging;
};

struct PlayersName : HangingLabel {
    PlayersName() : HangingLabel(Hanging::Kind::Name, true) { rows = 2; }
};
struct CompanionsName : HangingLabel {
    CompanionsName() : HangingLabel(Hanging::Kind::CompanionsName, false) {}
};
