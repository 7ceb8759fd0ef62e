// A message with its own type, which has an `id` and `Fields` as records do. Both sides use the type to write and read
// the fields, and share the meaning of its numbers.
//     session.Send(Message(FriendRequestAnswer{FullSelf}));  // model/requests/FriendNews.h
//     void HandleRequestResult(const FriendRequestAnswer& answer);
//     const MessageTable ENTRY{MessageTable::Hears<HandleRequestResult>(Needs::Nothing)};
#pragma once
#include "model/bson/BSONFields.h"

template <class T>
concept IsNews = requires(T& news, BSONFields& fields) {
    { T::id } -> std::convertible_to<std::string_view>;
    news.Fields(fields);
};

template <IsNews News>
News ReadNews(const BSONObject& message) {
    News news;
    BSONFields fields = BSONFields::Reading(message);
    news.Fields(fields);
    return news;
}
