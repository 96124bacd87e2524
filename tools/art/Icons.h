#pragma once
#include "Ink.h"
#include <map>
#include <string>

namespace art {

/// The outlines of `content/art`, by name; those of our own begin with *.
class Icons {
  public:
    explicit Icons(const std::string& folder);
    /// One icon, filling the square, in one colour.
    void draw(Canvas& c, const std::string& name, double x, double y, double size, Color color = Ink) const;
    bool has(const std::string& name) const { return bodies.contains(name); }
    const std::string& source(const std::string& name) const; ///< throws when there is none

  private:
    std::map<std::string, std::string> bodies;
};

/// Deeper paper with a soft edge, on which goods and treasures lie.
void card(Canvas& c, double x, double y, double width, double height);

} // namespace art
