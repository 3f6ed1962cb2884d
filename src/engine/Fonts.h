#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Picture.h"

namespace mapwright {

class Atlas;

// The fonts that texts are set in, in order: a letter comes from the first one that has it. The files are the system's.
class Fonts {
public:
    struct Face {
        std::string family;  // "Dosis"
        std::string style;   // "ExtraBold"
    };
    static std::vector<Face> DefaultFaces();

    explicit Fonts(Atlas& atlas, std::vector<Face> faces = DefaultFaces());
    ~Fonts();

    // Does some font hold every letter of this text?
    bool Hold(std::string_view text) const;

    // How `<sprite name=x>` finds its picture.
    void SetSprites(std::function<Picture(std::string_view name)> sprites);
    // What `<color=name>` means beside the usual names.
    void SetColor(std::string_view name, Color color);

    struct Hidden;
    Hidden& Inside() { return *hidden_; }

private:
    std::unique_ptr<Hidden> hidden_;
};

}  // namespace mapwright
