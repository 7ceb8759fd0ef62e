#include "model/bson/BSONFields.h"

#include "base/Log.h"

// A missing text becomes an empty one, so that the texts still match other lists by index.
void BSONFields::Read(std::vector<std::string>& field, const BSONValue& value) {
    const BSONArray list(value);
    std::vector<std::string> texts(std::size_t(list.Count()));
    for (int i = 0; i < list.Count(); i++)
        if (const BSONValue text = list[i]; !text.isNone()) texts[std::size_t(i)] = text.stringValue();
    field = std::move(texts);
}

void BSONFields::LogUnreadable(std::string_view key, const BSONError& error) {
    LogWarning("ignored \"{}\" in a record: {}", key, error.what());
}
