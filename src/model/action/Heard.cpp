#include "model/action/Heard.h"

template <> const bool runs<Heard> = enterKind<Heard>();
