#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Bitmap {
    int width = 0, height = 0;
    std::vector<std::uint8_t> rgba;  // the top row first; colours are not multiplied by their alpha
};

std::string EncodePng(const Bitmap& bitmap);
// Of a PNG or JPEG file's bytes. Nothing if they are damaged, or the picture is more than 4096 pixels wide or high.
std::optional<Bitmap> DecodePicture(std::string_view bytes);

Bitmap Shrunk(Bitmap bitmap, int longestSide);  // in its proportions; a smaller one stays as it is

// What is shown where a picture is missing or damaged, and the name by which widgets can ask for it.
Bitmap Placeholder();
inline const std::string kMissingPicture = "missing";

// A picture that came to be while the game runs: downloaded, or drawn by the game. As long as somebody holds it,
// widgets can show it by its name:  image->SetPicture(sprite->Name());
class Sprite {
public:
    static std::shared_ptr<const Sprite> Make(Bitmap bitmap);  // on the main thread, and there it has to end
    static const Sprite* Find(const std::string& name);
    ~Sprite();
    Sprite(const Sprite&) = delete;

    const std::string& Name() const { return name_; }  // never given twice
    const Bitmap& GetBitmap() const { return bitmap_; }

private:
    explicit Sprite(Bitmap bitmap);

    std::string name_;
    Bitmap bitmap_;
};

}  // namespace engine
