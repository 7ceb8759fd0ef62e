#include "client/view/TileView.h"

#include <numbers>

#include "base/Turn.h"
#include "client/session/ControllerFinder.h"
#include "client/view/Ground.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/world/PositionConversions.h"

namespace {
const ControllerFinder ENTRY{"TileView", ControllerHelper::tileView};

constexpr Vector2 wholeTile{tileSize, tileSize}, corner{-tileSize / 2, -tileSize / 2};

constexpr bool BelongsToBlock(TilePart part) { return part >= TilePart::Block && part <= TilePart::ShadowCorner; }

constexpr TilePart OwnerOf(TilePart part) {
    return BelongsToBlock(part) ? TilePart::Block : part == TilePart::WaterFall ? TilePart::Water : part;
}

// The offset of the tile whose block may hide this part: shadows fall on the neighbours' walls.
std::optional<Vector2i> LiesBehind(TilePart part) {
    switch (part) {
        case TilePart::Background:
        case TilePart::ShadowCenter: return Vector2i{0, 0};
        case TilePart::ShadowRight: return Vector2i{1, 0};
        case TilePart::ShadowBottom: return Vector2i{0, -1};
        case TilePart::ShadowCorner: return Vector2i{1, -1};
        default: return std::nullopt;
    }
}

// All frames are shown while the surface moves by its own size, so all falls of one liquid are in step.
const Sprite* FrameAt(const TilePicture& picture) {
    const int frame = picture.flow ? int(picture.flow->offset.y * float(picture.frames.size())) : 0;
    return picture.frames[std::size_t(std::clamp(frame, 0, int(picture.frames.size()) - 1))];
}

// The picture with cracks where it is solid; made once for each stage.
const Sprite* Cracked(const Sprite* sprite, int stage) {
    static std::map<std::pair<const Sprite*, int>, const Sprite*> made;
    const auto [found, isNew] = made.try_emplace({sprite, stage}, sprite);
    const Sprite* cracks = isNew ? Sprites::Find("effects/crack" + std::to_string(stage)) : nullptr;
    if (!cracks) return found->second;
    Picture picture = Sprites::PictureOf(*sprite);
    const Picture over = Sprites::PictureOf(*cracks);
    const int left = (over.width - picture.width) / 2, top = (over.height - picture.height) / 2;
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++) {
            if (x + left < 0 || x + left >= over.width || y + top < 0 || y + top >= over.height) continue;
            const std::uint8_t* crack = over.Pixel(x + left, y + top);
            std::uint8_t* pixel = picture.Pixel(x, y);
            for (int i = 0; i < 3; i++)
                pixel[i] = std::uint8_t((pixel[i] * (255 - crack[3]) + crack[i] * crack[3]) / 255);
        }
    if (const Sprite* finished = Sprites::Add("", picture, sprite->pivot, sprite->pixelsPerUnit))
        found->second = finished;
    return found->second;
}
}  // namespace

void TileView::Resize(int newWidth, int newHeight) {
    for (const auto& [index, attachment] : attachments)
        if (attachment) DestroyNow(attachment);
    attachments.clear();
    for (auto& each : marks) each.clear();
    width = std::max(0, newWidth);
    height = std::max(0, newHeight);
    seenFrom = {};
    seenTo = {width, height};
    for (auto& each : parts) each.assign(std::size_t(width) * std::size_t(height), {});
    if (Ground* ground = node->GetComponent<Ground>()) ground->Resize(width, height);
}

int TileView::Index(Vector2i tile) const {
    return tile.x < 0 || tile.y < 0 || tile.x >= width || tile.y >= height ? -1 : tile.y * width + tile.x;
}

TilePicture& TileView::At(TilePart part, Vector2i tile) {
    const int index = Index(tile);
    if (index < 0) return nowhere = {};
    return parts[std::size_t(part)][std::size_t(index)];
}

void TileView::Set(TilePart part, Vector2i tile, const TilePicture& picture) {
    At(part, tile) = picture;
    if (!picture.sprite) marks[std::size_t(part)].erase(Index(tile));
    if (Ground* ground = node->GetComponent<Ground>()) ground->SetTile(part, tile, picture);
}

void TileView::ClearBlock(Vector2i tile) {
    for (int part = int(TilePart::Block); part <= int(TilePart::ShadowCorner); part++) Clear(TilePart(part), tile);
    const auto attachment = attachments.find(Index(tile));
    if (attachment == attachments.end()) return;
    if (attachment->second) DestroyNow(attachment->second);
    attachments.erase(attachment);
}

Node* TileView::Attachment(Vector2i tile) {
    if (Node* found = FindAttachment(tile)) return found;
    Node* made = Node::Create(tile.ToString(), node);
    made->SetPosition({tileSize * float(tile.x), tileSize * float(tile.y)});
    attachments[Index(tile)] = made;
    return made;
}

Node* TileView::FindAttachment(Vector2i tile) const {
    const auto found = attachments.find(Index(tile));
    return found == attachments.end() ? nullptr : found->second.Get();
}

void TileView::SetCracks(TilePart part, Vector2i tile, int stage) {
    if (Index(tile) >= 0) marks[std::size_t(part)][Index(tile)].stage = std::clamp(stage, -1, 3);
}

bool TileView::IsCracked(TilePart part, Vector2i tile) const { return MarkOf(part, Index(tile)).stage >= 0; }

TileView::Mark TileView::MarkOf(TilePart part, int index) const {
    const auto& ofPart = marks[std::size_t(OwnerOf(part))];
    const auto found = ofPart.empty() ? ofPart.end() : ofPart.find(index);
    return found == ofPart.end() ? Mark() : found->second;
}

void TileView::Swell(TilePart part, Vector2i tile, float scale, float seconds) {
    if (Index(tile) < 0) return;
    Mark& mark = marks[std::size_t(part)][Index(tile)];
    mark.scale = scale;
    mark.secondsLeft = seconds;
}

void TileView::Update() {
    constexpr float floatSpeed = 0.4f, floatHeight = 0.02f;
    floatPhase = std::fmod(floatPhase + Clock::deltaTime * floatSpeed, 1.0f);
    lift = floatHeight * std::sin(2 * std::numbers::pi_v<float> * floatPhase);
    for (auto& ofPart : marks)
        for (auto entry = ofPart.begin(); entry != ofPart.end();) {
            Mark& mark = entry->second;
            mark.secondsLeft -= Clock::deltaTime;
            if (mark.secondsLeft <= 0) mark.scale = 1;
            entry = mark.scale == 1 && mark.stage < 0 ? ofPart.erase(entry) : std::next(entry);
        }
}

// An opaque block as large as its tile covers the wall behind it and the shadow between them.
bool TileView::HidesWhatLiesBehind(Vector2i tile) const {
    const int index = Index(tile);
    if (index < 0) return false;
    const TilePicture& block = parts[std::size_t(TilePart::Block)][std::size_t(index)];
    return block.sprite && block.sprite->isOpaque && block.visible && !block.floats && block.color.a >= 1 &&
           block.offset == corner && block.scale == Vector2{1, 1} && block.sprite->SizeInUnits() == wholeTile;
}

void TileView::Draw(DrawList& list, const Camera& camera) {
    // Pictures may extend beyond their tile by up to two others.
    constexpr float reach = 2.5f;
    const Rect visible = camera.Visible();
    seenFrom = {std::max(0, int(visible.x / tileSize - reach)), std::max(0, int(visible.y / tileSize - reach))};
    seenTo = {std::min(width, int(visible.Right() / tileSize + reach) + 1),
              std::min(height, int(visible.Top() / tileSize + reach) + 1)};
    for (std::size_t part = 0; part < parts.size(); part++) {
        const std::optional<Vector2i> behind = LiesBehind(TilePart(part));
        for (int y = seenFrom.y; y < seenTo.y; y++)
            for (int x = seenFrom.x; x < seenTo.x; x++) {
                const int index = y * width + x;
                const TilePicture& picture = parts[part][std::size_t(index)];
                if (!picture.sprite || !picture.visible || (behind && HidesWhatLiesBehind(Vector2i{x, y} + *behind)))
                    continue;
                DrawPicture(list, TilePart(part), index, {tileSize * float(x), tileSize * float(y)}, picture);
            }
    }
}

void TileView::DrawPicture(DrawList& list, TilePart part, int index, Vector2 centre, const TilePicture& picture) const {
    const Sprite* sprite = picture.frames.empty() ? picture.sprite : FrameAt(picture);
    const Mark mark = MarkOf(part, index);
    const float swell = mark.scale;
    const bool isCracked = mark.stage >= 0;
    if (isCracked && (part == TilePart::Effect || part == TilePart::Light || part == TilePart::WaterFall)) return;
    if (isCracked && part == OwnerOf(part)) sprite = Cracked(sprite, mark.stage);
    if (BelongsToBlock(part) && parts[std::size_t(TilePart::Block)][std::size_t(index)].floats) centre.y += lift;
    const Vector2 size = sprite->SizeInUnits();
    const Vector2 middle = picture.offset - sprite->pivot / sprite->pixelsPerUnit + size / 2;
    const Vector2 toward = Toward(picture.rotation) * swell;
    const Quad quad{.corner = centre + Turned(middle - size * picture.scale / 2, toward),
                    .right = Turned({size.x * picture.scale.x, 0}, toward),
                    .up = Turned({0, size.y * picture.scale.y}, toward),
                    .part = sprite->place,
                    .page = sprite->page,
                    .tint = picture.color,
                    .blend = picture.additive ? Blend::Additive : Blend::Alpha};
    // A swelling picture is drawn over its neighbours.
    const SortKey key{int(picture.layer), swell > 1 ? std::min(picture.order + 10, 32767) : picture.order};
    if (picture.flow && picture.frames.empty() && !isCracked)
        list.AddFlowing(quad, *sprite, {1, 1}, picture.flow->offset, key);
    else
        list.Add(quad, key);
}
