/*
 * Turns document text into templates, scenes and data assets. Parse gives the root element, the
 * Read methods check its name, and a DocumentReader does the filling. Templates and scenes are
 * built below a throwaway holder object and detached from it before they are returned. A root of
 * the wrong kind is reported and gives null, while an unexpected object name is only reported and
 * the object still comes back.
 */
using System.Xml;
using System.Xml.Linq;

namespace Corvel.Engine;

/// <summary>Scenes, templates and data assets in their one XML form.</summary>
public static class Documents
{
    /// <summary>A canvas rectangle, which reads its place itself.</summary>
    internal interface IRectPlace
    {
        void ReadPlace(string? anchors, string? pivot, string? size, string? at);
    }

    internal static SceneObject? ReadTemplate(AssetFile file)
    {
        if (Parse(file.File, file.ReadText()) is not { } root)
            return null;
        if (root.Name.LocalName is not ("object" or "copy"))
        {
            Faults.Report(file.File, root, $"'{root.Name}' begins no template");
            return null;
        }
        var holder = new SceneObject("", (SceneObject?)null);
        // The root element itself is the object here, so it is handed over as a list of one;
        // ReadScene passes the elements inside its root instead.
        new DocumentReader(file.File) { RootMade = o => Assets.Announce(file, o) }.Read([root], holder);
        if (holder.children.Count == 0)
            return null;
        var template = holder.children[0];
        template.Detach();
        if (template.Name != file.Name)
            Faults.Report(file.File, root, $"the template's root is named '{template.Name}', not like its file");
        return template;
    }

    internal static SceneObject? ReadScene(string file, XElement root, string name)
    {
        if (root.Name != "scene")
        {
            Faults.Report(file, root, $"'{root.Name}' begins no scene");
            return null;
        }
        var holder = new SceneObject("", (SceneObject?)null);
        new DocumentReader(file).Read(root.Elements(), holder);
        if (holder.children.Count == 0)
        {
            Faults.Report(file, root, "the scene is empty");
            return null;
        }
        // Further roots are only reported: the first one is still returned as the scene.
        if (holder.children.Count > 1)
            Faults.Report(file, root, "a scene has one root object");
        var top = holder.children[0];
        if (top.Name != name)
            Faults.Report(file, root, $"the scene's root is named '{top.Name}', not '{name}'");
        top.Detach();
        return top;
    }

    /// <summary>Builds a scene's tree only to find its faults.</summary>
    public static void CheckScene(string file, XElement root)
    {
        // "Scenes/Town.scene.xml" must hold a root object named "Town".
        if (ReadScene(file, root, Path.GetFileName(file).Replace(".scene.xml", "")) is { } top)
            EngineObject.DestroyNow(top);
    }

    internal static DataAsset? ReadAsset(AssetFile file)
    {
        if (Parse(file.File, file.ReadText()) is not { } root)
            return null;
        var reader = new DocumentReader(file.File);
        // The element's own name tells the class, which is looked up with DataAsset as its base.
        if (reader.ClassOf(root.Name.LocalName, typeof(DataAsset), root, "data asset") is not { } type)
            return null;
        var asset = DataAsset.New(type);
        asset.Name = file.Name;
        // Announce gets the asset with its name set but its fields not yet filled, so it must not
        // count on their values.
        Assets.Announce(file, asset);
        reader.FillAlone(root, asset);
        return asset;
    }

    /// <summary>Fills a record or asset from its element.</summary>
    internal static object ReadRecord(string file, XElement e, object target)
    {
        new DocumentReader(file).FillAlone(e, target);
        return target;
    }

    /// <summary>The root element with line numbers; a broken document is reported and gives none.</summary>
    public static XElement? Parse(string file, string text)
    {
        try
        {
            // SetLineInfo keeps the positions that Faults.Report prints; without it a fault in an
            // element would name only the file.
            return XDocument.Parse(text, LoadOptions.SetLineInfo).Root;
        }
        catch (XmlException e)
        {
            Faults.Report(file, e, e.Message);
            return null;
        }
    }
}
