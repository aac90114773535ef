namespace Corvel.QZB;

/// <summary>A spoonful, or a powder poured onto something else: a heap of its own colour, until it is stirred in or liquid covers it.</summary>
public class PowderOnTop : Volume
{
    const float Little = 0.15f;

    /// <summary>The same heap with a bolder outline, which is seen also on a spoonful.</summary>
    [Authored]
    Renderer? _drawnSmall;

    float _share;
    float _dry = 1;
    float _uncovered = 1;
    float _liquidBelow;

    /// <summary>Of a full bowl.</summary>
    public float Share => _share;

    public void Begin(Color tint, float liquidBelow)
    {
        _liquidBelow = liquidBelow;
        MixtureLayer.Paint(Painter, tint);
        MixtureLayer.Paint(_drawnSmall, tint);
    }

    /// <summary>As a share of a full bowl.</summary>
    public void Pour(float share)
    {
        _share = share;
        Show();
    }

    /// <summary>What has been stirred in does not come out again.</summary>
    public void Stir(float ratio)
    {
        _dry = MathF.Min(_dry, 1 - ratio);
        Show();
    }

    public void Cover(float liquid)
    {
        _uncovered = liquid <= _liquidBelow ? 1 : (1 - liquid) / (1 - _liquidBelow);
        Show();
    }

    /// <summary>It does not rise, so that already the first stroke makes it smaller.</summary>
    void Show()
    {
        Ratio = MathF.Min(_share, HALF_RATIO) * _dry * _uncovered;
        Settle();
        if (_drawnSmall == null)
            return;
        _drawnSmall.Enabled = Ratio < Little;
        Painter?.Enabled = Ratio >= Little;
    }
}
