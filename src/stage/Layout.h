#pragma once
#include "stage/DisplayObject.h"
#include <map>

namespace stage {

/// Screens, movies and the theme are text files. One part a line, two blanks deeper than the part that holds it:
///
///     panel #mPanel width=1480 pad=44 gap=16        # a remark
///       row gap=16
///         picture #mHead src=images/frame.png size=250
///         column grow=1 gap=8
///           value #txtTax caption="税率" text="20%"
///       row align=right gap=16
///         button #mConfirm text="确定" style=primary
///
/// The first word is the kind of part, `#` gives the name by which its class reaches it, the rest are properties.
/// `row`, `column`, `grid columns=N` and `stack` arrange what they hold: sizes follow from contents, `grow` shares what
/// is left over, `width`, `height`, `min` and `max` bind them, `align` and `valign` place them. In a `stack`, and in
/// pictures of a movie, `x` and `y` place a part by hand.
///
/// A part that holds `frame` parts is a movie: what stands in `frame #label` is shown while that frame is current, the
/// rest always. `frame count=6` lasts six frames; `movie play=no` waits on its first frame.
///
/// `style=` takes colours, fonts, frames and spacings from the theme (`theme.layout`); no screen sets its own.
struct Node {
    std::string kind, name;
    std::map<std::string, std::string, std::less<>> properties;
    std::vector<Node> children;
    int line = 0;
    std::string_view get(std::string_view key, std::string_view otherwise = "") const;
    double number(std::string_view key, double otherwise = 0) const;
    bool flag(std::string_view key, bool otherwise = false) const;
};

/// A container that arranges its children. Every widget is one.
class Box : public Container {
  public:
    enum class Flow { Stack, Row, Column, Grid };
    Flow flow = Flow::Stack;
    double gap = 0, padLeft = 0, padTop = 0, padRight = 0, padBottom = 0;
    int columns = 1;
    double grow = 0;
    double fixedWidth = 0, fixedHeight = 0, minWidth = 0, minHeight = 0, maxWidth = 0, maxHeight = 0;
    enum class Place { Start, Middle, End, Stretch } align = Place::Start, valign = Place::Start;

    virtual Point naturalSize(double availableWidth) const; ///< what the contents ask for
    virtual void setSize(Point size);                       ///< gives it a size and arranges the children
    Point size() const { return mySize; }
    void arrange(); ///< after contents changed: from the outermost box down
    Rect bounds() const override;

  protected:
    Point mySize;
};

/// Builds a layout file into a container and answers its outermost part. A missing or broken file stops the program
/// with the file's name and the line.
Container& buildLayout(Container& into, const std::string& name);
Container& buildLayout(Container& into, const Node& root, const std::string& name);
Node readLayout(const std::string& name);
Node parseLayout(std::string_view text, const std::string& name);

/// Kinds of part are a table; higher floors add their own (a portrait, an officer's row).
using PartMaker = std::function<DisplayObject&(Container& into, const Node& node)>;
void registerPart(const std::string& kind, PartMaker maker);

/// The part of that name and type, or the program stops with the names of both the part and the layout.
[[noreturn]] void missingPart(const Container& layout, std::string_view name, const char* type);
template <class T = DisplayObject> T& part(const Container& layout, std::string_view name) {
    if (T* found = layout.find<T>(name)) return *found;
    missingPart(layout, name, typeid(T).name());
}

} // namespace stage
