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
}
