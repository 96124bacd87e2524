#pragma once
#include "stage/Clock.h"
#include "stage/Event.h"
#include "stage/Geometry.h"
#include "stage/Tween.h"
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace stage {

class Container;
class Stage;
class Painter;

/// How an object's own pixels are changed: out = in x multiplier + offset, channel by channel, offsets in 0
/// to 255.
struct ColorTransform {
    float red = 1, green = 1, blue = 1;
    int redOffset = 0, greenOffset = 0, blueOffset = 0;
    static ColorTransform solid(Color c) {
        return {0, 0, 0, int(c >> 16 & 255), int(c >> 8 & 255), int(c & 255)};
    }
    friend bool operator==(const ColorTransform&, const ColorTransform&) = default;
};

/// Rows for red, green, blue and opacity; five numbers each: factors of r, g, b, a and an offset in 0 to 255.
struct ColorMatrix {
    float value[20];
    bool operator==(const ColorMatrix&) const = default;
    static ColorMatrix brightness(int amount);
    static ColorMatrix contrast(int amount);
    static ColorMatrix saturation(int amount);
    static ColorMatrix hue(int degrees);
};

/// Anything on the stage. Objects are made by `Container::add` and owned by the container they stand in.
///
/// `remove` is safe at any moment, also inside the object's own handler: it leaves the screen, hears no
/// further event, its timers, tweens and callbacks never fire again, and its memory goes at the end of the
/// tick. Whoever keeps an object longer than one handler keeps a `Ref`, which turns null when the object is
/// removed.
class DisplayObject {
  public:
    DisplayObject();
    virtual ~DisplayObject();
    DisplayObject(const DisplayObject&) = delete;
    DisplayObject& operator=(const DisplayObject&) = delete;

    // Place. Width and height are those of the bounds in the parent's coordinates; setting one changes the
    // scale.
    double x = 0, y = 0;
    double scaleX = 1, scaleY = 1;
    double rotation = 0; ///< degrees, clockwise
    double alpha = 1;
    bool visible = true;
    double width() const;
    double height() const;
    void setWidth(double value);
    void setHeight(double value);
    void setScale(double both) { scaleX = scaleY = both; }
    void moveTo(double newX, double newY) { x = newX, y = newY; }

    /// What the object covers in its own coordinates, visible children included.
    virtual Rect bounds() const = 0;
    Rect boundsIn(const DisplayObject& other) const;
    Matrix matrix() const; ///< own coordinates to the parent's
    Matrix matrixToStage() const;
    Point toStage(Point local) const;
    Point fromStage(Point stage) const;
    bool hits(const DisplayObject& other) const; ///< do the two boxes touch on the stage
    /// Is the stage point on the object's box, or with `shape` on a pixel that is drawn.
    bool hits(Point onStage, bool shape = false) const;

    // Look.
    std::optional<ColorTransform> color;
    std::optional<ColorMatrix> filter;
    std::optional<Rect> clip;          ///< in own coordinates; nothing outside is drawn or hit
    void setMask(DisplayObject* mask); ///< only what lies under the mask's pixels is drawn

    // The tree.
    std::string name;
    Container* parent() const { return myParent; }
    Stage* stage() const; ///< null while not on the stage
    bool removed() const { return isRemoved; }
    void remove(); ///< `Removed` is the last event that it and its children hear
    void bringToFront();
    bool isInside(const DisplayObject& ancestor) const;

    // Input. The pointer passes through an object that is not `enabled`, children and all, to what lies
    // below; through one that is `transparentToPointer` too, though not through its children.
    bool enabled = true;
    bool transparentToPointer = false;
    bool buttonMode = false; ///< shows the hand
    bool isWindow = false;   ///< for double clicks: see `Stage::isSecondPress`
    ListenerId on(Event event, Handler handler);
    ListenerId onClick(std::function<void()> action);
    void off(ListenerId listener);
    void off(Event event); ///< all own handlers of one kind
    bool listensTo(Event event) const;
    void
    emit(EventInfo& info); ///< own handlers only; a walk over a copy, so that handlers may add and remove

    // Time. All of these end with the object.
    TimerId after(double ms, std::function<void()> action);
    TimerId every(double ms, std::function<void()> action);
    void cancel(TimerId timer);
    ListenerId onFrame(std::function<void()> action); ///< at the stage's frame rate, while on the stage
    void tween(Tween tween);
    void stopTweens();

    /// Draws the object and its children. The painter already stands in the object's own coordinates (see
    /// Painter.h).
    virtual void draw(Painter& painter) const = 0;

  protected:
    virtual void onAdded() {}   ///< it now stands on the stage, with its children
    virtual void onRemoved() {} ///< it is about to leave the stage; the parent is still there
    /// Is the point, in own coordinates, on something drawn? Containers ask their children.
    virtual bool hitsShape(Point local) const { return bounds().contains(local); }
    /// Does the object itself take a pointer there? A finger is broad, so most take it anywhere on their box.
    /// Containers leave it to their children.
    virtual bool takesPointer(Point local) const { return bounds().contains(local); }

  private:
    friend class Container;
    friend class Stage;
    friend class Painter;
    template <class T> friend class Ref;
    Container* myParent = nullptr;
    bool isRemoved = false, isLeaving = false, isOnStage = false, isMask = false, isContainer = false;
    struct Extras; // handlers, timers, mask: made when first needed, most objects have none
    std::unique_ptr<Extras> extras;
    std::shared_ptr<bool> alive; // made by the first Ref; false once removed
    std::shared_ptr<bool> aliveFlag();
    Extras& more();
    DisplayObject* mask() const;
    void enterStage();
    void leaveStage();
    void endAll(); // hears nothing more, with all below
    Rect boundsInParent() const;
};

/// A pointer that knows when its object was removed.
template <class T> class Ref {
  public:
    Ref() = default;
    Ref(T* object) : object(object), alive(object ? object->aliveFlag() : nullptr) {}
    Ref(T& object) : Ref(&object) {}
    T* get() const { return alive && *alive ? object : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }

  private:
    T* object = nullptr;
    std::shared_ptr<bool> alive;
};

/// An object with children, drawn in order, the last one on top.
class Container : public DisplayObject {
  public:
    Container();
    ~Container() override;
    /// Makes a T from the arguments and puts it on top of the others.
    template <class T, class... Args> T& add(Args&&... args) {
        auto object = std::make_unique<T>(std::forward<Args>(args)...);
        T& made = *object;
        adopt(std::move(object));
        return made;
    }
    DisplayObject& adopt(std::unique_ptr<DisplayObject> object, int index = -1);
    /// Takes a child out alive, timers paused nowhere: it simply belongs to the caller until somebody adopts
    /// it.
    std::unique_ptr<DisplayObject> take(DisplayObject& child);
    const std::vector<std::unique_ptr<DisplayObject>>& children() const { return myChildren; }
    int childCount() const { return int(myChildren.size()); }
    void setChildIndex(DisplayObject& child, int index);
    void clear(); ///< removes every child
    /// The first object of that name anywhere below; null when there is none.
    DisplayObject* find(std::string_view name) const;
    template <class T> T* find(std::string_view name) const { return dynamic_cast<T*>(find(name)); }
    bool childrenEnabled = true; ///< false: pointer events go to this container instead of its children

    Rect bounds() const override;
    void draw(Painter& painter) const override;

  protected:
    bool hitsShape(Point local) const override;
    bool takesPointer(Point) const override { return false; }

  private:
    friend class DisplayObject;
    friend class Stage;
    std::vector<std::unique_ptr<DisplayObject>> myChildren;
};

} // namespace stage
