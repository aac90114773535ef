namespace Corvel.Debugging.Dashboard;

/// <summary>In a released game nothing stays below it that is not marked for that.</summary>
public sealed class ProductionSafeguard : Component
{
    protected override void OnChildrenChanged()
    {
        if (BuildInfo.IsDevelopmentBuild)
            return;
        for (int i = Owner.Children.Count - 1; i >= 0; i--)
            if (i < Owner.Children.Count)
                Check(Owner.Children[i]);
    }

    static void Check(SceneObject child)
    {
        if (child.Get<ProductionAvailability>() is { } availability)
            availability.Execute();
        else
            Destroy(child);
    }
}
