// The news as they come: each item is a list of named texts.
#pragma once
#include <map>
#include <string>
#include <vector>

struct NewsItem {
    std::map<std::string, std::string, std::less<>> fields;

    bool Has(std::string_view key) const { return !(*this)[key].empty(); }
    const std::string& operator[](std::string_view key) const;  // empty without one
    int Number(std::string_view key) const;                     // 0 for what is none
};

namespace News {
constexpr int mostItems = 60, mostColumns = 30;
// From <items><item><title>…</title>…</item>…</items>. What isn't of that form has none; an item without a title, which
// may be empty, or a column is left out.
std::vector<NewsItem> Read(const std::string& xml);
std::string FileFor(int language);  // "news_EN.xml"
}  // namespace News
