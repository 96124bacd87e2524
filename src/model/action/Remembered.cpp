#include "model/action/Remembered.h"

template <> const bool runs<Remembered> = enterKind<Remembered>();
