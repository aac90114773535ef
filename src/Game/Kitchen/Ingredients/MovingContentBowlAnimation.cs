namespace Corvel;

/// <summary>What is in the bowl slides away to the left.</summary>
public class MovingContentBowlAnimation : Component, IBowlContentAnimation
{
    public List<Transform> m_Content = [];
    public Transform? m_Left;
    public SceneObject? m_BowlAsset;

    [NotAuthored]
    public float _xDistancePerSecond;

    static float HalfOf(SceneObject? thing) => thing?.Get<Renderer>()?.Bounds.Extents.X ?? 0;

    public void Initialize(float animationDuration) =>
        _xDistancePerSecond = animationDuration <= 0 ? 0 : 2 * HalfOf(m_BowlAsset) / animationDuration;

    public void UpdateContent()
    {
        foreach (var content in m_Content)
        {
            content.LocalPosition -= new Vector3(_xDistancePerSecond * Time.Delta, 0);
            if (m_Left != null && m_Left.LocalPosition.X > content.LocalPosition.X - HalfOf(content.Owner))
                content.Owner.Active = false;
        }
    }
}
