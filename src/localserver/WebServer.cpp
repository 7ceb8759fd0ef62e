#include "localserver/WebServer.h"

#include <microhttpd.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "base/Log.h"

namespace {
constexpr std::size_t mostBytes = 64 << 10;

std::vector<WebTable::Row>& Rows() {
    static std::vector<WebTable::Row> rows;
    return rows;
}

WebTable::Answer Find(const std::string& method, const std::string& path) {
    for (const WebTable::Row& row : Rows()) {
        const std::string known = row.path;
        if (method == row.method && (path == known || (known.ends_with('/') && path.starts_with(known))))
            return row.answer;
    }
    return nullptr;
}

// One request while it arrives.
struct Arrival {
    WebRequest request;
    bool isTooLong = false;
    MHD_PostProcessor* form = nullptr;
    ~Arrival() {
        if (form) MHD_destroy_post_processor(form);
    }
};

MHD_Result TakeField(void* fields, MHD_ValueKind, const char* key, const char* value) {
    (*static_cast<std::map<std::string, std::string>*>(fields))[key] = value ? value : "";
    return MHD_YES;
}
MHD_Result TakeFormField(void* arrival, MHD_ValueKind, const char* key, const char*, const char*, const char*,
                         const char* data, std::uint64_t offset, std::size_t size) {
    std::string& value = static_cast<Arrival*>(arrival)->request.fields[key];
    if (offset == 0) value.clear();
    value.append(data, size);
    return MHD_YES;
}

WebReply Answer(Server& server, const std::string& method, const Arrival& arrival) {
    if (arrival.isTooLong) return {"too long", "text/plain", 413};
    const WebTable::Answer answer = Find(method, arrival.request.path);
    if (!answer) return {"there is nothing", "text/plain", 404};
    try {
        return answer(server, arrival.request);
    } catch (const std::exception& error) {  // its text may name what was sent, so it stays out of the answer
        const std::string& path = arrival.request.path;  // what follows its first part may be a secret
        LogWarning("{} doesn't answer: {}", path.substr(0, path.find('/', 1)), error.what());
        return {"this makes no sense", "text/plain", 400};
    }
}

MHD_Result Handle(void* server, MHD_Connection* connection, const char* url, const char* method, const char*,
                  const char* data, std::size_t* size, void** state) {
    if (!*state) {
        auto* arrival = new Arrival;
        *state = arrival;
        arrival->request.path = url;
        MHD_get_connection_values(connection, MHD_GET_ARGUMENT_KIND, TakeField, &arrival->request.fields);
        arrival->form = MHD_create_post_processor(connection, 1024, TakeFormField, arrival);  // null: it is no form
        return MHD_YES;
    }
    auto& arrival = *static_cast<Arrival*>(*state);
    if (*size > 0) {
        arrival.isTooLong = arrival.isTooLong || arrival.request.body.size() + *size > mostBytes;
        if (!arrival.isTooLong) {
            arrival.request.body.append(data, *size);
            if (arrival.form) MHD_post_process(arrival.form, data, *size);
        }
        *size = 0;
        return MHD_YES;
    }
    const WebReply reply = Answer(*static_cast<Server*>(server), method, arrival);
    MHD_Response* response =
        MHD_create_response_from_buffer(reply.body.size(), const_cast<char*>(reply.body.data()), MHD_RESPMEM_MUST_COPY);
    MHD_add_response_header(response, "Content-Type", reply.type.c_str());
    const MHD_Result result = MHD_queue_response(connection, unsigned(reply.status), response);
    MHD_destroy_response(response);
    return result;
}

void End(void*, MHD_Connection*, void** state, MHD_RequestTerminationCode) {
    delete static_cast<Arrival*>(*state);
    *state = nullptr;
}
}  // namespace

WebTable::WebTable(std::initializer_list<Row> rows) { Rows().insert(Rows().end(), rows); }

struct WebServer::Daemon {
    MHD_Daemon* daemon;
};

WebServer::WebServer(Server& server) : daemon(std::make_unique<Daemon>()) {
    constexpr unsigned secondsOfSilence = 10;
    daemon->daemon = MHD_start_daemon(MHD_USE_EPOLL | MHD_USE_NO_LISTEN_SOCKET, 0, nullptr, nullptr, Handle, &server,
                                      MHD_OPTION_NOTIFY_COMPLETED, End, nullptr, MHD_OPTION_CONNECTION_TIMEOUT,
                                      secondsOfSilence, MHD_OPTION_END);
    if (!daemon->daemon) throw std::runtime_error("cannot serve web requests");
}
WebServer::~WebServer() { MHD_stop_daemon(daemon->daemon); }

bool WebServer::Speaks(int socket) {
    char first[4] = {};
    if (recv(socket, first, sizeof first, MSG_PEEK | MSG_DONTWAIT) != sizeof first) return false;
    const std::string_view word(first, sizeof first);
    return word == "POST" || word == "GET ";
}

void WebServer::Take(int socket) {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getpeername(socket, reinterpret_cast<sockaddr*>(&address), &size);
    if (MHD_add_connection(daemon->daemon, socket, reinterpret_cast<sockaddr*>(&address), size) != MHD_YES)
        LogWarning("a web request cannot be taken");  // the library has closed it
}

int WebServer::Descriptor() const { return MHD_get_daemon_info(daemon->daemon, MHD_DAEMON_INFO_EPOLL_FD)->epoll_fd; }
void WebServer::Run() { MHD_run(daemon->daemon); }
double WebServer::DueIn() const {
    MHD_UNSIGNED_LONG_LONG milliseconds = 0;
    return MHD_get_timeout(daemon->daemon, &milliseconds) == MHD_YES ? double(milliseconds) / 1000 : 1e9;
}
