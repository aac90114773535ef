/*
 * Keeps a mesh in step with one named sprite of an atlas. The setters of atlas, sprite and density
 * lead to Build, which lets PreBuild pick the record, fills the mesh, colours it and asks for the
 * material. The name decides what is shown; numbers from callers are turned into names at once. A
 * stored _spriteId other than -1 is a number still to be converted, and Build does nothing until
 * BeforeWrite has done so or SwitchCollection has dropped it. _resolution caches the chosen
 * density and has to be cleared when the atlas, the sprite or the scale changes.
 */
namespace Corvel.Sprites;

/// <summary>
/// Draws one sprite of an atlas as a mesh, in the density that suits the screen, tinted by its colour. It works only when something
/// changes.
/// </summary>
[Needs(typeof(MeshHolder), typeof(MeshPainter))]
public partial class CorvelSprite : Component, IBeforeWrite, IChecked
{
    public const float DefaultDpi = 132;
    public const float DefaultScreenScale = 1;
    /// <summary>
    /// Compared with a sum of squared differences, so one channel alone has to move by about
    /// 0.00001 to count as a change.
    /// </summary>
    const float SameColor = 9.99999944e-11f;
    const int CoarseDisplayHeight = 960; // up to here the fine art looks the same and takes four times the memory

    static float s_customScreenScale = -1;

    [Authored]
    CorvelSpriteAtlasData? _atlasData;

    [Authored]
    Color _color = Color.White;

    [Authored]
    protected float _alpha = 1;

    [Authored]
    string? _currentSprite;

    [Authored]
    int _spriteId = -1;

    [Authored]
    bool _useVertexColor = true;

    Mesh? _mesh;
    AtlasDataResolution? _resolution;
    MeshPainter? _meshRenderer;
    bool _isDestroyed;

    /// <summary>How dense the art has to be.</summary>
    public static float ScreenScale
    {
        // A scale that was set wins. Otherwise a display of 264 dots per inch gives 264 / 132 = 2,
        // except on models named here, which get 1.
        get =>
            s_customScreenScale > 0 ? s_customScreenScale
            : Device.Model.Contains("iPhone4", StringComparison.OrdinalIgnoreCase) ? DefaultScreenScale
            : Window.DotsPerInch / DefaultDpi;
        set
        {
            // Zero and negative values are ignored, so a scale once set stays until another
            // positive one replaces it.
            if (value <= 0 || value == s_customScreenScale)
                return;
            s_customScreenScale = value;
            foreach (var sprite in SceneObject.FindAll<CorvelSprite>())
                sprite.Refresh(true, false);
        }
    }

    /// <summary>Chooses the density for a display of so many real pixels; the start calls it before the first sprite.</summary>
    public static void FitDisplay(int pixelsHigh) => ScreenScale = pixelsHigh <= CoarseDisplayHeight ? 1 : 2;

    public CorvelSpriteAtlasData? AtlasData
    {
        get => _atlasData;
        set
        {
            if (ReferenceEquals(value, _atlasData))
                return;
            // The sprite name is kept: if the new atlas has it too, that sprite is shown, else
            // PreBuild falls back to the first one.
            _atlasData = value;
            _resolution = null;
            Build(true, false);
        }
    }

    public string? CurrentSprite
    {
        get => _currentSprite;
        set
        {
            if (value == _currentSprite)
                return;
            _currentSprite = value;
            Refresh(false, false);
        }
    }

    /// <summary>-1 without an atlas; 0 for a name that the atlas does not know. Numbers that it lacks are ignored.</summary>
    public int SpriteId
    {
        get => _atlasData == null ? -1 : Math.Max(0, _atlasData.IdOf(_currentSprite));
        set
        {
            // The unsigned comparison tests both ends at once: -1 becomes 4294967295 and fails
            // like any number past the end.
            if (_atlasData != null && (uint)value < (uint)_atlasData.SpriteCount)
                CurrentSprite = _atlasData.Sprites[value];
        }
    }

    IEnumerable<string> IChecked.FindFaults() =>
        _atlasData == null || string.IsNullOrEmpty(_currentSprite) ? [] : _atlasData.FindFaults([_currentSprite]);

    public IReadOnlyList<SpriteData> SpriteDataList => _atlasData?.SpriteDataList ?? [];

    public bool UseVertexColor
    {
        get => _useVertexColor;
        set
        {
            if (value == _useVertexColor)
                return;
            _useVertexColor = value;
            // Begins again with a new mesh, because with the flag off UpdateColors does not touch
            // the colours that were already filled in.
            Clean();
            Build(true, false);
        }
    }

    public Color Color
    {
        get => _color;
        set
        {
            float r = value.R - _color.R;
            float g = value.G - _color.G;
            float b = value.B - _color.B;
            float a = value.A - _color.A;
            if (r * r + g * g + b * b + a * a < SameColor)
                return;
            _color = value;
            _alpha = value.A;
            SetAlpha(_alpha);
        }
    }

    public float Alpha
    {
        get => _alpha;
        set
        {
            // Both are compared because _alpha can be written without this setter, as clips do; it
            // may then equal the value while the colour still has the old alpha.
            if (value == _alpha && value == _color.A)
                return;
            _alpha = value;
            SetAlpha(value);
        }
    }

    /// <summary>
    /// After destruction this gives only what was found before and looks nothing up.
    /// </summary>
    public MeshPainter? MeshRenderer => _isDestroyed || _meshRenderer is not null ? _meshRenderer : _meshRenderer = Get<MeshPainter>();
    public AtlasDataResolution? Resolution => _resolution ??= GetResolution(false);
    public Mesh? SpriteMesh
    {
        get
        {
            // Builds on first use, and can still return null when there is no atlas or no record
            // with vertices.
            if (_mesh is null)
                Build(true, false);
            return _mesh;
        }
    }

    public virtual void Refresh(bool checkForOriginalMaterial, bool synchronousLoad)
    {
        // The density depends on the sprite as well as on the screen, since GetResolution skips
        // those in which this sprite has no material.
        _resolution = null;
        Build(checkForOriginalMaterial, synchronousLoad);
    }

    /// <summary>
    /// A name that the atlas lacks becomes number 0, so the first sprite is shown.
    /// </summary>
    [Callable]
    public virtual void SwitchSprite(string spriteName) => SpriteId = GetSpriteIdFromName(spriteName);

    public int GetSpriteIdFromName(string spriteName) => _atlasData == null ? 0 : Math.Max(0, _atlasData.IdOf(spriteName));

    /// <summary>Shows nothing of the new atlas until a sprite is chosen.</summary>
    public virtual void SwitchCollection(CorvelSpriteAtlasData? newAtlas)
    {
        if (ReferenceEquals(newAtlas, _atlasData))
            return;
        _atlasData = newAtlas;
        // With no name left, the next choice counts as a change even if both atlases have a sprite
        // of the same name. The fields are written directly, so nothing is built here and the old
        // mesh stays until then.
        _currentSprite = null;
        _resolution = null;
        // A number still waiting for conversion belonged to the old atlas and would keep Build
        // from running.
        _spriteId = -1;
        SourceBundle = newAtlas?.SourceBundle;
    }

    public void SwitchCollectionAndSprite(CorvelSpriteAtlasData? newAtlas, int spriteId)
    {
        SwitchCollection(newAtlas);
        SpriteId = spriteId;
    }

    public void SwitchCollectionAndSprite(CorvelSpriteAtlasData? newAtlas, string spriteName)
    {
        SwitchCollection(newAtlas);
        // The name is looked up in the new atlas, so the switch has to come first.
        SpriteId = GetSpriteIdFromName(spriteName);
    }

    /// <summary>The highest density that the screen needs and whose material is there.</summary>
    public AtlasDataResolution? GetResolution(bool getDefaultResolution)
    {
        if (_atlasData == null || _atlasData.Resolutions is not { Count: > 0 } all)
            return null;
        // The last entry is also the answer when no density passes the tests below.
        var candidate = all[^1];
        if (getDefaultResolution)
            return candidate;
        float scale = ScreenScale;
        // Walks from the end towards the front and expects the scales to grow on the way. With 4,
        // 2, 1 in the list and a screen scale of 2, it takes 1, then 2, and stops at 4; a screen
        // scale of 1.5 stops at 2 and keeps 1.
        for (int i = all.Count - 1; i >= 0; i--)
        {
            if (!AtlasDataExists(all[i]))
                continue;
            if (scale < all[i].Scale)
                break;
            candidate = all[i];
        }
        return candidate;
    }

    public bool AtlasDataExists(AtlasDataResolution resolution) =>
        resolution.Find(_currentSprite) is { Material.Length: > 0 } record && DoesMaterialExsitForResolution(record.Material);

    public virtual void PreBuild()
    {
        if (_atlasData == null)
            return;
        if (_atlasData.IdOf(_currentSprite) < 0 && _atlasData.SpriteCount > 0)
        {
            // Written to the field, as the property would start another Build inside this one. The
            // density was chosen for the old name and has to be found again.
            _currentSprite = _atlasData.Sprites[0];
            _resolution = null;
        }
        CurrentSpriteData = Resolution?.Find(_currentSprite);
    }

    public virtual void Build(bool checkForOriginalMaterial, bool synchronousLoad)
    {
        if (_spriteId != -1)
            return;
        PreBuild();
        // Without a usable record the mesh and material shown so far stay.
        if (_atlasData == null || CurrentSpriteData is not { Vertices: { } vertices } record)
            return;
        if (_mesh is null)
        {
            // Made once and handed to the holder; later builds refill the same mesh.
            _mesh = new Mesh("Sprite");
            Get<MeshHolder>()?.Mesh = _mesh;
        }
        _mesh.Set(vertices, record.MeshUvs, record.Indices);
        UpdateColors();
        // Has to come before UpdateMaterial: it compares the material shown with the one loaded
        // last, and the update may replace both.
        if (checkForOriginalMaterial)
            CheckForOriginalMaterial(synchronousLoad);
        UpdateMaterial(synchronousLoad);
    }

    public virtual void Clean()
    {
        if (_mesh is not null)
        {
            // The holder lets go first, so that it is not left with a destroyed mesh.
            Get<MeshHolder>()?.Mesh = null;
            Destroy(_mesh);
        }
        // An empty painter makes UpdateMaterialReceived put the sprite's own material back,
        // whatever game code had set.
        MeshRenderer?.SharedMaterial = null;
        _mesh = null;
        _resolution = null;
    }

    public void Rebuild()
    {
        Clean();
        Build(true, false);
        // Set after Build, because the check in there can compare the emptied painter with a
        // loaded material and answer false.
        UsingOriginalMaterial = true;
    }

    public virtual void UpdateColors()
    {
        if (_mesh is not null && _useVertexColor)
            _mesh.Fill(_color);
    }

    public virtual void SetAlpha(float alpha)
    {
        _color.A = alpha;
        UpdateColors();
    }

    protected override void OnWake()
    {
        // A setter or SpriteMesh may have built the mesh before the component wakes.
        if (_mesh is null)
            Build(true, false);
    }

    protected override void OnCopied(Component original)
    {
        // The mesh belongs to the original, so the copy forgets it without destroying it and
        // builds its own. Sharing it would let a change to one show in both.
        _mesh = null;
        _meshRenderer = null;
    }

    protected override void OnDestroyed()
    {
        // Comes first: from here on a load that ends late no longer calls its callbacks, and
        // MeshRenderer stops looking for the component.
        _isDestroyed = true;
        // Only for loads by key. For other materials Unload would unload the texture, which
        // further sprites of the page may still show.
        if (_materialReference is not null || _addressableLoading)
            Unload(true);
        Destroy(_mesh);
        _mesh = null;
        _atlasData = null;
        _resolution = null;
        CurrentMaterialPath = null;
        CurrentLoadedMaterial = null;
    }

    /// <summary>Sprites were once numbered; since then they have names.</summary>
    public virtual void BeforeWrite()
    {
        // The number is converted only with an atlas whose CreatedVersion is filled in; otherwise
        // it is written as it stands.
        if (_spriteId < 0 || _atlasData is not { CreatedVersion.Length: > 0 } atlas)
            return;
        string name = atlas.GetSpriteDataByIndex(_spriteId).Name;
        // Reset before the name is set, because the setter leads to Build, which stops while a
        // number is pending.
        _spriteId = -1;
        CurrentSprite = name;
    }
}
