#pragma once
#include "data/GameConfig.h"
#include <memory>

/// Puts the configuration database of earlier versions in its place, or back to its first state. The game
/// itself needs none. All is done once this is constructed, and the player has read what went wrong. Wherever
/// the database begins anew he is signed out and his options return to their defaults; his officers and saves
/// stay.
class GameData {
  public:
    /// `Create` goes on to the title. `Officers` only empties the list of the officers whom the player has
    /// made. Any other mode does nothing.
    enum Mode { Create, Reset, Officers };
    explicit GameData(int mode);

    std::unique_ptr<GameConfig> config; ///< null unless a database was asked for and can be opened

  private:
    void create(bool isFirst);
    void copyTemplate();
    void finish();
    void fail() const;
    const int mode;
};
