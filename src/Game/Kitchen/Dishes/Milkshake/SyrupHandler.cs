/*
 * Shows syrup by tweening the cutoff of its material: Set raises it to 1 with the chosen picture,
 * Wipe brings it quickly to 0, and Clear resets it at once. The material is fetched on waking and
 * doubles as the id of the tweens, so each of these calls can stop the one before.
 */
namespace Corvel.QZB.Steps.AddSyrup;

/// <summary>Syrup that runs down over the dish.</summary>
public class SyrupHandler : Component
{
    const string Cutoff = "_Cutoff";
    const float WipeTime = 0.2f;
    static readonly int s_cutoff = Shaders.Property(Cutoff);

    public event Action<SyrupHandler>? AnimationDone;

    [Authored(Find = FindIn.Self)]
    Renderer? _renderer;

    [Authored]
    Utilities.StringTextureDictionary _flavours = new();

    [Authored]
    Ease _ease = Ease.OutQuad;

    [Authored]
    float _duration = 1.5f;
    public Material? Material { get; set; }

    protected override void OnWake()
    {
        Show(false);
        Material = _renderer?.OwnMaterial;
    }

    protected override void OnDestroyed()
    {
        // A running tween writes to the material, so it is stopped before the reference is
        // dropped.
        if (Material is not null)
            Tweens.Kill(Material);
        Material = null;
        AnimationDone = null;
    }

    void Show(bool visible) => _renderer.Live?.Enabled = visible;

    public void Set(string id)
    {
        if (Material is { } syrup && _flavours.TryGetValue(id, out var picture))
        {
            // Two tweens on one cutoff would overwrite each other's values.
            Tweens.Kill(syrup);
            syrup.MainTexture = picture;
            Tweens
                .Value(syrup.GetFloat(s_cutoff), 1, _duration, level => syrup.SetFloat(s_cutoff, level), this)
                .Ease(_ease)
                .Id(syrup)
                .Done(() => AnimationDone?.Invoke(this));
        }
        Show(true);
    }

    /// <summary>Before the child's eyes.</summary>
    public void Wipe()
    {
        if (Material is not { } syrup)
            return;
        Tweens.Kill(syrup);
        Tweens.Value(syrup.GetFloat(s_cutoff), 0, WipeTime, level => syrup.SetFloat(s_cutoff, level), this).Id(syrup).Done(Clear);
    }

    public void Clear()
    {
        // Hidden first, so that this also happens when there is no material.
        Show(false);
        if (Material is not { } syrup)
            return;
        Tweens.Kill(syrup);
        syrup.MainTexture = null;
        syrup.SetFloat(s_cutoff, 0);
    }
}
