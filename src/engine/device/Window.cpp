#include "engine/device/Window.h"

#include <SDL2/SDL.h>

#include "base/Log.h"
#include "engine/draw/Renderer.h"

#ifdef __SANITIZE_ADDRESS__
// Without this the graphics driver is unloaded, and the leak checker reports memory that its variables hold.
extern "C" int dlclose(void*) { return 0; }
#endif

namespace {
Window::Options options;
SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool isContextDue = false;  // headless: it is created when something is first drawn
Vector2 size{1280, 720};

constexpr Uint32 windowFlags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;

void ReadSize() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    if (width > 0 && height > 0) size = {float(width), float(height)};  // a minimized window has none
}

bool CreateContext() {
    isContextDue = false;
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(size.x),
                              int(size.y), windowFlags);
    context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context) {
        LogError("no OpenGL ES 3: {}", SDL_GetError());
        Window::Close();
        return false;
    }
    SDL_GL_SetSwapInterval(options.headless ? 0 : 1);
    SDL_StopTextInput();  // until a text field asks for it
    ReadSize();
    Renderer::Open(int(size.x), int(size.y));
    return true;
}
}  // namespace

bool Window::Open(const Options& newOptions) {
    options = newOptions;
    SDL_SetHint(SDL_HINT_VIDEODRIVER, options.headless ? "offscreen" : nullptr);
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // otherwise compositions are cut after ten Chinese letters
    if (options.headless) SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");  // upright, a phone has no room for the buttons
    const bool hasBegun = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    // Without a display SDL silently falls back to a window that nobody sees.
    const bool isUnseen = hasBegun && !options.headless && !SDL_getenv("SDL_VIDEODRIVER") &&
                          SDL_GetCurrentVideoDriver() == std::string_view("offscreen");
    if (!hasBegun || isUnseen) {
        LogError("no window: {}. Without a display, start with --headless", hasBegun ? "no display" : SDL_GetError());
        return false;
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // with it, drawing without a graphics chip takes four times as long
    isContextDue = true;
    Resize(options.width, options.height);
    return options.headless || CreateContext();
}

bool Window::IsReadyToDraw() { return context || (isContextDue && CreateContext()); }

void Window::Close() {
    Renderer::Close();
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    context = nullptr;
    window = nullptr;
    isContextDue = false;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::Resize(int width, int height, float dotsPerInch) {
    if (width < 1 || height < 1 || !(context || isContextDue)) return false;
    if (dotsPerInch > 0) options.dotsPerInch = dotsPerInch;
    if (isContextDue) {
        size = {float(width), float(height)};
        Renderer::Resize(width, height);
        return true;
    }
    if (std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen") {  // its windows can't change their size
        SDL_Window* other = SDL_CreateWindow(SDL_GetWindowTitle(window), 0, 0, width, height, windowFlags);
        if (!other) return false;
        SDL_GL_MakeCurrent(other, context);
        SDL_DestroyWindow(std::exchange(window, other));
    } else {
        SDL_SetWindowSize(window, width, height);
    }
    TakeNewSize();
    return true;
}

void Window::Show() {
    if (window) SDL_GL_SwapWindow(window);
}

bool Window::HoldsFramesBack() {
    if (SDL_GL_GetSwapInterval() == 0) return false;  // headless, or the driver doesn't wait for the display
    SDL_DisplayMode mode{};                           // refresh_rate is 0 if it is unknown
    SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &mode);
    return mode.refresh_rate <= 62;
}

void Window::TakeNewSize() {
    if (!context) return;
    ReadSize();
    Renderer::Resize(int(size.x), int(size.y));
}

void Window::TakeNewContext() {
    context = SDL_GL_GetCurrentContext();
    Renderer::Close();
    Renderer::Open(int(size.x), int(size.y));
}

Vector2 Window::Size() { return size; }

float Window::SafeAreaX() { return options.notch; }

float Window::DotsPerInch() {
    if (options.dotsPerInch > 0) return options.dotsPerInch;
    float dots = 96;
    if (SDL_GetDisplayDPI(0, &dots, nullptr, nullptr) != 0 || dots < 30) return 96;
    return dots;
}
