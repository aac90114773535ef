using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml;
using Corvel.Attributes;
using Corvel.Initialization;

namespace Corvel.Projects;

public interface IProjectSettings
{
    string? ProjectShortCode { get; }
}

[Authored]
public sealed class ProjectSettings : IProjectSettings
{
    [Authored]
    string _projectShortCode = "";
    public string? ProjectShortCode
    {
        get => _projectShortCode;
        set => _projectShortCode = value ?? "";
    }
}

public sealed class ProjectSettingsAsset : ModuleSettings, IProjectSettings
{
    [Authored]
    ProjectSettings? _settings = new();
    public string? ProjectShortCode => _settings?.ProjectShortCode;
}

public static class CorvelProjectSettings
{
    public static IProjectSettings? Settings => FrameworkSettings.Instance?.Get<ProjectSettingsAsset>();
    public static string? ProjectShortCode => Settings?.ProjectShortCode;
}

/// <summary>The shop or channel this build is made for.</summary>
public sealed class UniqueProjectIdentifier : DataAsset
{
    [Authored]
    string? _uniqueIdentifier;
    public string Identifier => _uniqueIdentifier ?? "";
    public static string GlobalIdentifier =>
        Assets.ByPath<UniqueProjectIdentifier>("ProjectNaming/UniqueProjectIdentifier")?.Identifier ?? "";
}

[Authored]
public sealed class ModuleMetadata
{
    [Authored]
    string _name = "";

    [Authored]
    SerializableVersion? _version;

    [Authored]
    SerializableVersion? _sdkVersion;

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

[ResourcePath("Metadata/ProjectMetadata")]
public sealed class ProjectMetadata : ScriptableSingleton<ProjectMetadata>
{
    [Authored]
    ModuleMetadata?[]? _modulesMetadata;
    public ModuleMetadata?[]? ModulesMetadata
    {
        get => _modulesMetadata;
        set => _modulesMetadata = value;
    }

    public ModuleMetadata? GetModuleMetadata(string module)
    {
        ArgumentException.ThrowIfNullOrEmpty(module);
        return _modulesMetadata?.FirstOrDefault(m => m is not null && m.Name.Equals(module, StringComparison.OrdinalIgnoreCase));
    }
}

[Authored]
public sealed partial class SerializableVersion
{
    const string DevSuffix = "-dev";

    [Authored]
    string _value = "";

    [Authored]
    bool _isDev;

    public SerializableVersion() { }

    public SerializableVersion(Version version) => _value = (version ?? throw new ArgumentNullException(nameof(version))).ToString();

    public string Value => _value;
    public bool IsDev => _isDev;

    public override string ToString() => _isDev ? _value + DevSuffix : _value;

    public static implicit operator SerializableVersion(Version version) => new(version);

    public static implicit operator Version?(SerializableVersion version) =>
        version is null ? throw new ArgumentNullException(nameof(version))
        : version._value.Length == 0 ? null
        : Version.Parse(version._value);

    public static implicit operator string(SerializableVersion version) =>
        (version ?? throw new ArgumentNullException(nameof(version))).ToString();

    public static SerializableVersion Parse(string value)
    {
        ArgumentNullException.ThrowIfNull(value);
        string[] pieces = value.Split('_', '-');
        string candidate = pieces[0];
        if (pieces.Length > 1)
            foreach (string piece in pieces)
            {
                string text = int.TryParse(piece, NumberStyles.Any, CultureInfo.InvariantCulture, out int number)
                    ? number.ToString("F2", CultureInfo.CurrentCulture)
                    : piece;
                if (DigitsAndPoints().IsMatch(text))
                    candidate = text;
            }
        return new SerializableVersion(Version.TryParse(candidate, out var version) ? version : new Version(0, 0))
        {
            _isDev = value.EndsWith(DevSuffix, StringComparison.Ordinal),
        };
    }

    [GeneratedRegex(@"^[\d.]*$")]
    private static partial Regex DigitsAndPoints();
}

/// <summary>A module's own description of its version.</summary>
public sealed class VersionXmlFile
{
    static class Attributes
    {
        public const string Name = "name";
        public const string Version = "version";
        public const string SdkVersion = "sdk_version";
    }

    static class Elements
    {
        public const string Module = "module";
    }

    readonly XmlDocument _document = new();
    XmlNode? _moduleNode;

    public void Load(string filePath)
    {
        if (!File.Exists(filePath))
            throw new FileNotFoundException("No version file.", filePath);
        _document.Load(filePath);
        _moduleNode = _document.SelectSingleNode(Elements.Module);
    }

    public string? Name
    {
        get => GetAttributeValue(_moduleNode!, Attributes.Name);
        set => SetAttributeValue(_moduleNode!, Attributes.Name, value);
    }
    public string? Version
    {
        get => GetAttributeValue(_moduleNode!, Attributes.Version);
        set => SetAttributeValue(_moduleNode!, Attributes.Version, value);
    }
    public string? SdkVersion
    {
        get => GetAttributeValue(_moduleNode!, Attributes.SdkVersion);
        set => SetAttributeValue(_moduleNode!, Attributes.SdkVersion, value);
    }

    public static string? GetAttributeValue(XmlNode node, string name) => Find(node, name)?.Value;

    public static void SetAttributeValue(XmlNode node, string name, string? value)
    {
        if (Find(node, name) is { } attribute)
            attribute.Value = value;
    }

    static XmlAttribute? Find(XmlNode node, string name)
    {
        ArgumentNullException.ThrowIfNull(node);
        ArgumentException.ThrowIfNullOrEmpty(name);
        return node.Attributes?[name];
    }
}
