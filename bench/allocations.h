// How often this program has asked for memory.
#pragma once

long Allocations();
