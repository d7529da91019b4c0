#pragma once

class Database;

/// Gives the event database of an earlier version what it lacks, all or nothing. False as long as
/// it can't be written.
bool UpgradeEventTables(Database &database);
