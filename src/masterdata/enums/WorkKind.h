// The film or series in which a kaiju appeared. Logos are stored under the number, in three digits.
#pragma once
#include "engine/Enum.h"

ENUM(WorkKind, None = 0, Work_001, Work_002, Work_003, Work_004, Work_005, Work_006, Work_007, Work_008, Work_009, Work_010, Work_011,
     Work_012, Work_013, Work_014, Work_015, Work_016, Work_017, Work_018, Work_019, Work_020, Work_021, Work_022, Work_023, Work_024,
     Work_025, Work_026, Work_027, Work_028, Work_029, Work_030, Work_031, Work_032, Work_033, Work_034, Work_035, Work_036, Work_037,
     Work_038, Work_039, Work_040, Work_041, Work_042, Work_043, Work_044, Work_045, Work_046, Work_047, Work_048, Work_049, Work_050,
     Work_051, Work_052, Work_053, Work_054, Work_055, Work_056, Work_057, Work_058, Work_059, Work_060, Work_061, Work_062, Work_063,
     Work_064, Work_065, Work_066, Work_067, Work_068, Work_069, Work_070, Num);
