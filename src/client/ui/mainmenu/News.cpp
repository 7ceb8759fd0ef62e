#include "client/ui/mainmenu/News.h"

#include <pugixml.hpp>

#include "base/Log.h"
#include "base/Numbers.h"
#include "model/config/text/TextManager.h"

const std::string& NewsItem::operator[](std::string_view key) const {
    static const std::string none;
    const auto found = fields.find(key);
    return found == fields.end() ? none : found->second;
}
int NewsItem::Number(std::string_view key) const { return ParseInt32((*this)[key]).value_or(0); }

std::vector<NewsItem> News::Read(const std::string& xml) {
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
    if (!result) LogError("the news can't be read: {}", result.description());
    std::vector<NewsItem> items;
    for (const pugi::xml_node& node : document.child("items").children()) {
        if (node.type() != pugi::node_element || int(items.size()) == mostItems) continue;
        NewsItem item;
        for (const pugi::xml_node& field : node.children()) item.fields[field.name()] = field.text().get();
        const int column = item.Number("column");
        if (item.fields.contains("title") && column >= 1 && column <= mostColumns) items.push_back(std::move(item));
    }
    return items;
}

std::string News::FileFor(int language) {
    constexpr auto& codes = TextManager::loungeWorldExtensions;
    const bool isKnown = language >= 0 && language < int(std::size(codes));
    return fmt::format("news_{}.xml", codes[isKnown ? language : 0]);
}
