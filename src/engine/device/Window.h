// The window, or a picture in memory when there is no display.
#pragma once
#include <string>

#include "base/Vectors.h"

namespace Window {
struct Options {
    std::string title = "Brindle";
    int width = 1280, height = 720;
    bool headless = false;
};
bool Open(const Options& options);  // logs why not
void Close();
bool Resize(int width, int height);  // as a player would, by its corner
void Show();                         // the finished frame
void TakeNewSize();                  // after the player changed it
Vector2 Size();                      // in pixels
float SafeAreaX();                   // how far a notch reaches into it, in pixels; a desktop has none
float DotsPerInch();
}  // namespace Window
