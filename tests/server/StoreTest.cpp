// The server's data survives, whenever the server ends.
#include <csignal>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include "base/Files.h"
#include "base/Time.h"
#include "model/bson/SimpleBSON.h"
#include "tests/server/TestClient.h"
#include "tests/support/Items.h"

namespace {
bool diskIsFull = false;
int stepsToLive = 0;  // how many more calls may change the disk; 0 for no limit
void Age() {
    if (stepsToLive > 0 && --stepsToLive == 0) kill(getpid(), SIGKILL);
}
}  // namespace

// These replace the system's own functions, so that a process can end between any two calls.
extern "C" {
ssize_t write(int file, const void* bytes, size_t count) {
    Age();
    if (!diskIsFull) return syscall(SYS_write, file, bytes, count);
    errno = ENOSPC;
    return -1;
}
int fsync(int file) {
    Age();
    return int(syscall(SYS_fsync, file));
}
int rename(const char* from, const char* to) noexcept {
    Age();
    return int(syscall(SYS_rename, from, to));
}
int remove(const char* path) noexcept {
    Age();
    return syscall(SYS_unlink, path) == 0 ? 0 : int(syscall(SYS_rmdir, path));
}
}

namespace {
// Ann, Ben, a world and a clan. Changes made in one step belong together.
struct Keeping {
    explicit Keeping(Server& server)
        : ann(*server.OpenAccount("ann")),
          ben(*server.OpenAccount("ben")),
          world(server.OpenRoom("MEADOW", BasicWorldBiome::Forest)),
          clan(server.Document("clans", "7")) {}
    Account &ann, &ben;
    Room& world;
    KeptDocument& clan;

    void Trade() {
        ann.Remove(soil);
        ben.Add(soil, 1);
        world.world.SetBlock(BlockType::Granite, Vector2i{1, 40});
        clan.content.Set("trades", 1);
        world.isChanged = clan.isChanged = true;
    }
    bool HasTraded() const { return clan.content.ContainsKey("trades"); }
};
}  // namespace

TEST(Store, AStepIsSavedAtOnceEvenIfPartsAreWrittenAhead) {
    KeptDocument bag("bags", "ann"), chest("chests", "1"), clan("clans", "7");
    const std::vector<Kept*> all{&bag, &chest, &clan};
    const auto put = [](KeptDocument& where, int coins) {
        where.content.Set("coins", coins);
        where.isChanged = true;
    };
    put(bag, 5), put(chest, 0), put(clan, 1);
    for (int i = 0; i < 2; i++) EXPECT_FALSE(Store::WriteAhead(all, 0)) << "there is no time left";
    EXPECT_TRUE(Store::WriteAhead(all, 0)) << "but each call makes progress";
    EXPECT_FALSE(clan.IsSaved()) << "it is only serialized";
    put(bag, 2), put(chest, 3);
    EXPECT_TRUE(Store::WriteAhead(all, 0, true)) << "late changes are left to the step itself";
    std::vector<std::string> taken;
    for (const auto& [name, document] : Store::Take(all).documents)
        taken.push_back(fmt::format("{} {}", name, SimpleBSON::Load(document)["coins"].int32Value()));
    EXPECT_EQ(taken, std::vector<std::string>({"bags/ann 2", "chests/1 3", "clans/7 1"}));
    EXPECT_TRUE(clan.IsSaved());
    EXPECT_TRUE(Store::Take(all).documents.empty());
}

TEST(Store, AServerKilledDuringASaveKeepsAllOrNothing) {
    int before = 0, after = 0;
    for (int steps = 1, status = 1; status != 0; steps++) {
        TestServer server;
        const int soilAtFirst = Keeping(*server.server).ann.record.GetCount(soil);
        server.Restart();
        const pid_t process = fork();
        if (process == 0) {
            Keeping(*server.server).Trade();
            stepsToLive = steps;
            server.server->Save();
            stepsToLive = 0;
            _exit(0);
        }
        waitpid(process, &status, 0);
        server.server = nullptr;
        server.Restart();
        const Keeping kept(*server.server);
        const int traded = kept.HasTraded();
        (traded ? after : before)++;
        EXPECT_EQ(kept.ann.record.GetCount(soil), soilAtFirst - traded) << steps;
        EXPECT_EQ(kept.ben.record.GetCount(soil), soilAtFirst + traded) << steps;
        EXPECT_EQ(kept.world.world.GetBlockType(Vector2i{1, 40}) == BlockType::Granite, bool(traded)) << steps;
    }
    EXPECT_GE(before, 3);
    EXPECT_GE(after, 10);
}

TEST(Store, DocumentsThatCouldNotBeWrittenAreWrittenNextTime) {
    TestServer server;
    Keeping(*server.server).Trade();
    const auto inTheWay = server.folder / "clans" / "7.bson";
    std::filesystem::create_directories(inTheWay / "full");
    server.server->Save();
    std::filesystem::remove_all(inTheWay);
    server.server->Save();
    EXPECT_TRUE(std::filesystem::is_regular_file(inTheWay));
    EXPECT_FALSE(std::filesystem::exists(server.folder / "step.bson"));
}

TEST(Store, NobodyCanPlayWhileTheDiskIsFull) {
    TestServer server;
    const Server::Options options{.folder = server.folder, .port = 0, .patienceWithDisk = 0};
    server.server = nullptr;
    server.server = std::make_unique<Server>(options);
    auto ann = std::make_unique<TestClient>(server, "ann");
    ann->LogIn();
    diskIsFull = true;
    Keeping(*server.server).Trade();
    std::optional<bool> isSaved;
    server.server->WhenSaved([&](bool is) { isSaved = is; });
    while (!isSaved) server.Step(5);
    EXPECT_FALSE(*isSaved) << "the caller is told about the failure";
    ann->Await("MB");
    ann = std::make_unique<TestClient>(server, "ann");
    ann->Ask(Message("GPd").Add("CoID", "ann"), "MBoC");
    EXPECT_THROW(Server another(options), std::runtime_error);
    EXPECT_FALSE(server.server->Save());
    diskIsFull = false;
    EXPECT_TRUE(server.server->Save());
    ann->LogIn();
    server.Restart();
    EXPECT_TRUE(Keeping(*server.server).HasTraded());
    for (const auto& file : std::filesystem::recursive_directory_iterator(server.folder))
        EXPECT_NE(file.path().extension(), ".new") << file.path();
}

TEST(Store, AShortLackOfDiskSpaceDisconnectsNobody) {
    TestServer server;
    server.server = nullptr;
    server.server =
        std::make_unique<Server>(Server::Options{.folder = server.folder, .port = 0, .patienceWithDisk = 0.5});
    usleep(600'000);  // the disk was fine all the time
    EXPECT_TRUE(server.server->Save());
    Keeping(*server.server).Trade();
    diskIsFull = true;
    EXPECT_FALSE(server.server->Save());
    diskIsFull = false;
    EXPECT_FALSE(server.server->IsOnBreak());
}

TEST(Store, OnlyOneServerUsesAFolder) {
    TestServer server;
    server.RunAlone();
    EXPECT_THROW(Store(server.folder), std::runtime_error);
    server.Kill();
    EXPECT_NO_THROW(Store(server.folder));
}

TEST(Store, NamesOfDocumentsCannotLeaveTheFolder) {
    TestServer server;
    EXPECT_FALSE(server.server->FindDocument("clans", "8"));
    server.server->Document("clans", "8");
    EXPECT_TRUE(server.server->FindDocument("clans", "8")) << "it exists even before it is saved";
    for (const char* id : {"", "../players/1", "a/b", ".."})
        EXPECT_THROW(server.server->Document("clans", id), std::runtime_error) << id;
}
