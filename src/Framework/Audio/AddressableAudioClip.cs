/*
 * Holds one clip loaded synchronously by its path, with its length and a playing position that is
 * set from outside. Load returns false when it has no clip to offer, and Unload gives the asset
 * back; a second Unload does nothing.
 */
namespace Corvel.Audio;

/// <summary>A clip that is loaded by key and given back.</summary>
public sealed class AddressableAudioClip
{
    bool _isLoaded;
    public string? Path { get; private set; }
    public SoundClip? Audio { get; private set; }
    public float Duration { get; private set; }
    public float CurrentTime { get; set; }

    public bool Load(string path)
    {
        try
        {
            Audio = Addressables.SyncAddressables.LoadAsset<SoundClip>(path);
        }
        catch (Exception)
        {
            Zizorada.LogFormat("AddressableVoiceover", "Voiceover {0} not found", path);
        }
        if (Audio is null)
            return false;
        Path = path;
        Duration = Audio.Length;
        _isLoaded = true;
        return true;
    }

    public void Unload()
    {
        if (!_isLoaded || Audio is null)
            return;
        // Needs the path that Load stored, which stays set afterwards.
        Addressables.SyncAddressables.Release(Path!);
        Audio = null;
        Duration = 0;
        CurrentTime = 0;
        _isLoaded = false;
    }
}
