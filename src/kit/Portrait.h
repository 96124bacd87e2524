#pragma once
#include "stage/Box.h"
#include <string>
#include <vector>

class Hero;

/// Somebody's face in its frame: `portrait #mHead size=250` in a layout. Faces are kept as descriptions,
/// {"thumb":[{"type":0,"path":"…"}]}: one picture, or layers from the ground up. They load in the background.
class Portrait : public stage::Box {
  public:
    Portrait();
    void show(const std::string& description); ///< nothing for an empty or broken one
    void show(const Hero* hero);               ///< as old as he is now; an empty frame for nobody
    void reload();                             ///< the same face, from the package that is chosen by now
    bool close = false; ///< `close=yes`: the face without the person, as small lists want it

    stage::Point naturalSize(double available) const override;
    void setSize(stage::Point size) override;
    void draw(stage::Painter& painter) const override;

  private:
    void load(const std::string& description, int age);
    std::string description;
    int age = -1;
    std::string shown; // which files, as they were then
    stage::Container* layers;
    int count = 0;
    /// Layers have the face in the middle half and on top; a single picture shows more of the person.
    double zoom() const { return !close ? 1 : count > 1 ? 2 : 1.5; }
};

/// The files of a description, from the ground up; entries that name no file are left out. Pictures of the
/// program are looked for in the player's chosen package before. With an age, each as it is drawn for it.
std::vector<std::string> portraitFiles(const std::string& description, int age = -1);

bool hasFace(const std::string& description); ///< one of its files is there
/// Keeps a copy of a face that a package brought, so that it stays when the package goes. False when it
/// couldn't be written.
bool keepFace(const std::string& description);

/// Every face in view, after the player has chosen another package.
void reloadPortraits(stage::Container& all);
