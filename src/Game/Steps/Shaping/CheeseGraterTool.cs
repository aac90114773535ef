namespace Corvel.QZB;

/// <summary>Cheese rubbed to and fro; each stroke uses up a piece.</summary>
public class CheeseGraterTool : ToAndFroTool
{
    const float Right = 1;
    const float Left = -1;

    [Authored]
    float _maxX;

    [Authored]
    float _minX;

    [Authored]
    Particles? _shreddedCheeseParticleSystem;

    [Authored]
    List<SceneObject> _cheesePortions = [];

    float _direction = Left;
    int _cheesePortionIndex;

    protected override float Along(Vector3 place) => place.X;

    protected override Vector3 MovedTo(float place, Vector3 from) => from.WithX(place);

    protected override (float From, float To) Stroke => _direction == Right ? (_minX, _maxX) : (_maxX, _minX);

    protected override void OnWake()
    {
        StopShreds();
        Place = _maxX;
    }

    public override void OnTouchMoved(float touchX)
    {
        if (_cheesePortionIndex >= _cheesePortions.Count)
            return;
        if ((touchX - Place) * _direction <= 0)
            return;
        if (_direction * (touchX - Stroke.To) >= 0)
        {
            CheeseReachedLimits();
            return;
        }
        Place = touchX;
        if (_shreddedCheeseParticleSystem is { IsDestroyed: false, IsPlaying: false } shreds)
            shreds.Play();
        _audioLoop.PLay(this);
        CheeseGratingEvent.Send(GetCheeseRatio());
    }

    public void CheeseReachedLimits()
    {
        _direction = -_direction;
        StopShreds();
        ShredCheese();
        _hint.Live?.Point(back: _direction == Right);
    }

    public void ShredCheese()
    {
        if (_cheesePortionIndex >= _cheesePortions.Count)
            return;
        _cheesePortions[_cheesePortionIndex++].Active = false;
        CheeseGratingEvent.Send((float)_cheesePortionIndex / _cheesePortions.Count); // a quick hand is seen only where it turns
        if (_cheesePortionIndex == _cheesePortions.Count)
            CheeseShreddedEvent.Send();
    }

    public float GetCheeseRatio() => (_cheesePortionIndex + MathF.Abs((Stroke.From - Place) / (_maxX - _minX))) / _cheesePortions.Count;

    void StopShreds() => _shreddedCheeseParticleSystem.Live?.Stop();

    protected override void Silence()
    {
        base.Silence();
        StopShreds();
    }
}
