// The texture from which everything is drawn. Pages are added when a picture on them is first seen. When it is full, it
// is filled anew with the pages seen lately, and enlarged if they need that.
#pragma once
#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/draw/Shelves.h"

class Atlas {
public:
    void Open(bool isBlueFirst);  // the byte order of the pixels
    void Bring(const DrawList& list);
    void Bind() const;
    void Forget();  // the next frame adds only what it shows, to a texture that is as small as possible

    struct Place {
        Vector2 corner;  // of the page, in pixels of the texture
        bool isThere = false, isOpaque = false;
        std::int64_t seen = -1;  // the last frame that showed it
    };
    const Place& PlaceOf(int page) const {
        static const Place nowhere;  // until the first picture is drawn
        return std::size_t(page) < places.size() ? places[std::size_t(page)] : nowhere;
    }
    Vector2 Size() const { return {float(shelves.pageWidth), float(shelves.pageHeight)}; }

private:
    std::vector<int> LookAt(const DrawList& list);  // returns the missing pages
    std::vector<int> BeginAnew();                   // returns the pages to add again
    bool Add(std::vector<int> pages);
    void Send(int page, const Sprites::PagePart& part);

    unsigned texture = 0;
    bool isBlueFirst = false;
    int largest = 0;
    Shelves shelves;  // over the whole texture
    std::vector<Place> places;
    std::vector<std::uint8_t> turned;  // pixels with red and blue swapped; kept to reuse its memory
};
