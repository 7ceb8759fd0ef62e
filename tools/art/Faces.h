// The faces that avatars can make, read from assets/looks/animations.txt: which picture each slot of the head shows.
#pragma once
#include <filesystem>
#include <map>
#include <string>

using Face = std::map<std::string, int, std::less<>>;  // "Mouth" -> 4; below 0: nothing

std::map<std::string, Face, std::less<>> ReadFaces(const std::filesystem::path& file);
