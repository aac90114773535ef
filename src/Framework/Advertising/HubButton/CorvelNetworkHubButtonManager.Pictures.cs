namespace Corvel.CorvelNetwork;

/// <summary>The button's pictures, read once: a change of icons must not hold up a frame.</summary>
public sealed partial class CorvelNetworkHubButtonManager
{
    readonly Dictionary<string, Texture> _pictures = [];

    /// <summary>A game by its code, mask and outline by their files. None when it never came. A game with several icons draws one.</summary>
    public Texture? GetTexture(string key)
    {
        ArgumentNullException.ThrowIfNull(key);
        if (AddressOf(key) is not { Length: > 0 } address)
            return null;
        if (_pictures.TryGetValue(address, out var known))
            return known;
        return IconPicture.Load(address, PictureUnits) is { } picture ? _pictures[address] = picture : null;
    }

    static float PictureUnits => CorvelNetworkHubButton.GetButtonResolution.X;

    /// <summary>While the hub is prepared behind the button.</summary>
    void ReadPicturesAhead()
    {
        foreach (string uri in Configuration!.TextureUris.Distinct())
            IconPicture.ReadAhead(uri, PictureUnits);
    }

    public Texture? GetMaskTexture() => Configuration is { Mask.Length: > 0 } ? GetTexture(Configuration.Mask) : null;

    public Texture? GetOutlineTexture() => Configuration is { Outline.Length: > 0 } ? GetTexture(Configuration.Outline) : null;

    /// <summary>A file that is no picture counts as none.</summary>
    public bool IsTextureAvailable(string key) => GetTexture(key) is not null;

    static string AddressOf(string key)
    {
        bool isFile = key.Contains("mask", StringComparison.Ordinal) || key.Contains("outline", StringComparison.Ordinal);
        string path = isFile || key.Length == 0 ? key : CorvelNetworkHubButtonConfiguration.ExpandIconName(key);
        return path.Length == 0 ? "" : UriExtensions.BuildAssetUri(path);
    }
}
