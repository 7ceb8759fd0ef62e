// The news as loaded: each item is a list of named texts.
#pragma once
#include <map>
#include <string>
#include <vector>

struct NewsItem {
    std::map<std::string, std::string, std::less<>> fields;

    bool Has(std::string_view key) const { return !(*this)[key].empty(); }
    const std::string& operator[](std::string_view key) const;  // empty without one
    int Number(std::string_view key) const;                     // 0 if it isn't a number
};

namespace News {
constexpr int mostItems = 60, mostColumns = 30;
// Reads <items><item><title>…</title>…</item>…</items>; anything else gives no news. Items without a title, which may
// be empty, or without a column are left out.
std::vector<NewsItem> Read(const std::string& xml);
std::string FileFor(int language);  // "news_EN.xml"
}  // namespace News
