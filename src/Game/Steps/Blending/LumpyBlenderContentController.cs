/*
 * Turns the sprites of the blender's layers into lumps that circle in the jar and shrink away in
 * turn. On the first frame of a blend TakeLumps notes each sprite with its resting place and size;
 * from then on UpdateBlendingAnimation advances the common angle, and Whirl places each lump from
 * its index, that angle and the elapsed time. ResetBlendingStep writes the noted values back and
 * empties the list, so that the next blend takes its lumps afresh.
 */
namespace Corvel.QZB;

/// <summary>Lumps go round in the whirl and become fewer until it is smooth: a child sees how much is left to do.</summary>
public class LumpyBlenderContentController : BlenderContentController
{
    const float GatherTime = 0.8f;
    const float TurnSpeed = 420;
    const float ShrinkPart = 0.15f;
    const float Lowest = -78;
    const float Highest = 72;
    const float NarrowBelow = 46;
    const float WideAbove = 68;
    const float BeforeWhirl = 0.2f;
    const float BehindWhirl = 2;
    const float Apart = 0.002f;

    // From one lump to the next: no two near each other, and not one kind gone before the others.
    const float HeightStep = 0.618f;
    const float AngleStep = 272;
    const int LeavingStep = 5;

    sealed record Lump(CorvelSprite Picture, Vector3 Place, Vector3 Size);

    readonly List<Lump> _lumps = [];
    float _angle;

    public override void UpdateBlendingAnimation(float speed, float timer, float duration)
    {
        m_LayerFadeOutDuration = duration;
        if (_lumps.Count == 0)
            TakeLumps();
        _angle += speed * TurnSpeed * Time.Delta;
        base.UpdateBlendingAnimation(speed, timer, duration);
        float gathered = Numbers.Clamp01(timer / GatherTime);
        // Smoothstep eases the gathering: a quarter of GatherTime gives 0.0625 * 2.5, about 0.16.
        // A duration of zero counts as done and leaves the lumps at size zero.
        for (int i = 0; i < _lumps.Count; i++)
            Whirl(_lumps[i], i, gathered * gathered * (3 - 2 * gathered), duration > 0 ? Numbers.Clamp01(timer / duration) : 1);
    }

    void TakeLumps()
    {
        foreach (var layer in m_BlenderLayerController.Live?.Layers ?? [])
        foreach (var picture in layer.m_LayerSprites)
            _lumps.Add(new Lump(picture, picture.Transform.LocalPosition, picture.Transform.LocalScale));
    }

    void Whirl(Lump lump, int index, float gathered, float ratio)
    {
        if (lump.Picture == null)
            return;
        var at = lump.Picture.Transform;
        float height = index * HeightStep % 1;
        float angle = (_angle + index * AngleStep) / Numbers.ToDegrees;
        float reach = Numbers.Lerp(NarrowBelow, WideAbove, height);
        float depth = MathF.Sin(angle) > 0 ? BeforeWhirl : BehindWhirl;
        var inWhirl = m_BlenderLayerController!.Transform.ToWorld(
            new Vector3(MathF.Cos(angle) * reach, Numbers.Lerp(Lowest, Highest, height), depth - index * Apart)
        );
        // Back to the resting place first, or the Lerp below would start from where the last frame
        // left the lump.
        at.LocalPosition = lump.Place;
        at.Position = Vector3.Lerp(at.Position, inWhirl, gathered).WithZ(inWhirl.Z);
        // With 7 lumps, index 1 has rank 5: it begins to shrink at 5 * 0.85 / 6, about 0.71, and
        // is gone at 0.86. Rank 6 begins at 0.85 and is gone at 1.
        float leavesAt = index * LeavingStep % _lumps.Count * (1 - ShrinkPart) / MathF.Max(1, _lumps.Count - 1);
        at.LocalScale = lump.Size * (1 - Numbers.Clamp01((ratio - leavesAt) / ShrinkPart));
    }

    /// <summary>They do not fade, but leave one after the other.</summary>
    protected override void HideLayers(float ratio)
    {
        // Only zero reaches the base; other ratios are dropped, since Whirl hides the lumps by
        // their scale.
        if (ratio == 0)
            base.HideLayers(ratio);
    }

    public override void ResetBlendingStep()
    {
        foreach (var (picture, place, size) in _lumps)
            if (picture != null)
                (picture.Transform.LocalPosition, picture.Transform.LocalScale) = (place, size);
        _lumps.Clear();
        base.ResetBlendingStep();
    }
}
