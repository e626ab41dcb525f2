/*
 * Defines conf::robot_kf1v1_basics(), the table of RobotRow records.
 */
#include "config/RobotRow.h"

#include "core/utils/TableLoader.h"

TABLE(robot_kf1v1_basics, RobotRow)
