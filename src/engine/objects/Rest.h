#pragma once

/// Whether everything that comes to an end has done so: motions that are played once, pictures that load, answers from
/// the net. Drifting clouds and turning wheels go on for ever and don't count.
bool IsAtRest();
