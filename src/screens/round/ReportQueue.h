#pragma once

/// What the player reads and answers when a round is over, one window at a time. The rules have put it into
/// the lists of the `World`; every call takes the next entry, always beginning with the first list, and
/// whoever closes a window that this has opened lets the next one come, however he closed it. What no longer
/// holds is passed over alone.
void showTurnResult();
