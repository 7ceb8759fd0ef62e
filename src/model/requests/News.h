// A message that has a type of its own, with `id` and `Fields`, as records have: whoever sends it names its fields, and
// whoever hears it gets them. Each side finds there what a number means.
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
