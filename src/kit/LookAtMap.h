#pragma once

/// All windows step aside, so that the map can be seen. The next tap anywhere brings them back, and so do the
/// keys that close a window.
void lookAtMap();
