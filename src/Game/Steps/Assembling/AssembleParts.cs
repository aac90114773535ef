namespace Corvel.QZB;

/// <summary>What steps do with the parts of a dish that the child puts together.</summary>
static class AssembleParts
{
    public static List<AssembleController> Of(Dessert? dish, string type) =>
        dish == null ? [] : dish.GetAllInChildren<AssembleController>(true).FindAll(c => c.AssemblingType == type);

    /// <summary>As if the child had done it.</summary>
    public static void PutOn(List<AssembleController> parts)
    {
        foreach (var part in parts)
        {
            part.IsAssembled = true;
            if (part is { m_TopLayer: { } top, m_TopLayerAssembledAnchor: { } home })
                top.Transform.Position = home.Transform.Position;
        }
    }

    /// <summary>They live on with the dish, and would keep a view that is gone.</summary>
    public static void Forget(List<AssembleController> parts, IObserver view)
    {
        foreach (var part in parts)
            part.Live?.UnregisterObserver(view);
    }

    public static void SetActive(List<AssembleController> parts, bool enabled)
    {
        foreach (var part in parts)
            part.Live?.Enabled = enabled;
    }

    /// <summary>Shows what is left to be put on, at the first of it. Parts, or what was put into them, may do so themselves.</summary>
    public static void ShowWay(LineHintAnimation? hint, List<AssembleController> parts)
    {
        if (hint.Live is not { } arrow)
            return;
        if (parts.Exists(static part => part.m_HintAnimation != null || part.GetInChildren<HintAnimation>(true) != null))
        {
            arrow.StopAnimation();
            return;
        }
        foreach (var part in parts)
            part.SharedHint = arrow;
        arrow.ShowWhile(() => PointAtNext(arrow, parts));
    }

    static bool PointAtNext(LineHintAnimation hint, List<AssembleController> parts)
    {
        if (parts.Find(static part => part is { IsDestroyed: false, IsHandAwaited: true }) is not { } next)
            return false;
        var foot = next.Transform.Position;
        float top = DishPlace.SeenBounds(next.Owner)?.Max.Y ?? foot.Y;
        hint.Transform.Position = new Vector3(foot.X, top, hint.Transform.Position.Z);
        return true;
    }
}
