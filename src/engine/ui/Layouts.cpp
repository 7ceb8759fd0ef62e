#include "engine/ui/Layouts.h"

#include <algorithm>

#include "engine/ui/ScaledPiece.h"
#include "engine/ui/Widget.h"

namespace {
Rectangle& RectangleOf(Component& component) {
    Node* node = component.node;
    return *(node->rectangle = node->GetOrAddComponent<Rectangle>());
}
template <class T>
void Forget(Node* node, T* PieceParts::*part, const T* component) {
    if (node->rectangle && node->rectangle->*part == component) node->rectangle->*part = nullptr;
}
bool IsOn(const Component* component) { return component && component->IsEnabled(); }

float Aligned(LayoutAlign align, float room) {
    return align == LayoutAlign::Start ? 0 : align == LayoutAlign::Middle ? room / 2 : room;
}

Vector2 ScaleForNeighbours(const Rectangle& piece) {
    constexpr Vector2 unscaled{1, 1};
    const Vector2 scale = piece.node->LocalScale();
    return scale != unscaled && piece.GetComponent<ScaledPiece>() ? scale : unscaled;
}

// Puts a piece's upper left corner at a distance from that of its parent's box.
void PlaceFromTopLeft(Rectangle& piece, Vector2 distance) {
    const Rect outer = piece.node->Parent()->rectangle->Box(), own = piece.Box();
    const Vector2 scale = ScaleForNeighbours(piece);
    piece.node->SetLocalPosition({outer.x + distance.x - own.x * scale.x,
                                  outer.Top() - distance.y - own.Top() * scale.y, piece.node->LocalPosition().z});
}
}  // namespace

void Layout::Awake() { RectangleOf(*this).layout = this; }
void Layout::OnDestroy() { Forget<Layout>(node, &PieceParts::layout, this); }
void LayoutPiece::Awake() { RectangleOf(*this).wishes = this; }
void LayoutPiece::OnDestroy() { Forget<LayoutPiece>(node, &PieceParts::wishes, this); }
void SizeFitter::Awake() { RectangleOf(*this).fitter = this; }
void SizeFitter::OnDestroy() { Forget<SizeFitter>(node, &PieceParts::fitter, this); }

Vector2 PreferredSize(const Rectangle& rectangle, float width) {
    Vector2 size = rectangle.Size();
    if (IsOn(rectangle.layout))
        size = rectangle.layout->PreferredSize(width);
    else if (IsOn(rectangle.widget))
        size = rectangle.widget->PreferredSize(width);
    if (IsOn(rectangle.wishes) && rectangle.wishes->width > 0) size.x = rectangle.wishes->width;
    if (IsOn(rectangle.wishes) && rectangle.wishes->height > 0) size.y = rectangle.wishes->height;
    return size;
}

void SizeFitter::Fit() const {
    Rectangle& rectangle = *node->rectangle;
    const Vector2 preferred = ::PreferredSize(rectangle, horizontal ? 0 : rectangle.Width());
    rectangle.SetSize({horizontal ? preferred.x : rectangle.Width(), vertical ? preferred.y : rectangle.Height()});
}

// It doesn't matter whether the rectangle itself is active, as screens are filled while they are hidden.
void ForceLayout(Rectangle* rectangle) {
    if (!rectangle) return;
    if (IsOn(rectangle->fitter)) rectangle->fitter->Fit();
    if (IsOn(rectangle->layout)) rectangle->layout->Place();
    const auto& children = rectangle->node->Children();
    for (std::size_t i = 0; i < children.size(); i++)
        if (children[i]->IsActiveSelf()) ForceLayout(children[i]->rectangle);
}

// The children that take part. The list is reused, so that layouts allocate nothing in a normal frame.
const std::vector<Rectangle*>& Layout::Pieces() const {
    pieces.clear();
    for (const auto& child : node->Children()) {
        Rectangle* piece = child->rectangle;
        if (!piece || !child->IsActiveSelf() || (IsOn(piece->wishes) && piece->wishes->ignored)) continue;
        if (IsOn(piece->fitter)) piece->fitter->Fit();
        pieces.push_back(piece);
    }
    return pieces;
}

// --- Grid

GridLayout::Shape GridLayout::ShapeFor(int count, float width) const {
    if (rows > 0) return {std::max(1, (count + rows - 1) / rows), rows};
    int across = columns;
    if (across <= 0) {
        const float room = width - padding.left - padding.right + spacing.x, step = cellSize.x + spacing.x;
        across = step > 0 ? std::max(1, int(std::min(room / step + 0.001f, 1000.0f))) : 1;
    }
    return {across, std::max(1, (count + across - 1) / across)};
}

Vector2 GridLayout::PreferredSize(float width) const {
    const int count = int(Pieces().size());
    const Shape shape = ShapeFor(count, width > 0 ? width : node->rectangle->Width());
    const Vector2 step = cellSize + spacing;
    return {float(shape.columns) * step.x - spacing.x + padding.left + padding.right,
            count == 0 ? padding.top + padding.bottom
                       : float(shape.rows) * step.y - spacing.y + padding.top + padding.bottom};
}

void GridLayout::Place() {
    const auto& all = Pieces();
    const Vector2 size = node->rectangle->Size(), step = cellSize + spacing;
    const Shape shape = ShapeFor(int(all.size()), size.x);
    const int usedColumns = std::min(shape.columns, int(all.size()));
    const Vector2 room{size.x - padding.left - padding.right - (float(usedColumns) * step.x - spacing.x),
                       size.y - padding.top - padding.bottom - (float(shape.rows) * step.y - spacing.y)};
    const Vector2 start{padding.left + Aligned(alignX, room.x), padding.top + Aligned(alignY, room.y)};
    for (int i = 0; i < int(all.size()); i++) {
        const int column = rows > 0 ? i / shape.rows : i % shape.columns;
        const int row = rows > 0 ? i % shape.rows : i / shape.columns;
        all[std::size_t(i)]->SetSize(cellSize);
        PlaceFromTopLeft(*all[std::size_t(i)], start + Vector2{float(column) * step.x, float(row) * step.y});
    }
}

// --- Rows and columns

Vector2 LineLayout::PreferredSize(float width) const {
    const float inner = width > 0 ? width - padding.left - padding.right : 0;
    float along = 0, across = 0;
    int count = 0;
    for (const Rectangle* piece : Pieces()) {
        const Vector2 wanted = SizeOf(*piece, vertical ? inner : 0) * ScaleForNeighbours(*piece);
        along += vertical ? wanted.y : wanted.x;
        across = std::max(across, vertical ? wanted.x : wanted.y);
        count++;
    }
    if (count > 1) along += float(count - 1) * (vertical ? spacing.y : spacing.x);
    const Vector2 size = vertical ? Vector2{across, along} : Vector2{along, across};
    return {size.x + padding.left + padding.right, size.y + padding.top + padding.bottom};
}

Vector2 LineLayout::SizeOf(const Rectangle& piece, float width) const {
    if (!fitWidth && !fitHeight) return piece.Size();
    const float given = fitWidth || (vertical && spreadWidth && width > 0) ? width : piece.Width();
    const Vector2 preferred = ::PreferredSize(piece, given);
    return {fitWidth ? preferred.x : piece.Width(), fitHeight ? preferred.y : piece.Height()};
}

void LineLayout::Place() {
    const std::vector<Rectangle*>& all = Pieces();
    if (all.empty()) return;
    const Vector2 inner{node->rectangle->Width() - padding.left - padding.right,
                        node->rectangle->Height() - padding.top - padding.bottom};
    const bool fillsAcross = vertical ? spreadWidth : spreadHeight, spreads = vertical ? spreadHeight : spreadWidth;

    float along = float(all.size() - 1) * (vertical ? spacing.y : spacing.x);
    for (Rectangle* piece : all) {
        if (vertical && fillsAcross) piece->SetWidth(inner.x);  // first, as the height of a text depends on it
        Vector2 size = SizeOf(*piece, vertical ? inner.x : 0);
        if (fillsAcross) (vertical ? size.x : size.y) = vertical ? inner.x : inner.y;
        piece->SetSize(size);
        const Vector2 taken = size * ScaleForNeighbours(*piece);
        along += vertical ? taken.y : taken.x;
    }
    const float room = (vertical ? inner.y : inner.x) - along, share = spreads ? room / float(all.size()) : 0;

    float at = spreads ? 0 : Aligned(vertical ? alignY : alignX, room);
    for (std::size_t i = 0; i < all.size(); i++) {
        Rectangle& piece = *all[reversed ? all.size() - 1 - i : i];
        if (share != 0)
            piece.SetSize({piece.Width() + (vertical ? 0 : share), piece.Height() + (vertical ? share : 0)});
        const Vector2 size = piece.Size() * ScaleForNeighbours(piece);
        const float side = vertical ? Aligned(alignX, inner.x - size.x) : Aligned(alignY, inner.y - size.y);
        const Vector2 start{padding.left, padding.top};
        PlaceFromTopLeft(piece, start + (vertical ? Vector2{side, at} : Vector2{at, side}));
        at += vertical ? size.y + spacing.y : size.x + spacing.x;
    }
}
