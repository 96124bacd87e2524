#pragma once

class Influence;

/// The player leads another power from now on, and his own goes on by itself. Men and caravans that he has
/// sent out go home to it; what his court has ordered, and what others have asked of him, ends there.
void takeOver(Influence& power);
