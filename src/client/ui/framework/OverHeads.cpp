#include "client/ui/framework/OverHeads.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/ScreenScale.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"

namespace {
constexpr float gap = 3;    // between two of them, in pixels
constexpr float hold = 10;  // an item that has moved aside returns only when there is this much more room
constexpr float softSeconds = 0.15f;
constexpr int mostRows = 6;  // how far a name may move from its head, in heights of a name

// Never destroyed, so that it outlives everything that hangs, even in statics.
std::vector<Hanging*>& All() {
    static auto& all = *new std::vector<Hanging*>;
    return all;
}
std::uint32_t newest = 0;

Rect Moved(Rect box, Vector2 by) { return {box.x + by.x, box.y + by.y, box.width, box.height}; }
Rect Grown(Rect box, float by) { return {box.x - by, box.y - by, box.width + 2 * by, box.height + 2 * by}; }

class Room {
public:
    explicit Room(const OverHeads::Screen& screen) : screen(screen) { taken.clear(); }

    void Take(const Rect& box) { taken.push_back(box); }

    // Moves the box between the display's columns, which differ in width at each height.
    static Rect Between(const OverHeads::Screen& screen, Rect box) {
        const float middle = screen.free.Center().x;
        float left = screen.free.x, right = screen.free.Right();
        for (const Rect& piece : screen.atSides) {
            if (piece.y >= box.Top() || piece.Top() <= box.y) continue;
            if (piece.Center().x < middle)
                left = std::max(left, piece.Right());
            else
                right = std::min(right, piece.x);
        }
        box.x = std::max(left, std::min(box.x, right - box.width));
        return box;
    }

    Rect Between(const Rect& box) const { return Between(screen, box); }

    // The next free place straight above, or below. The box's own place counts as free only with `around` pixels of
    // room on all sides. Nothing if the screen ends first.
    std::optional<Rect> Next(Rect box, bool up, float around) const {
        constexpr float touching = 0.5f;
        const Rect& free = screen.free;
        box.y = std::max(free.y, std::min(box.y, free.Top() - box.height));
        for (std::size_t tries = 0; tries <= taken.size(); tries++) {
            box = Between(box);
            if (box.Top() > free.Top() || box.y < free.y) return std::nullopt;
            const Rect needed = Grown(box, (tries == 0 ? around : gap) - touching);
            const auto blocker = std::ranges::find_if(taken, [&](const Rect& t) { return t.Overlaps(needed); });
            if (blocker == taken.end()) return box;
            box.y = up ? blocker->Top() + gap : blocker->y - gap - box.height;
        }
        return std::nullopt;
    }

    // The nearest place beside the others, for when there is no room above.
    std::optional<Rect> Beside(const Rect& box) const {
        std::optional<Rect> best;
        const auto consider = [&](float x) {
            if (best && std::abs(best->x - box.x) <= std::abs(x - box.x)) return;
            const auto found = Next({x, box.y, box.width, box.height}, true, gap);
            if (found && found->x == x) best = found;
        };
        for (const Rect& other : taken) {
            consider(other.Right() + gap);
            consider(other.x - gap - box.width);
        }
        return best;
    }

private:
    const OverHeads::Screen& screen;
    static inline std::vector<Rect> taken;  // static to reuse its memory
};

// Near the top of the screen an item is pushed down onto its head. A third of its height is fine, which only shortens
// the tail of a bubble.
bool CoversHead(const Rect& place, const Rect& alone) { return place.y < alone.y - alone.height / 3; }

Rect PlaceOfName(const Room& room, const Rect& alone, float underFeet, float around) {
    const float farthest = mostRows * alone.height;
    const auto above = room.Next(alone, true, around);
    if (above && above->y - alone.y <= farthest && !CoversHead(*above, alone)) return *above;
    const auto below = room.Next(Moved(alone, {0, -underFeet}), false, gap);
    if (below && alone.y - underFeet - below->y <= farthest) return *below;
    return room.Between(alone);  // in a crowd
}
Rect PlaceOfWords(const Room& room, const Rect& alone, float underFeet, float around) {
    const auto above = room.Next(alone, true, around);
    if (underFeet > 0 && above && CoversHead(*above, alone))
        if (const auto below = room.Next(Moved(alone, {0, -underFeet}), false, gap)) return *below;
    if (above) return *above;
    if (const auto beside = room.Beside(alone)) return *beside;
    return room.Next(alone, false, gap).value_or(room.Between(alone));
}
}  // namespace

Hanging::Hanging(Kind kind) : kind(kind) {
    All().push_back(this);
    Renew();
}
Hanging::~Hanging() { std::erase(All(), this); }
void Hanging::Renew() { age = ++newest; }

void Hanging::Place(const Rect& box, float under) {
    alone = box;
    underFeet = under;
    isPlaced = true;
}

void Hanging::GoTowards(Vector2 place, float seconds) {
    constexpr float jump = 6;  // shorter moves come from walking, and are followed at once
    if (!hasPlace)
        secondsLeft = 0;
    else if (Distance(place, target) > jump)
        secondsLeft = softSeconds;
    hasPlace = true;
    target = place;
    shift = Lerp(shift, target, secondsLeft > seconds ? seconds / secondsLeft : 1);
    secondsLeft = std::max(0.0f, secondsLeft - seconds);
}

void OverHeads::Arrange(const Screen& screen, float seconds) {
    static std::vector<Hanging*> shown;
    shown.clear();
    for (Hanging* each : All()) {
        const float speaker = each->alone.Center().x;
        each->isInSight =
            speaker >= screen.free.x && speaker <= screen.free.Right() && each->alone.Top() > screen.free.y;
        if (std::exchange(each->isPlaced, false) && each->isInSight)
            shown.push_back(each);
        else
            each->hasPlace = false, each->shift = each->target = {};
    }
    std::ranges::sort(shown, [](const Hanging* a, const Hanging* b) {
        return a->kind != b->kind ? a->kind < b->kind : a->age > b->age;
    });

    Room room(screen);
    if (screen.belt.height > 0) room.Take(screen.belt);
    for (Hanging* each : shown) {
        const Rect& alone = each->alone;
        const float around = each->target == Vector2{} ? gap : gap + hold;
        Rect place = alone;
        if (each->kind >= Hanging::Kind::Name)
            place = PlaceOfName(room, alone, each->underFeet, around);
        else if (each->kind != Hanging::Kind::Fixed)
            place = PlaceOfWords(room, alone, each->underFeet, around);
        room.Take(place);
        each->GoTowards({place.x - alone.x, place.y - alone.y}, seconds);
    }
}

// --- In a world

namespace {
OverHeads::Screen screen;

class Arranger : public Component {
    void LateUpdate() override {
        const GameplayUI* display = ControllerHelper::gameplayUI;
        if (!display) return;
        constexpr float topItems = 100, tallestBelt = 0.4f;
        const Vector2 size = Window::Size();
        const float notch = DisplayMetricsUtil::NotchWidth();
        screen.free = {notch, 0, size.x - 2 * notch, size.y - topItems * ScreenScale::globalScaleFactor()};
        screen.atSides.clear();
        for (const Ref<Rectangle>& column : {display->leftRectTransform, display->rightRectTransform,
                                             display->moveRectTransform, display->actionRectTransform})
            for (const auto& piece : column->node->Children()) AddPieces(*piece);
        const Rect handle = display->drawInventoryButton->rectangle->OnScreen();
        const bool isOpen = handle.Top() > size.y * tallestBelt;  // then it covers whatever hangs behind it
        screen.belt = {handle.x, 0, handle.width, isOpen ? 0 : handle.Top()};
        OverHeads::Arrange(screen, Clock::unscaledDeltaTime);
    }
    // Adds a button with everything attached to it. Pieces that clip are left out: notices slide out of them, and soon
    // disappear.
    void AddPieces(const Node& piece) {
        if (!piece.IsActive() || !piece.rectangle || piece.rectangle->clips) return;
        screen.atSides.push_back(piece.rectangle->OnScreen());
        for (const auto& part : piece.Children()) AddPieces(*part);
    }
};
const WorldScreensListener ENTRY{
    [] { CreatePiece("OverHeads", RootUI::GetParentForMenus())->AddComponent<Arranger>(); }, nullptr};
}  // namespace

float OverHeads::FontPixel(float wanted) {
    constexpr float inch = 25.4f, capital = 10;  // in millimetres, and in the font's pixels
    const float readable = ScreenScale::dpi() / inch / capital;
    return std::max({1.0f, std::round(wanted), std::ceil(readable * 2) / 2});
}

Rect OverHeads::ClearOfDisplay(Rect box) {
    if (!ControllerHelper::gameplayUI) return box;
    box.y = std::min(box.y, screen.free.Top() - box.height);
    return Room::Between(screen, box);
}
