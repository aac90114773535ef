/*
 * Finds the material of the current sprite and puts it, or only its texture, on the mesh painter.
 * UpdateMaterial asks GetMaterialAsync, which looks in the source bundle or among the assets by
 * path and turns to a load by key when that gives nothing. The result comes back through
 * UpdateMaterialReceived, where UsingOriginalMaterial decides between a new material and a new
 * texture. Loads by key share one loading flag, one list of waiting callbacks and one noted unload
 * request, so that requests join a running load and a release waits for its end.
 */
namespace Corvel.Sprites;

public partial class CorvelSprite
{
    protected SpriteData? CurrentSpriteData;
    protected string? CurrentMaterialPath;
    protected Material? CurrentLoadedMaterial;

    /// <summary>False while game code shows a material of its own; that one stays and only its texture follows the sprite.</summary>
    protected bool UsingOriginalMaterial = true;
    AssetKey? _materialReference;
    Action<Material?>? _onMaterialLoaded;
    /// <summary>
    /// Kept so that repeated updates do not make a new delegate each time.
    /// </summary>
    Action<Material?>? _updateMaterialReceived;
    bool _addressableLoading;
    bool _addressableUnloadRequested;

    public Bundle? SourceBundle { get; set; }

    public bool IsUsingOriginalMaterial
    {
        get
        {
            CheckForOriginalMaterial(false);
            return UsingOriginalMaterial;
        }
    }

    public static Shader? FindShader(string name) => Shaders.ByName(name);

    /// <summary>
    /// A bundle is asked for the bare file name, so "a/b/Hud" is looked up there as "Hud"; without
    /// a bundle the whole path counts.
    /// </summary>
    public bool DoesMaterialExsitForResolution(string materialPath) =>
        (SourceBundle ?? _atlasData?.SourceBundle) is { } bundle
            ? bundle.Contains(Path.GetFileName(materialPath))
            : Assets.FileAt(materialPath, ".material.xml") is not null;

    public virtual void UpdateMaterial(bool synchronousLoad)
    {
        if (CurrentSpriteData is { } record)
            GetMaterialAsync(record.Material, _updateMaterialReceived ??= UpdateMaterialReceived, synchronousLoad);
    }

    public void UpdateMaterialReceived(Material? material)
    {
        if (MeshRenderer is not { } renderer || material is null)
            return;
        var now = renderer.SharedMaterial;
        // A painter without a material takes the loaded one whatever the flag says, since there is
        // nothing of the game's own to keep.
        if (now is null || UsingOriginalMaterial)
        {
            if (!ReferenceEquals(now, material))
                renderer.SharedMaterial = material;
        }
        else if (material.MainTexture is { } texture && !ReferenceEquals(now.MainTexture, texture))
            (now.Path is null ? now : renderer.OwnMaterial ?? now).MainTexture = texture; // sprites of other pages use the same material of the content
    }

    public void GetMaterialAsync(string path, Action<Material?>? callback, bool synchronousLoad)
    {
        // The path is remembered even when nothing is found, so asking again for the same path
        // skips this lookup and goes on to the load by key. Unload clears it, which makes the next
        // request look again.
        if (path != CurrentMaterialPath)
        {
            CurrentMaterialPath = path;
            SourceBundle ??= _atlasData?.SourceBundle;
            CurrentLoadedMaterial = SourceBundle is { } bundle
                ? bundle.Load<Material>(Path.GetFileName(path))
                : Assets.ByPath<Material>(path);
        }
        if (CurrentLoadedMaterial is { } material)
            callback?.Invoke(material);
        else
            LoadAddressableMaterialAsync(callback, synchronousLoad);
    }

    public void CheckForOriginalMaterial(bool synchronousLoad)
    {
        // With a loaded material at hand, being the same object decides. Without one,
        // IsCurrentMaterialOriginal has to judge by the path of the material that is shown.
        if (CurrentLoadedMaterial is { } loaded)
            UsingOriginalMaterial = ReferenceEquals(MeshRenderer?.SharedMaterial, loaded);
        else
            IsCurrentMaterialOriginal(isOriginal => UsingOriginalMaterial = isOriginal, synchronousLoad);
    }

    /// <summary>A copied sprite brings its material along, and it may be that of any density: writing a texture into it would change every sprite of the page.</summary>
    public virtual void IsCurrentMaterialOriginal(Action<bool> answer, bool synchronousLoad) =>
        answer(_atlasData == null || MeshRenderer?.SharedMaterial is not { } shown || shown.Path is { } path && IsOfAtlas(path));

    /// <summary>
    /// Needs an atlas; the caller tests for that first. The search goes through the records of the
    /// densities until one matches, so a miss costs a walk over the whole atlas.
    /// </summary>
    bool IsOfAtlas(string materialPath)
    {
        foreach (var resolution in _atlasData!.Resolutions)
        foreach (var record in resolution.SpriteDataList.CorvelSpriteDictionaryData.Values)
            if (record.Material == materialPath)
                return true;
        return false;
    }

    // ---- materials that are only found by key ----

    AssetKey? NeededReference => Resolution?.GetMaterialAssetReference(CurrentSpriteData?.MaterialAssetReferenceGuid);

    public void LoadAddressableMaterialAsync(Action<Material?>? callback, bool synchronousLoad)
    {
        // Joined before the loading test, so that a request made during a load is answered by that
        // load.
        _onMaterialLoaded += callback;
        _addressableUnloadRequested = false; // it is needed again
        if (_addressableLoading)
            return;
        // Without a key for this sprite the waiting callbacks are dropped and not called with
        // null, so a caller can't count on an answer.
        if (NeededReference is not { } reference)
        {
            _onMaterialLoaded = null;
            return;
        }
        _materialReference = reference;
        _addressableLoading = true;
        try
        {
            var handle = reference.Load<Material>();
            if (synchronousLoad)
                handle.Wait();
            // After a synchronous wait, or when the handle comes back finished, the callbacks run
            // inside this call and not later.
            if (handle.IsDone)
                MaterialLoadCompleted(handle);
            else
                handle.Completed += MaterialLoadCompleted;
        }
        catch (Exception e)
        {
            // Without this reset, later requests would only join the list of a load that never
            // ends.
            _addressableLoading = false;
            Log.Warning($"{Name}: {e.Message}", this);
        }
    }

    void MaterialLoadCompleted(Operation operation) => MaterialLoadCompleted((operation as AssetHandle)?.Result as Material);

    public void MaterialLoadCompleted(Material? material)
    {
        _addressableLoading = false;
        // The list is emptied before anyone is called: below it may be handed to a new load, which
        // would otherwise queue the callbacks twice, and a callback that asks again starts a list
        // of its own.
        var waiting = _onMaterialLoaded;
        _onMaterialLoaded = null;
        if (!_isDestroyed && NeededReference is { } needed && !ReferenceEquals(needed, _materialReference))
        {
            LoadAddressableMaterialAsync(waiting, false); // a sprite of another page was chosen meanwhile
            return;
        }
        CurrentLoadedMaterial = material;
        if (!_isDestroyed)
            waiting?.Invoke(material);
        // An unload that was asked for during the load can happen only now. The flag goes down
        // first, and as the loading flag is down too, Unload releases the key this time.
        if (!_addressableUnloadRequested)
            return;
        _addressableUnloadRequested = false;
        Unload(true);
    }

    public void ReleaseAsset()
    {
        _materialReference?.Release();
        _materialReference = null;
    }

    public virtual void Unload(bool resourceUnload)
    {
        if (resourceUnload)
        {
            // A running load can't be released yet, so the wish is only noted. A key is released a
            // frame later, its field being cleared first so that a second call does not release it
            // again. A material that came without a key has its texture unloaded directly.
            if (_addressableLoading)
                _addressableUnloadRequested = true;
            else if (_materialReference is { } reference)
            {
                _materialReference = null;
                DelayCall.ByOneFrame(reference.Release);
            }
            else if (CurrentLoadedMaterial is { } material)
                material.MainTexture?.Unload();
            CurrentLoadedMaterial = null;
        }
        _resolution = null;
        // The setter's Build finds no atlas and stops, so the mesh keeps its last shape.
        AtlasData = null;
        CurrentMaterialPath = null;
        CurrentSpriteData = null;
    }
}
