namespace Corvel.QZB;

public class AssembleSceneSetup : SceneSetup
{
    const float BelowEdge = 12;

    public Transform? m_DessertAnchor;

    [Authored]
    Transform? _steam;

    Renderer? _hot;

    /// <summary>It still hangs above the rest, which is cold.</summary>
    public void LetSteamRiseFrom(SceneObject part) => _hot = part.GetInChildren<Renderer>(true);

    protected override void OnFrame()
    {
        if (_steam == null || _hot == null)
            return;
        var seen = _hot.Bounds;
        _steam.Position = new Vector3(seen.Center.X, seen.Max.Y - BelowEdge, _steam.Position.Z);
    }
}
