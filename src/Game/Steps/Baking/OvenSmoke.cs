/*
 * Keeps a list of smoke sprites moving up as one endless column. InitSmoke stacks them downwards
 * from the anchor; after that every unpaused frame advances a running colour change, lifts the
 * sprites and puts those that have left the top of the screen back under the lowest one. The first
 * sprite stands for the whole column: its height sets the spacing and its colour is read as the
 * colour of all.
 */
namespace Corvel.QZB;

/// <summary>A column of smoke that rises without end.</summary>
public class OvenSmoke : Component
{
    public const float SMOKE_SPEED = 150;
    static readonly int s_positionMin = Shaders.Property("_PositionMin");

    public List<CorvelSprite> m_Smokes = [];
    public Transform? m_SmokeCenterAnchor;
    public float m_ColorChangeTime = 1;
    /// <summary>
    /// Measured once, from the first sprite; sprites of another height would leave gaps or overlap
    /// when stacked and wrapped.
    /// </summary>
    protected float m_SmokeHeight;
    protected float m_CurrentLerpT;
    protected Color m_OriginalColor = Color.White;
    protected Color m_CurrentColor;
    protected Color m_NewColor;
    protected bool m_UpdateColor;

    static Material? MaterialOf(CorvelSprite smoke) => smoke.Get<Renderer>()?.OwnMaterial;

    /// <summary>
    /// White when the list is empty or the first sprite has no material, so callers need no check
    /// of their own.
    /// </summary>
    Color FirstColor => m_Smokes.Count > 0 && MaterialOf(m_Smokes[0]) is { } material ? material.Color : Color.White;
    public float CurrentAlpha => FirstColor.A;

    protected override void OnStart()
    {
        InitSmoke();
        // Written once at the start, so an anchor that moves later does not reach the materials.
        if (m_SmokeCenterAnchor != null)
            foreach (var smoke in m_Smokes)
                MaterialOf(smoke)?.SetFloat(s_positionMin, m_SmokeCenterAnchor.Position.Y);
    }

    public virtual void InitSmoke()
    {
        if (m_Smokes.Count == 0 || m_SmokeCenterAnchor == null)
            return;
        m_SmokeHeight = m_Smokes[0].Get<Renderer>()?.Bounds.Size.Y ?? 0;
        var from = m_SmokeCenterAnchor.Position;
        // With a height of 100 and the anchor at Y 0, three sprites stand at 0, -100 and -200. Z
        // comes from this object, not from the anchor.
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
    /// Tests the lower edge, taking the position as the middle of the sprite: with a height of 200
    /// and a screen top of 500 it is out once its Y passes 600.
    /// </summary>
    public virtual bool IsSmokeOutsideScreen(CorvelSprite smoke) => smoke.Transform.Position.Y - m_SmokeHeight / 2 > ScreenTop;

    static float ScreenTop =>
        CameraManager.Instance.MainCamera is { IsDestroyed: false } camera ? camera.ViewportToWorld(Vector3.One).Y : Window.Height;

    /// <summary>
    /// The lowest place is looked up anew for each move, so two sprites that leave in the same
    /// frame queue up one below the other.
    /// </summary>
    public virtual void MoveDown(CorvelSprite smoke) =>
        smoke.Transform.Position = smoke.Transform.Position.WithY(GetLastPosition().Y - m_SmokeHeight);

    /// <summary>
    /// Needs at least one sprite in the list.
    /// </summary>
    public virtual Vector3 GetLastPosition()
    {
        var lowest = m_Smokes[0].Transform.Position;
        foreach (var smoke in m_Smokes)
            if (smoke.Transform.Position.Y < lowest.Y)
                lowest = smoke.Transform.Position;
        return lowest;
    }

    void Paint(Color color)
    {
        foreach (var smoke in m_Smokes)
            MaterialOf(smoke)?.Color = color;
    }

    /// <summary>
    /// Keeps the red, green and blue of each sprite. While a colour change runs, the next
    /// UpdateColor paints over this alpha.
    /// </summary>
    public void SetAlpha(float alpha)
    {
        foreach (var smoke in m_Smokes)
            if (MaterialOf(smoke) is { } material)
                material.Color = material.Color.WithAlpha(alpha);
    }

    public void SetColor(Color color, float changeTime)
    {
        if (m_Smokes.Count > 0)
            (m_ColorChangeTime, m_CurrentColor, m_NewColor, m_UpdateColor) = (changeTime, FirstColor, color, true);
    }

    /// <summary>
    /// Both ends of the change share the first sprite's red, green and blue, so just the alpha
    /// moves.
    /// </summary>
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
