#pragma once
#include "stage/DisplayObject.h"

namespace stage {

class Skin;

/// Screens are laid out on a canvas of this width, which is scaled as a whole to the window. Its height
/// follows from the window's form: 1,152 at 16:9, 1,536 at 4:3.
constexpr double canvasWidth = 2048;
double canvasHeight();

/// What a part asks of the box around it.
struct Placement {
    enum class Place { Auto, Start, Middle, End, Stretch };

    double grow = 0; ///< its share of what is left over, and of what is missing
    double fixedWidth = 0, fixedHeight = 0, minWidth = 0, minHeight = 0, maxWidth = 0, maxHeight = 0;
    Place ownAlign = Place::Auto, ownValign = Place::Auto; ///< where it stands, other than the box has it
    bool stretchX = false,
         stretchY = false; ///< takes all the width or height that there is, if nobody says otherwise
    bool byHand = false;   ///< stands where its x and y say, and takes no room from the others

  protected:
    explicit Placement(bool stretches = false) : stretchX(stretches), stretchY(stretches) {}
    virtual ~Placement() = default;

  private:
    friend Point measure(DisplayObject& object, double available);
    struct Measured {
        std::uint64_t pass = 0;
        double available = 0;
        Point size;
    };
    Measured measured[4]; // of this pass: every part is asked for a few widths, again by each box around it
    int nextMeasured = 0;
};

/// Any object, with what it asks of the box around it.
template <class T> class Placed : public T, public Placement {
  public:
    using T::T;
};

/// A container that arranges its children; those that are not visible take no room. Every widget is one.
///
/// Sizes follow from contents. What has no room is never cut: texts break into more lines, the widest first.
/// A box built from a layout arranges itself again when a text, a picture or the visibility of a part has
/// changed.
class Box : public Container, public Placement {
  public:
    enum class Flow { Stack, Row, Column, Grid };
    Box() : Placement(true) {}
    Flow flow = Flow::Stack;
    double gap = 0, padLeft = 0, padTop = 0, padRight = 0, padBottom = 0;
    int columns = 1; ///< of a grid: equally wide, unless something in its first row grows
    Place align = Place::Auto, valign = Place::Auto; ///< where its children stand
    std::string layoutName;                          ///< of the file whose outermost part it is, for messages
    bool independent = false; ///< nothing outside follows from its contents, as with the rows of a list
    void setSkin(std::string_view name);            ///< a frame and a ground from the theme; "" for none
    virtual bool hasGround() const { return skin; } ///< hides what lies below it

    virtual Point naturalSize(double availableWidth) const; ///< what the contents ask for
    virtual void setSize(Point size);                       ///< gives it a size and arranges the children
    Point size() const { return mySize; }
    void arrange(); ///< at once instead of at the end of the tick; begins at the outermost box
    /// Arranges itself from now on whenever its contents have changed.
    void keepArranged();
    virtual Container& inside() { return *this; } ///< where the parts go that stand in it in a layout

    Rect bounds() const override;
    void draw(Painter& painter) const override;

  protected:
    Point mySize;
    double headroom = 0; ///< above the padding, for what a part draws there itself
    bool takesPointer(Point local) const override;

  private:
    const Skin* skin = nullptr;
    void placeRow(Rect inner);
    void placeColumn(Rect inner);
    void placeGrid(Rect inner);
    void placeStack(Rect inner);
};

/// What an object asks for when no more than `available` is there; it may need more.
Point measure(DisplayObject& object, double available);

} // namespace stage
