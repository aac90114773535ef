namespace Corvel;

/// <summary>Has the colour of the soup, which the pieces take on as they get soft.</summary>
public class SoupBoilingAnimation : BoilingAnimation
{
    const float SoftAlpha = 0.85f;

    readonly List<CorvelSprite> _pieces = [];
    Color _soup = Color.White;
    float _cooked;

    protected override void OnStart()
    {
        if (Pot is not { } pot)
            return;
        _soup = pot.GetAverageTint();
        foreach (var own in Materials)
            own.Color = _soup.WithAlpha(own.Color.A);
        foreach (var (_, pieces) in pot.BowlContentController?.SpecialIngredients ?? [])
        foreach (var piece in pieces)
            _pieces.AddRange(piece.Pieces);
        ShowCooked();
    }

    /// <summary>What is soft stays so when the pot calms down.</summary>
    public override void SetNormalizedTime(float normalizedTime)
    {
        base.SetNormalizedTime(normalizedTime);
        _cooked = normalizedTime > 0 ? MathF.Max(_cooked, normalizedTime) : 0;
        ShowCooked();
    }

    void ShowCooked()
    {
        foreach (var picture in _pieces)
            picture.Live?.Color = Color.Lerp(Color.White, _soup.WithAlpha(SoftAlpha), _cooked);
    }
}
