/*
 * Writes the stickers on the stage as XML and builds them again from such a text. CreationToXML
 * makes one element for a sticker, with its id, nine numbers, sheet name and any parameters.
 * XMLToCreation checks the elements, adds them through AddSticker and then reorders the sheets; it
 * does not empty the stage first.
 */
using System.Globalization;
using System.Security;
using System.Xml;
using System.Xml.Linq;
using Corvel.Extensions;

namespace Corvel.Gameplay.Stickers;

/// <summary>The stage as a text, and back.</summary>
public partial class StickerOnStageManager
{
    /// <summary>
    /// Position, turn and scale, in this order: CreationToXML pairs the names with its numbers by
    /// index, and XMLToCreation reads n[0] to n[8] back the same way. After a renaming, texts saved
    /// before would fail the check for attributes.
    /// </summary>
    static readonly string[] s_places = ["x", "y", "z", "xR", "yR", "zR", "xS", "yS", "zS"];

    public string CreationToXML()
    {
        var root = new XElement("Stickers");
        foreach (var sticker in StickersOnStage)
        {
            // A sticker without an item or a controller is left out of the text.
            if (
                sticker == null
                || sticker.Get<DroppedItem>() is not { } item
                || sticker.GetInChildren<TransformableController>(true) is not { Transform: var t }
            )
                continue;
            // Taken from the controller's transform, which may lie below the sticker's own.
            var (at, turn, scale) = UseGlobalCoordinates
                ? (t.Position, t.Euler, t.WorldScale)
                : (t.LocalPosition, t.LocalEuler, t.LocalScale);
            float[] numbers = [at.X, at.Y, at.Z, turn.X, turn.Y, turn.Z, scale.X, scale.Y, scale.Z];
            var element = new XElement(
                "Sticker",
                new XAttribute("id", item.ItemId ?? ""),
                s_places.Zip(numbers, (name, value) => new XAttribute(name, value.ToString("G7", CultureInfo.InvariantCulture))),
                new XAttribute("sheetName", sticker.SheetName)
            );
            // Keys become attribute names, so a key that is no valid XML name throws.
            if (item.GetParameters() is { Count: > 0 } parameters)
                element.Add(new XElement("Parameters", parameters.Select(p => new XAttribute(p.Key, p.Value))));
            root.Add(element);
        }
        return root.ToString();
    }

    public void XMLToCreation(string creationAsXML)
    {
        var document = new XmlDocument { XmlResolver = null };
        document.LoadXml(creationAsXML);
        var elements = GetElementsByTagName(document.DocumentElement!.ToSecurityElement(), "Sticker");
        // Asks for the sheets in document order, before the loop below runs through the stickers
        // backwards.
        foreach (var element in elements)
            SheetOf(SheetIn(element));
        // The newest comes last, so that it ends in front.
        foreach (var element in elements.AsEnumerable().Reverse())
        {
            if (element.Attribute("id") is not { } id || !HasAttributes(element, s_places))
                throw new FormatException("A sticker of the document has no name or no place.");
            float[] n = [.. s_places.Select(name => ParseFloat(element.Attribute(name)!))];
            Dictionary<string, string> parameters = [];
            // One element cannot hold a name twice, so a clash means two Parameters lists.
            foreach (var list in GetElementsByTagName(element, "Parameters"))
            foreach (string key in list.Attributes?.Keys.Cast<string>() ?? [])
                if (!parameters.TryAdd(key, list.Attribute(key)!))
                    throw new FormatException($"The sticker '{id}' has two parameters '{key}'.");
            AddSticker(
                id,
                new Vector3(n[0], n[1], n[2]),
                new Vector3(n[3], n[4], n[5]),
                new Vector3(n[6], n[7], n[8]),
                parameters,
                true,
                SheetIn(element)
            );
        }
        // The keys are copied first, so the loop holds even if reordering changes the dictionary.
        foreach (string sheet in StickerSheets.Keys.ToArray())
            ReorderStickerDepth(sheet);
    }

    static string SheetIn(SecurityElement sticker) => sticker.Attribute("sheetName") ?? DefaultSheetName;

    /// <summary>
    /// Looks at direct children only; no tag or no children gives an empty list.
    /// </summary>
    public static List<SecurityElement> GetElementsByTagName(SecurityElement element, string? tag) =>
        tag is null ? [] : [.. element.Children?.Cast<SecurityElement>().Where(c => c.Tag == tag) ?? []];

    /// <summary>
    /// Tries the invariant form first, as CreationToXML writes it, then the current culture; if
    /// that fails too, float.Parse throws.
    /// </summary>
    public static float ParseFloat(string text) =>
        float.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out float value)
            ? value
            : float.Parse(text, NumberStyles.Any, CultureInfo.CurrentCulture);

    public static bool HasAttributes(SecurityElement element, params string[] names) =>
        element.Attributes is not null && names.All(name => element.Attribute(name) is not null);
}
