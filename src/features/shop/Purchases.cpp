#include "features/shop/Purchases.h"

#include "base/NotBuilt.h"

void Purchases::Buy(const std::string&) { NotBuilt("Purchases::Buy"); }
