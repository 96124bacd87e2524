#pragma once
#include "core/Id.h"
#include <cstdio>
#include <cstdlib>
#include <string>
#include <type_traits>
#include <vector>

/// What a measurement can be told: `readOptions(count, words, {{"--years", years}, {"--power", power}})`.
/// A switch (`bool`) stands alone. A word that it doesn't know ends the program, for the figures would be
/// those of something else.
struct CommandOption {
    template <class T>
    CommandOption(const char* name, T& value) : name(name), alone(std::is_same_v<T, bool>) {
        target = &value;
        set = [](void* at, const char* word) {
            T& value = *static_cast<T*>(at);
            if constexpr (std::is_same_v<T, bool>) value = true;
            else if constexpr (std::is_arithmetic_v<T>) value = T(std::atof(word));
            else value = T(word);
        };
    }
    const char* name;
    bool alone;
    void* target;
    void (*set)(void*, const char*);
};

inline void readOptions(int count, char** words, const std::vector<CommandOption>& options) {
    for (int i = 1; i < count; ++i) {
        const CommandOption* known = nullptr;
        for (const CommandOption& option : options)
            if (words[i] == std::string(option.name)) known = &option;
        if (known && (known->alone || i + 1 < count)) {
            known->set(known->target, known->alone ? "" : words[++i]);
            continue;
        }
        std::fprintf(stderr, known ? "%s needs a value\n" : "unknown option %s; there are:", words[i]);
        if (!known)
            for (const CommandOption& option : options) std::fprintf(stderr, " %s", option.name);
        std::fputs("\n", stderr);
        std::exit(2);
    }
}
