/*
 * Turns a kneading ratio into the size and opacity of a lump, then steps through the sprites in
 * _flatteningStages as a pin rolls over them. BeginFlattening has to come first: it takes the
 * first stage as the leaving one and prepares the next as the entering one. While the pin moves,
 * SetFlatenning uncovers the entering stage as far as the pin. AdvanceFlatteningStage ends the
 * pass, hides the leaving stage and prepares another, or sends DoughFlattenedEvent when none is
 * left. Restore goes back to the first stage.
 */
namespace Corvel;

/// <summary>Grows while it is kneaded, and then gets flatter with each pass of the rolling pin.</summary>
public class LumpOfDough : Component, IMixingHandler
{
    const float Everywhere = 1000;
    static readonly int s_higherClipHeight = Shaders.Property("_PositionMax");
    static readonly int s_lowerClipHeight = Shaders.Property("_PositionMin");

    [Authored]
    Transform? _scalingPivot;

    [Authored]
    Curve _scaleOverMixingRatio = Curve.Linear(0, 0.2f, 1, 1);

    [Authored]
    Curve _alphaOverMixingRatio = Curve.Linear(0, 0, 1, 1);

    [Authored]
    protected CorvelSprite[] _flatteningStages = [];

    /// <summary>The lump and its shadow.</summary>
    CorvelSprite[]? _kneaded;

    /// <summary>
    /// One past the stage taken last. With three stages BeginFlattening makes it 1 and two passes
    /// make it 2 and 3, where IsFlattened becomes true.
    /// </summary>
    int _nextFlatteningStageIndex;
    CorvelSprite? _leavingFlatteningStage;
    CorvelSprite? _enteringFlatteningStage;
    Material? _clippedMaterial;
    RollingPinRollEvent.eDirection _flatteningDirection = RollingPinRollEvent.eDirection.Up;

    public virtual float MixedRatio { get; private set; }
    protected virtual string HeightClippingShaderName => "Corvel Studios/Generic Clip Height Color";
    public bool IsFlattened => _nextFlatteningStageIndex >= _flatteningStages.Length;

    // ---- kneading ----

    public virtual void OnMixed(float ratio)
    {
        MixedRatio = ratio;
        float scale = _scaleOverMixingRatio.At(ratio);
        _scalingPivot.Live?.LocalScale = new Vector3(scale, scale, scale);
        // Without a first stage there is nothing to fade, and only the scale follows the ratio.
        if (_flatteningStages is not [{ } lump, ..])
            return;
        float alpha = _alphaOverMixingRatio.At(ratio);
        // Gathered once and kept, so sprites put under the lump after the first call are not
        // faded.
        _kneaded ??= [.. lump.Owner.GetAllInChildren<CorvelSprite>(inactive: true)];
        foreach (var picture in _kneaded)
            picture.Alpha = alpha;
    }

    public virtual void Reset() => OnMixed(0);

    // ---- rolling ----

    /// <summary>A child who goes back finds a lump again.</summary>
    public void Restore()
    {
        _nextFlatteningStageIndex = 0;
        _flatteningDirection = RollingPinRollEvent.eDirection.Up;
        _leavingFlatteningStage = null;
        _enteringFlatteningStage = null;
        for (int i = 0; i < _flatteningStages.Length; i++)
        {
            _flatteningStages[i].Owner.Active = i == 0;
            SetOnGround(_flatteningStages[i], true);
        }
    }

    public void BeginFlattening()
    {
        _leavingFlatteningStage = TakeStage();
        // With a single stage, or none, there is nothing to roll out and the event goes at once.
        if (IsFlattened)
            DoughFlattenedEvent.Send();
        else
            ActivateNextFlatteningStage();
    }

    CorvelSprite? TakeStage() => IsFlattened ? null : _flatteningStages[_nextFlatteningStageIndex++];

    void ActivateNextFlatteningStage()
    {
        _enteringFlatteningStage = _flatteningStages[_nextFlatteningStageIndex];
        _enteringFlatteningStage.Owner.Active = true;
        SetOnGround(_enteringFlatteningStage, false);
        _clippedMaterial = _enteringFlatteningStage.MeshRenderer?.OwnMaterial;
        if (_clippedMaterial is null || Shaders.ByName(HeightClippingShaderName) is not { } clipping)
            return;
        _clippedMaterial.Shader = clipping;
        Clip(Everywhere, Everywhere); // nothing of it before the pin moves
    }

    /// <summary>What has not been rolled yet casts no shadow.</summary>
    static void SetOnGround(CorvelSprite stage, bool isThere)
    {
        foreach (var shadow in stage.Owner.Children)
            shadow.Active = isThere;
    }

    /// <summary>
    /// The entering stage is seen between these two heights: at y = 50 the band is -1000 to 50 when
    /// rolling up, and 50 to 1000 when rolling down.
    /// </summary>
    void Clip(float from, float to)
    {
        _clippedMaterial?.SetFloat(s_lowerClipHeight, from);
        _clippedMaterial?.SetFloat(s_higherClipHeight, to);
    }

    /// <summary>The next stage of the dough is seen only where the pin has been.</summary>
    public void SetFlatenning(float y) =>
        Clip(
            _flatteningDirection == RollingPinRollEvent.eDirection.Up ? -Everywhere : y,
            _flatteningDirection == RollingPinRollEvent.eDirection.Down ? Everywhere : y
        );

    public void AdvanceFlatteningStage(float y, RollingPinRollEvent.eDirection rollDirection)
    {
        if (_enteringFlatteningStage == null)
            return;
        // Has to come before ActivateNextFlatteningStage, which points _clippedMaterial at the
        // following stage.
        Clip(-Everywhere, Everywhere); // also what lies beyond the way of the pin
        // The pin comes back the other way, so the next stage is uncovered from the opposite side.
        _flatteningDirection =
            rollDirection == RollingPinRollEvent.eDirection.Up ? RollingPinRollEvent.eDirection.Down : RollingPinRollEvent.eDirection.Up;
        _leavingFlatteningStage.Live?.Owner.Active = false;
        _leavingFlatteningStage = TakeStage();
        SetOnGround(_enteringFlatteningStage, true);
        if (IsFlattened)
        {
            _enteringFlatteningStage = null;
            DoughFlattenedEvent.Send();
        }
        else
            ActivateNextFlatteningStage();
    }
}
