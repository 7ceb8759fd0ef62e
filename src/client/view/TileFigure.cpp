#include "client/view/TileFigure.h"

#include "client/session/ControllerHelper.h"
#include "client/view/TileView.h"

namespace {
std::unordered_map<BlockType, TileFigures::Make>& FigureMakers() {
    static std::unordered_map<BlockType, TileFigures::Make> makers;
    return makers;
}
}  // namespace

void TileFigures::Register(std::initializer_list<BlockType> kinds, Make make) {
    for (const BlockType kind : kinds) FigureMakers()[kind] = make;
}

bool TileFigures::IsFigure(BlockType kind) { return FigureMakers().contains(kind); }

void TileFigures::Show(Vector2i mapPoint, BlockType kind) {
    FigureMakers().at(kind)(*ControllerHelper::tileView->Attachment(mapPoint))->mapPoint = mapPoint;
}

Node* TileFigures::Find(Vector2i mapPoint) {
    return ControllerHelper::tileView ? ControllerHelper::tileView->FindAttachment(mapPoint) : nullptr;
}
