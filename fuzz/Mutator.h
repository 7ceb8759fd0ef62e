// Changes documents value by value, so that they stay documents and get past the decoder.
#pragma once
#include "model/bson/BSONValue.h"

// Where a run without a corpus begins, and begins again now and then. Each fuzz program gives its own.
BSONObject FirstDocument();
