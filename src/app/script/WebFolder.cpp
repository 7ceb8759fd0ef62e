// A web server for one folder: "web FOLDER" serves its files on this machine, in place of the real news and videos. A
// playlist's contents are in a file with its id, "youtube/v3/playlistItems/PLAYERS".
#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

#include "app/script/Script.h"
#include "base/Files.h"
#include "base/Text.h"
#include "model/config/Deployment.h"

namespace {
std::string FileFor(const std::string& request) {  // "GET /path?playlistId=ID&key=... HTTP/1.1"
    const std::size_t from = std::min(request.find('/'), request.size());
    const std::string address = request.substr(from, request.find(' ', from) - from);
    const std::size_t question = std::min(address.find('?'), address.size());
    std::string path = address.substr(0, question);
    const std::string list = "playlistId=";
    if (const std::size_t at = address.find(list, question); at != std::string::npos) {
        const std::size_t id = at + list.size();
        path += "/" + address.substr(id, address.find('&', id) - id);
    }
    return Contains(path, "..") ? "" : path;
}

void Answer(int client, const std::filesystem::path& folder) {
    std::string request;
    char bytes[2048];
    for (ssize_t count; !Contains(request, "\r\n\r\n") && (count = read(client, bytes, sizeof bytes)) > 0;)
        request.append(bytes, std::size_t(count));
    const auto body = ReadTextFile(folder / ("." + FileFor(request)));
    const std::string answer =
        fmt::format("HTTP/1.1 {}\r\nContent-Length: {}\r\nConnection: close\r\n\r\n{}",
                    body ? "200 OK" : "404 Not Found", body ? body->size() : 0, body.value_or(""));
    for (std::size_t sent = 0; sent < answer.size();) {
        const ssize_t count = send(client, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) break;
        sent += std::size_t(count);
    }
    close(client);
}

// Runs on a thread of its own, which shares nothing with the game but the network.
bool Serve(ScriptStep& step) {
    const std::filesystem::path folder = std::filesystem::path(step.file).parent_path() / step.Word(1);
    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener, 32) != 0 ||
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size) != 0)
        throw ScriptFailure("cannot serve the folder");
    std::thread([listener, folder] {
        while (true)
            if (const int client = accept(listener, nullptr, nullptr); client >= 0)
                Answer(client, folder);
            else
                return;
    }).detach();
    Script::WhenClosing([listener] { shutdown(listener, SHUT_RDWR); });
    const std::string web = fmt::format("http://127.0.0.1:{}", ntohs(address.sin_port));
    ConfigData::newsAddress = ConfigData::videoDataAddress = web;
    ConfigData::videoPageAddress = web + "/watch/";
    ConfigData::videoThumbnailAddress = web + "/vi/";
    ConfigData::featuredVideosPlaylist = "PLAYERS";
    ConfigData::officialVideosPlaylist = "MAKERS";
    ConfigData::forumsLink = ConfigData::wikiLink = ConfigData::liveStreamLink = web;
    return true;
}
const ScriptVerb ENTRY{
    "web", "web FOLDER | among the first lines: news, videos and their pictures come from that folder", Serve, true};
}  // namespace
