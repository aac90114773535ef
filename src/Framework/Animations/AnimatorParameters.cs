/*
 * Sets the contracts for driving several animators by parameter hash and for applying a layer
 * weight to one.
 */
namespace Corvel.Animations;

public interface IAnimatorCollection
{
    void ResetTrigger(int hash);
    void SetBool(int hash, bool value);
    void SetFloat(int hash, float value);
    void SetInteger(int hash, int value);
    void SetTrigger(int hash);
}

public interface IAnimatorLayerSettings
{
    int Index { get; }
    float Weight { get; }
    void Apply(StatePlayer animator);
}
