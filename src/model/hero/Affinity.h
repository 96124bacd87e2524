#pragma once

class Hero;

/// He comes nearer to the other by so many steps, as far as the other stands; below 0 he turns away. Answers
/// how much nearer they are now: round the ring of affinities the straight way can lead apart.
int approach(Hero& hero, const Hero& other, int steps);
