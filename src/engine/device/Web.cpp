#include "engine/device/Web.h"

#include <SDL2/SDL.h>
#include <curl/curl.h>
#include <list>
#include <unistd.h>

#include "base/Log.h"

// The transfers advance a step with each Web::Update; curl resolves host names on threads of its own.
namespace {
struct Transfer {
    std::string url, sent;
    Callback<const WebAnswer&> whenDone;
    std::size_t mostBytes = 0;
    WebAnswer answer;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
};
std::list<Transfer> transfers;

CURLM* Multi() {
    static CURLM* const multi = [] {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        return curl_multi_init();
    }();
    return multi;
}

std::size_t Receive(const char* data, std::size_t, std::size_t count, void* receiver) {
    Transfer& transfer = *static_cast<Transfer*>(receiver);
    if (transfer.answer.body.size() + count > transfer.mostBytes) return 0;  // ends the transfer
    transfer.answer.body.append(data, count);
    return count;
}

void Start(const std::string& url, const std::string* body, Callback<const WebAnswer&> whenDone, Web::Limits limits) {
    Transfer& transfer = transfers.emplace_back();
    transfer.url = url;
    transfer.whenDone = std::move(whenDone);
    transfer.mostBytes = limits.bytes;
    CURL* handle = transfer.handle = curl_easy_init();
    curl_easy_setopt(handle, CURLOPT_URL, transfer.url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, body ? 0L : 1L);  // no redirects: a password is only for this URL
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(handle, CURLOPT_TIMEOUT, long(limits.seconds));
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");  // all that curl supports
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
    if (body) {
        transfer.sent = *body;
        transfer.headers = curl_slist_append(nullptr, "Content-Type: application/json");
        curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.headers);
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(transfer.sent.size()));
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, transfer.sent.c_str());
    }
    curl_multi_add_handle(Multi(), handle);
}

void Finish(CURL* handle, CURLcode result) {
    const auto found =
        std::find_if(transfers.begin(), transfers.end(), [&](const Transfer& each) { return each.handle == handle; });
    std::list<Transfer> finished;
    finished.splice(finished.begin(), transfers, found);  // its callback may start another
    Transfer& transfer = finished.front();
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    transfer.answer.status = int(status);
    transfer.answer.isOk = result == CURLE_OK && status >= 200 && status < 300;
    if (!transfer.answer.isOk)  // without the query, which may contain secrets
        LogWarning("{}: {}", transfer.url.substr(0, transfer.url.find('?')),
                   result == CURLE_OK ? fmt::format("status {}", status) : curl_easy_strerror(result));
    curl_multi_remove_handle(Multi(), handle);
    curl_easy_cleanup(handle);
    curl_slist_free_all(transfer.headers);
    try {
        transfer.whenDone.Fire(transfer.answer);
    } catch (...) {
        LogException("handling a web response");
    }
}
}  // namespace

void Web::Get(const std::string& url, Callback<const WebAnswer&> whenDone, Limits limits) {
    Start(url, nullptr, std::move(whenDone), limits);
}
void Web::Post(const std::string& url, const std::string& body, Callback<const WebAnswer&> whenDone, Limits limits) {
    Start(url, &body, std::move(whenDone), limits);
}

void Web::Update() {
    if (transfers.empty()) return;
    int running = 0, waiting = 0;
    curl_multi_perform(Multi(), &running);
    while (const CURLMsg* message = curl_multi_info_read(Multi(), &waiting))
        if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
}

void Web::OpenInBrowser(const std::string& url) {
    // The browser may outlive the game, and must not keep its files and connections open.
    close_range(3, ~0U, CLOSE_RANGE_CLOEXEC);
    const bool isPage = url.starts_with("https://") || url.starts_with("http://");
    if (!isPage || SDL_OpenURL(url.c_str()) != 0) LogWarning("no browser could open {}", url);
}
