#include "model/items/Signs.h"

#include "base/Random.h"

void IRandomSign::SetText(const std::string& newText, int index) {
    if (index < 0 || (index >= maxMessages && !newText.empty())) return;
    const auto place = std::size_t(index);
    if (place >= text.size()) {
        if (newText.empty()) return;
        text.resize(place + 1);
    }
    text[place] = newText;
}

std::string IRandomSign::GetText(int index) const {
    return index >= 0 && std::size_t(index) < text.size() ? text[std::size_t(index)] : "";
}

std::string IRandomSign::GetRandomText() const {
    std::vector<const std::string*> written;
    for (const std::string& each : text)
        if (!each.empty()) written.push_back(&each);
    return written.empty() ? "" : *written[std::size_t(Random::Range(0, int(written.size())))];
}
