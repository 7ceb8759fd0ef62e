// Downloads that don't block the game: the callback runs at the beginning of a later frame.
//     Web::Get(url, {this, [this](const WebAnswer& answer) { if (answer.isOk) Show(answer.body); }});
#pragma once
#include <string>

#include "base/Callback.h"

struct WebAnswer {
    bool isOk = false;  // the whole body arrived, with a status of 200 to 299
    int status = 0;     // 0 if no server answered
    std::string body;
};

namespace Web {
struct Limits {
    int seconds = 20;
    std::size_t bytes = 16 << 20;
};
// Only http and https. Errors are logged, and `isOk` is false.
void Get(const std::string& url, Callback<const WebAnswer&> whenDone, Limits limits = {});
// `body` is JSON.
void Post(const std::string& url, const std::string& body, Callback<const WebAnswer&> whenDone, Limits limits = {});

void OpenInBrowser(const std::string& url);  // the device's own; only http and https

void Update();  // called once per frame by the engine
}  // namespace Web
