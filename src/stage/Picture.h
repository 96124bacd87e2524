#pragma once
#include "stage/DisplayObject.h"
#include "stage/Image.h"

namespace stage {

/// A picture at its natural size, or stretched to a size of its own.
class Picture : public DisplayObject {
  public:
    Picture() = default;
    explicit Picture(ImagePtr image) : image(std::move(image)) {}
    /// By path of `files::contentFile`; files are read once and shared. Empty and logged when it can't be
    /// read.
    explicit Picture(const std::string& path) { load(path); }
    bool load(const std::string& path);
    /// Shows the file when it has been read in the background; `done` is called then, also when it can't be
    /// read.
    void loadLater(const std::string& path, std::function<void()> done = nullptr);
    /// For the tiles of a large map: the file is read when the picture comes into view, only as sharp as it
    /// appears, and let go when it was long out of view. Until then there is a hole of this size.
    void showInView(const std::string& path, Point size);
    void setImage(ImagePtr newImage);
    const ImagePtr& shown() const { return image; }
    std::optional<Rect>
        slices; ///< the middle of a nine-part frame, in pixels of the picture: only it stretches
    Point size; ///< 0: natural

    Rect bounds() const override;
    void draw(Painter& painter) const override;

  protected:
    bool hitsShape(Point local) const override;

  private:
    ImagePtr image;
    int loading = 0; // counts what was asked for, so that a late file never covers a newer one
    struct InView;
    void keepSharp(double scale) const;
    std::shared_ptr<InView> inView; // of `showInView`
};

} // namespace stage
