/*
 * Gives cloud saving its own settings type, adding nothing to ModuleSettings.
 */
using Corvel.Initialization;

namespace Corvel.Saving.Cloud;

public sealed class CloudSettings : ModuleSettings;
