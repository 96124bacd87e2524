#include "Pictures.h"
#include <cstring>
#include <iostream>

/// art TARGET [--sheets FOLDER [PART]]: draws into the program folder what has changed; with --sheets also
/// contact sheets of everything, or of the paths that contain PART. Runs in the project's root.
int main(int count, char** words) {
    if (count < 2) return std::cerr << "art TARGET [--sheets FOLDER [PART]]\n", 2;
    try {
        art::Jobs jobs(words[1], ".");
        const std::string content = "content";
        art::addPortraits(jobs, content);
        art::addIcons(jobs, content);
        art::addTreasures(jobs, content);
        art::addPlaces(jobs);
        art::addViews(jobs);
        art::addArmies(jobs, content);
        art::addMarks(jobs);
        art::addLiving(jobs);
        art::addLeaders(jobs, content);
        art::addScenes(jobs, content);
        art::addSkills(jobs, content);
        art::addTrade(jobs, content);
        art::addVoyage(jobs, content);
        art::addProgram(jobs);
        int drawn = jobs.run();
        if (drawn) std::cout << drawn << " pictures drawn\n";
        if (count >= 4 && !std::strcmp(words[2], "--sheets"))
            jobs.sheets(words[3], count > 4 ? words[4] : "");
    } catch (const std::exception& error) {
        return std::cerr << error.what() << "\n", 1;
    }
}
