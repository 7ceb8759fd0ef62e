// Reads the makers' switches into RemoteTuningVariables.
#pragma once
#include <string_view>

namespace RemoteTuning {
void Fetch();                      // from the address of the deployment, if there is one
void Take(std::string_view json);  // one object; what it lacks gets its own default again
}  // namespace RemoteTuning
