/*
 * Builds the small world the recipe tests share: a TestHost, a content folder inside its data
 * folder, one camera and the voice settings. The constructor writes files first and registers the
 * folder as an asset root afterwards, so templates a test needs belong in its fill callback. Tests
 * then make components with Thing and drive time through Host, whose disposal ends it all.
 */
using Corvel.Settings.Configurations;

namespace Corvel.Game.Tests.Recipes;

/// <summary>A kitchen with nothing in it but what a test writes.</summary>
sealed class Kitchen : IDisposable
{
    const int Rate = 8000;
    public readonly TestHost Host = new();
    readonly string root;

    public Kitchen(Action<Kitchen>? fill = null)
    {
        root = Path.Combine(Host.DataFolder, "content");
        Write("XML/Recipes/Ingredients.xml", "<ingredients/>");
        // Root is already set, so Write and Tone work here, but Camera is still null and the
        // assets are not registered.
        fill?.Invoke(this);
        Assets.AddRoot(root);
        Camera = new SceneObject("Camera").Add<Camera>();
        Corvel.Cameras.CameraManager.Instance.MainCamera = Camera;
        Corvel.Cameras.CameraManager.Instance.RegisterCamera("GUICamera", Camera, false);
        _ = Corvel.Saving.SaveManager.Instance;
        UserPreferences.VoiceoversEnabledKey = "Voices";
        UserPreferences.VoiceoversEnabled = true;
    }

    public void Dispose() => Host.Dispose();

    public Camera Camera { get; }

    public void Write(string file, string text) => TestHost.Write(Path.Combine(root, file), text);

    /// <summary>A sound of a certain length.</summary>
    public void Tone(string path, float seconds)
    {
        string file = Path.Combine(root, path + ".wav");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        // Silence, as the array stays zero; two bytes a sample. Half a second gives 4000 samples,
        // 8000 bytes, and a RIFF size of 8036, the 36 being the header after its first eight
        // bytes.
        var samples = new byte[(int)(seconds * Rate) * 2];
        using var to = new BinaryWriter(File.Create(file));
        to.Write("RIFF"u8);
        to.Write(36 + samples.Length);
        to.Write("WAVEfmt "u8);
        to.Write(16);
        to.Write((short)1);
        to.Write((short)1);
        to.Write(Rate);
        to.Write(Rate * 2);
        to.Write((short)2);
        to.Write((short)16);
        to.Write("data"u8);
        to.Write(samples.Length);
        to.Write(samples);
    }

    public T Thing<T>(string name = "Thing", Action<T>? set = null)
        where T : Component
    {
        var made = new SceneObject(name).Add<T>();
        // Runs after the component was added but before another frame.
        set?.Invoke(made);
        return made;
    }
}
