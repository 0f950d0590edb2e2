// Many small pictures through the renderer, against the same calls to the GPU and SDL's own renderer.

#include "benchmarks/Bench.h"
#include "benchmarks/engine/BareProgram.h"

#include "engine/Renderer.h"
#include "engine/Window.h"

#include <SDL.h>

namespace lumistra::bench {
namespace {

using engine::Pixel, engine::Renderer, engine::Texture, engine::Window;

class Ours {
public:
    // Opens the window if need be, so an object of this class has to be made before anything else
    // that needs the window or its context.
    Ours() {
        OpenWindow();
        texture_.Pixels() = TexturePixels();
        texture_.Apply();
        // Points into this object, so a copy would still refer to the texture of the first one.
        state_.texture = &texture_;
    }

    // Swaps and waits for the GPU at the end of each frame just as the other sides do, so that the
    // times cover the same work.
    void DrawFrame() {
        Window::BeginPicture();
        for (int i = 0; i < PICTURES; ++i) DrawPicture(PlaceOf(i));
        Window::FinishPicture();
        Window::Show();
        WaitForGpu();
    }

private:
    // The corners go around from the lower left one. Picture 17 is at 105, 603, so it reaches to
    // 121, 619, and takes its part of the texture from 0.0625 to 0.125 in both directions.
    void DrawPicture(const Place& place) {
        constexpr float SIDE = PICTURE_SIZE, TEXEL = 1.0f / TEXTURE_SIZE;
        constexpr Pixel WHITE{255, 255, 255, 255};
        const auto left = static_cast<float>(place.x), bottom = static_cast<float>(place.y);
        const float u = static_cast<float>(place.u) * TEXEL, v = static_cast<float>(place.v) * TEXEL;
        const float right = left + SIDE, top = bottom + SIDE, u2 = u + SIDE * TEXEL, v2 = v + SIDE * TEXEL;
        engine::Vertex* const corner = Renderer::Add(state_, 4);
        corner[0] = {left, bottom, 0, u, v, WHITE};
        corner[1] = {right, bottom, 0, u2, v, WHITE};
        corner[2] = {right, top, 0, u2, v2, WHITE};
        corner[3] = {left, top, 0, u, v2, WHITE};
    }

    Texture texture_{TEXTURE_SIZE, TEXTURE_SIZE};
    engine::DrawState state_;
};

// SDL's own renderer on the same GPU, in a window and a context of its own.
class SdlProgram {
public:
    SdlProgram() {
        // Must be read first, since creating the renderer makes SDL's own context current.
        ourContext_ = SDL_GL_GetCurrentContext();
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
        window_ = SDL_CreateWindow("measures", 0, 0, WINDOW_WIDTH, WINDOW_HEIGHT, SDL_WINDOW_OPENGL);
        renderer_ = SDL_CreateRenderer(window_, -1, SDL_RENDERER_ACCELERATED);
        if (!renderer_) throw InvalidOperationException(SDL_GetError());
        texture_ = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, TEXTURE_SIZE, TEXTURE_SIZE);
        // The last argument is the length of a row in bytes: 256 pixels of 4 bytes each.
        SDL_UpdateTexture(texture_, nullptr, TexturePixels().data(), TEXTURE_SIZE * 4);
        SDL_SetTextureBlendMode(texture_, SDL_BLENDMODE_BLEND);
    }
    // Destroying the renderer frees its textures too, so texture_ needs no call of its own.
    // Afterwards our context is current again for whatever follows.
    ~SdlProgram() {
        SDL_DestroyRenderer(renderer_);
        SDL_DestroyWindow(window_);
        GiveWay();
    }
    SdlProgram(const SdlProgram&) = delete;

    void GiveWay() { SDL_GL_MakeCurrent(Window::Handle(), ourContext_); }
    // SDL counts y from the top, so the pictures are strewn upside down compared with ours, but
    // they cover just as many pixels.
    void DrawFrame() {
        SDL_RenderClear(renderer_);
        for (int i = 0; i < PICTURES; ++i) {
            const Place place = PlaceOf(i);
            const SDL_Rect source{place.u, place.v, PICTURE_SIZE, PICTURE_SIZE},
                target{place.x, place.y, PICTURE_SIZE, PICTURE_SIZE};
            SDL_RenderCopy(renderer_, texture_, &source, &target);
        }
        SDL_RenderPresent(renderer_);
        WaitForGpu();
    }

private:
    SDL_GLContext ourContext_;
    SDL_Window* window_;
    SDL_Renderer* renderer_;
    SDL_Texture* texture_;
};

// Ours comes first because it opens the window, and the constructor of BareProgram already needs
// the context.
const Measure frame("a frame of 10,000 small pictures", 1.15, [] {
    Ours ours;
    BareProgram bare;
    return TimeRatio([&] { ours.DrawFrame(); }, [&] { bare.DrawFrame(); });
});

const Measure againstSdl("the same against SDL's renderer", 1.1, [] {
    Ours ours;
    // Made after ours, whose window and context it has to remember, and destroyed before it, so
    // that our context is back when our texture goes.
    SdlProgram sdl;
    // Both sides share this thread, which has one current context, so ours has to be fetched back
    // before each frame. The switch counts as part of our time.
    const auto drawOurs = [&] {
        sdl.GiveWay();
        ours.DrawFrame();
    };
    return TimeRatio(drawOurs, [&] { sdl.DrawFrame(); });
});

const Measure allocations("allocations of such a frame", 0, [] {
    Ours ours;
    return Allocations([&] { ours.DrawFrame(); });
});

} // namespace
} // namespace lumistra::bench
