#pragma once
#include "stage/Geometry.h"
#include <memory>
#include <string_view>

namespace stage {

struct Node;
class Painter;

/// The ground and frame of a part, as the theme describes it in layers:
///
///     skin #button corner=8
///       shadow blur=6 y=3 alpha=0.3
///       fill top=#f7efdd bottom=#dccfae
///       line color=ink width=2.5
///       edge side=top color=seal width=5 inset=8
///       paper inset=6                             # fibres and grain, drawn over the rest
///
/// It is drawn sharp at every size of the window, and kept as a small picture whose middle stretches
/// sideways.
class Skin {
  public:
    static const Skin& named(std::string_view name); ///< from the theme, which must have it
    static void forgetAll();                         ///< the theme has changed
    void draw(Painter& painter, const Rect& r) const;

  private:
    explicit Skin(const Node& node);
    struct Look;
    std::shared_ptr<Look> look;
};

} // namespace stage
