/*
 * Carries the parts of a loaded cake to Cake, which moves the fake to another anchor, raises the
 * top by the given amount and shows the icing when the cake opens.
 */
namespace Corvel.QZB;

/// <summary>Names the parts of a baked cake.</summary>
public class CakeBaked : Component
{
    [Authored]
    SceneObject? _cakeBakedTopObject;

    [Authored]
    SceneObject? _cakeBakedIcingObject;

    [Authored]
    Transform? _cakeBakedFakeObject;

    [Authored]
    float _cakeBakedTopRisingAmount = 500;

    public SceneObject? CakeBakedTopObject => _cakeBakedTopObject;
    public SceneObject? CakeBakedIcingObject => _cakeBakedIcingObject;
    public Transform? CakeBakedFakeObject => _cakeBakedFakeObject;
    public float CakeBakedTopRisingAmount => _cakeBakedTopRisingAmount;
}
