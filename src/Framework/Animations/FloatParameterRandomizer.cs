/*
 * Sets one float parameter of the given player to a new random value between the two authored
 * limits at each Apply.
 */
namespace Corvel.Animations.Behaviours;

public sealed class FloatParameterRandomizer : AnimatorModifier
{
    [Authored]
    AnimatorParameter _parameter = new();

    [Authored]
    float _minValue;

    [Authored]
    float _maxValue;

    public override void Apply(StatePlayer animator) =>
        (animator ?? throw new ArgumentNullException(nameof(animator))).SetFloat((int)_parameter, Random.Range(_minValue, _maxValue));
}
