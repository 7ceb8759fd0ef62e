#include "model/config/text/RandomTexts.h"

#include "base/Numbers.h"
#include "base/Random.h"
#include "model/config/text/TextManager.h"

int TextManager::GetRandomTextIndex(const std::string& prefix) {
    const auto count = ParseInt32(Text(prefix + "COUNT"));
    return count && *count > 0 ? Random::Range(0, *count) : -1;
}

std::string TextManager::GetRandomText(const std::string& prefix) {
    const int index = GetRandomTextIndex(prefix);
    return index < 0 ? "" : Text(prefix + std::to_string(index));
}
