// Web requests on the game's own port: account functions, pages that emails link to, look-ups. Each feature registers
// its own answers:
//     const WebTable ENTRY{{"GET", "/ip", AnswerAddress}};
#pragma once
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/Entry.h"

class Server;

struct WebReply {
    std::string body;
    std::string type = "application/json";
    int status = 200;
    bool isLater = false;  // it follows by `WebRequest::reply`

    static WebReply Later() { return {.isLater = true}; }
};
struct WebRequest {
    std::string path, body;
    std::map<std::string, std::string> fields;  // from the URL, and from a submitted form
    std::string sender;                         // its address
    bool isJson = false;
    std::function<void(const WebReply&)> reply;  // for answers that take time; the client may have gone by then
};

class WebTable {
public:
    using Answer = WebReply (*)(Server& server, const WebRequest& request);
    struct Row {
        const char *method, *path;  // a path that ends with "/" stands for everything below it
        Answer answer;
    };
    WebTable(std::initializer_list<Row> rows);
};

class WebServer {
public:
    explicit WebServer(Server& server);
    ~WebServer();

    // Whether a new connection begins like a web request. Taken as the length of a game packet, those letters would
    // mean half a gigabyte or more, so the two can't be confused.
    static bool Speaks(int socket);
    void Take(int socket);  // takes ownership
    int Descriptor() const;
    void Run();            // handles what has arrived, without waiting
    double DueIn() const;  // seconds until Run() has something to do in any case

private:
    struct Daemon;
    std::unique_ptr<Daemon> daemon;
};
