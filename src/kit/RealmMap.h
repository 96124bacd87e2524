#pragma once
#include "core/Distance.h"
#include "core/Id.h"
#include "stage/Picture.h"
#include "stage/Widgets.h"

class City;

/// `realmMap` in a layout: a small picture of the whole land, to be dragged and zoomed. It shows the story's
/// territory, whose places and regions take colours, or its picture for armies.
///
///     auto& map = part<RealmMap>("mMap");
///     map.load(story().config().CityThumbMap, whileOpen([this, &map] {
///                  map.paint("C16", colorOf(power->Color));     // by the id of a place or a region
///                  map.repaint();                               // shows what has changed since
///              }));
///     map.placeTapped = [](CityId city) { … };                  // found by the shape that was tapped
///
/// All parts are drawn into one picture when a colour changes, so that a frame costs no more than a single
/// picture does.
class RealmMap : public stage::Box {
  public:
    RealmMap();
    /// A movie with parts, or a plain picture; read in the background, `ready` follows unless it is missing.
    void load(const std::string& path, std::function<void()> ready);
    bool isLoaded() const { return sheet->shown() != nullptr; }

    // Parts of a territory, by name. What nobody has painted keeps its own look.
    bool has(const std::string& part) const { return find(part); }
    void paint(const std::string& part, std::optional<stage::Color> color);
    void fade(const std::string& part, double alpha); ///< 1: whole
    void showFrame(const std::string& part,
                   const std::string& label); ///< "" for the first, "2" for the second
    void clearColors();
    void repaint();
    bool bare = false;                          ///< shows painted parts alone, for a map that lies on another
    void blink(std::vector<std::string> parts); ///< every second paler or whole again; none: it ends
    stage::Rect boxOf(const std::string& part) const; ///< in pixels of the picture
    stage::ImagePtr imageOf(const std::string& part) const;
    stage::Picture& lift(const std::string& part); ///< a copy on top, to be tinted, faded and removed

    void dim(bool on) { sheet->alpha = on ? 0.3 : 1; } ///< the picture alone, so that marks stand out
    bool isDimmed() const { return sheet->alpha < 1; }

    // Above the picture, in its pixels
    stage::Container& marks() { return *markLayer; }
    stage::Point pictureSize() const;
    stage::Point toPicture(MapPoint land) const;
    stage::Point toPicture(const City& place) const; ///< the middle of its figure

    // The view. It never leaves the picture, and what is smaller than the window stands in its middle.
    enum class View { Whole, Covering };
    void show(View view); ///< all of it, or as large as fills the window, around what the great map shows
    void show(View view, double scale, stage::Point middle); ///< in pixels of the picture
    View view() const { return shown; }
    /// Panels lie over its sides and its foot: the land stays between them.
    void keepClear(double left, double right, double bottom);
    void bring(const stage::Rect& land);       ///< into view, smaller if it must be; in pixels of the picture
    double zoom() const { return content->scaleX; }

    std::function<void(CityId)> placeTapped;
    std::function<void()> viewMoved;
    bool sees(const stage::DisplayObject& mark) const; ///< whole, not cut at the edge

    stage::Point naturalSize(double) const override { return {600, 3000}; } ///< all that there is
    void setSize(stage::Point size) override;

  protected:
    bool takesPointer(stage::Point local) const override { return bounds().contains(local); }

  private:
    struct Frame {
        std::string label;
        stage::ImagePtr image;
        stage::Point at, size;
    };
    struct Part {
        std::string name;
        stage::Point at;
        std::vector<Frame> frames;
        std::size_t frame = 0;
        std::optional<stage::Color> color = {};
        double alpha = 1;
    };
    const Part* find(const std::string& name) const;
    Part* find(const std::string& name);
    void read(const stage::Node& movie);
    stage::ImagePtr drawn() const; ///< all parts as one picture
    stage::Rect room() const;      ///< what nothing lies over
    double scaleOf(View view) const;
    void place(stage::Point offset); ///< held inside the window
    void listen();
    void tap(stage::Point onPicture);

    stage::Placed<stage::Container>* content;
    stage::Picture* sheet;
    stage::Container* markLayer;
    std::vector<Part> parts;
    int missing = 0; ///< pictures on their way
    stage::TimerId blinking = 0;
    std::vector<std::string> blinkers;
    View shown = View::Covering;
    double coveredLeft = 0, coveredRight = 0, coveredBottom = 0;
    stage::Point pressedAt, pressedView;
    double pressedTime = 0;
    bool pressed = false, dragging = false;
};
