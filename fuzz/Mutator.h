// Changes documents value by value, so that they stay documents and get past the decoder.
#pragma once
#include "model/bson/BSONValue.h"

// Where a run without a corpus begins. Each fuzz program gives its own.
BSONObject FirstDocument();
