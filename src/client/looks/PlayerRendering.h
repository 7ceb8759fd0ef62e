// Where avatars stand that share one large picture: each takes a cell of it and gives it back. Pixels are a hundredth
// of a scene unit.
#pragma once
#include <algorithm>
#include <vector>

#include "base/Vectors.h"

struct PlayerRendering {
    int renderingTextureWidth = 512, renderingTextureHeight = 512;  // the whole picture
    int playerTextureWidth = 64, playerTextureHeight = 64;          // a cell
    int rows = 8, cols = 8;
    std::vector<bool> isTexturePointIndexFree = std::vector<bool>(std::size_t(rows * cols), true);

    int GetFreeTexturePointIndex() {  // 0, which is shared then, when none is free
        const auto found = std::find(isTexturePointIndexFree.begin(), isTexturePointIndexFree.end(), true);
        if (found == isTexturePointIndexFree.end()) return 0;
        *found = false;
        return int(found - isTexturePointIndexFree.begin());
    }
    void SetTexturePointIndexFree(int index) {
        if (index >= 0 && index < int(isTexturePointIndexFree.size()))
            isTexturePointIndexFree[std::size_t(index)] = true;
    }

    // The feet's place in the cell, from the picture's middle.
    Vector2 GetPlayerRenderHelperPosition(int index) const {
        const Vector2 cell{float(playerTextureWidth) / 100, float(playerTextureHeight) / 100};
        const Vector2 whole{float(renderingTextureWidth) / 100, float(renderingTextureHeight) / 100};
        return {cell.x * (0.5f + float(index % cols)) - whole.x / 2,
                cell.y * float(index / cols) + 0.04f - whole.y / 2};
    }
    // Both in parts of the whole picture. The offset counts the cells along the lowest row alone.
    Vector2 GetPlayerRenderHelperTextureOffset(int index) const {
        return {GetPlayerRenderHelperTextureScale().x * float(index), 0};
    }
    Vector2 GetPlayerRenderHelperTextureScale() const {
        return {float(playerTextureWidth) / float(renderingTextureWidth),
                float(playerTextureHeight) / float(renderingTextureHeight)};
    }
};
