namespace Corvel.QZB;

/// <summary>Stirs in the dough, around a middle that the bowl names.</summary>
public class DoughMixingToolController : MixingToolController
{
    [Authored]
    Transform? _toolAnchor;

    [Authored]
    Transform? _focalPoint;

    protected override Vector3 GetMixingToolDestinationInBowl() =>
        _toolAnchor == null
            ? base.GetMixingToolDestinationInBowl()
            : _toolAnchor.Position + new Vector3(0, 0, m_MixingTool!.m_MixingOffset.Z);

    protected override void OnToolPositionnedInMixture(SceneObject toolObject)
    {
        base.OnToolPositionnedInMixture(toolObject);
        if (_focalPoint != null)
            m_MixingTool!.FocalPoint = _focalPoint;
        if (_toolAnchor != null)
            toolObject.MoveUnder(_toolAnchor.Owner);
    }
}
