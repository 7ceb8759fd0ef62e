// The client's start: options, window, and the loop that runs frames.
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "base/Log.h"
#include "base/Time.h"
#include "engine/Engine.h"
#include "engine/device/Window.h"

int main(int, char**) {
    if (!Window::Open({})) return EXIT_FAILURE;
    double last = MonotonicSeconds();
    while (!Engine::IsEnding()) {
        const double now = MonotonicSeconds();
        Engine::RunFrame(float(now - last));
        last = now;
    }
    Window::Close();
    return EXIT_SUCCESS;
}
