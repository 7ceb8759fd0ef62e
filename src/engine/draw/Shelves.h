// Finds places for pictures on a page: rows from the top, each as high as its highest picture.
#pragma once
#include <algorithm>

struct Shelves {
    int pageWidth = 0, pageHeight = 0;
    int x = 0, top = 0, height = 0;  // where the next picture would go, and the current row's height

    bool Place(int width, int wantedHeight, int& toX, int& toY) {
        if (x + width > pageWidth) {
            top += height;
            x = height = 0;
        }
        if (width > pageWidth || top + wantedHeight > pageHeight) return false;
        toX = x;
        toY = top;
        x += width;
        height = std::max(height, wantedHeight);
        return true;
    }
};
