#pragma once
#include "kit/Window.h"

/// Folders and pictures. It begins with the player's own pictures, later where he was last. A tap opens a
/// folder or takes a picture.
class PictureFileWin : public Window {
  public:
    explicit PictureFileWin(std::function<void(const std::string& file)> chosen);

  private:
    void enter(const std::string& folder);
    const std::string home;
    std::string folder;
    std::function<void(const std::string&)> chosen;
};
