/*
 * Reads and changes the name and versions in a module's XML description. Load must come first,
 * since it finds the node that the properties work on. Changes stay in the loaded document in
 * memory.
 */
using System.Xml;

namespace Corvel.Projects;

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
    /// <summary>
    /// Null until Load has found a root element called "module"; until then the properties throw
    /// ArgumentNullException from Find.
    /// </summary>
    XmlNode? _moduleNode;

    public void Load(string filePath)
    {
        if (!File.Exists(filePath))
            throw new FileNotFoundException("No version file.", filePath);
        // Malformed XML throws XmlException here, before the node is replaced.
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

    /// <summary>
    /// Null means that the attribute is absent; one that is present but empty gives empty text.
    /// </summary>
    public static string? GetAttributeValue(XmlNode node, string name) => Find(node, name)?.Value;

    public static void SetAttributeValue(XmlNode node, string name, string? value)
    {
        // Changes only an attribute that exists; an absent one is not created.
        Find(node, name)?.Value = value;
    }

    static XmlAttribute? Find(XmlNode node, string name)
    {
        ArgumentNullException.ThrowIfNull(node);
        ArgumentException.ThrowIfNullOrEmpty(name);
        // Attributes is null for nodes other than elements, which then count as having no such
        // attribute.
        return node.Attributes?[name];
    }
}
