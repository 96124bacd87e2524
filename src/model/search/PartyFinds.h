#pragma once

class Army;

/// A party in the open land has looked around with success: a treasure that lies near it may come to light.
/// Whether one has.
bool searchAround(const Army& party);
