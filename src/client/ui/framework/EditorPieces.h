// Pieces of the level editor and of developers' own scenes. Their tools fill the fields; the game reads none.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "client/ui/framework/BaseMenuUI.h"
#include "engine/ui/Rectangle.h"
#include "model/bson/BSONValue.h"
#include "model/world/BlockType.h"

struct Material;
struct Sprite;

class LevelEditorButtonsUI : public Component {
public:
    Ref<Rectangle> moduleControlsGroup;
    std::vector<Ref<Node>> levelEditorButtons;
    bool selecting = false, loading = false;
    std::array<Vector2i, 2> selectionCoordinates;  // opposite corners
    const Material* mat = nullptr;                 // of the selection's picture
    BSONObject loadedModule;
};

class TagFilterWindow : public Component {
public:
    Ref<Node> tagButtonPrefab;
    Ref<Rectangle> scrollContent;
};

class DebugButtonsUI : public Component {};
class SpriteSetter : public Component {};

class MemoryTesting : public Component {
public:
    struct SpriteWrapperArray {
        std::string helper;
        BlockType blockType = BlockType::None;
        const Sprite* uiSprite = nullptr;
        std::vector<const Sprite*> sprites;
    };
    std::vector<SpriteWrapperArray> spriteWrappers;
};

class DevToolsUI : public BaseMenuUI {};  // empty, for whatever somebody needs to press today
