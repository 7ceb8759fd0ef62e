// The window, or a picture in memory when there is no display.
#pragma once
#include <string>

#include "base/Vectors.h"

namespace Window {
struct Options {
    std::string title = "Brindle";
    int width = 1280, height = 720;
    bool headless = false;
    float dotsPerInch = 0;  // as another device has them; 0 for those of this screen
    float notch = 0;        // pixels that one takes from its left edge
};
bool Open(const Options& options);  // logs why not
// Without a display nothing can be drawn before this is asked: what draws in memory takes longer to load than the rest
// of the game, and most headless runs want no picture.
bool IsReadyToDraw();
void Close();
bool Resize(int width, int height, float dotsPerInch = 0);  // as a player would, by its corner; 0 keeps the dots
void Show();                                                // the finished frame
bool HoldsFramesBack();                                     // to 60 a second or less, as its display does
void TakeNewSize();                                         // after the player changed it
void TakeNewContext();                                      // after a phone took the graphics memory from who slept
Vector2 Size();                                             // in pixels
float SafeAreaX();                                          // how far a notch reaches into it, in pixels
float DotsPerInch();
}  // namespace Window
