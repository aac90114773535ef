/*
 * Sets an int parameter to a random value from _minValue through _maxValue, optionally never the
 * same twice running.
 */
namespace Corvel.Animations.Behaviours;

public sealed class IntParameterRandomizer : AnimatorModifier
{
    [Authored]
    AnimatorParameter _parameter = new();

    [Authored]
    int _minValue;

    [Authored]
    int _maxValue;

    [Authored]
    bool _isConsecutiveRepeatValid = true;

    int? _previousValue;

    public override void Apply(StatePlayer animator)
    {
        ArgumentNullException.ThrowIfNull(animator);
        int value = Random.Range(_minValue, _maxValue + 1);
        // Draws again on a repeat: with 1 to 3 and a previous 2, only 1 or 3 passes. The range
        // test prevents an endless loop when just one value is possible.
        while (!_isConsecutiveRepeatValid && _maxValue > _minValue && value == _previousValue)
            value = Random.Range(_minValue, _maxValue + 1);
        _previousValue = value;
        animator.SetInt(_parameter, value);
    }
}
