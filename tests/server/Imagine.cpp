#include "tests/server/Imagine.h"

#include <csignal>
#include <gtest/gtest.h>
#include <set>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

#include "localserver/RequestTable.h"

bool IsUrgent(const std::string& id) {
    static const std::set<std::string> urgent{"mP", "MGA", "PCSP", "TTSWi"};
    return urgent.contains(id);
}

std::string Imagine(const std::function<std::string()>& happening) {
    int ends[2];
    if (pipe(ends) < 0) throw std::runtime_error("pipe");
    const bool hadFailed = testing::Test::HasFailure();
    const pid_t child = fork();
    if (child == 0) {
        alarm(5);  // the server's other threads don't exist here, so it could wait forever
        std::string said;
        try {
            said = happening();
        } catch (const std::exception& error) {  // otherwise this copy would go on running tests
            said = error.what();
        }
        if (testing::Test::HasFailure() && !hadFailed) said = "a check that fails: it stands above";
        _exit(write(ends[1], said.data(), said.size()) < 0);
    }
    close(ends[1]);
    std::string said;
    char bytes[1024];
    for (ssize_t count; (count = read(ends[0], bytes, sizeof bytes)) > 0;) said.append(bytes, std::size_t(count));
    close(ends[0]);
    int status = 0;
    waitpid(child, &status, 0);
    return WIFSIGNALED(status) && WTERMSIG(status) != SIGALRM ? "a crash" : said;
}

void Answer(Session& session, const BSONObject& request) {
    const RequestTable::Row* row = RequestTable::Find(request["ID"].stringValue(), request);
    try {
        if (row) row->answer(session, request);
    } catch (const std::exception&) {
    }
}
