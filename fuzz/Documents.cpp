// What is no document must be refused, and what is one must come out again as it went in. The conformance cases are a
// good corpus to begin with.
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
