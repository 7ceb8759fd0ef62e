// What the server keeps: players, worlds, and the documents of features, each in a file named by its kind and id. All
// that has changed since the last time is written in one step: whatever ends the server, all of it is there or nothing.
// Each file ends with a check sum, and the one that it replaced stays beside it, in case the disk damages or loses it;
// a new one has a copy there.
#pragma once
#include <filesystem>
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
    bool isChanged = false;  // set by whoever changes something
    bool IsSaved() const { return !isChanged && ahead.empty(); }

    virtual BSONObject Written() const = 0;

private:
    friend class Store;
    void WriteDown();
    ByteArray ahead;  // for the next step, as it is since the last change
};

// One that a feature keeps as it likes: server.Document("clans", "77").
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
    // Ends a step that was interrupted. Throws std::runtime_error when the folder takes no files.
    explicit Store(std::filesystem::path folder);

    bool Has(const std::string& kind, const std::string& id) const;
    std::set<std::string> Ids(const std::string& kind) const;
    // The document, or the last good one before it. Nothing when there never was any; throws std::runtime_error when
    // none can be read: whoever it belongs to doesn't begin anew.
    std::optional<ByteArray> Read(const std::string& kind, const std::string& id) const;

    // Writes down what has changed, before the step takes it, until that time; whether all is. So a hundred worlds hold
    // up nobody. What changes meanwhile is written again, unless it is late: then the step has to do that.
    static bool WriteAhead(std::span<Kept* const> all, double end, bool isLate = false);
    // One step: copies of all that has changed, which counts as saved from now on.
    struct Step {
        std::vector<Kept*> kept;
        std::vector<std::pair<std::string, ByteArray>> documents;  // by kind and id
    };
    static Step Take(std::span<Kept* const> all);
    bool Write(const Step& step) const;      // false when the disk refuses; on any thread, one at a time
    static void GiveBack(const Step& step);  // all of it counts as changed again, and the next step takes it along

private:
    std::filesystem::path FileOf(const std::string& kind, const std::string& id) const;
    void FinishStep() const;
    bool Apply(const BSONObject& step) const;

    const std::filesystem::path folder, stepFile;
};
