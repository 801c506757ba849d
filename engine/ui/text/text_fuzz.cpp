// Whatever a player writes or a language file says: it is laid out, drawn and pointed at without harm.
#include <cstdlib>

#include "engine/app.h"
#include "engine/ui/text/text.h"

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static App& app = *new App({});
    if (size == 0) return 0;
    const std::string text(reinterpret_cast<const char*>(data) + 1, std::min<std::size_t>(size - 1, 500));
    const float width = data[0] / 4 * 3.f;
    TextBlock block;
    block.Set(text, app.theme.GetText("body"), data[0] & 1, app.fonts, app.theme);
    block.SetWrapping(data[0] & 2, 5);
    app.canvas.Begin({720, 1280}, 2);
    block.Draw(app.canvas, {0, 0, width, 100}, {});
    app.canvas.TakeUploads();
    block.AreasOf(0, text.size() / 2, width);
    if (block.ByteAt(block.PlaceOf(text.size() / 2, width), width) > 4 * text.size()) std::abort();
    return 0;
}
