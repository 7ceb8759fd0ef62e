// Two black bars that cover the screen's left and right edges on phones with a notch.
#pragma once
#include "engine/ui/Image.h"

class NotchBlackBorders : public Component {
public:
    // On a canvas of its own above all others.
    static NotchBlackBorders* Create();

    void Init();           // gives them the width of the notch
    void HideWithColor();  // while a film plays
    void ShowWithColor();
    float GetLeftWidth() const { return WidthOf(leftImage); }
    float GetRightWidth() const { return WidthOf(rightImage); }
    void MyDestroy();

private:
    static float WidthOf(const Image* image) { return image ? image->GetRectangle()->Width() : 0; }
    Ref<Image> leftImage, rightImage;
    bool isInited = false;
};
