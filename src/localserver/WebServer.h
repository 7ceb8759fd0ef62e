// Web requests on the game's own port: account functions, pages that mails lead to, look-ups. An answer stands in the
// source of its feature and enters itself:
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
    bool isLater = false;  // it comes by `WebRequest::reply`

    static WebReply Later() { return {.isLater = true}; }
};
struct WebRequest {
    std::string path, body;
    std::map<std::string, std::string> fields;  // of the address, and of a sent form
    std::string sender;                         // its address
    bool isJson = false;
    std::function<void(const WebReply&)> reply;  // for who needs time; also when nobody waits any more
};

class WebTable {
public:
    using Answer = WebReply (*)(Server& server, const WebRequest& request);
    struct Row {
        const char *method, *path;  // a path with "/" at its end stands for all below it
        Answer answer;
    };
    WebTable(std::initializer_list<Row> rows);
};

class WebServer {
public:
    explicit WebServer(Server& server);
    ~WebServer();

    // Whether a fresh connection begins like a web request. As the length of a game's packet these letters would stand
    // for half a gigabyte and more, so nothing is mistaken.
    static bool Speaks(int socket);
    void Take(int socket);  // its owner from now on
    int Descriptor() const;
    void Run();            // what has come, without waiting
    double DueIn() const;  // seconds until the next call has something to do in any case

private:
    struct Daemon;
    std::unique_ptr<Daemon> daemon;
};
