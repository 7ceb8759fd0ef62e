// Changes documents value by value, so that they stay documents and get past the decoder.
#pragma once
#include "model/bson/BSONValue.h"

// The document with which a run without a corpus begins, and begins again now and then. Each fuzz program has its own.
BSONObject FirstDocument();
