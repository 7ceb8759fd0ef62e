#include "Faces.h"

#include "base/Files.h"
#include "base/Numbers.h"
#include "base/Text.h"

std::map<std::string, Face, std::less<>> ReadFaces(const std::filesystem::path& file) {
    std::map<std::string, Face, std::less<>> faces,
        words;  // words stand for several slots: "let shut PupilLeft=-1 ..."
    for (const std::string& line : Split(ReadTextFile(file).value_or(""), '\n')) {
        const bool isWord = line.starts_with("let ");
        const std::size_t colon = line.find(" : ");
        if (!isWord && (!line.starts_with("Face") || colon == std::string::npos)) continue;
        // If a face moves, only the first picture counts.
        const std::string slots = isWord ? line.substr(4) : line.substr(colon + 3);
        Face face;
        for (const std::string& part : Split(slots.substr(0, slots.find('|')), ' ')) {
            const std::size_t equals = part.find('=');
            if (const auto word = words.find(part); word != words.end())
                face.insert(word->second.begin(), word->second.end());
            else if (equals != std::string::npos)
                face[part.substr(0, equals)] = ParseInt32(part.substr(equals + 1)).value_or(0);
        }
        if (isWord) {
            words[slots.substr(0, slots.find(' '))] = face;
            continue;
        }
        for (const std::string& name : Split(line.substr(0, colon), ' '))
            if (name.starts_with("Face")) faces[name] = face;
    }
    return faces;
}
