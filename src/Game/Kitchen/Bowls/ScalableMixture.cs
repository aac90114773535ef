/*
 * Draws a mixing bowl's content from two inputs: UpdateContentAverageTint sets levels and colour,
 * and Mix sets a target speed and the stirring progress. OnFrame smooths the speed and from it
 * turns, fades and shakes the layers, while dry powder shrinks and mixed powder grows. Powders on
 * top of something get heaps of their own, and late stirring fades batter into dough. Colour
 * passes through MixColor to all layers, after which the dough has to be shown again. An emptied
 * bowl forgets its stirring unless it is being poured.
 */
using Corvel.Colors;

namespace Corvel.QZB;

/// <summary>What is in a mixing bowl, seen from above. It turns with the spoon, and the flour goes under.</summary>
public class ScalableMixture : BowlContent
{
    public const float LOW_PASS_KERNEL_WIDTH_IN_SECONDS = 2;
    public const float LOW_PASS_KERNEL_WIDTH_IN_SECONDS_ON_STOP = 0.5f;
    public const float MIN_VORTEX_VELOCITY_THRESHOLD = 40;
    public const float MAX_VORTEX_VELOCITY_THRESHOLD = 200;
    public const string EGG_INGREDIENT_NAME = "Egg";
    protected readonly float SHAKE_POSITION_FACTOR = 3;
    protected readonly float SHAKE_MOVEMENT_FACTOR = 40;
    const float Opaque = 0.2f; // from this level on a film hides what is under it
    const float FirmsFrom = 0.55f;
    const float SwirlOnDough = 0.4f;
    const float NearTarget = 1;
    const float HeapDepth = 0.1f;

    public MixtureLayer? m_LiquidVortex;
    public MixtureLayer? m_EggLayer;
    public Volume? m_LiquidVolume;
    public Volume? m_PowderVolume;
    public Volume? m_MixedPowderVolume;

    /// <summary>What the wet part becomes at the end of the stirring, if it does not stay batter.</summary>
    [Authored]
    MixtureLayer? _dough;

    /// <summary>The heap that is copied for each powder on top of something.</summary>
    [Authored]
    PowderOnTop? _powderOnTop;

    readonly Dictionary<string, PowderOnTop?> _powders = []; // the one at the bottom has no heap of its own

    protected Color m_MixColor = Color.White;
    /// <summary>
    /// How far the powder is stirred in: it shrinks the dry heap and grows and moves the mixed one.
    /// </summary>
    protected float m_PowderMixingRatio;
    /// <summary>
    /// The level reached by melting; SetLiquidVolumeRatio does not go below it.
    /// </summary>
    protected float m_LiquidRatioCausedBySpecialIngredient;
    protected float m_VortexOpacity;
    protected float m_ShakeIntensity;
    protected float m_LowPassFilterFactor = LOW_PASS_KERNEL_WIDTH_IN_SECONDS;
    protected float m_LowPassValue;
    protected float m_TargetVelocity;
    protected bool m_ContainsMeltingIngredientUnmelt;
    protected bool m_VortexEnabled;
    protected readonly List<MixtureLayer> m_Layers = [];
    Vector3 _shaken; // from where it rests: the bowl may be on its way
    Vector3 _shakeTarget;
    /// <summary>
    /// From 0 for batter to 1 for dough. Stirring only raises it; ForgetMixing and Reset bring it
    /// back to 0.
    /// </summary>
    float _firmness;
    /// <summary>
    /// While set, a bowl with nothing left in it keeps its stirring progress.
    /// </summary>
    bool _isPoured;

    public Color MixColor
    {
        get => m_MixColor;
        set
        {
            m_MixColor = value;
            SetColors(value);
        }
    }
    public bool ContainsMeltingIngredientUnmelt
    {
        get => m_ContainsMeltingIngredientUnmelt;
        set => m_ContainsMeltingIngredientUnmelt = value;
    }
    public bool VortexEnabled
    {
        get => m_VortexEnabled;
        set => m_VortexEnabled = value;
    }
    public bool EggLayerEnabled
    {
        set => EnableEggLayer(value);
    }
    public virtual float ShakeIntensity
    {
        get => m_ShakeIntensity;
        set => m_ShakeIntensity = Numbers.Clamp01(value);
    }

    public virtual float VortexOpacity
    {
        get => m_VortexOpacity;
        set
        {
            value = Numbers.Clamp01(value);
            if (m_LiquidVortex != null)
            {
                m_VortexOpacity = value;
                // Firm dough shows less of the swirl: at firmness 0.5 the factor is 0.7, at 1 it
                // is 0.4.
                m_LiquidVortex.Tint = m_LiquidVortex.Tint.WithAlpha(value * m_MixColor.A * Numbers.Lerp(1, SwirlOnDough, _firmness));
            }
            if (m_EggLayer == null)
                return;
            m_VortexOpacity = value;
            // The egg layer takes the egg's own tint rather than the mix colour, of which only the
            // alpha counts.
            if (RecipeManager.Ingredients.TryGetValue(EGG_INGREDIENT_NAME, out var egg))
                m_EggLayer.Tint = egg.Tint;
            m_EggLayer.Tint = m_EggLayer.Tint.WithAlpha(value * m_MixColor.A);
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Layers.Clear();
        _powders.Clear();
        m_LiquidVortex = null;
        m_EggLayer = null;
        m_LiquidVolume = null;
        m_PowderVolume = null;
        m_MixedPowderVolume = null;
    }

    /// <summary>
    /// Special ingredients that come later are added by OnSpecialIngredientAdded.
    /// </summary>
    protected override void OnWake() => m_Layers.AddRange(GetAllInChildren<MixtureLayer>());

    static void Show(MixtureLayer? layer, bool visible)
    {
        if (layer != null && layer.Painter is { } painter && painter.Enabled != visible)
            painter.Enabled = visible;
    }

    public virtual void EnableLiquidVortex() => Show(m_LiquidVortex, true);

    public virtual void DisableLiquidVortex() => Show(m_LiquidVortex, false);

    public virtual void EnableEggLayer(bool enable)
    {
        Show(m_EggLayer, enable);
        VortexOpacity = m_VortexOpacity; // its sprite has come since, and would be seen before anybody stirs
    }

    public virtual void EnableMixedPowder() => m_MixedPowderVolume?.Painter?.Enabled = true;

    // ---- stirring ----

    public virtual void Mix(float velocity, float deltaAngle, float ratio)
    {
        // StopMixingSlowly may have left the quicker filter, so each stroke restores the slow one.
        // The speed itself is only a target that OnFrame approaches.
        m_LowPassFilterFactor = LOW_PASS_KERNEL_WIDTH_IN_SECONDS;
        m_VortexEnabled = true;
        m_TargetVelocity = velocity;
        if (m_PowderVolume != null)
        {
            m_PowderVolume.IsMixedVolume = true;
            // Progress is taken over only while there is powder, so stirring liquid alone does not
            // count for flour added afterwards.
            if (m_PowderVolume.Ratio > 0)
                m_PowderMixingRatio = ratio;
        }
        m_MixedPowderVolume.Live?.IsMixedVolume = true;
        foreach (var (_, heap) in _powders)
            heap?.Stir(ratio);
        UpdateMixingRatioForMeltingIngredient(deltaAngle, ratio);
    }

    protected virtual void UpdateMixingRatioForMeltingIngredient(float deltaAngle, float ratio)
    {
        // Melting only raises the level: with liquid at 0.2, a ratio of 0.5 lifts it to 0.5 and a
        // ratio of 0.1 changes nothing.
        if (!m_ContainsMeltingIngredientUnmelt || m_LiquidVolume == null || ratio <= m_LiquidVolume.Ratio)
            return;
        m_LiquidVolume.Ratio = m_LiquidRatioCausedBySpecialIngredient = ratio;
    }

    public virtual void StopMixingSlowly()
    {
        // The vortex stays enabled here, so the swirl fades out as the smoothed speed falls.
        // StopMixing instead drops the speed at once.
        m_LowPassFilterFactor = LOW_PASS_KERNEL_WIDTH_IN_SECONDS_ON_STOP;
        m_TargetVelocity = 0;
    }

    public virtual void StopMixing()
    {
        m_VortexEnabled = false;
        m_LowPassValue = 0;
        m_TargetVelocity = 0;
    }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        // Closes a part of the gap in each frame: with a delta of 0.02 that is 1% while stirring
        // and 4% after a slow stop. The clamp keeps a long frame from overshooting the target.
        m_LowPassValue += (m_TargetVelocity - m_LowPassValue) * Numbers.Clamp01(Time.Delta / m_LowPassFilterFactor);
        // Done before the vortex check, so the layers go on turning with what speed is left after
        // the swirl is hidden.
        RotateBy(Time.Delta * m_LowPassValue);
        if (!m_VortexEnabled)
        {
            if (m_VortexOpacity != 0)
                VortexOpacity = 0;
            DisableLiquidVortex();
            return;
        }
        // Speeds up to 40 give 0, 120 gives 0.5, and 200 or more gives 1, in either direction.
        float speed = Numbers.Clamp01(
            (MathF.Abs(m_LowPassValue) - MIN_VORTEX_VELOCITY_THRESHOLD) / (MAX_VORTEX_VELOCITY_THRESHOLD - MIN_VORTEX_VELOCITY_THRESHOLD)
        );
        VortexOpacity = speed;
        if (m_LiquidVolume is { Ratio: > 0 })
            EnableLiquidVortex();
        if (m_PowderVolume is { Ratio: > 0 })
        {
            EnableMixedPowder();
            UpdatePowderVolumeScaling();
            UpdateMixedPowderVolumeScaling();
            ShakeIntensity = speed;
            if (m_MixedPowderVolume != null)
                ShakeMixedPowderVolume();
        }
        // Below the threshold the vortex ends until Mix enables it again, which also happens at
        // the start of stirring, while the smoothed speed is still low.
        if (speed == 0)
            m_VortexEnabled = false;
    }

    protected virtual void RotateBy(float angle)
    {
        if (angle == 0)
            return;
        m_LiquidVortex.Live?.Rotate(angle);
        m_EggLayer.Live?.Rotate(angle);
    }

    /// <summary>The dry heap only ever gets smaller.</summary>
    protected virtual void UpdatePowderVolumeScaling()
    {
        if (m_PowderVolume is not { m_Volume: { } heap, m_Full: { } full })
            return;
        // A full scale of 1.2 at progress 0.25 loses 0.3, so the heap may be at most 0.9. One that
        // is already smaller, as little flour is, stays as it is.
        float gone = full.LocalScale.X * Numbers.Clamp01(m_PowderMixingRatio);
        if (heap.LocalScale.X > full.LocalScale.X - gone)
            heap.LocalScale = new Vector3(full.LocalScale.X - gone, full.LocalScale.Y - gone, 1);
    }

    protected virtual void UpdateMixedPowderVolumeScaling()
    {
        // Grows as the dry heap shrinks: at progress 0.25 it is a quarter of the way from empty to
        // full.
        if (m_MixedPowderVolume is { m_Volume: { } heap, m_Full: { } full, m_Empty: { } empty })
            heap.LocalScale = Vector3.Lerp(empty.LocalScale, full.LocalScale, Numbers.Clamp01(m_PowderMixingRatio));
    }

    protected virtual void ShakeMixedPowderVolume()
    {
        if (m_MixedPowderVolume is not { m_Volume: { } heap, m_Full: { } full, m_Empty: { } empty })
            return;
        var rest = Vector3.Lerp(empty.Position, full.Position, Numbers.Clamp01(m_PowderMixingRatio));
        // The offset walks towards a random target and, once within 1 of it, picks the next. Reach
        // and pace both grow with the intensity, up to 3 and to 40 per second. Casting to Vector2
        // drops the depth, so the heap shakes only in the plane.
        if (m_ShakeIntensity <= 0)
            _shaken = default;
        else if (Vector3.Distance(_shaken, _shakeTarget) > NearTarget)
            _shaken = Vector3.MoveTowards(_shaken, _shakeTarget, m_ShakeIntensity * SHAKE_MOVEMENT_FACTOR * Time.Delta);
        else
            _shakeTarget = (Vector2)(Random.InsideUnitSphere * (m_ShakeIntensity * SHAKE_POSITION_FACTOR));
        heap.Position = rest + _shaken;
    }

    // ---- colour and level ----

    static float Cover(float level) => Numbers.Clamp01(level / Opaque);

    public override void UpdateContentAverageTint(float liquidRatio, float powderRatio, Color averageTint)
    {
        // A thin film lets through what is below: a level of 0.1 gives half the tint's alpha, 0.2
        // and above all of it.
        MixColor = averageTint.WithAlpha(averageTint.A * Cover(m_LiquidVolume == null ? 0 : m_LiquidVolume.Ratio));
        SetLiquidVolumeRatio(liquidRatio);
        // Each heap shrinks as liquid rises above the level it was poured at: begun at 0.2, it is
        // at half when the liquid reaches 0.6.
        foreach (var (_, heap) in _powders)
            heap?.Cover(liquidRatio);
        if (m_PowderVolume == null)
            return;
        // Has to come before the heaps are summed below, since it removes them.
        if (liquidRatio <= 0 && powderRatio <= 0 && !_isPoured)
            ForgetMixing();
        // Heaps of 0.1 and 0.2 under a liquid level of 0.5 count as 0.15.
        m_PowderVolume.InHeaps = (1 - liquidRatio) * ShareInHeaps();
        m_PowderVolume.Ratio = powderRatio;
        m_MixedPowderVolume.Live?.Ratio = powderRatio;
        // Liquid that is at least as high as the powder keeps the colour set above, as with 0.5
        // against 0.3. With 0.1 against 0.3 the powder's level decides how opaque the colour is.
        if (
            liquidRatio >= powderRatio
            && (liquidRatio >= m_LiquidRatioCausedBySpecialIngredient || powderRatio <= m_LiquidRatioCausedBySpecialIngredient)
        )
            return;
        MixColor = averageTint.WithAlpha(averageTint.A * Cover(m_PowderVolume.Ratio));
        TintFirstLayer(m_PowderVolume);
        TintFirstLayer(m_MixedPowderVolume);
        // Tinting the mixed powder has just given it its full alpha, so it must be faded again if
        // the dough is firm.
        ShowDough();
    }

    float ShareInHeaps()
    {
        float sum = 0;
        foreach (var (_, heap) in _powders)
            sum += heap?.Share ?? 0;
        return sum;
    }

    void TintFirstLayer(Volume? volume)
    {
        // Takes the plain mix colour, whatever lightness or tint lock SetColors has respected.
        if (volume != null && volume.GetInChildren<MixtureLayer>() is { } layer)
            layer.Tint = m_MixColor;
    }

    public override void OnPowderPoured(Ingredient powder, float share)
    {
        if (_powderOnTop == null)
            return;
        // Nothing left means that the powder was taken out. Its entry goes too, so the next pour
        // decides anew whether it gets a heap.
        if (share <= 0)
        {
            TakePowder(powder.IngredientType);
            return;
        }
        // Decided once, at the first pour. Flour into an empty bowl gets null and stays the bottom
        // layer; sugar poured after it gets a heap, and a teaspoon gets one even in an empty bowl.
        // The null entry keeps later pours of the flour from being judged again.
        if (!_powders.TryGetValue(powder.IngredientType, out var heap))
            _powders[powder.IngredientType] = heap =
                m_LiquidVolume is { Ratio: > 0 } || m_PowderVolume is { Ratio: > 0 } || IsSpoonful(powder) ? HeapOf(powder) : null;
        heap?.Pour(share);
    }

    /// <summary>
    /// A powder that the current recipe does not list is no spoonful.
    /// </summary>
    static bool IsSpoonful(Ingredient powder) =>
        RecipeManager.Instance.CurrentRecipeIngredients.GetValueOrDefault(powder.IngredientType)
            is { QuantityUnit: BakingEnums.eIngredientUnit.TEASPOON };

    PowderOnTop HeapOf(Ingredient powder)
    {
        // The caller has checked that there is a heap to copy.
        var heap = Copy(_powderOnTop!, Transform);
        // The new powder is not in the dictionary yet, so the count is of those before it: with
        // flour at the bottom, the next heap is shifted by 0.1 and the one after by 0.2.
        heap.Transform.LocalPosition += new Vector3(0, 0, -HeapDepth * _powders.Count);
        heap.Owner.Active = true;
        // The liquid level of this moment is handed over, as only liquid above it covers the heap.
        heap.Begin(powder.Tint, m_LiquidVolume == null ? 0 : m_LiquidVolume.Ratio);
        return heap;
    }

    void TakePowder(string type)
    {
        // Gives null for the bottom powder or an unknown one, and then there is nothing to
        // destroy.
        _powders.Remove(type, out var heap);
        Destroy(heap.Live?.Owner);
    }

    /// <summary>What is poured out stays stirred: a child may go back and find it in the bowl again.</summary>
    public override void EnableTransfer(bool isEnabled) => _isPoured = isEnabled;

    /// <summary>An emptied bowl begins anew; else the next flour would stay hidden as stirred in.</summary>
    void ForgetMixing()
    {
        m_PowderMixingRatio = 0;
        // The keys are copied because TakePowder removes entries during the loop.
        foreach (string type in _powders.Keys.ToArray())
            TakePowder(type);
        Firm(0);
        m_PowderVolume!.IsMixedVolume = false;
        if (m_MixedPowderVolume == null)
            return;
        m_MixedPowderVolume.IsMixedVolume = false;
        m_MixedPowderVolume.Painter?.Enabled = false; // until there is something to stir again
    }

    /// <summary>What has melted stays, whatever the bowl counts.</summary>
    protected virtual void SetLiquidVolumeRatio(float ratio)
    {
        // With 0.5 melted, a counted 0.3 is ignored and 0.6 is taken. When nothing has melted,
        // every level is taken, also 0.
        if (m_LiquidVolume != null && (ratio > m_LiquidRatioCausedBySpecialIngredient || m_LiquidRatioCausedBySpecialIngredient <= 0))
            m_LiquidVolume.Ratio = ratio;
    }

    protected virtual void SetColors(Color color)
    {
        foreach (var layer in m_Layers)
            if (layer != null && layer.m_CanTintChange)
                layer.Tint = layer.m_LightnessAmount > 0 ? color.Lighten(layer.m_LightnessAmount) : color.Darken(-layer.m_LightnessAmount);
        // Comes after the loop, which paints batter and dough without regard to firmness.
        ShowDough();
    }

    public override void OnMixingAction(float ratio)
    {
        base.OnMixingAction(ratio);
        if (_dough != null)
            Firm(MathF.Max(_firmness, Numbers.Clamp01((ratio - FirmsFrom) / (1 - FirmsFrom))));
    }

    void Firm(float firmness)
    {
        if (_firmness == firmness)
            return;
        _firmness = firmness;
        ShowDough();
    }

    /// <summary>It comes over the batter, and then there is none around it any more.</summary>
    void ShowDough()
    {
        if (_dough == null)
            return;
        // The dough reaches full alpha at firmness 0.5, and only from there does the batter fade,
        // to nothing at 1. One of them is thus always at the mix colour's full alpha, and the
        // bottom does not show through halfway.
        _dough.Tint = m_MixColor.WithAlpha(m_MixColor.A * Numbers.Clamp01(_firmness * 2));
        FadeBatter(m_LiquidVolume);
        FadeBatter(m_MixedPowderVolume);
    }

    void FadeBatter(Volume? volume)
    {
        if (volume != null && volume.GetInChildren<MixtureLayer>(inactive: true) is { } batter)
            batter.Tint = m_MixColor.WithAlpha(m_MixColor.A * Numbers.Clamp01(2 - _firmness * 2));
    }

    /// <summary>
    /// Sets the level past the floor left by melting; the next content update applies that floor
    /// again.
    /// </summary>
    public void ForceLiquidRatio(float ratio)
    {
        if (m_LiquidVolume == null)
            return;
        m_LiquidVolume.IsMixedVolume = false;
        m_LiquidVolume.Ratio = ratio;
    }

    /// <summary>
    /// Changes only the floor; the level shown stays until something sets it.
    /// </summary>
    public void ForceLiquidRatioCausedBySpecialIngredient(float ratio) => m_LiquidRatioCausedBySpecialIngredient = ratio;

    public override void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        // Once listed, it is tinted with the mix. A second entry would outlast the single removal
        // below.
        if (!m_Layers.Contains(specialIngredient))
            m_Layers.Add(specialIngredient);
    }

    public override void OnSpecialIngredientRemoved(SpecialIngredient specialIngredient)
    {
        m_Layers.Remove(specialIngredient);
        if (specialIngredient is MeltingSpecialIngredient)
            m_LiquidRatioCausedBySpecialIngredient = 0; // taken out again, also what has melted of it
    }

    /// <summary>
    /// Stops the swirl and restores its tint and the powder's. The heaps and the powder's progress
    /// are not touched; ForgetMixing clears those.
    /// </summary>
    public override void Reset()
    {
        DisableLiquidVortex();
        EnableEggLayer(false);
        VortexOpacity = 0;
        m_PowderVolume?.GetInChildren<MixtureLayer>()?.ResetTint();
        m_LiquidVortex?.ResetTint();
        StopMixing();
        Firm(0);
    }

    /// <summary>The nearest place where something of this size does not lie over the rim.</summary>
    public Vector3 WithinRim(Vector3 place, Vector2 size)
    {
        if (m_LiquidVolume is not { Painter: { } surface, m_Volume: { } volume, m_Full: { } full })
            return place;
        // Scales the surface's present bounds up to a full bowl: at half scale a width of 4 counts
        // as 8.
        float fullness = full.LocalScale.X / volume.LocalScale.X;
        float width = surface.Bounds.Size.X * fullness - size.X;
        float height = surface.Bounds.Size.Y * fullness - size.Y;
        // Something larger than the bowl fits nowhere and stays where it is.
        if (width <= 0 || height <= 0)
            return place;
        var way = (Vector2)(place - full.Position);
        // Dividing by the free width and height makes the rim a circle of radius 0.5. If 7 is
        // free, a place 6 to the right becomes 0.86, is cut to 0.5 and ends up 3.5 from the
        // middle.
        var inCircle = Vector2.ClampLength(new Vector2(way.X / width, way.Y / height), 0.5f);
        return new Vector3(full.Position.X + inCircle.X * width, full.Position.Y + inCircle.Y * height, place.Z);
    }

    // ---- what a spoon asks ----

    /// <summary>How wide it lies, as a share of a full bowl.</summary>
    public float Spread() =>
        m_LiquidVolume is { Painter: { } surface, m_Volume: { } volume, m_Full: { } full } && surface.Bounds.Extents.X is > 0 and var half
            ? Numbers.Clamp01(GetHighestVolumeSize() * volume.LocalScale.X / (half * full.LocalScale.X))
            : 1;

    /// <summary>
    /// A missing liquid counts as 0, and a tie goes to the liquid.
    /// </summary>
    bool IsPowderHigher => m_MixedPowderVolume != null && m_MixedPowderVolume.Ratio > (m_LiquidVolume == null ? 0 : m_LiquidVolume.Ratio);

    /// <summary>
    /// While something is still to melt the liquid is the answer, even under higher powder.
    /// </summary>
    public virtual Volume? GetHighestContentVolumeBetweenLiquidAndMixedPowder() =>
        IsPowderHigher && !m_ContainsMeltingIngredientUnmelt ? m_MixedPowderVolume : m_LiquidVolume;

    /// <summary>
    /// For powder the drawn scale counts, since the mixed heap grows with stirring and not with its
    /// Ratio: 0.6 of a full 1.2 gives 0.5.
    /// </summary>
    public virtual float GetHighestRatioBetweenLiquidAndMixedPowder() =>
        IsPowderHigher && m_MixedPowderVolume is { m_Volume: { } heap, m_Full: { } full } ? heap.LocalScale.X / full.LocalScale.X
        : m_LiquidVolume == null ? 0
        : m_LiquidVolume.Ratio;

    /// <summary>
    /// Compares local scales, whereas GetHighestVolumeSize compares drawn bounds. Without any
    /// volume it is 0.
    /// </summary>
    public virtual float GetHighestContentVolumeScale()
    {
        float most = 0;
        foreach (var volume in GetAllInChildren<Volume>())
            if (volume.m_Volume != null)
                most = MathF.Max(most, volume.m_Volume.LocalScale.X);
        return most;
    }

    readonly List<Volume> _volumes = []; // asked in every frame of stirring

    /// <summary>
    /// Extents are half widths, and Spread divides by the liquid's half width, so both have to stay
    /// in the same measure.
    /// </summary>
    public virtual float GetHighestVolumeSize()
    {
        float most = 0;
        // The list is kept between calls, so what the last one found has to go first.
        _volumes.Clear();
        Owner.GetAllInChildren(_volumes);
        foreach (var volume in _volumes)
            if (volume.Painter is { } painter)
                most = MathF.Max(most, painter.Bounds.Extents.X);
        return most;
    }
}
