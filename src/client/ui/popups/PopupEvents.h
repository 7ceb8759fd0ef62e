// What the popups share: their buttons, and the calls that answer them.
#pragma once
#include <cstdint>
#include <functional>

using PopupEvent = std::function<void()>;
enum class PopupMode : std::uint8_t { JustAction, JustClose, OkAndCancel, ActionAndClose, OkAndCancelAndClose };
