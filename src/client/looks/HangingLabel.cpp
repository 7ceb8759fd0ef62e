#include "client/looks/HangingLabel.h"

#include <cmath>

#include "client/ui/framework/ScreenScale.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"

// The size of the font's pixels, in screen pixels.
static float Pixels() { return OverHeads::FontPixel(2 * ScreenScale::globalScaleFactor()); }

HangingLabel::HangingLabel(Hanging::Kind kind, bool hasTags) : hanging(kind) {
    text.SetStyle(
        {.size = letterSize, .outline = Color::black, .tags = hasTags, .wrap = false, .align = TextAlign::Center});
}

Vector2 HangingLabel::Head() const { return node->Position().XY() + (body ? body->LocalPosition().XY() : Vector2{}); }
float HangingLabel::RowsBelow() const { return float(rows) * letterSize * RichText::lineDistance - text.Box().y; }

void HangingLabel::LateUpdate() {
    const Camera* camera = Camera::Main();
    const bool hangs = visible && !text.Text().empty() && camera;
    hasRoom = std::exchange(isPlaced, hangs);
    if (!hangs) return;
    text.SetBox(text.PreferredSize());
    const Vector2 over = Head(), place = camera->SceneToScreen(over), size = text.Box() * Pixels();
    const Vector2 feet{over.x, node->Position().y - overFeet};  // the real ones, even of avatars in a back row
    const float underFeet = place.y - camera->SceneToScreen(feet).y;
    hanging.Place({place.x - size.x / 2, place.y + RowsBelow() * Pixels(), size.x, size.y}, underFeet + size.y);
}
void HangingLabel::OnDisable() { isPlaced = hasRoom = false; }

void HangingLabel::Draw(DrawList& list, const Camera&) {
    if (text.Text().empty() || !hasRoom) return;
    const float pixels = Pixels(), unit = pixels / list.pixelsPerUnit;
    const Vector2 place = Head() + Vector2{-text.Box().x / 2, RowsBelow()} * unit;
    const Vector2 pixel = list.ToPixels(place) + hanging.Shift();
    const Vector2 corner = list.FromPixels({std::round(pixel.x), std::round(pixel.y)});
    text.Draw(list, {unit, 0, 0, unit, corner.x, corner.y, 0}, {sortingLayer, sortingOrder, 0}, color);
}
