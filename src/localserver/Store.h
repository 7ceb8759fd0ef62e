// What the server saves: players, worlds, and the documents of features, each in a file named by its kind and id. All
// changes since the last time are written in one step: if the server stops, either all of them are there or none. Each
// file ends with a checksum, and its previous version stays next to it, in case the disk damages or loses the file;
// next to a new one there is a copy.
#pragma once
#include <cstdio>
#include <filesystem>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <vector>

#include "model/bson/BSONValue.h"

class Kept {
public:
    // Both become parts of a path. Throws std::runtime_error unless they are plain words.
    Kept(std::string kind, std::string id);
    virtual ~Kept() = default;
    Kept(const Kept&) = delete;

    const std::string kind, id;
    bool isChanged = false;  // to be set after each change
    bool IsSaved() const { return !isChanged && ahead.empty(); }

    virtual BSONObject Written() const = 0;

private:
    friend class Store;
    void WriteDown();
    ByteArray ahead;  // serialised early, for the next step
};

// One whose content is up to a feature: server.Document("clans", "77").
class KeptDocument : public Kept {
public:
    using Kept::Kept;
    BSONObject content;
    double lastUse = 0;

private:
    BSONObject Written() const override { return content; }
};

class Store {
public:
    // Finishes a step that was interrupted. Throws std::runtime_error if the folder can't be written to, or another
    // server uses it.
    explicit Store(std::filesystem::path folder);

    bool Has(const std::string& kind, const std::string& id) const;
    std::set<std::string> Ids(const std::string& kind) const;
    // The document, or its last good version. Nothing if there never was one; throws std::runtime_error if none can be
    // read, so that its owner doesn't start again from nothing.
    std::optional<ByteArray> Read(const std::string& kind, const std::string& id) const;

    // Serialises what has changed ahead of the next step, so that saving a hundred worlds holds up nobody. Stops at
    // `end`; true if all is done. What changes again in the meantime is serialised again, unless the step is late: then
    // Take does that.
    static bool WriteAhead(std::span<Kept* const> all, double end, bool isLate = false);
    // One step: everything that has changed, which counts as saved from now on.
    struct Step {
        std::vector<Kept*> kept;
        std::vector<std::pair<std::string, ByteArray>> documents;  // by kind and id
    };
    static Step Take(std::span<Kept* const> all);
    bool Write(const Step& step) const;      // false if the disk refuses; on any thread, one at a time
    static void GiveBack(const Step& step);  // everything in it counts as changed again, for the next step

private:
    std::filesystem::path FileOf(const std::string& kind, const std::string& id) const;
    void FinishStep() const;
    bool Apply(const BSONObject& step) const;

    const std::filesystem::path folder, stepFile;
    std::unique_ptr<std::FILE, int (*)(std::FILE*)> lock{nullptr, std::fclose};
};
