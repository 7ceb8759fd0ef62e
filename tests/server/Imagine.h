// What would come of it, in a copy of this process that is gone afterwards. It says so; a crash does, too.
#pragma once
#include <functional>
#include <string>

std::string Imagine(const std::function<std::string()>& happening);
