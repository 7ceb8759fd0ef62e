// The device's settings: a small key-value store that survives restarts.
#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <variant>

class Settings {
public:
    // The store of the running program; it is only in memory until Open names its file.
    static Settings& Device();

    // Reads the file if there is one. Damaged lines are logged and left out. Throws std::runtime_error if the file
    // can't be read, as the next save would replace it.
    void Open(const std::filesystem::path& file);

    bool HasKey(const std::string& key) const { return values.contains(key); }
    int GetInt(const std::string& key, int otherwise = 0) const;
    float GetFloat(const std::string& key, float otherwise = 0) const;
    std::string GetString(const std::string& key, const std::string& otherwise = "") const;
    void SetInt(const std::string& key, int value) { Set(key, value); }
    void SetFloat(const std::string& key, float value) { Set(key, value); }
    void SetString(const std::string& key, const std::string& value) { Set(key, value); }
    void DeleteKey(const std::string& key) { changed = values.erase(key) > 0 || changed; }

    // Writes the file if something has changed. The engine calls it now and then, and at the end.
    bool Save();

private:
    using Value = std::variant<int, float, std::string>;
    void Set(const std::string& key, Value value);

    std::filesystem::path file;
    std::map<std::string, Value> values;
    bool changed = false;
};
