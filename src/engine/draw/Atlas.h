// The texture from which everything is drawn. Pages come into it when a picture on them is first seen. When there is no
// more room it begins anew with those that were lately seen, larger if they need it.
#pragma once
#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/draw/Shelves.h"

class Atlas {
public:
    void Open(bool isBlueFirst);  // the order of the pixels' bytes
    void Bring(const DrawList& list);
    void Bind() const;
    void Forget();  // the next frame brings what it shows, to a texture that is as small as it can be

    struct Place {
        Vector2 corner;  // of the page, in pixels of the texture
        bool isThere = false, isOpaque = false;
        std::int64_t seen = -1;  // the last frame
    };
    const Place& PlaceOf(int page) const {
        static const Place nowhere;  // until the first picture is drawn
        return std::size_t(page) < places.size() ? places[std::size_t(page)] : nowhere;
    }
    Vector2 Size() const { return {float(shelves.pageWidth), float(shelves.pageHeight)}; }

private:
    std::vector<int> LookAt(const DrawList& list);  // those that are missing
    std::vector<int> BeginAnew();                   // the same
    bool Add(std::vector<int> pages);
    void Send(int page, const Sprites::PagePart& part);

    unsigned texture = 0;
    bool isBlueFirst = false;
    int largest = 0;
    Shelves shelves;  // over the whole texture
    std::vector<Place> places;
    std::vector<std::uint8_t> turned;  // pixels on their way, kept for its memory
};
