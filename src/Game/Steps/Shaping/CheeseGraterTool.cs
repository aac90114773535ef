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
    float _lastTouchedXPosition;
    int _cheesePortionIndex;

    protected override float Along(Vector3 place) => place.X;

    float CheeseX
    {
        get => Place;
        set
        {
            if (_touchReceiver != null)
                _touchReceiver.Transform.Position = _touchReceiver.Transform.Position.WithX(value);
        }
    }

    protected override void OnWake()
    {
        StopShreds();
        CheeseX = _lastTouchedXPosition = _maxX;
    }

    public override void OnTouchMoved(float touchX)
    {
        if (_cheesePortionIndex >= _cheesePortions.Count)
            return;
        if ((touchX - _lastTouchedXPosition) * _direction <= 0)
            return;
        if (_direction * (touchX - (_direction == Right ? _maxX : _minX)) >= 0)
        {
            CheeseReachedLimits();
            return;
        }
        CheeseX = _lastTouchedXPosition = touchX;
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

    public float GetCheeseRatio() =>
        (_cheesePortionIndex + MathF.Abs(((_direction == Left ? _maxX : _minX) - CheeseX) / (_maxX - _minX))) / _cheesePortions.Count;

    void StopShreds() => _shreddedCheeseParticleSystem.Live?.Stop();

    protected override void Silence()
    {
        base.Silence();
        StopShreds();
    }
}
