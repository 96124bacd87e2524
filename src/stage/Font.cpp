/*
 * Opens font files through FreeType, measures and rasters their letters, and finds a face for a
 * font name. A name leads through the registered paths to a face, which is opened at first use and
 * then kept for the whole run. Letters become glyph numbers, and those lead to advances in parts
 * of the letter size or to coverage bitmaps at a given pixel size. Forms are kept apart from the
 * faces: they only replace a letter by the one to be drawn.
 */
#include "stage/Font.h"
#include "stage/Files.h"
#include "stage/Text.h"
#include "stage/Utf8.h"
#include <SDL2/SDL_log.h>
#include <algorithm>
#include <cmath>
#include <ft2build.h>
#include <map>
#include <sstream>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H

namespace stage {

// Held through a pointer, so the const methods of `Face` can fill the caches and change the size
// that is set.
struct Face::State {
    FT_Face face = nullptr;
    bool thicken = false;
    double pixels = 0; // the size set at present
    std::unordered_map<unsigned, double> advances;
    std::unordered_map<char32_t, unsigned> glyphs;
};

static int nextId() {
    static int last = 0;
    return ++last;
}

Face::Face(const std::string& path, bool thicken) : id(nextId()), state(std::make_unique<State>()) {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    state->thicken = thicken;
    // A file that can't be opened leaves a face that still works: `glyph` gives 0, `advance` 0.5,
    // `render` an empty raster, and ascent and descent keep their defaults.
    if (FT_New_Face(library, path.c_str(), 0, &state->face)) {
        state->face = nullptr;
        SDL_Log("font %s can't be read", path.c_str());
        return;
    }
    double em = state->face->units_per_EM;
    // FreeType counts the descender as negative below the baseline, so the sign is turned.
    ascent = state->face->ascender / em, descent = -state->face->descender / em;
    // Chinese fonts leave much air above and below; lines of different fonts shall stand alike.
    double spare = ascent + descent - 1.2;
    // Ascent 1.0 and descent 0.4 have 0.2 to spare and become 0.9 and 0.3. Fonts of 1.2 or less
    // stay as they are.
    if (spare > 0) ascent -= spare / 2, descent -= spare / 2;
}

Face::~Face() {
    if (state->face) FT_Done_Face(state->face);
}

bool Face::ok() const { return state->face; }

unsigned Face::glyph(char32_t letter) const {
    if (!state->face) return 0;
    // Misses are remembered too, as 0, so the font is asked once for each letter.
    auto [found, isNew] = state->glyphs.try_emplace(letter, 0);
    if (isNew) found->second = FT_Get_Char_Index(state->face, letter);
    return found->second;
}

double Face::advance(unsigned glyph) const {
    if (!state->face) return 0.5;
    auto [found, isNew] = state->advances.try_emplace(glyph, 0);
    if (isNew) {
        FT_Fixed units = 0;
        FT_Get_Advance(state->face, glyph, FT_LOAD_NO_SCALE, &units);
        // Unscaled advances are in font units: 500 of 1000 to the em gives 0.5. Thickening doesn't
        // enter here, so it leaves the layout unchanged.
        found->second = double(units) / state->face->units_per_EM;
    }
    return found->second;
}

Face::Raster Face::render(unsigned glyph, double pixels, double shift) const {
    Raster raster;
    FT_Face face = state->face;
    if (!face || pixels < 1) return raster;
    // At 72 dots per inch a point is a pixel, and sizes count in 64ths. The size stays set in the
    // face, so it is set again only when it differs.
    if (state->pixels != pixels) FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(pixels * 64)), 72, 72);
    state->pixels = pixels;
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return raster;
    if (face->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
        // The strength is a 24th of the size, in 64ths of a pixel: 48 pixels give 128, which is 2
        // pixels.
        if (state->thicken) FT_Outline_Embolden(&face->glyph->outline, FT_Pos(pixels * 64 / 24));
        FT_Outline_Translate(&face->glyph->outline, FT_Pos(std::lround(shift * 64)), 0);
    }
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return raster;
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    raster.left = face->glyph->bitmap_left, raster.top = face->glyph->bitmap_top;
    raster.width = int(bitmap.width), raster.height = int(bitmap.rows);
    raster.coverage.resize(std::size_t(raster.width) * raster.height);
    // Rows of the bitmap may be padded to `pitch`; the coverage has none, so each row is copied by
    // itself.
    for (int y = 0; y < raster.height; ++y)
        std::copy_n(bitmap.buffer + y * bitmap.pitch, raster.width,
                    raster.coverage.data() + y * raster.width);
    return raster;
}

// Fonts by name. Files are opened when first needed; names that share a file share the face.

struct Registered {
    std::string path, boldPath;
};
static std::map<std::string, Registered>& registered() {
    static std::map<std::string, Registered> fonts{
        {"", {"fonts/LXGWWenKai-Regular.ttf", "fonts/LXGWWenKai-Bold.ttf"}},
        {"sans", {"fonts/NotoSansCJK-Regular.ttc", "fonts/NotoSansCJK-Bold.ttc"}}};
    return fonts;
}

void registerFont(const std::string& name, const std::string& path, const std::string& boldPath) {
    registered()[name] = {path, boldPath};
}

static const Face& open(const std::string& path, bool thicken) {
    static std::map<std::pair<std::string, bool>, std::unique_ptr<Face>> faces;
    // Faces are never taken out, so references to them stay valid. Plain and thickened faces of
    // one file are two entries.
    auto& face = faces[{path, thicken}];
    if (!face) face = std::make_unique<Face>(files::programFile(path), thicken);
    return *face;
}

const Face& findFace(const std::string& font, bool bold) {
    auto found = registered().find(font);
    // Unregistered names use a built-in entry, which `registerFont` can replace but not remove.
    const Registered& chosen = (found == registered().end() ? registered().find("") : found)->second;
    if (!bold) return open(chosen.path, false);
    return chosen.boldPath.empty() ? open(chosen.path, true) : open(chosen.boldPath, false);
}

Letter findLetter(const std::string& font, bool bold, char32_t letter) {
    const Face& first = findFace(font, bold);
    if (unsigned glyph = first.glyph(letter)) return {&first, glyph};
    for (const char* other : {"", "sans"})
        if (const Face& face = findFace(other, bold); unsigned glyph = face.glyph(letter))
            return {&face, glyph};
    // No font has it: glyph 0 of the first font stands in its place.
    return {&first, 0};
}

Forms::Forms(const std::string& path) {
    std::istringstream file(files::readText(files::programFile(path)).value_or(""));
    for (std::string line; std::getline(file, line);) {
        std::istringstream entries(line.starts_with('#') ? "" : line);
        for (std::string entry; entries >> entry;) {
            const std::u32string both = fromUtf8(entry);
            // An entry of the four letters ABCD is written AB and drawn CD.
            const std::u32string written = both.substr(0, both.size() / 2),
                                 drawn = both.substr(written.size());
            // The form is filed under each of its letters, so a search can begin at any of them.
            for (std::size_t at = 0; at < written.size(); ++at)
                forms[written[at]].push_back({written, drawn, at});
        }
    }
    for (auto& [letter, all] : forms)
        std::ranges::stable_sort(all, std::greater(), [](const Form& form) { return form.written.size(); });
}

// `at` must lie within the text. With AB drawn as CD, place 2 of "XAB" finds the form whose `at`
// is 1, compares from place 1 and gives D.
char32_t Forms::drawn(const std::u32string& text, std::size_t at) const {
    if (auto found = forms.find(text[at]); found != forms.end())
        for (const Form& form : found->second)
            if (at >= form.at && text.compare(at - form.at, form.written.size(), form.written) == 0)
                return form.drawn[form.at];
    return text[at];
}

static std::map<std::string, std::string>& formFiles() {
    static std::map<std::string, std::string> all;
    return all;
}
void registerForms(const std::string& font, const std::string& path) { formFiles()[font] = path; }
const Forms* findForms(const std::string& font) {
    const auto file = formFiles().find(font);
    if (file == formFiles().end()) return nullptr;
    static std::map<std::string, Forms> read; // when the font is first used
    // The file is read only when its path is new here. Entries of a map don't move, so the pointer
    // stays valid.
    return &read.try_emplace(file->second, file->second).first->second;
}

} // namespace stage
