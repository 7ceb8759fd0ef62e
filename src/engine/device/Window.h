// The window, or a picture in memory if there is no display.
#pragma once
#include <string>

#include "base/Vectors.h"

namespace Window {
struct Options {
    std::string title = "Brindle";
    int width = 1280, height = 720;
    bool headless = false;
    float dotsPerInch = 0;  // those of another device to imitate; 0: those of this screen
    float notch = 0;        // pixels that it takes from the left edge
};
bool Open(const Options& options);  // on failure it logs the reason
// Must be called before drawing. Headless, the first call loads the renderer: that takes longer than loading the rest
// of the game, and most headless runs need no picture.
bool IsReadyToDraw();
void Close();
bool Resize(int width, int height, float dotsPerInch = 0);  // like dragging its corner; 0 keeps the dots per inch
void Show();                                                // shows the finished frame
bool HoldsFramesBack();                                     // whether its display limits frames to 60 a second or less
void TakeNewSize();                                         // after the player has changed it
void TakeNewContext();                                      // after a sleeping phone has lost the graphics memory
Vector2 Size();                                             // in pixels
float SafeAreaX();                                          // how far a notch reaches into it, in pixels
float DotsPerInch();
}  // namespace Window
