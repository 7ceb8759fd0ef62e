// Reads remote settings into RemoteTuningVariables.
#pragma once
#include <string_view>

namespace RemoteTuning {
void Fetch();                      // from the address of the deployment, if there is one
void Take(std::string_view json);  // one object; settings that it lacks are reset to their defaults
}  // namespace RemoteTuning
