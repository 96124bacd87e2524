#pragma once
#include "stage/Layout.h"
#include "stage/Text.h"
#include <unordered_map>

namespace stage {

/// Colours, fonts, frames and spacings by name, read once from `layouts/theme.layout`. Screens name styles;
/// only the theme gives them values. A name that the theme lacks stops the program with it.
class Theme {
  public:
    static Theme& current();
    Color color(std::string_view name) const;      ///< "ink", "paper", "seal", "jade", "gold", "night" …
    TextFormat text(std::string_view style) const; ///< "title", "caption", "value", "note" …
    double size(std::string_view name) const;      ///< "margin", "gap", "row" …
    bool hasSize(std::string_view name) const;
    const Node& style(std::string_view kind, std::string_view name) const;
    bool hasStyle(std::string_view kind, std::string_view name) const;
    void load(const std::string& name = "theme");    ///< before any part is made
    void setFont(const std::string& registeredName); ///< the player's choice

  private:
    Node root;
    std::unordered_map<std::string, const Node*> styles; // "kind name"
    std::unordered_map<std::string, TextFormat> texts;
    std::string font;
    const Node* find(std::string_view kind, std::string_view name) const;
};

} // namespace stage
