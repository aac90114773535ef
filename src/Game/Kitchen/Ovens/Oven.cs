/*
 * An oven whose look follows CompletionRatio: each rise or fall of completion sets the alpha of a
 * filter and of the smoke, and in the Ok state the mould in it rises. OvenSmoke keeps a stack of
 * sprites climbing and puts those that leave the top back at the bottom, while SmokeCreator plays
 * and stops a set of animated sprites. The lunchbox ovens override the same hooks and call the
 * base in each: one starts its smoke at a button press, the improved one turns a fan that gains
 * speed while completion grows and loses it while it falls.
 */
namespace Corvel.QZB;

/// <summary>Glows and smokes the more, the hotter it is; batter in a mould rises in it.</summary>
public class Oven : PushButtonApplianceTool
{
    public Particles? m_BurstParticleSystem;
    public CorvelSprite? m_Filter;
    public OvenSmoke? m_OvenSmoke;
    public float m_MinFilterAlpha = 0.3f;
    public float m_MinSmokeAlpha = 0.15f;

    /// <summary>
    /// Looked up anew at each access, so it follows the current Dessert; null when there is no
    /// dessert or it has no mould.
    /// </summary>
    MoldInOven? Mold => Dessert == null ? null : Dessert.Get<MoldInOven>();

    public override void Init(RecipeItem? dessert)
    {
        base.Init(dessert);
        SetBurstParticleSystemActive(false);
        SetFilterAlpha();
    }

    public override void Reset()
    {
        base.Reset();
        // Comes after base.Reset, so that the filter is drawn from the ratio which that call
        // leaves behind.
        SetFilterAlpha();
        SetBurstParticleSystemActive(false);
        ResetMold();
    }

    protected override void IncreaseCompletion(float increase)
    {
        base.IncreaseCompletion(increase);
        ShowHeat();
    }

    protected override void DecreaseCompletion()
    {
        base.DecreaseCompletion();
        ShowHeat();
    }

    protected override void NormalStateBehaviour()
    {
        base.NormalStateBehaviour();
        UpdateMoldRising();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // An animation event sets off the burst unless the state is already Success; notices from
        // other subjects go to the base alone.
        if (CurrentState != State.Success && subject is AnimationEventListener)
            SetBurstParticleSystemActive(true);
    }

    void ShowHeat()
    {
        SetFilterAlpha();
        SetSmokeAlpha();
    }

    protected void SetFilterAlpha()
    {
        // Blends from the minimum up to 1, so the filter does not vanish in a cold oven: with 0.3
        // it is 0.3 at ratio 0, 0.65 at one half and 1 at full.
        if (m_Filter != null)
            SetMaterialAlpha(m_Filter.Get<Renderer>()?.OwnMaterial, m_MinFilterAlpha + (1 - m_MinFilterAlpha) * CompletionRatio);
    }

    /// <summary>
    /// The same blend from its own minimum: 0.15 at ratio 0, 0.575 at one half and 1 at full.
    /// </summary>
    protected void SetSmokeAlpha() => m_OvenSmoke.Live?.SetAlpha(m_MinSmokeAlpha + (1 - m_MinSmokeAlpha) * CompletionRatio);

    protected void SetMaterialAlpha(Material? material, float alpha)
    {
        if (material is null)
            Log.Warning("Material is null.", this);
        else
            material.Color = material.Color.WithAlpha(alpha);
    }

    public void SetBurstParticleSystemActive(bool isActive)
    {
        if (m_BurstParticleSystem == null)
            return;
        // Play and Rewind run for false as well; Emitting, set last, decides whether particles
        // come.
        m_BurstParticleSystem.Play();
        m_BurstParticleSystem.Rewind();
        m_BurstParticleSystem.Emitting = isActive;
    }

    protected void ResetMold()
    {
        if (Mold is { } mold)
            mold.Reset();
    }

    protected void UpdateMoldRising()
    {
        // In any other state the mould gets no update from here, so it is not raised further.
        if (CurrentState == State.Ok && Mold is { } mold)
            mold.UpdateRise(CupcakeRisingTime / CupcakeRisingLengthInOkState);
    }
}

/// <summary>A column of smoke that rises without end.</summary>
public class OvenSmoke : Component
{
    public const float SMOKE_SPEED = 150;
    static readonly int s_positionMin = Shaders.Property("_PositionMin");

    public List<CorvelSprite> m_Smokes = [];
    public Transform? m_SmokeCenterAnchor;
    public float m_ColorChangeTime = 1;
    protected float m_SmokeHeight;
    /// <summary>
    /// Share of the colour change already done; UpdateColor puts it back to 0 at the end, so that
    /// the next change starts from its beginning.
    /// </summary>
    protected float m_CurrentLerpT;
    protected Color m_OriginalColor = Color.White;
    protected Color m_CurrentColor;
    protected Color m_NewColor;
    protected bool m_UpdateColor;

    static Material? MaterialOf(CorvelSprite smoke) => smoke.Get<Renderer>()?.OwnMaterial;

    /// <summary>
    /// The first sprite speaks for the whole column, as Paint and SetAlpha treat them alike.
    /// Without a sprite or a material it is white.
    /// </summary>
    Color FirstColor => m_Smokes.Count > 0 && MaterialOf(m_Smokes[0]) is { } material ? material.Color : Color.White;
    public float CurrentAlpha => FirstColor.A;

    protected override void OnStart()
    {
        InitSmoke();
        if (m_SmokeCenterAnchor != null)
            foreach (var smoke in m_Smokes)
                MaterialOf(smoke)?.SetFloat(s_positionMin, m_SmokeCenterAnchor.Position.Y);
    }

    public virtual void InitSmoke()
    {
        if (m_Smokes.Count == 0 || m_SmokeCenterAnchor == null)
            return;
        // The first sprite's height stands for all, so stacking and recycling need sprites of
        // equal height. With a height of 200 and the anchor at 100 they start at 100, -100 and
        // -300.
        m_SmokeHeight = m_Smokes[0].Get<Renderer>()?.Bounds.Size.Y ?? 0;
        var from = m_SmokeCenterAnchor.Position;
        for (int i = 0; i < m_Smokes.Count; i++)
            m_Smokes[i].Transform.Position = new Vector3(from.X, from.Y - m_SmokeHeight * i, Transform.Position.Z);
        m_OriginalColor = FirstColor;
    }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        UpdateColor();
        MoveSmoke();
        CheckIfNeedToMoveDownSmoke();
    }

    public virtual void MoveSmoke()
    {
        // Scaled by Time.Delta, so the climb is 150 units a second at any frame rate: 3 units in a
        // frame of 0.02 seconds.
        foreach (var smoke in m_Smokes)
            smoke.Transform.Position += new Vector3(0, SMOKE_SPEED * Time.Delta);
    }

    public virtual void CheckIfNeedToMoveDownSmoke()
    {
        foreach (var smoke in m_Smokes)
            if (IsSmokeOutsideScreen(smoke))
                MoveDown(smoke);
    }

    /// <summary>
    /// True once the lower edge has passed the top, taking the position as the middle: with a
    /// window height of 1000 and a smoke height of 200, above 1100.
    /// </summary>
    public virtual bool IsSmokeOutsideScreen(CorvelSprite smoke) => smoke.Transform.Position.Y - m_SmokeHeight / 2 > Window.Height;

    /// <summary>
    /// Goes one height below the lowest sprite, which keeps the column without gaps. The lowest is
    /// searched at each call, so a second sprite moved in the same frame lands below the first.
    /// </summary>
    public virtual void MoveDown(CorvelSprite smoke) =>
        smoke.Transform.Position = smoke.Transform.Position.WithY(GetLastPosition().Y - m_SmokeHeight);

    public virtual Vector3 GetLastPosition()
    {
        // Needs at least one sprite; CheckIfNeedToMoveDownSmoke gets here only from inside its
        // loop, where there is one.
        var lowest = m_Smokes[0].Transform.Position;
        foreach (var smoke in m_Smokes)
            if (smoke.Transform.Position.Y < lowest.Y)
                lowest = smoke.Transform.Position;
        return lowest;
    }

    void Paint(Color color)
    {
        foreach (var smoke in m_Smokes)
            if (MaterialOf(smoke) is { } material)
                material.Color = color;
    }

    public void SetAlpha(float alpha)
    {
        foreach (var smoke in m_Smokes)
            if (MaterialOf(smoke) is { } material)
                material.Color = material.Color.WithAlpha(alpha);
    }

    public void SetColor(Color color, float changeTime)
    {
        // Paints nothing yet: it stores the colour shown now and the one to reach, and UpdateColor
        // blends between them frame by frame.
        if (m_Smokes.Count > 0)
            (m_ColorChangeTime, m_CurrentColor, m_NewColor, m_UpdateColor) = (changeTime, FirstColor, color, true);
    }

    public void SetColor(float alpha, float changeTime) => SetColor(FirstColor.WithAlpha(alpha), changeTime);

    public void ResetColor() => Paint(m_OriginalColor);

    public void UpdateColor()
    {
        if (!m_UpdateColor)
            return;
        Paint(Color.Lerp(m_CurrentColor, m_NewColor, Numbers.Clamp01(m_CurrentLerpT)));
        if ((m_CurrentLerpT += Time.Delta / m_ColorChangeTime) >= 1)
        {
            m_UpdateColor = false;
            m_CurrentLerpT = 0;
        }
    }
}

public class SmokeCreator : Component
{
    public enum ePlayingState
    {
        STARTED,
        STOPPED,
    }

    public List<Sprites.Animations.CorvelAnimatedSprite> m_Sprites = [];
    protected ePlayingState m_SmokeState = ePlayingState.STOPPED;

    public void Play()
    {
        // A second press while the smoke is on must not play the sprites anew.
        if (m_SmokeState == ePlayingState.STARTED)
            return;
        m_SmokeState = ePlayingState.STARTED;
        foreach (var sprite in m_Sprites)
        {
            // Made active before Play, and in Stop made inactive only after Stop, so the sprite's
            // object is active at both calls.
            sprite.Owner.Active = true;
            sprite.Play(0);
        }
    }

    public void Stop()
    {
        // Has no guard like the one in Play, so a Reset before any press also leaves the sprites
        // inactive.
        m_SmokeState = ePlayingState.STOPPED;
        foreach (var sprite in m_Sprites)
        {
            sprite.Stop();
            sprite.Owner.Active = false;
        }
    }
}

public class LunchboxOven : Oven
{
    public SmokeCreator? m_Smoke;

    protected override void OnButtonDown()
    {
        base.OnButtonDown();
        m_Smoke.Live?.Play();
    }

    public override void Reset()
    {
        m_Smoke.Live?.Stop();
        base.Reset();
    }
}

public class LunchboxBasicOven : LunchboxOven;

/// <summary>With a fan that spins up as it heats.</summary>
public class LunchboxImprovedOven : LunchboxOven
{
    public Transform? m_Fan;
    public float m_FanSpeedIncrementStep = 3;
    public float m_FanSpeedDecrementStep = 2;
    public float m_FanMaxSpeed = 40;
    public float m_FanMinSpeed;
    float _fanSpeed;

    /// <summary>
    /// Keeps the speed within its limits: with the defaults, 39 and a step of 3 give 40, and 1 less
    /// a step of 2 gives 0.
    /// </summary>
    void Spin(float change) => _fanSpeed = Numbers.Clamp(_fanSpeed + change, m_FanMinSpeed, m_FanMaxSpeed);

    protected override void IncreaseCompletion(float increase)
    {
        base.IncreaseCompletion(increase);
        // One fixed step for each call, whatever the size of increase.
        Spin(m_FanSpeedIncrementStep);
    }

    protected override void DecreaseCompletion()
    {
        base.DecreaseCompletion();
        Spin(-m_FanSpeedDecrementStep);
    }

    protected override void FinishedStateBehaviour()
    {
        base.FinishedStateBehaviour();
        Spin(-m_FanSpeedDecrementStep);
    }

    protected override void UpdateMeter()
    {
        base.UpdateMeter();
        // The speed is the angle added at each UpdateMeter call, not an angle per second.
        m_Fan.Live?.LocalAngle += _fanSpeed;
    }

    public override void Reset()
    {
        base.Reset();
        _fanSpeed = 0;
        m_Fan.Live?.LocalRotation = Quaternion.Identity;
    }
}
