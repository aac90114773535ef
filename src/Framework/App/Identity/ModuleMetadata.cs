/*
 * Pairs a module's name with its own version and the SDK version it goes with; either version may
 * be null. ProjectMetadata finds entries by this name, ignoring case.
 */
namespace Corvel.Projects;

[Authored]
public sealed class ModuleMetadata
{
    [Authored]
    string _name = "";

    [Authored]
    SerializableVersion? _version;

    [Authored]
    SerializableVersion? _sdkVersion;

    /// <summary>
    /// Has to be declared, because the constructor below takes away the implicit one.
    /// </summary>
    public ModuleMetadata() { }

    public ModuleMetadata(string name, SerializableVersion? version, SerializableVersion? sdkVersion)
    {
        _name = name;
        _version = version;
        _sdkVersion = sdkVersion;
    }

    public string Name => _name;
    public SerializableVersion? Version => _version;
    public SerializableVersion? SdkVersion => _sdkVersion;
}
