#pragma once
#include <cstdint>
#include <utility>
#include <vector>

/// All chance in the game comes from one generator, so that the same seed gives the same game.
void setRandomSeed(std::uint64_t seed);
std::uint64_t randomState(); ///< to go on later exactly here
void setRandomState(std::uint64_t state);

double randomReal();             ///< from 0 up to but not including 1
int randomNumber(int a, int b);  ///< from a to b; the two ends come half as often as what lies between
bool chance(double probability); ///< true with this probability

/// A new list with the same elements in random order.
template <class T> std::vector<T> randomSort(std::vector<T> list) {
    for (std::size_t i = list.size(); i > 1; --i)
        std::swap(list[i - 1], list[std::size_t(randomReal() * double(i))]);
    return list;
}
/// One element, or null when there is none.
template <class List> auto randomOf(const List& list) -> const typename List::value_type* {
    if (list.begin() == list.end()) return nullptr;
    return &*(list.begin() + std::size_t(randomReal() * double(list.end() - list.begin())));
}
template <class List>
void randomOf(const List&& goneAtOnce) = delete; ///< the answer would point into nothing
