#pragma once
#include "stage/Box.h"
#include <string>

class City;

namespace stage {
class Movie;
}

/// A place seen from near, with the walls, fields, people and troops that it has now.
class PlacePicture : public stage::Box {
  public:
    PlacePicture();
    void show(const City& city);
    stage::Point naturalSize(double available) const override;
    void setSize(stage::Point size) override;
    void draw(stage::Painter& painter) const override;

  private:
    std::string shown; // path of the picture that is loaded
    bool isChart = false;
    stage::Container* holder;
    stage::Movie* picture = nullptr;
};
