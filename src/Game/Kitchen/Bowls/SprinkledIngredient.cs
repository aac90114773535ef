namespace Corvel.QZB;

/// <summary>
/// A powder that can be told from the others: it lies on top of them in pictures of its own, which grow one after the
/// other as it falls in, until it is stirred in.
/// </summary>
public class SprinkledIngredient : StreakingIngredient
{
    const float FallTime = 0.3f;
    const float GrowTime = 0.5f;

    (Transform Place, Vector3 Size)[] _pictures = [];
    float _added;
    float _seen;
    float _falling;

    public override void Initialize()
    {
        base.Initialize();
        _pictures = [.. Owner.Children.Select(c => (c.Transform, c.Transform.LocalScale))];
        foreach (var (place, _) in _pictures)
            GiveToVortex(place.Owner);
        Show();
    }

    /// <summary>A share of all that the recipe wants of it leaves its container.</summary>
    public void Add(float share)
    {
        if (_seen >= _added)
            _falling = FallTime;
        _added += share;
    }

    protected override void OnFrame()
    {
        if (_seen >= _added || PauseManager.Instance.IsPaused || (_falling -= Time.Delta) > 0)
            return;
        _seen = MathF.Min(_added, _seen + Time.Delta / GrowTime);
        Show();
    }

    void Show()
    {
        for (int i = 0; i < _pictures.Length; i++)
        {
            var (place, size) = _pictures[i];
            float part = Numbers.Clamp01(_seen * _pictures.Length - i);
            place.LocalScale = new Vector3(size.X * part, size.Y * part, size.Z);
        }
    }
}
