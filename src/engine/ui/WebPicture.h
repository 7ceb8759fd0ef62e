// A picture from the web, shown once it has arrived. It only takes up a page of the atlas while it is visible, so that
// memory doesn't grow however often a screen opens. In a layout: `webpicture`.
#pragma once
#include <future>
#include <string>

#include "engine/draw/Picture.h"
#include "engine/ui/Image.h"

class WebPicture : public Image {
public:
    // Larger pictures are scaled down to this.
    static constexpr int mostWidth = 480, mostHeight = 360;

    WebPicture() = default;
    WebPicture(const WebPicture& other) : Image(other) {}  // a copy starts without a picture

    void Show(const std::string& url);  // PNG or JPEG; until it has arrived the image shows its plain colour
    void Clear();

    void Awake() override;
    void Update() override;
    void OnDisable() override;

private:
    void Show(const Picture& small);
    std::future<std::optional<Picture>> decoding;  // on another thread
    std::string decoded;                           // its address
    std::string wanted;
    Sprite own;
    int place = -1;
    Color emptyColor;
};
