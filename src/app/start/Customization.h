#pragma once

/// Sets the limits of projects as the installation's file "custom.dat" wants them. Without the
/// file, or when a line of it can't be deciphered, they stay as they are.
void LoadCustomization();
