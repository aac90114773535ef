/*
 * Gives clip override assets a key type of their own for pushing and popping.
 */
namespace Corvel.Animations.Overrides;

[Authored]
public sealed class AnimatorClipOverridesAssetReference : AssetKey
{
    public AnimatorClipOverridesAssetReference() { }

    public AnimatorClipOverridesAssetReference(string guid)
        : base(guid) { }
}
