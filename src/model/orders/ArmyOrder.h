#pragma once
#include "core/Id.h"
#include "data/codes/Armies.h"
#include "model/army/ArmySlots.h"
#include "model/orders/Outcome.h"
#include "model/city/Supplies.h"
#include <string>
#include <vector>

class Army;
class City;
class Hero;

/// A new field army, or one that stands in its place and is regrouped: who leads it, which troops, how many
/// men from the garrison.
struct ArmyOrder {
    CityId city;
    HeroId leader, lieutenant, counsellor;
    ArmySlots<ArmyStyleId> troops;
    ArmySlots<int> men;
    FormationId formation;
    BoatId boat{boat::Skiff};
    std::string name; ///< "" for the one after its leader
    ArmyId regrouped; ///< the army whose men and officers are shared out anew; empty for a new one

    /// The best officers who are free, and as many men as they can lead while a third of the garrison stays.
    /// `coming`: as it would be with him, too.
    static ArmyOrder proposal(const City& city, HeroId coming = {});
    static bool hasMenFor(const City& city); ///< some can march out and the walls are still held
    /// Who could lead one from here, beside governor and ruler. Nobody is advised to march out under a
    /// scholar, unless nobody rules where he goes (`isFree`), or the power has no better man and as many
    /// stay.
    static bool hasGeneral(const City& city, bool isFree = false);
    static bool isGeneral(const Hero& hero);
    static bool isOnlyGeneral(const City& city, const Hero& hero); ///< without him its men have nobody
    static ArmyOrder of(const Army& army);                         ///< as it stands
    /// With as many more men as its officers can lead, while the walls are held once it has gone and the
    /// treasury can arm them. Special troops that nobody leads yet get a general of the place, if there is
    /// one.
    static ArmyOrder filledUp(const Army& army);
    static FormationId stormingFormation(); ///< the one for sieges
    std::vector<Hero*> officers() const;    ///< of the place, in no other army and not about to leave
    static std::vector<ArmyStyleId> troopsAt(const City& city); ///< what the place can raise

    Army draft() const; ///< the army as it would stand in the place, to ask for its strength
    int total() const;
    int garrison() const; ///< men to choose from
    int most() const;     ///< men: what the officers can command and the garrison has
    std::vector<ArmyStyleId> troopsToChoose() const; ///< what can be raised here, and what the army has
    bool isBoatToHave(BoatId kind) const;            ///< built here, or its own
    int mostOf(ArmyStyleId troop) const; ///< men of it; what can't be raised here an army may keep
    void share(int men);                 ///< evenly among the troops that are chosen
    void leaveRams();                    ///< of a proposal, at home: who comes to help storms no walls

    using Cost = Supplies;
    Cost cost() const;
    /// What they carry and, if there is one, their boat, less what they had `before`.
    static Cost costOf(const Army& men, const City& place, const Army* before = nullptr);
    std::string refusal() const;
    Outcome carryOut();
    ArmyId raised; ///< the army, once it stands

  private:
    void join(int more);
    Army* regroup() const;
};
