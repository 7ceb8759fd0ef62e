#include "Sheet.h"

#include <algorithm>
#include <cctype>

#include "Letters.h"

Picture MakeSheet(std::span<const FinishedPicture> pictures, int scale) {
    int width = 32, height = 32;
    for (const FinishedPicture& each : pictures) {
        width = std::max(width, each.picture.width);
        height = std::max(height, each.picture.height);
    }
    const int cellWidth = width * scale + 4, cellHeight = height * scale + 10, across = std::max(1, 1360 / cellWidth);
    Picture sheet(cellWidth * across, cellHeight * std::max(1, (int(pictures.size()) + across - 1) / across));
    for (std::size_t i = 0; i < sheet.rgba.size(); i += 4)
        sheet.rgba[i] = 0x70, sheet.rgba[i + 1] = 0x88, sheet.rgba[i + 2] = 0xa0, sheet.rgba[i + 3] = 255;
    for (std::size_t i = 0; i < pictures.size(); i++) {
        const int left = int(i) % across * cellWidth + 2, top = int(i) / across * cellHeight + 2;
        const Picture& picture = pictures[i].picture;
        for (int y = 0; y < picture.height * scale; y++)
            for (int x = 0; x < picture.width * scale; x++) {
                const std::uint8_t* from = picture.Pixel(x / scale, y / scale);
                std::uint8_t* to = sheet.Pixel(left + x, top + y);
                for (int c = 0; c < 3; c++) to[c] = std::uint8_t((from[c] * from[3] + to[c] * (255 - from[3])) / 255);
            }
        std::string name = pictures[i].path.substr(pictures[i].path.find('/') + 1);
        const std::size_t fits = std::size_t(cellWidth / 4);
        if (name.size() > fits) name = name.substr(0, 4) + name.substr(name.size() - fits + 4);
        for (std::size_t letter = 0; letter < name.size(); letter++)
            for (int y = 0; y < 5; y++)
                for (int x = 0; x < 3; x++)
                    if (LetterHas(char(std::toupper(name[letter])), x, y)) {
                        std::uint8_t* to = sheet.Pixel(left + int(letter) * 4 + x, top + height * scale + 1 + y);
                        to[0] = to[1] = to[2] = 255;
                    }
    }
    return sheet;
}
