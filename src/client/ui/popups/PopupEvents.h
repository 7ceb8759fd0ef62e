// What the popups share: which buttons they have, and the callbacks for their answers.
#pragma once
#include <cstdint>
#include <functional>

using PopupEvent = std::function<void()>;
enum class PopupMode : std::uint8_t { JustAction, JustClose, OkAndCancel, ActionAndClose, OkAndCancelAndClose };
