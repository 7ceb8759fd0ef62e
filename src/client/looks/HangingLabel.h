// A name over somebody's head. Its size on the screen is the same at every zoom, and it makes room for other things
// over heads (see OverHeads.h).
#pragma once
#include "client/ui/framework/OverHeads.h"
#include "engine/text/TextLabel.h"

class HangingLabel : public TextLabel {
public:
    static constexpr float letterSize = 16;

    Ref<Node> body;      // may be drawn beside its real position, and the name with it
    float overFeet = 0;  // in the scene; a name can also be placed under the feet
    int rows = 1;        // to keep free, so that the first row doesn't move when others are added

    void LateUpdate() override;
    void OnDisable() override;
    void Draw(DrawList& list, const Camera& camera) override;

protected:
    HangingLabel(Hanging::Kind kind, bool hasTags);

private:
    Vector2 Head() const;
    float RowsBelow() const;
    Hanging hanging;
    bool isPlaced = false, hasRoom = false;  // other labels make room in the frame after it is placed
};

struct PlayersName : HangingLabel {
    PlayersName() : HangingLabel(Hanging::Kind::Name, true) { rows = 2; }
};
struct CompanionsName : HangingLabel {
    CompanionsName() : HangingLabel(Hanging::Kind::CompanionsName, false) {}
};
