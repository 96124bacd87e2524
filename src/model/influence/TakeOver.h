#pragma once
#include <string>
#include <vector>

class Influence;

/// The player leads another power from now on, and his own goes on by itself. Men and caravans that he has
/// sent out go home to it, with their goods; decrees that are paid run on, also when he comes back. What
/// others have asked of him ends there, and foreign countries know only the new ruler.
void takeOver(Influence& power);
/// What ends when he leaves his power now, for the question before it; in words, empty when nothing does.
std::vector<std::string> endedByLeaving();
