// Invalid documents must be refused, and valid ones must remain the same when they are written and read again. The
// conformance cases are a good corpus to begin with.
#include <cstdlib>

#include "model/bson/SimpleBSON.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    try {
        const ByteArray written = SimpleBSON::Dump(SimpleBSON::Load({data, size})).value();
        if (SimpleBSON::Dump(SimpleBSON::Load(written)) != written) std::abort();
    } catch (const BSONError&) {
    }
    return 0;
}
