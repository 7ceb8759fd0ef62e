// A picture from the web, shown once it has arrived. Each takes a page of the atlas as long as it is seen, and leaves
// it to the next one: however often a screen opens, the memory stays the same. In a layout `webpicture`.
#pragma once
#include <future>
#include <string>

#include "engine/draw/Picture.h"
#include "engine/ui/Image.h"

class WebPicture : public Image {
public:
    // The largest that one is kept at; larger ones shrink.
    static constexpr int mostWidth = 480, mostHeight = 360;

    WebPicture() = default;
    WebPicture(const WebPicture& other) : Image(other) {}  // a copy begins without a picture

    void Show(const std::string& url);  // PNG or JPEG; until it has come the image shows its plain colour
    void Clear();

    void Awake() override;
    void Update() override;
    void OnDisable() override;

private:
    void Show(const Picture& small);
    std::future<std::optional<Picture>> decoding;  // beside the frames
    std::string decoded;                           // its address
    std::string wanted;
    Sprite own;
    int place = -1;
    Color emptyColor;
};
