// The programs that a script starts: its own game server on a free port, and further clients with scripts of their own.
#include <csignal>
#include <filesystem>
#include <fstream>
#include <map>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "app/script/Script.h"
#include "base/Files.h"
#include "base/Numbers.h"
#include "base/Time.h"
#include "client/session/ControllerHelper.h"
#include "client/session/NetworkClient.h"
#include "engine/scene/Clock.h"
#include "model/transport/AsynchronousClient.h"

namespace {
std::string Beside(const char* program) {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path() / program;
}

// A program that ends with this one, or with the script.
struct Companion {
    pid_t process = 0;
    int output = -1;  // a pipe for what it prints, if that is read

    void Start(const std::vector<std::string>& command, bool listen = false) {
        int ends[2] = {-1, -1};
        if (listen && pipe(ends) != 0) throw ScriptFailure("cannot open a pipe");
        std::vector<char*> arguments;
        for (const std::string& word : command) arguments.push_back(const_cast<char*>(word.c_str()));
        arguments.push_back(nullptr);
        process = fork();
        if (process == 0) {
            prctl(PR_SET_PDEATHSIG, SIGTERM);  // even if this program crashes
            if (listen) dup2(ends[1], STDOUT_FILENO);
            execv(arguments[0], arguments.data());
            _exit(127);
        }
        if (listen) close(ends[1]);
        output = ends[0];
    }
    int Wait() {
        int status = 0;
        if (process > 0) waitpid(process, &status, 0);
        process = 0;
        if (output >= 0) close(output);
        output = -1;
        return status;
    }
    void Stop(int signal = SIGTERM) {
        if (process > 0) kill(process, signal);
        Wait();
    }
    std::string FirstLine() const {
        std::string line;
        for (char c; read(output, &c, 1) == 1 && c != '\n';) line += c;
        return line;
    }
};
Companion server;
bool isServerDown = false;  // companions don't know, as they haven't started it
std::map<std::string, Companion> clients;

std::vector<std::string> serverOptions;  // "server start" uses them again after "server stop"

// Its landscapes and loot are the same in every run.
void StartServer(int port) {
    std::vector<std::string> command{Beside("brindle-server"),
                                     "--port",
                                     std::to_string(port),
                                     "--folder",
                                     Script::SharedFolder(),
                                     "--seed",
                                     "1",
                                     "--jumps",
                                     "yes",
                                     "--tutorial",
                                     Script::isNewcomer ? "yes" : "no",
                                     "--offers",
                                     "no",
                                     "--insight",
                                     "yes"};
    if (!Script::isNewcomer) command.insert(command.end(), {"--named", "yes"});
    command.insert(command.end(), serverOptions.begin(), serverOptions.end());
    server.Start(command, true);
    isServerDown = false;
    const std::string line = server.FirstLine();  // "listening on 127.0.0.1:34567"
    const auto found = ParseInt32(std::string_view(line).substr(line.rfind(':') + 1));
    if (!found) throw ScriptFailure("the server didn't start: \"" + line + "\"");
    AsynchronousClient::serverAddress = "127.0.0.1";
    AsynchronousClient::port = *found;
}

// "delay 150 level 20": options of the program, without their dashes.
bool Server(ScriptStep& step) {
    const std::string how = step.words.size() > 1 ? step.Word(1) : "";
    if (how == "stop" || how == "kill") {
        // The next login would hide errors in the client's data, so this is the last chance to find them.
        const bool isSudden = step.words.size() > 2;
        const ScriptStep before{step.file, step.line, {"agreement"}, step.startedAt, step.startedAtReal, step.frame};
        if (!isSudden && !Script::HoldsInTime(before, 0)) return false;
        isServerDown = true;
        server.Stop(how == "kill" ? SIGKILL : SIGTERM);
    } else {
        const bool isAgain = how == "start";
        for (std::size_t i = isAgain ? 2 : 1; i < step.words.size(); i += 2)
            serverOptions.insert(serverOptions.end(), {"--" + step.Word(i), step.Word(i + 1)});
        StartServer(isAgain ? AsynchronousClient::port : 0);
        if (!isAgain) Script::WhenClosing([] { server.Stop(); });
    }
    return true;
}

// Messages on their way are lost.
bool Network(ScriptStep& step) {
    static const int port = AsynchronousClient::port;
    constexpr int nobodysPort = 1;
    const bool isOn = step.Word(1) == "on";
    AsynchronousClient::port = isOn ? port : nobodysPort;
    if (!isOn && ControllerHelper::networkClient) ControllerHelper::networkClient->ForceDisconnect();
    return true;
}

// "client Bob bob.txt" starts another player, "client Bob" waits until that script has ended, and fails if it did.
bool Client(ScriptStep& step) {
    const std::string& name = step.Word(1);
    if (step.words.size() > 2) {
        const auto script = std::filesystem::path(step.file).parent_path() / step.Word(2);
        clients[name].Start({Beside("brindle"), "--headless", "--data", "-", "--server",
                             AsynchronousClient::serverAddress + ":" + std::to_string(AsynchronousClient::port),
                             "--script", script});
        Script::WhenClosing([name] { clients[name].Stop(); });
        return true;
    }
    int status = 0;
    if (clients[name].process > 0 && waitpid(clients[name].process, &status, WNOHANG) == 0) return false;
    clients[name].process = 0;
    if (status != 0) throw ScriptFailure(name + " ended with an error");
    return true;
}

// "tell done" tells the other clients, which "wait for told done", or for "told done 3" until three have said so.
bool Tell(ScriptStep& step) {
    std::ofstream(Script::SharedFolder() / ("told-" + step.Word(1)), std::ios::app) << '!';
    return true;
}
ScriptSight SeeTold(const ScriptStep& step, const std::vector<std::string>& expected) {
    const std::size_t at = step.words.size() - expected.size();
    const std::size_t times = ReadTextFile(Script::SharedFolder() / ("told-" + step.Word(at))).value_or("").size();
    return {double(times) >= (expected.size() > 1 ? step.Number(at + 1) : 1), fmt::format("told {} times", times)};
}

const ScriptVerb ENTRY[] = {
    {"newcomer",
     "newcomer | as the first line: begins with a new player's first start, in the welcome scene; otherwise the player "
     "is known, and the game asks nothing",
     [](ScriptStep&) { return Script::isNewcomer = true; }, true},
    {"server",
     "server | as the first line: starts a game server with empty worlds, whose landscapes and loot are the same in "
     "every run\n"
     "server delay 150 level 20 gems 900 | the same with options of brindle-server: here slow replies, and newcomers "
     "with that level and that many gems\n"
     "server stop, server kill, server stop now | stops it or lets it crash, as soon as client and server agree; or "
     "stops it at once\n"
     "server start, server start date 2026-12-05T15:00 | starts it again with the same worlds and options; those given "
     "now replace earlier ones",
     Server, true},
    {"network", "network off, network on | this client loses the network, as in a tunnel, and gets it back", Network},
    {"client",
     "client Bob bob.txt, client Bob | starts another player with a script of its own; waits until that has ended",
     Client},
    {"tell", "tell done | tells the other clients, which can wait for told done", Tell}};
const ScriptCondition told{"told", "told done, told done 3 | a client has run the step tell done; three have", SeeTold};
}  // namespace

// The client gives up on the server after some seconds of game time, which pass in an instant when the clock is
// stepped. So a running server gets a few real seconds for each answer.
bool Script::MayHurry() {
    constexpr double usualAnswer = 3, longestAnswer = 4;  // seconds of game time, and real ones
    static double lastHeardOf, lastHeardOfReally;
    static DateTime lastSendTime;
    const NetworkClient* client = ControllerHelper::networkClient;
    const bool isAwaited = client && !isServerDown;
    if (!isAwaited || std::exchange(lastSendTime, client->lastPacketsSendTime) != client->lastPacketsSendTime)
        lastHeardOf = Clock::unscaledTime, lastHeardOfReally = MonotonicSeconds();
    return IsClockStepped() &&
           (Clock::unscaledTime - lastHeardOf < usualAnswer || MonotonicSeconds() - lastHeardOfReally > longestAnswer);
}

// The first script creates it; its companions inherit the name.
std::filesystem::path Script::SharedFolder() {
    constexpr const char* variable = "BRINDLE_SCRIPT_FOLDER";
    if (const char* inherited = std::getenv(variable)) return inherited;
    std::string folder = std::filesystem::temp_directory_path() / "brindle-script-XXXXXX";
    if (!mkdtemp(folder.data())) throw ScriptFailure("cannot create a folder named " + folder);
    setenv(variable, folder.c_str(), 1);
    WhenClosing([folder] { std::filesystem::remove_all(folder); });
    return folder;
}
