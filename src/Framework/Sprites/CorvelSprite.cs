/*
 * Turns an atlas, a sprite name and a colour into a mesh and a material for the MeshHolder and
 * MeshPainter beside it. A change of picture runs through Refresh or Build: PreBuild picks density
 * and record, the mesh is filled, then the material is fetched from a bundle, a path or an asset
 * key, which may answer later through callbacks. ScreenScale is shared, and setting it refreshes
 * the enabled sprites, kept in s_all. The density is cached, so code that changes atlas or name
 * must drop _resolution. CorvelAnimationCurveSprite feeds the same path from animated numbers.
 */
namespace Corvel.Sprites;

/// <summary>Draws one sprite of an atlas as a mesh, in the density that suits the screen, tinted by its colour.</summary>
[Needs(typeof(MeshHolder), typeof(MeshPainter))]
public class CorvelSprite : Component, IBeforeWrite
{
    public const float DefaultDpi = 132, DefaultScreenScale = 1;
    /// <summary>
    /// Compared with a squared distance, so colours less than about 0.00001 apart count as the
    /// same.
    /// </summary>
    const float SameColor = 9.99999944e-11f;

    static float s_customScreenScale = -1;
    static readonly List<CorvelSprite> s_all = [];

    static CorvelSprite() => Statics.OnReset(() =>
    {
        s_customScreenScale = -1;
        s_all.Clear();
    });

    [Authored] CorvelSpriteAtlasData? _atlasData;
    [Authored] Color _color = Color.White;
    /// <summary>
    /// Repeats _color.A. The Color and Alpha setters write both, SetAlpha writes only the colour,
    /// and OnWake lets this one win.
    /// </summary>
    [Authored] protected float _alpha = 1;
    [Authored] string? _currentSprite;
    /// <summary>
    /// -1 means the sprite goes by name. Any other value is an old number, and Build does nothing
    /// until BeforeWrite has turned it into a name.
    /// </summary>
    [Authored] int _spriteId = -1;
    [Authored] bool _useVertexColor = true;
    Bundle? _sourceBundle;
    Mesh? _mesh;
    AtlasDataResolution? _resolution;
    MeshPainter? _meshRenderer;
    AssetKey? _materialReference;
    Action<Material?>? _onMaterialLoaded;
    bool _addressableLoading, _addressableUnloadRequested, _isDestroyed;

    /// <summary>
    /// Tells whether the painter shows the atlas's own material. If so, UpdateMaterialReceived may
    /// replace it whole; if not, it changes only the texture.
    /// </summary>
    protected bool UsingOriginalMaterial = true;
    protected SpriteData? CurrentSpriteData;
    protected string? CurrentMaterialPath;
    protected Material? CurrentLoadedMaterial;

    /// <summary>How dense the art has to be. A device may set it; else the screen tells.</summary>
    public static float ScreenScale
    {
        // A value that was set wins. Otherwise 132 dots per inch count as 1, so 264 give 2.
        get => s_customScreenScale > 0 ? s_customScreenScale : Device.Model.Contains("iPhone4", StringComparison.OrdinalIgnoreCase) ? DefaultScreenScale : Window.DotsPerInch / DefaultDpi;
        set
        {
            if (value <= 0 || value == s_customScreenScale) return;
            s_customScreenScale = value;
            // Refresh must not enable or disable a sprite: that would change s_all during the loop
            // and make it throw.
            foreach (var sprite in s_all) sprite.Refresh(true, false);
        }
    }

    public CorvelSpriteAtlasData? AtlasData
    {
        get => _atlasData;
        set
        {
            if (ReferenceEquals(value, _atlasData)) return;
            (_atlasData, _resolution) = (value, null);
            Build(true, false);
        }
    }

    public string? CurrentSprite
    {
        get => _currentSprite;
        set
        {
            if (value == _currentSprite) return;
            _currentSprite = value;
            Refresh(false, false);
        }
    }

    public int SpriteId
    {
        get => _atlasData == null ? -1 : Math.Max(0, _atlasData!.IdOf(_currentSprite));
        // The cast turns a negative id into a huge one, so one comparison refuses both ends. A
        // refused id leaves the sprite as it is.
        set { if (_atlasData != null && (uint)value < (uint)_atlasData!.SpriteCount) CurrentSprite = _atlasData.Sprites[value]; }
    }

    public IList<SpriteData> SpriteDataList => _atlasData?.SpriteDataList ?? [];

    public bool UseVertexColor
    {
        get => _useVertexColor;
        set
        {
            if (value == _useVertexColor) return;
            _useVertexColor = value;
            // The old colours are in the mesh, and with the flag off UpdateColors does not touch
            // it, so a fresh mesh is needed.
            Clean();
            Build(true, false);
        }
    }

    public Color Color
    {
        get => _color;
        set
        {
            float r = value.R - _color.R, g = value.G - _color.G, b = value.B - _color.B, a = value.A - _color.A;
            if (r * r + g * g + b * b + a * a < SameColor) return;
            (_color, _alpha) = (value, value.A);
            UpdateColors();
        }
    }

    public float Alpha
    {
        get => _alpha;
        set
        {
            _alpha = value;
            SetAlpha(value);
        }
    }

    public Bundle? SourceBundle { get => _sourceBundle; set => _sourceBundle = value; }
    public MeshPainter? MeshRenderer => _isDestroyed || _meshRenderer is not null ? _meshRenderer : _meshRenderer = Get<MeshPainter>();
    public AtlasDataResolution? Resolution => _resolution ??= GetResolution(false);
    public Mesh? SpriteMesh { get { if (_mesh is null) Build(true, false); return _mesh; } }
    public bool IsUsingOriginalMaterial { get { CheckForOriginalMaterial(false); return UsingOriginalMaterial; } }

    // ---- what is shown ----

    public virtual void Refresh(bool checkForOriginalMaterial, bool synchronousLoad)
    {
        // GetResolution tests the current sprite's material, so a new name can lead to another
        // density.
        _resolution = null;
        Build(checkForOriginalMaterial, synchronousLoad);
    }

    [Callable] public virtual void SwitchSprite(string spriteName) => SpriteId = GetSpriteIdFromName(spriteName);
    public int GetSpriteIdFromName(string spriteName) => _atlasData == null ? 0 : Math.Max(0, _atlasData!.IdOf(spriteName));

    public virtual void SwitchCollection(CorvelSpriteAtlasData? newAtlas)
    {
        // Nothing is rebuilt here. The name is cleared so that the sprite set next counts as a
        // change and triggers Refresh, even if both atlases use the same name.
        if (ReferenceEquals(newAtlas, _atlasData)) return;
        (_atlasData, _currentSprite, _resolution, _spriteId) = (newAtlas, null, null, -1);
        _sourceBundle = newAtlas?.SourceBundle;
    }

    public void SwitchCollectionAndSprite(CorvelSpriteAtlasData? newAtlas, int spriteId)
    {
        SwitchCollection(newAtlas);
        SpriteId = spriteId;
    }

    public void SwitchCollectionAndSprite(CorvelSpriteAtlasData? newAtlas, string spriteName)
    {
        SwitchCollection(newAtlas);
        SpriteId = GetSpriteIdFromName(spriteName);
    }

    /// <summary>
    /// Chooses like GetCurrentResolutionIndex, but passes over densities whose material is missing:
    /// scales 4, 2, 1 on a screen of 2, with no material for 2, give 1. If none fits, the last is
    /// returned without a test of its material.
    /// </summary>
    public AtlasDataResolution? GetResolution(bool getDefaultResolution)
    {
        if (_atlasData == null || _atlasData!.Resolutions is not { Count: > 0 } all) return null;
        var candidate = all[^1];
        if (getDefaultResolution) return candidate;
        float scale = ScreenScale;
        for (int i = all.Count - 1; i >= 0; i--)
        {
            if (!AtlasDataExists(all[i])) continue;
            if (scale < all[i].Scale) break;
            candidate = all[i];
        }
        return candidate;
    }

    public bool AtlasDataExists(AtlasDataResolution resolution)
    {
        if (_currentSprite is null || !resolution.SpriteDataList.CorvelSpriteDictionaryData.TryGetValue(_currentSprite, out var record) || record.Material.Length == 0) return false;
        return record.IsMaterialThere ??= DoesMaterialExsitForResolution(record.Material);
    }

    public bool DoesMaterialExsitForResolution(string materialPath) =>
        (_sourceBundle ?? _atlasData?.SourceBundle) is { } bundle ? bundle.Contains(Path.GetFileNameWithoutExtension(materialPath)) : Assets.FileAt(materialPath, ".material.xml") is not null;

    // ---- the mesh ----

    public virtual void PreBuild()
    {
        if (_atlasData == null) return;
        // Writes the field, because the property's setter would call Refresh and come back here.
        // The density was chosen for the old name, so it is dropped too.
        if (_atlasData!.IdOf(_currentSprite) < 0 && _atlasData.SpriteCount > 0) (_currentSprite, _resolution) = (_atlasData.Sprites[0], null);
        CurrentSpriteData = _currentSprite is not null && Resolution is { } resolution ? resolution.SpriteDataList.CorvelSpriteDictionaryData.GetValueOrDefault(_currentSprite) : null;
    }

    public virtual void Build(bool checkForOriginalMaterial, bool synchronousLoad)
    {
        if (_spriteId != -1) return;
        PreBuild();
        if (_atlasData == null || CurrentSpriteData is not { Vertices: { } vertices } record) return;
        if (_mesh is null)
        {
            _mesh = new Mesh("Sprite");
            if (Get<MeshHolder>() is { } holder) holder.Mesh = _mesh;
        }
        _mesh.Set(vertices, record.MeshUvs, record.Indices);
        UpdateColors();
        // Has to come before UpdateMaterial. It compares the painter's material with the one
        // loaded so far, which UpdateMaterial may replace, and UpdateMaterialReceived acts on the
        // answer.
        if (checkForOriginalMaterial) CheckForOriginalMaterial(synchronousLoad);
        UpdateMaterial(synchronousLoad);
    }

    public virtual void Clean()
    {
        if (_mesh is not null)
        {
            if (Get<MeshHolder>() is { } holder) holder.Mesh = null;
            Destroy(_mesh);
        }
        if (MeshRenderer is { } renderer) renderer.SharedMaterial = null;
        (_mesh, _resolution) = (null, null);
    }

    public void Rebuild()
    {
        Clean();
        Build(true, false);
        // Clean empties the painter, so the check inside Build can answer false although no
        // foreign material was there.
        UsingOriginalMaterial = true;
    }

    public virtual void UpdateColors() { if (_mesh is not null && _useVertexColor) _mesh.Fill(_color); }

    public virtual void SetAlpha(float alpha)
    {
        _color.A = alpha;
        UpdateColors();
    }

    // ---- the material ----

    public virtual void UpdateMaterial(bool synchronousLoad) { if (CurrentSpriteData is { } record) GetMaterialAsync(record.Material, UpdateMaterialReceived, synchronousLoad); }

    /// <summary>
    /// An empty painter takes the material whole, and the atlas's own material is swapped for the
    /// new one. A foreign material stays and gets only the new texture, which shows on whatever
    /// else shares it.
    /// </summary>
    public void UpdateMaterialReceived(Material? material)
    {
        if (MeshRenderer is not { } renderer || material is null) return;
        var now = renderer.SharedMaterial;
        if (now is null || (UsingOriginalMaterial && !ReferenceEquals(now, material))) renderer.SharedMaterial = material;
        else if (!UsingOriginalMaterial && material.MainTexture is { } texture && !ReferenceEquals(now.MainTexture, texture)) now.MainTexture = texture;
    }

    public void GetMaterialAsync(string path, Action<Material?>? callback, bool synchronousLoad)
    {
        // The last path is remembered with its result, null included, so asking again does not
        // repeat this search.
        if (path != CurrentMaterialPath)
        {
            CurrentMaterialPath = path;
            CurrentLoadedMaterial = (_sourceBundle ??= _atlasData?.SourceBundle) is { } bundle ? bundle.Load<Material>(Path.GetFileNameWithoutExtension(path)) : path.Length > 0 ? Assets.ByPath<Material>(path) : null;
        }
        if (CurrentLoadedMaterial is { } material) callback?.Invoke(material);
        else LoadAddressableMaterialAsync(callback, synchronousLoad);
    }

    public void CheckForOriginalMaterial(bool synchronousLoad)
    {
        if (CurrentLoadedMaterial is { } loaded) UsingOriginalMaterial = ReferenceEquals(MeshRenderer?.SharedMaterial, loaded);
        else if (MeshRenderer?.SharedMaterial is not null) IsCurrentMaterialOriginal(isOriginal => UsingOriginalMaterial = isOriginal, synchronousLoad);
    }

    public virtual void IsCurrentMaterialOriginal(Action<bool> answer, bool synchronousLoad)
    {
        if (_atlasData == null || _currentSprite is null || GetResolution(true)?.SpriteDataList.CorvelSpriteDictionaryData.GetValueOrDefault(_currentSprite) is not { } record) { answer(true); return; }
        GetMaterialAsync(record.Material, material => answer(MeshRenderer is not { } renderer || ReferenceEquals(renderer.SharedMaterial, material)), synchronousLoad);
    }

    public static Shader? FindShader(string name) => Shaders.ByName(name);

    public void LoadAddressableMaterialAsync(Action<Material?>? callback, bool synchronousLoad)
    {
        // Queued before the test below, so a call made during a load is answered when that load
        // ends.
        _onMaterialLoaded += callback;
        if (_addressableLoading) return;
        _materialReference = Resolution?.GetMaterialAssetReference(CurrentSpriteData?.MaterialAssetReferenceGuid);
        // Without a key for this sprite the callbacks are dropped and not called.
        if (_materialReference is null) { _onMaterialLoaded = null; return; }
        _addressableLoading = true;
        try
        {
            var handle = _materialReference.Load<Material>();
            if (synchronousLoad) handle.Wait();
            if (handle.IsDone) MaterialLoadCompleted(handle.Result as Material);
            else handle.Completed += _ => MaterialLoadCompleted(handle.Result as Material);
        }
        catch (Exception e)
        {
            // Lets a later call try again. Callbacks still queued stay and are answered by that
            // load.
            _addressableLoading = false;
            Log.Warning($"{Name}: {e.Message}", this);
        }
    }

    public void MaterialLoadCompleted(Material? material)
    {
        (CurrentLoadedMaterial, _addressableLoading) = (material, false);
        // Taken off the field before the call, so a callback that starts another load can queue
        // its own without having it wiped.
        var waiting = _onMaterialLoaded;
        _onMaterialLoaded = null;
        if (!_isDestroyed) waiting?.Invoke(material);
        // Unload ran during the load and left its work for now. _addressableLoading is false at
        // this point, so the call below does not postpone it again.
        if (!_addressableUnloadRequested) return;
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
            // A running load is left to finish, and MaterialLoadCompleted then unloads. A key that
            // was loaded is released through DelayCall; a material without a key has its texture
            // unloaded.
            if (_addressableLoading) _addressableUnloadRequested = true;
            else if (_materialReference is not null) DelayCall.ByOneFrame(ReleaseAsset);
            else if (CurrentLoadedMaterial is { } material) material.MainTexture?.Unload();
            CurrentLoadedMaterial = null;
        }
        _resolution = null;
        AtlasData = null;
        (CurrentMaterialPath, CurrentSpriteData) = (null, null);
    }

    // ---- life ----

    protected override void OnWake()
    {
        if (_color.A != _alpha) _color.A = _alpha;
        if (_mesh is null) Build(true, false);
    }

    protected override void OnEnabled() => s_all.Add(this);
    protected override void OnDisabled() => s_all.Remove(this);
    /// <summary>
    /// A copy must not keep the original's mesh and painter, or building and destroying it would
    /// change the original.
    /// </summary>
    protected override void OnCopied(Component original) => (_mesh, _meshRenderer) = (null, null);

    protected override void OnDestroyed()
    {
        // Set first, so that a load which ends later calls no callbacks.
        _isDestroyed = true;
        if (_materialReference is not null || _addressableLoading) Unload(true);
        if (_mesh is not null) Destroy(_mesh);
        (_mesh, _atlasData, _resolution, CurrentMaterialPath) = (null, null, null, null);
    }

    /// <summary>Sprites were once numbered; since then they have names.</summary>
    public virtual void BeforeWrite()
    {
        if (_spriteId < 0 || _atlasData is not { CreatedVersion.Length: > 0 } atlas) return;
        string name = atlas.GetSpriteDataByIndex(_spriteId).Name;
        // Reset first, because setting CurrentSprite leads to Build, which returns at once unless
        // this is -1.
        _spriteId = -1;
        CurrentSprite = name;
    }
}

/// <summary>A sprite whose picture, alpha and visibility are driven by clips, which write plain numbers.</summary>
public sealed class CorvelAnimationCurveSprite : CorvelSprite
{
    [Authored] public float EnabledThreshold = 0.5f;
    [Authored] bool _isAnimatingSpriteId, _isAnimatingAlpha, _isAnimatingRenderer;
    [Authored] float _animationSpriteId, _isRendererEnabled = 1;
    /// <summary>
    /// NaN differs from any number, so the first animated frame applies the alpha.
    /// </summary>
    float PrevAlpha = float.NaN;
    Renderer? _renderer;

    public bool IsAnimatingSpriteId { get => _isAnimatingSpriteId; set => _isAnimatingSpriteId = value; }
    public bool IsAnimatingAlpha { get => _isAnimatingAlpha; set => _isAnimatingAlpha = value; }
    public bool IsAnimatingRenderer { get => _isAnimatingRenderer; set => _isAnimatingRenderer = value; }
    public Renderer? Renderer => _renderer ??= Get<Renderer>();

    public float AnimationSpriteId
    {
        get => _animationSpriteId;
        set
        {
            _animationSpriteId = value;
            SpriteId = (int)value;
        }
    }

    public float IsRendererEnabled
    {
        get => Renderer is { Enabled: true } ? 1 : 0;
        set
        {
            _isRendererEnabled = value;
            ShowRenderer();
        }
    }

    /// <summary>
    /// The comparison with the threshold is worked out before the !=, so the renderer is flipped
    /// only when its state differs from the wanted one. With a threshold of 0.5, 0.5 shows and 0.4
    /// hides.
    /// </summary>
    void ShowRenderer() { if (Renderer is { } renderer && renderer.Enabled != _isRendererEnabled >= EnabledThreshold) renderer.Enabled = !renderer.Enabled; }

    protected override void OnLateFrame()
    {
        // Halves round to the even number: 2.5 gives 2 and 3.5 gives 4. An unchanged sprite is not
        // rebuilt, as CurrentSprite ignores an equal name.
        if (_isAnimatingSpriteId) SpriteId = (int)MathF.Round(_animationSpriteId);
        if (_isAnimatingAlpha && _alpha != PrevAlpha) SetAlpha(PrevAlpha = _alpha);
        if (_isAnimatingRenderer) ShowRenderer();
    }
}
