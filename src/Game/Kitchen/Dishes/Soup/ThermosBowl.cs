using System.Globalization;

namespace Corvel;

/// <summary>Looks like the thermos that the child chose.</summary>
public class ThermosBowl : QZB.Bowl
{
    public const string THERMOS_PREFIX = "Thermos";

    /// <summary>As long as the child has not chosen one.</summary>
    public const string Plain = THERMOS_PREFIX + "1";
    public const string FRONT = "Front";
    public const string BACK = "Back";
    const string Lid = "Lid";
    const float LidTime = 0.6f;
    const float LidTouchesAt = 0.5f;
    const float LidTurn = -24;
    static readonly Vector3 s_lidWay = new(150, 170);
    static readonly Vector3 s_outOfSight = new(0, 560);
    public CorvelSprite? m_ThermosFrontSprite;
    public CorvelSprite? m_ThermosTopSprite;
    public Renderer? m_ShadowSprite;

    [Authored]
    CorvelSprite? _lid;

    /// <summary>Hidden below the lid.</summary>
    [Authored]
    SceneObject? _spoon;

    string m_CurrentThermosID = Plain;

    public string ThermosID => m_CurrentThermosID;

    protected override void OnWake()
    {
        base.OnWake();
        if (BowlTransferController is { m_HintAnimation: { IsDestroyed: false } hint } && hint.Get<Renderer>()?.OwnMaterial is { } material)
            material.Color = material.Color.WithAlpha(0);
    }

    public void SwitchSprite(string itemID)
    {
        m_CurrentThermosID = itemID;
        if (!itemID.Contains(THERMOS_PREFIX, StringComparison.Ordinal))
            return;
        m_ShadowSprite.Live?.Enabled = true;
        Show(m_ThermosFrontSprite, FRONT);
        Show(m_ThermosTopSprite, BACK);
        if (_lid is { Owner.Active: true })
            Show(_lid, Lid);
    }

    public void LeaveLook() => Moves.LeaveLook(Owner, m_ThermosTopSprite, m_ThermosFrontSprite);

    /// <summary>For the way to school. It comes down from above the picture.</summary>
    public void PutLidOn()
    {
        if (_lid == null)
            return;
        Show(_lid, Lid);
        _lid.Owner.Active = true;
        Moves.ComeFrom(_lid.Owner, _lid.Transform.Position + s_outOfSight, LidTime);
        AudioManager.Instance?.PlaySFX("Food/Set1", delay: LidTouchesAt);
    }

    /// <summary>It is lifted off to the side.</summary>
    public void TakeLidOff()
    {
        if (_lid is not { IsDestroyed: false, Owner: { Active: true } lid })
            return;
        _lid = null;
        AudioManager.Instance?.PlaySFX("Interface/ItemPickUp");
        Tweens.TurnLocally(lid.Transform, new Vector3(0, 0, LidTurn), LidTime);
        Tweens
            .MoveLocally(lid.Transform, lid.Transform.LocalPosition + s_lidWay, LidTime)
            .Ease(Ease.InOutQuad)
            .Done(() =>
            {
                Moves.Leave(lid);
                ShowSpoon();
            });
    }

    void ShowSpoon()
    {
        if (_spoon is not { IsDestroyed: false } spoon)
            return;
        spoon.Active = true;
        Moves.Appear(spoon);
    }

    void Show(CorvelSprite? sprite, string part)
    {
        if (sprite == null)
            return;
        sprite.MeshRenderer?.Enabled = true;
        if (int.TryParse(m_CurrentThermosID.Replace(THERMOS_PREFIX, ""), CultureInfo.InvariantCulture, out int number))
            sprite.SwitchSprite(string.Create(CultureInfo.InvariantCulture, $"{THERMOS_PREFIX}{part}{number}"));
    }
}
