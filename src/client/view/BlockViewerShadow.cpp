#include "client/view/BlockViewerShadow.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "base/EnumNames.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/ScreenScale.h"
#include "client/ui/widgets/Form.h"
#include "client/view/GenericStorage.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/csv/Tables.h"
#include "model/config/rules/PlacedBlocks.h"

namespace {
constexpr const char* names[] = {"Block",         "Effect",         "Light",         "Shadow",       "Shadow, right",
                                 "Shadow, below", "Shadow, corner", "Tree, top",     "Tree, bottom", "Tree's shadow",
                                 "Tree's, right", "Tree's, below",  "Tree's, corner"};
static_assert(std::size(names) == BlockViewerShadow::Count);

constexpr const char* sheet = R"(BlockViewerShadow | fill
  Pieces | use Form | anchor 1 0.5 | pivot 1 0.5 | box 0 0 1300 100
)";

void Build() {
    ConfigData::InitConfigData();
    GenericStorage::MakeOnce();
    Node* eye = Node::Create("Eye");
    eye->tag = "MainCamera";
    Camera* camera = eye->AddComponent<Camera>();
    camera->orthographicSize = 0.8f;
    camera->background = Color::FromBytes(126, 196, 226);
    Node::Create(BlockViewerShadow::sceneName)->AddComponent<BlockViewerShadow>();
}
const SceneMaker ENTRY{BlockViewerShadow::sceneName, Build};
}  // namespace

int BlockViewerShadow::GetPixelInt(float offset) {
    constexpr double half = 1e-4;  // which a float may just miss
    return int(std::lround(double(offset) * double(pixelSize) + std::copysign(half, double(offset))));
}

void BlockViewerShadow::Start() {
    for (int number = 0; number < int(BlockType::END_OF_THE_ENUM); number++)
        if (const auto type = BlockType(number);
            type != BlockType::Tree && ConfigData::GetBlockTypeInventoryItemType(type) == InventoryItemType::Block)
            blockTypes.push_back(type);
    std::set<int> numbers;
    for (const BlockType type : blockTypes) numbers.insert(ConfigData::GetBlockTreeSpriteIndex(type));
    trees.assign(numbers.begin(), numbers.end());
    MakePieces();
    FillForm();
    SelectBlock(0);
    UpdateBlock();
    UpdateTree();
    shown = selection;
    form->ShowAgain();
}

// What belongs to a block moves with it.
void BlockViewerShadow::MakePieces() {
    const auto add = [this](int part, Node* parent, int order) {
        auto* renderer = Node::Create(names[part], parent)->AddComponent<SpriteRenderer>();
        renderer->sortingOrder = order;
        pieces[std::size_t(part)].renderer = renderer;
        return renderer->node;
    };
    Node *left = Node::Create("Left", node), *right = Node::Create("Right", node);
    left->SetLocalPosition(Vector2{-1.3f, -0.1f});
    right->SetLocalPosition(Vector2{-0.6f, -0.1f});
    Node* block = add(Block, left, 0);
    add(Effect, block, 1);
    add(Light, block, 2);
    pieces[Light].renderer->blend = Blend::Additive;
    add(TreeBottom, right, 0);
    add(TreeTop, right, 1);
    for (int i = 0; i < 4; i++) add(BlockShadow + i, block, -1), add(TreeShadow + i, right, -1);
}

void BlockViewerShadow::FillForm() {
    Node* panel = Layouts::Parse(sheet, sceneName, Canvas::Create("CanvasUI")->node)->Find("Pieces");
    const float scale = ScreenScale::globalScaleFactor();
    panel->SetLocalScale({scale, scale});
    panel->rectangle->SetHeight(Window::Size().y / scale);
    form = panel->GetComponent<Form>();

    const auto named = [](const char* name) { return [name] { return std::string(name); }; };
    std::vector<std::string> blocks, directions, treeNumbers;
    for (const BlockType type : blockTypes) blocks.emplace_back(NameOf(type));
    for (int i = 0; i < int(BlockDirection::END_OF_ENUM); i++) directions.emplace_back(NameOf(BlockDirection(i)));
    for (const int tree : trees) treeNumbers.push_back(std::to_string(tree));
    form->Clear()
        .Choice("", selection.block, std::move(blocks))
        .Says(named("Block"))
        .Number("", selection.number, 0, int(BlockType::END_OF_THE_ENUM) - 1)
        .Says(named("Its number"))
        .Press("", "Next", [this] { Step(1); })
        .Press("", "Previous", [this] { Step(-1); })
        .Choice("", selection.direction, std::move(directions))
        .Says(named("Direction"))
        .Number("", selection.frame, 0, 99)
        .Says(named("Frame"))
        .Switch("", selection.useAnotherState)
        .Says(named("Its other state"))
        .Choice("", selection.tree, std::move(treeNumbers))
        .Says(named("Tree"))
        .Number("", selection.step, 0, 4)
        .Says(named("Its step"));
    constexpr int most = 200;
    for (std::size_t i = 0; i < Count; i++)
        for (int* pixels : {&pieces[i].x, &pieces[i].y})
            form->Number("", *pixels, -most, most).Says([i, pixels, isX = pixels == &pieces[i].x] {
                return fmt::format("{}, {}: {}", names[i], isX ? "x" : "y", float(*pixels) / pixelSize);
            });
    form->Changed([this] { TakeChanges(); });
}

// --- Choosing

void BlockViewerShadow::SelectBlock(int index) {
    selection.block = index;
    selection.number = int(blockTypes[std::size_t(index)]);
    selection.direction = selection.frame = 0;
    selection.useAnotherState = false;
}

void BlockViewerShadow::Step(int by) {
    const int count = int(blockTypes.size());
    selection.block = (selection.block + by + count) % count;
    TakeChanges();
    form->ShowAgain();
}

void BlockViewerShadow::TakeChanges() {
    if (selection.number != shown.number) {  // an unknown one changes nothing
        const auto found = std::ranges::find(blockTypes, BlockType(selection.number));
        selection.number = shown.number;
        if (found != blockTypes.end()) selection.block = int(found - blockTypes.begin());
    }
    if (selection.block != shown.block) SelectBlock(selection.block);
    const bool isOtherTree = selection.tree != shown.tree || selection.step != shown.step;
    const bool isOther = std::exchange(shown, selection) != selection;
    if (isOtherTree)
        UpdateTree();
    else if (isOther)
        UpdateBlock();
    for (int part = 0; part < Count; part++) Place(part);
}

// --- Showing

void BlockViewerShadow::Place(int part) {
    const Piece& piece = pieces[std::size_t(part)];
    const Vector2 offset = Vector2{float(piece.x), float(piece.y)} / pixelSize;
    piece.renderer->node->SetLocalPosition(part == Block ? offset + blockSpriteCorrection : offset);
}

void BlockViewerShadow::Show(int part, const PlacedSprite& picture) {
    Piece& piece = pieces[std::size_t(part)];
    piece.renderer->sprite = picture.sprite;
    piece.x = GetPixelInt(picture.offset.x);
    piece.y = GetPixelInt(picture.offset.y);
    Place(part);
}

void BlockViewerShadow::UpdateBlock() {
    GenericStorage& storage = *ControllerHelper::genericStorage;
    const BlockType type = blockTypes[std::size_t(selection.block)];
    const auto direction = BlockDirection(selection.direction);
    const int frame = selection.frame;
    const SpriteStorage::AnimalAnimations* animal =
        ConfigData::GetShouldBlockUseAnimalAnimation(type) ? storage.GetBlockAnimalAnimations(type) : nullptr;

    const Sprite* picture = nullptr;
    if (animal) {
        const SpriteList& frames = animal->animalAnimationIdle.sprites;
        picture = std::size_t(frame) < frames.size() ? frames[std::size_t(frame)] : nullptr;
    } else {
        picture = selection.useAnotherState ? storage.GetBlockAnotherStateSprite(type, BlockDirection::None, frame)
                                            : storage.GetBlockSprite(type, direction, frame);
    }
    if (!picture && frame > 0) return;  // it has no such frame
    Show(Block, {picture, storage.GetBlockSpriteOffset(type, direction)});
    Show(Effect, {storage.GetBlockEffectSprite(type, direction), storage.GetBlockEffectOffset(type, direction)});
    const bool turns = storage.GetRotateEffectByDirection(type);
    pieces[Effect].renderer->node->SetLocalRotation(
        ConfigData::GetBlockEffectEulerAnglesByDirection(turns ? direction : BlockDirection::None).z);
    Show(Light, {storage.GetBlockLightSprite(type), storage.GetBlockLightOffset(type, direction)});
    const float scale = storage.GetBlockLightScaleFactor(type);
    pieces[Light].renderer->node->SetLocalScale({scale, scale});
    for (int i = 0; i < 4; i++) {
        const auto shadow = ShadowPiece(i);
        Show(BlockShadow + i, animal && picture
                                  ? storage.GetShadowOfShape(shadow, *picture)
                                  : storage.GetBlockShadow(shadow, type, direction, selection.useAnotherState, frame));
    }
}

// Parts that this step of the tree lacks keep their offsets.
void BlockViewerShadow::UpdateTree() {
    GenericStorage& storage = *ControllerHelper::genericStorage;
    const int tree = trees[std::size_t(selection.tree)], step = selection.step;
    const auto show = [this](int part, const PlacedSprite& picture) {
        pieces[std::size_t(part)].renderer->visible = picture.sprite != nullptr;
        if (picture.sprite) Show(part, picture);
    };
    Show(TreeTop, storage.GetTreeTop(tree, step));
    show(TreeBottom, storage.GetTreeBot(tree, step));
    for (int i = 0; i < 4; i++) show(TreeShadow + i, storage.GetTreeShadow(ShadowPiece(i), tree, step));
}
