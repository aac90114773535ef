/*
 * Drives the look of the cupcakes in this oven: how high they stand and how dark they are. The
 * height comes from an animation clip that is held still and placed by hand, following the highest
 * completion so far. A failed try starts a timer that darkens cakes and crusts through Blacken,
 * and the end of the try waits for it. Reset puts height, colour and timer back for the next try.
 */
using Timer = Corvel.Utilities.Timer;

namespace Corvel;

/// <summary>Cupcakes that rise; too long, and they turn black.</summary>
public class CupcakeOven : LunchboxImprovedOven
{
    public const string OvenInsideAnimationName = "CupCakeRising";
    static readonly int s_baseColor = Shaders.Property("_BaseColor");
    static readonly Color s_burntCrust = new(0.3f, 0.22f, 0.22f);

    [Authored]
    SceneObject? _cupcakeRoot;

    [Authored]
    List<CorvelSprite> _crusts = [];

    readonly Timer _blackenMuffinTimer = new(1) { IsHandlingPauseManager = true };
    ClipPlayer[] _animations = [];
    Color _initialTint = Color.White;
    float _topRatio;
    bool _isBlackening;

    public override void Init(RecipeItem? dessert)
    {
        // Without a dish or a bowl on it, the tint stays what it was, white at first.
        if (dessert != null && dessert.Get<Bowl>() is { } bowl)
            _initialTint = bowl.GetAverageTint();
        ResetMuffinColor();
        base.Init(dessert);
    }

    protected override void InitializeInteriorAnimation()
    {
        _animations = _cupcakeRoot == null ? [] : [.. _cupcakeRoot.GetAllInChildren<ClipPlayer>(true)];
        foreach (var cake in _animations)
        {
            cake.Owner.Active = true;
            cake.Play(OvenInsideAnimationName);
            // At speed 0 the clip doesn't run by itself; ResetAnimation picks the moment that is
            // shown.
            cake[OvenInsideAnimationName]?.Speed = 0;
        }
        ResetAnimation();
    }

    protected override void UpdateInteriorAnimation()
    {
        // Completion may fall again, but risen cakes don't sink. With a threshold of 0.6, a
        // completion of 0.3 shows the clip at half its length, and a later 0.2 changes nothing.
        if (CompletionRatio / OkStateStartThreshold is var risen && risen <= _topRatio)
            return;
        _topRatio = risen;
        ResetAnimation();
    }

    /// <summary>Shows them as high as they have got.</summary>
    void ResetAnimation()
    {
        foreach (var cake in _animations)
            if (cake[OvenInsideAnimationName] is { } rising)
                rising.Time = rising.Length * MathF.Min(1, _topRatio);
    }

    public override void Reset()
    {
        // Cleared before ResetAnimation, which places the clip by it.
        _topRatio = 0;
        _isBlackening = false;
        ResetMuffinColor();
        _blackenMuffinTimer.Stop();
        ResetAnimation();
        base.Reset();
    }

    public override void GiveDishBack() => _cupcakeRoot.Live?.Active = false;

    void Paint(Color color)
    {
        foreach (var cake in _cupcakeRoot == null ? [] : _cupcakeRoot.Children)
        foreach (var painter in cake.GetAllInChildren<Renderer>(true))
            if (painter.OwnMaterial is { } material && material.Has(s_baseColor))
            {
                material.SetColor(s_baseColor, color);
                // One renderer for each cake: the first whose material has the colour property.
                // The break leaves the inner loop and the next cake follows.
                break;
            }
    }

    void Blacken(float share)
    {
        // A share of 0 gives the plain tint and white crusts, 1 gives black cakes and
        // s_burntCrust. The alpha is put back because darkening must not make the cakes
        // transparent; crusts keep their own too.
        Paint((_initialTint * (1 - share)).WithAlpha(_initialTint.A));
        foreach (var crust in _crusts)
            crust.Color = Color.Lerp(Color.White, s_burntCrust, share).WithAlpha(crust.Alpha);
    }

    void ResetMuffinColor() => Blacken(0);

    protected override void OnFrame()
    {
        _blackenMuffinTimer.Update();
        base.OnFrame();
    }

    protected override void PlayFailAnimation()
    {
        base.PlayFailAnimation();
        // The flag lets the sound play once, however often the failure is shown.
        if (!_failSFXPlayed)
            Play(m_FailSFX);
        _failSFXPlayed = true;
        CreateBlackMuffin();
    }

    /// <summary>The try ends when they are black, and they stay so until the next one.</summary>
    protected override void FailStateBehaviour()
    {
        if (!_blackenMuffinTimer.IsStarted)
            base.FailStateBehaviour();
    }

    void CreateBlackMuffin()
    {
        // A further call must not start the timer anew, or the cakes would turn light again; Reset
        // clears the flag.
        if (_isBlackening)
            return;
        _isBlackening = true;
        (_blackenMuffinTimer.OnUpdate, _blackenMuffinTimer.OnDone) = (UpdateMuffinColor, OnEndBlackenMuffinTimer);
        _blackenMuffinTimer.Start();
    }

    void UpdateMuffinColor() => Blacken(_blackenMuffinTimer.Ratio);

    /// <summary>
    /// Ends on full black, whatever ratio the last update had.
    /// </summary>
    void OnEndBlackenMuffinTimer() => Blacken(1);
}
