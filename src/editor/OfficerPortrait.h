#pragma once
#include "stage/Image.h"
#include <functional>
#include <span>
#include <string>

class Hero;
class Portrait;

/// A face for an officer: one that is there already, by its description, or a picture of the player's own.
struct PortraitChoice {
    std::string description; ///< as officers keep it (kit/Portrait.h)
    stage::ImagePtr picture; ///< null when it couldn't be decoded
};
using OnPortrait = std::function<void(const PortraitChoice&)>;

/// An officer of the player's file, whose `BirthRound` is his age.
void showOfficer(Portrait& portrait, const Hero& officer);

/// A picture that somebody brings: JPEG or PNG, and of a size that no photograph exceeds. Null for all else.
stage::ImagePtr decodePicture(std::span<const std::uint8_t> bytes);

/// Keeps a picture as a portrait of its own: the whole of it on a black square. Answers the name of the new
/// file below the folder of packages, "" when it couldn't be written.
std::string keepPicture(const stage::Image& picture);
std::string ownPortrait(const std::string& file); ///< its description
