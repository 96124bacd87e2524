#pragma once

/// Officers whom the player has made himself come into the story that is open, as free persons whom anybody
/// may win over. Whatever their age, they live for some years yet.
void addOwnOfficers();
