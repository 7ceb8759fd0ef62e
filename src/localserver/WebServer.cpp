#include "localserver/WebServer.h"

#include <arpa/inet.h>
#include <microhttpd.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "base/Log.h"

struct WebDesk {  // where requests arrive
    Server& server;
    std::set<MHD_Connection*> waiting;  // for replies that need time
};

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

// One request, from its first line to the end of its reply.
struct Arrival {
    WebRequest request;
    bool isTooLong = false, isForeign = false;
    MHD_PostProcessor* form = nullptr;
    MHD_Connection* connection = nullptr;
    std::set<MHD_Connection*>* waiting = nullptr;
    std::optional<WebReply> reply;
    ~Arrival() {
        if (form) MHD_destroy_post_processor(form);
    }
    void Reply(const WebReply& ready) {
        reply = ready;
        if (waiting->erase(connection)) MHD_resume_connection(connection);
    }
};

std::string Header(MHD_Connection* connection, const char* name) {
    const char* value = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, name);
    return value ? value : "";
}
// Other websites, open in the same browser, can send requests here, too. The headers Host and Origin give them away.
bool IsForeign(MHD_Connection* connection) {
    const std::string host = Header(connection, "Host"), origin = Header(connection, "Origin"),
                      name = host.substr(0, host.find(':'));
    const bool isOwn = name == "localhost" || name.find_first_not_of("0123456789.") == std::string::npos;
    return !isOwn || (!origin.empty() && origin != "http://" + host);
}
std::string SenderOf(MHD_Connection* connection) {
    const MHD_ConnectionInfo* info = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CLIENT_ADDRESS);
    char text[INET_ADDRSTRLEN] = "";
    if (info) inet_ntop(AF_INET, &reinterpret_cast<sockaddr_in*>(info->client_addr)->sin_addr, text, sizeof text);
    return text;
}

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
    if (arrival.isForeign) return {"requests from other sites are not allowed", "text/plain", 403};
    if (arrival.isTooLong) return {"too long", "text/plain", 413};
    const WebTable::Answer answer = Find(method, arrival.request.path);
    if (!answer) return {"not found", "text/plain", 404};
    try {
        return answer(server, arrival.request);
    } catch (const std::exception& error) {  // its text may name what was sent, so it stays out of the answer
        const std::string& path = arrival.request.path;  // what follows its first part may be a secret
        LogWarning("{} failed: {}", path.substr(0, path.find('/', 1)), error.what());
        return {"invalid request", "text/plain", 400};
    }
}

MHD_Result Send(MHD_Connection* connection, const WebReply& reply) {
    MHD_Response* response =
        MHD_create_response_from_buffer(reply.body.size(), const_cast<char*>(reply.body.data()), MHD_RESPMEM_MUST_COPY);
    MHD_add_response_header(response, "Content-Type", reply.type.c_str());
    const MHD_Result result = MHD_queue_response(connection, unsigned(reply.status), response);
    MHD_destroy_response(response);
    return result;
}

MHD_Result Handle(void* desk, MHD_Connection* connection, const char* url, const char* method, const char*,
                  const char* data, std::size_t* size, void** state) {
    auto& [server, waiting] = *static_cast<WebDesk*>(desk);
    if (!*state) {
        const auto arrival = std::make_shared<Arrival>();
        *state = new std::shared_ptr<Arrival>(arrival);
        arrival->connection = connection;
        arrival->waiting = &waiting;
        arrival->isForeign = IsForeign(connection);
        arrival->request.path = url;
        arrival->request.sender = SenderOf(connection);
        arrival->request.isJson = Header(connection, "Content-Type").starts_with("application/json");
        arrival->request.reply = [asked = std::weak_ptr(arrival)](const WebReply& reply) {
            if (const auto still = asked.lock()) still->Reply(reply);
        };
        MHD_get_connection_values(connection, MHD_GET_ARGUMENT_KIND, TakeField, &arrival->request.fields);
        arrival->form =
            MHD_create_post_processor(connection, 1024, TakeFormField, arrival.get());  // null if it isn't a form
        return MHD_YES;
    }
    Arrival& arrival = **static_cast<std::shared_ptr<Arrival>*>(*state);
    if (*size > 0) {
        arrival.isTooLong = arrival.isTooLong || arrival.request.body.size() + *size > mostBytes;
        if (!arrival.isTooLong) {
            arrival.request.body.append(data, *size);
            if (arrival.form) MHD_post_process(arrival.form, data, *size);
        }
        *size = 0;
        return MHD_YES;
    }
    if (!arrival.reply)
        if (const WebReply reply = Answer(server, method, arrival); !reply.isLater) arrival.reply = reply;
    if (arrival.reply) return Send(connection, *arrival.reply);
    waiting.insert(connection);
    MHD_suspend_connection(connection);
    return MHD_YES;
}

void End(void*, MHD_Connection*, void** state, MHD_RequestTerminationCode) {
    delete static_cast<std::shared_ptr<Arrival>*>(*state);
    *state = nullptr;
}
}  // namespace

WebTable::WebTable(std::initializer_list<Row> rows) { Rows().insert(Rows().end(), rows); }

struct WebServer::Daemon {
    WebDesk desk;
    MHD_Daemon* daemon = nullptr;
};

WebServer::WebServer(Server& server) : daemon(new Daemon{{server, {}}}) {
    constexpr unsigned secondsOfSilence = 10;
    constexpr unsigned most = 200, mostOfOneAddress = 50;  // the game and the disk need open files, too
    daemon->daemon = MHD_start_daemon(MHD_USE_EPOLL | MHD_USE_NO_LISTEN_SOCKET | MHD_ALLOW_SUSPEND_RESUME, 0, nullptr,
                                      nullptr, Handle, &daemon->desk, MHD_OPTION_NOTIFY_COMPLETED, End, nullptr,
                                      MHD_OPTION_CONNECTION_TIMEOUT, secondsOfSilence, MHD_OPTION_CONNECTION_LIMIT,
                                      most, MHD_OPTION_PER_IP_CONNECTION_LIMIT, mostOfOneAddress, MHD_OPTION_END);
    if (!daemon->daemon) throw std::runtime_error("cannot serve web requests");
}
WebServer::~WebServer() {
    for (MHD_Connection* each : daemon->desk.waiting) MHD_resume_connection(each);
    MHD_stop_daemon(daemon->daemon);
}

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
        LogWarning("a web connection couldn't be accepted");  // the library has closed it
}

int WebServer::Descriptor() const { return MHD_get_daemon_info(daemon->daemon, MHD_DAEMON_INFO_EPOLL_FD)->epoll_fd; }
void WebServer::Run() { MHD_run(daemon->daemon); }
double WebServer::DueIn() const {
    MHD_UNSIGNED_LONG_LONG milliseconds = 0;
    return MHD_get_timeout(daemon->daemon, &milliseconds) == MHD_YES ? double(milliseconds) / 1000 : 1e9;
}
