/*
 * Gives AssetKey a distinct authored type and adds no behaviour of its own.
 */
namespace Corvel.Animations.Overrides;

[Authored]
public sealed class RuntimeAnimatorControllerReference : AssetKey
{
    public RuntimeAnimatorControllerReference() { }

    public RuntimeAnimatorControllerReference(string guid)
        : base(guid) { }
}
