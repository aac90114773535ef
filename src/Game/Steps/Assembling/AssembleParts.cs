namespace Corvel.QZB;

/// <summary>What steps do with the parts of a dish that the child puts together.</summary>
static class AssembleParts
{
    public static List<AssembleController> Of(Dessert? dish, string type) =>
        dish == null ? [] : dish.GetAllInChildren<AssembleController>(true).FindAll(c => c.AssemblingType == type);

    public static void SetActive(List<AssembleController> parts, bool enabled)
    {
        foreach (var part in parts)
            part.Live?.Enabled = enabled;
    }

    /// <summary>Shows what is left to be put on. Parts, or what was put into them, may do so themselves.</summary>
    public static void ShowWay(LineHintAnimation? hint, List<AssembleController> parts)
    {
        if (parts.Exists(static part => part.m_HintAnimation != null || part.GetInChildren<HintAnimation>(true) != null))
            hint.Live?.StopAnimation();
        else
            hint.Live?.ShowWhile(() => parts.Exists(static part => part is { IsDestroyed: false, IsHandAwaited: true }));
    }
}
