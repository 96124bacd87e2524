#pragma once
#include "stage/Box.h"
#include <map>
#include <typeinfo>

namespace stage {

class Movie;

/// Screens, movies and the theme are text files. One part a line, two blanks deeper than the part that holds
/// it:
///
///     panel #mPanel width=1480 pad=44 gap=16        # a remark
///       row gap=16
///         picture #mHead src=images/frame.png size=250
///         column grow=1 gap=8
///           value #txtTax caption="税率" text="20%"
///       row align=right gap=16
///         button #mConfirm text="确定" style=primary
///
/// The first word is the kind of part, `#` gives the name by which its class reaches it, the rest are
/// properties. `row`, `column`, `grid columns=N` and `stack` arrange what they hold: sizes follow from
/// contents, `grow` shares what is left over, `width`, `height` or `size` fix them, `minWidth`, `maxHeight`
/// and the like bind them. `align` and `valign` (left, center, right, top, middle, bottom, stretch) say where
/// the contents of a part stand, `self` where it stands itself. `x` and `y` place a part by hand. Numbers may
/// be names of sizes in the theme: `gap=gap pad=margin`.
///
/// A part that holds `frame` parts is a movie: what stands in `frame #label` is shown while that frame is
/// current, the rest always. `frame count=6` lasts six frames; `movie play=no` waits on its first frame.
///
/// `style=` takes colours, fonts, frames and spacings from the theme (`theme.layout`); no screen sets its
/// own.
struct Node {
    std::string kind, name;
    std::map<std::string, std::string, std::less<>> properties;
    std::vector<Node> children;
    int line = 0;
    std::string_view get(std::string_view key, std::string_view otherwise = "") const;
    double number(std::string_view key, double otherwise = 0) const; ///< or the name of a size in the theme
    bool flag(std::string_view key, bool otherwise = false) const;
    bool has(std::string_view key) const;
    /// A property that nobody has asked for; empty when there is none. Misspelled ones are found this way.
    std::string_view unread() const;

  private:
    mutable std::uint64_t asked = 0; // a bit for each property, in their order
};

/// Builds the file `layouts/NAME.layout` into a container and answers its outermost part, arranged. A missing
/// or broken file stops the program with the file's name and the line; so does a property that its part
/// doesn't know.
Container& buildLayout(Container& into, const std::string& name);
Container& buildLayout(Container& into, const Node& root, const std::string& name);
const Node& readLayout(const std::string& name); ///< read once
Node parseLayout(std::string_view text, const std::string& name);

/// A movie file, by path of `files::contentFile`. These may come from outside: null, and a line in the log,
/// when it is missing or broken. In it `src=./x.png` means a picture beside the file.
std::unique_ptr<Movie> loadMovie(const std::string& path);
/// Its text, for whoever shows only a part of it; null, and silent, when there is no such file.
const Node* readMovie(const std::string& path);

/// Kinds of part are a table; higher floors add their own (a portrait, an officer's row). The maker reads the
/// properties that only its kind has; name, place and size are set for it, and the parts that stand in it are
/// built into it.
using PartMaker = std::function<DisplayObject&(Container& into, const Node& node)>;
void registerPart(const std::string& kind, PartMaker maker);

/// Ends the program with a message: for mistakes in its own files, which a test finds before a player does.
[[noreturn]] void stopProgram(const std::string& why);
/// A mistake in the file being built: it names the file and the line of the part.
[[noreturn]] void layoutMistake(const Node& node, const std::string& what);

/// The part of that name and type, or the program stops with the names of both the part and the layout.
[[noreturn]] void missingPart(const Container& layout, std::string_view name, const char* type);
template <class T = DisplayObject> T& part(const Container& layout, std::string_view name) {
    if (T* found = layout.find<T>(name)) return *found;
    missingPart(layout, name, typeid(T).name());
}

} // namespace stage
